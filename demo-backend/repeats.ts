import type { Recorded } from '@/core/booking/bookkeeper'
import { ORDER, type MerchantData } from './model'
import { Refusal } from './refusal'
import type { Parameters } from './server'
import type { World } from './world'

/**
 * What the backend does with a `SubmitNO` that it has recorded. `compare` is right: it repeats the first answer, and
 * refuses a changed post. The other two stand for backends that know less, so that tests can try the app against them.
 */
export const REPEAT_MODES = ['compare', 'repeat', 'ignore'] as const
type RepeatMode = (typeof REPEAT_MODES)[number]

const modes = new WeakMap<World, RepeatMode>()
export const setRepeatMode = (world: World, mode: RepeatMode) => void modes.set(world, mode)

const recorded = new WeakMap<MerchantData, Map<string, { content: string; reply: Promise<unknown> }>>()

function refuseChange(reply: unknown, { orders, repayments }: MerchantData) {
  const { OrderPaperNO, ReturnPaperNO, PaperNO = OrderPaperNO ?? ReturnPaperNO }: Parameters = Object(reply)
  const paid =
    repayments.find(({ PayPaperNO }) => PayPaperNO === OrderPaperNO) ??
    orders.find((order) => order.PaperNO === OrderPaperNO)
  const data: Recorded = { RecordedAlready: true, PaperNO, QRCodeOpen: paid && paid.Tag === ORDER.unpaid }
  return new Refusal(PaperNO ? `This is recorded already, as ${PaperNO}.` : 'This is recorded already.', data)
}

/**
 * Runs `book` at most once for the post's `SubmitNO`, also if the tries overlap. A refused post leaves its number unused.
 * `isRepeat` is missing when the post has no number or is not compared.
 */
export async function onlyOnce(
  { path, form, data, world }: { path: string; form: Parameters; data: MerchantData; world: World },
  book: () => unknown,
): Promise<{ reply: unknown; isRepeat?: boolean }> {
  const mode = modes.get(world) ?? 'compare'
  const { SubmitNO } = form
  if (!SubmitNO || mode === 'ignore') return { reply: await book() }

  const posts = recorded.get(data) ?? new Map()
  recorded.set(data, posts)
  const content = JSON.stringify([path, form])
  const first = posts.get(SubmitNO)
  const post = first ?? { content, reply: (async () => book())() }
  posts.set(SubmitNO, post)
  const reply: unknown = await post.reply.catch((error: unknown) => {
    posts.delete(SubmitNO)
    throw error
  })

  if (mode === 'repeat') return { reply }
  if (post.content !== content) throw refuseChange(reply, data)
  return { reply, isRepeat: !!first }
}
