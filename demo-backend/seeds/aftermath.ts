/*
 * Plans what happens to an order after its sale: cancellation, return, the review of the refund
 * that follows, and the payment of arrears. Each event is a callback on the timeline, so it works
 * on the order as it stands at that moment. A review is planned only once the refund exists, from
 * within the event that asked for it.
 */
import { multiply } from '../amounts'
import { repayArrears } from '../ledger/arrears'
import { cancelOrder, rejectRefund, requestRefund, settleShare } from '../ledger/refunds'
import { LINE, REFUND, type Order, type Refund } from '../model'
import { addMinutes } from '../storeTime'
import type { Scene } from './timeline'

/**
 * In minutes, as addMinutes expects.
 */
const DAY = 24 * 60
const byTeller = ({ EmployeeID }: Order, CreateDate: string) => ({ EmployeeID, CreateDate })

/** The manager looks at refunds some hours later, or the day after. */
function planReview(scene: Scene, refund: Refund, asked: string) {
  const { data, random, timeline } = scene
  const CreateDate = addMinutes(asked, random.int(300, 2500))
  timeline.plan(CreateDate, () => {
    // The refund may have been decided since the review was planned.
    if (refund.Tag !== REFUND.pending) return
    const undo = { EmployeeID: data.employees[0]!.EmployeeID, CreateDate }
    if (random.chance(0.2)) return rejectRefund(data, refund, undo)
    // Drawn only for the 80% that were not rejected, so about 8% of all reviews end as failed and
    // 72% are settled.
    if (random.chance(0.1)) {
      refund.Tag = REFUND.failed
      return
    }
    // QRCode and DebitCard are settled under their own tags; all other payments share one, settled
    // once if any has an amount.
    const { QRCode, DebitCard, ...byHand } = refund.payments
    if (QRCode) settleShare(data, refund, 'QRCodeRefundTag', undo)
    if (DebitCard) settleShare(data, refund, 'DebitCardTag', undo)
    if (Object.values(byHand).some(Boolean)) settleShare(data, refund, 'ManualRefundTag', undo)
  })
}

export function planCancellation(scene: Scene, order: Order, at: string) {
  scene.timeline.plan(at, () => {
    const refund = cancelOrder(scene.data, order, byTeller(order, at))
    if (refund) planReview(scene, refund, at)
  })
}

/** One piece of the first line comes back, for what it had cost. */
export function planReturn(scene: Scene, order: Order, at: string) {
  scene.timeline.plan(at, () => {
    const [line] = order.lines
    // The refund goes to the first payment with an amount.
    const [paid] = Object.entries(order.payments).filter(([, amount]) => amount)
    if (!line || !paid) return
    const [code, amount] = paid
    // Of 3 pieces sold for 90, one is worth 30; if that payment was only 20, then 20 is refunded.
    const Amount = Math.min(amount, multiply(line.SalePrice, 1 / line.Number))
    const lines = [{ OrderIdx: line.Idx, Qty: 1, Amount, StockHandleType: 1 }]
    const refund = requestRefund(scene.data, order, { payments: { [code]: Amount }, lines }, byTeller(order, at))
    planReview(scene, refund, at)
  })
}

/** What may follow an order: taken by mistake, goods brought back, arrears paid in part or in full. */
export function planAftermath(scene: Scene, order: Order) {
  const { data, random, timeline } = scene
  const { lines, CreateDate } = order
  // Only the first line matters, because planReturn takes its piece from there.
  const isReturnable = lines[0]?.Type === LINE.goods || lines[0]?.Type === LINE.dish
  // The comparison relies on the numeric order of LINE: one line with a type above service rules
  // out cancelling.
  if (lines.every(({ Type }) => Type <= LINE.service) && random.chance(0.015)) {
    planCancellation(scene, order, addMinutes(CreateDate, random.int(5, 40)))
  } else if (isReturnable && random.chance(0.03)) {
    planReturn(scene, order, addMinutes(CreateDate, random.int(1000, 6000)))
  }
  for (const { Idx, Arrears } of lines) {
    if (!Arrears || random.chance(0.3)) continue
    // Of 100 owed, either 50 is paid after about 12 days or all of it after about 20.
    const [days, XianJin] = random.chance(0.4) ? [12, Arrears / 2] : [20, Arrears]
    const at = addMinutes(CreateDate, days * DAY + random.int(-60, 60))
    timeline.plan(at, () => void repayArrears(data, order, Idx, { XianJin }, byTeller(order, at)))
  }
}
