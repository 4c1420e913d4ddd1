/*
 * Plans a handful of orders within the last hour for one store: one with arrears, one cancelled,
 * one returned, one with a tip, and with phone payment also two left unpaid and a repayment. Each
 * is a callback on the timeline, run through sell like the ordinary history. The repayment comes
 * 40 minutes after the sale with arrears and looks up what is owed when it runs.
 */
import { sum } from '../amounts'
import { repayArrears } from '../ledger/arrears'
import { owedLines } from '../ledger/duties'
import type { Store } from '../model'
import { addMinutes } from '../storeTime'
import { planCancellation, planReturn } from './aftermath'
import { singleSale, someGoods, topUp } from './baskets'
import { sell } from './orders'
import type { Scene } from './timeline'

/** Whatever the time of day, the last hour has seen an order of every kind. */
export function planRightNow(scene: Scene, store: Store) {
  const { data, random, timeline, today, now } = scene
  const { StoreID, DayCutoff } = store
  // Keeps everything within today's business: shortly after the cutoff, moments that would fall
  // before it are all moved to the cutoff itself.
  const minutesAgo = (minutes: number) => {
    const at = addMinutes(now, -minutes)
    return at < `${today} ${DayCutoff}` ? `${today} ${DayCutoff}` : at
  }
  // Three members who joined before today are needed; a store with fewer gets none of these
  // orders.
  const [first, second, third] = random.some(
    data.members.filter((member) => member.StoreID === StoreID && member.ChargeDay < today),
    3,
  )
  if (!first || !second || !third) return
  const shop = ({ MemberID = '' } = {}) => singleSale(scene, { StoreID, MemberID, day: today })
  const happen = (minutes: number, what: (at: string) => void) => {
    const at = minutesAgo(minutes)
    timeline.plan(at, () => what(at))
  }

  // Half of the top-up is left owing, so a price of 500 is recorded with arrears of 250.
  happen(58, (at) => {
    const [line] = topUp(scene, { StoreID, MemberID: first.MemberID, day: today })
    sell(scene, store, at, [{ ...line!, Arrears: line!.SalePrice / 2 }], { MemberID: first.MemberID })
  })
  happen(49, (at) => {
    const order = sell(scene, store, at, shop(second), { MemberID: second.MemberID })
    if (order) planCancellation(scene, order, minutesAgo(44))
  })
  happen(37, (at) => {
    const order = sell(scene, store, at, someGoods(scene, { StoreID, MemberID: '', day: today }, 2))
    if (order) planReturn(scene, order, minutesAgo(30))
  })
  happen(9, (at) =>
    sell(scene, store, at, shop(), { TipAmount: 5, NonMemberUserName: scene.text('孙女士', 'Ms Lane') }),
  )

  // The phone is still being looked for.
  if (!data.merchant.LaKaLaMerchantNO) return
  // The payment is passed in ready made, so sell adds no tip and, with isLeftOpen, doesn't collect
  // it.
  const leaveOpen = (minutes: number, MemberID: string) =>
    happen(minutes, (at) => {
      const lines = shop()
      const QRCode = sum(...lines.map(({ SalePrice }) => SalePrice))
      sell(scene, store, at, lines, { MemberID, payments: { QRCode }, isLeftOpen: true })
    })
  leaveOpen(24, third.MemberID)
  leaveOpen(13, '')
  happen(18, (at) => {
    // Takes the first debt found in this store, whoever owes it, and repays 50 or the whole rest
    // if that is less.
    const [owed] = owedLines(data, { StoreID })
    if (!owed) return
    const { order, line, left } = owed
    repayArrears(
      data,
      order,
      line.Idx,
      { QRCode: Math.min(50, left) },
      { EmployeeID: order.EmployeeID, CreateDate: at },
    )
  })
}
