import { cents, subtract, sum } from '../amounts'
import { ORDER, REFUND, type MerchantData, type Order } from '../model'
import { settingOf } from '../settings/settings'
import { priceOf, total } from './draft'
import { paidOutRefunds } from './refunds'

/** What of an order's points the member keeps: the money that went back takes its part, and a void takes them all. */
export function pointsDue(data: MerchantData, order: Order) {
  const { PointsGiven, PaperNO, Tag } = order
  const isVoided =
    Tag === ORDER.cancelled &&
    data.refunds.some((refund) => refund.PaperNO === PaperNO && refund.Type === 0 && refund.Tag === REFUND.approved)
  if (!PointsGiven || isVoided) return 0
  const price = priceOf(order)
  const back = paidOutRefunds(data, order).map(({ payments, TipAmount }) => subtract(total(payments), TipAmount))
  return Math.floor(cents((PointsGiven * Math.max(0, subtract(price, ...back))) / price))
}

/** Call this whenever money of an order has gone back. */
export function updatePoints(data: MerchantData, order: Order) {
  const member = data.members.find(({ MemberID }) => MemberID === order.MemberID)
  if (!member) return
  const due = pointsDue(data, order)
  member.Points = sum(member.Points, due, -order.Points)
  order.Points = due
}

/** Where the merchant counts points, a member gets one for each unit of money. */
export function givePoints(data: MerchantData, order: Order) {
  if (order.NonMember || settingOf(data, 'EnabledPoints') !== '1') return
  order.PointsGiven = Math.floor(priceOf(order))
  updatePoints(data, order)
}
