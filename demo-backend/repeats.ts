import type { MerchantData } from './model'
import { Refusal } from './refusal'
import type { Caller, Parameters } from './server'

const booked = new WeakMap<MerchantData, Map<string, { words: string; reply: unknown }>>()

/**
 * Whoever gets no answer to a sale sends it again, under the number that it has for all its tries. The first answer then
 * holds, and nothing is booked again. If the sale was changed in between, the user has to know of the first one.
 */
export function onlyOnce<Reply>(name: string, answer: (form: Parameters, data: MerchantData, caller: Caller) => Reply) {
  return (form: Parameters, data: MerchantData, caller: Caller) => {
    const { SubmitNO } = form
    if (!SubmitNO) return answer(form, data, caller)
    const sales = booked.get(data) ?? new Map()
    booked.set(data, sales)
    // Its time has the second in which it was sent.
    const words = JSON.stringify({ ...form, name, OrderDate: '', CreateDate: '' })
    const first = sales.get(SubmitNO)
    if (first && first.words !== words) {
      throw new Refusal(`This sale is recorded already, as order ${first.reply.OrderPaperNO}.`)
    }
    const reply = first ? first.reply : answer(form, data, caller)
    sales.set(SubmitNO, { words, reply })
    return reply
  }
}
