import type { PickUpBoard } from '@/catering/pickUp/pickUp'
import { requireStore } from '../access'
import { isSame } from '../filters'
import { numberOf } from '../forms'
import { ORDER, type MerchantData, type Order } from '../model'
import { findOrder, handOver } from '../orders/counter'
import { answerObject, answerPath, answerPost, Refusal, type Caller } from '../server'

const DELIVERY = 1

const isWaiting = ({ SeqOrderNO, Tag, IsTaken, DistributionType }: Order) =>
  SeqOrderNO > 0 && Tag === ORDER.paid && !IsTaken && DistributionType !== DELIVERY

function findWaiting(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const order = findOrder(data, PaperNO)
  requireStore(caller, order)
  if (!isWaiting(order)) throw new Refusal('This order is no longer waiting to be picked up.')
  return order
}

// Whoever has waited longest comes first.
answerObject<PickUpBoard>('APP_PickUpDos', 'staff', ({ StoreID, start, length }, { orders }) => ({
  $1: orders
    .filter((order) => isSame(order.StoreID, StoreID) && isWaiting(order))
    .slice(numberOf(start), numberOf(start) + (numberOf(length) || Infinity))
    .map(({ PaperNO, SeqOrderNO, CallQty }) => ({ PaperNO, SeqOrderNO, CallQty })),
}))

answerPath('POST', '/razod_api/call_pickUp', 'staff', ({ body, data, caller }) => {
  findWaiting(data, caller, body.PaperNO).CallQty++
})

answerPost('APP_OrderCallTake', 'staff', ({ PaperNO }, data, caller) => {
  handOver(findWaiting(data, caller, PaperNO), caller)
})
