import { subtract, sum } from '../amounts'
import { ORDER, type MerchantData, type Order, type OrderLine, type Payments, type Repayment } from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { businessDay } from '../storeTime'
import { balanceOf, total } from './draft'
import type { Undo } from './undo'

const repaymentsOf = ({ repayments }: MerchantData, PaperNO: string, OrderIdx: number) =>
  repayments.filter((repayment) => repayment.PaperNO === PaperNO && repayment.OrderIdx === OrderIdx)

/** What a repayment has brought in. While it waits for the customer's phone, its other shares are in the till already. */
export function paymentsReceived({ Tag, payments }: Repayment): Payments {
  if (Tag === ORDER.cancelled) return {}
  return Tag === ORDER.unpaid ? { ...payments, QRCode: 0 } : payments
}

export const receivedOf = (repayment: Repayment) => total(paymentsReceived(repayment))

/** What came in later for an order, by each way of payment. */
export const repaidFor = ({ repayments }: MerchantData, PaperNO: string) =>
  balanceOf(repayments.filter((repayment) => repayment.PaperNO === PaperNO).map(paymentsReceived))

/**
 * A line's arrears: what has come in, what the customer still owes (`left`), and the part of that which no waiting
 * payment by phone covers (`open`). Nothing is owed for a cancelled order.
 */
export function arrearsOf(data: MerchantData, { PaperNO, Tag }: Order, { Idx, Arrears }: OrderLine) {
  const repayments = repaymentsOf(data, PaperNO, Idx)
  const repaid = sum(...repayments.map(receivedOf))
  const waiting = repayments.filter((repayment) => repayment.Tag === ORDER.unpaid)
  const left = Tag === ORDER.cancelled ? 0 : subtract(Arrears, repaid)
  return { repaid, left, open: subtract(left, ...waiting.map(({ payments }) => payments.QRCode)) }
}

/** Whether the share by phone has come. A repayment that was given up keeps only what came in other ways. */
export const isPaidByPhone = ({ Tag, payments }: Repayment) => Tag === ORDER.paid && !!payments.QRCode

/** Gives up on the share that was to come by phone. What was paid in other ways stays booked. */
export function stopWaiting(repayment: Repayment) {
  if (repayment.Tag !== ORDER.unpaid) return
  delete repayment.AskedWallet
  const { QRCode: _, ...received } = repayment.payments
  if (total(received)) Object.assign(repayment, { Tag: ORDER.paid, payments: received })
  else repayment.Tag = ORDER.cancelled
}

/**
 * A customer who did not pay by phone after all may pay that share anew, which ends the wait for it. `replaced` is the
 * number of the repayment that is paid in another way.
 */
export function repayArrears(
  data: MerchantData,
  order: Order,
  OrderIdx: number,
  payments: Payments,
  { EmployeeID, CreateDate, StoreID = order.StoreID }: Undo & { StoreID?: string },
  replaced?: string,
): Repayment {
  const line = order.lines.find(({ Idx }) => Idx === OrderIdx)
  const store = data.stores.find((item) => item.StoreID === StoreID)
  if (order.Tag === ORDER.unpaid) throw new Refusal('This order itself still waits for its payment.')
  if (!line || !store || order.Tag !== ORDER.paid) throw new Refusal('Nothing is owed here.')
  if (data.repayments.some((earlier) => earlier.PayPaperNO === replaced && isPaidByPhone(earlier)))
    throw new Refusal('This repayment was paid by phone meanwhile.')
  const amount = total(payments)
  const { left, open } = arrearsOf(data, order, line)
  if (!left) throw new Refusal('This has been paid in full already.')
  if (!(amount > 0 && amount <= left)) throw new Refusal(`Between 0 and ${left} can be paid.`)
  if (Object.values(payments).some((part) => part < 0)) throw new Refusal('An amount is below zero.')
  if (payments.DebitCard) throw new Refusal('A card cannot repay arrears.')
  if (payments.QRCode && !data.merchant.LaKaLaMerchantNO) throw new Refusal('Payment by QR code is not set up.')
  for (const earlier of repaymentsOf(data, order.PaperNO, OrderIdx)) {
    if (amount > open || earlier.PayPaperNO === replaced) stopWaiting(earlier)
  }
  const repayment: Repayment = {
    PayPaperNO: newPaperNO(data, CreateDate),
    PaperNO: order.PaperNO,
    OrderIdx,
    StoreID,
    EmployeeID,
    ChargeDay: businessDay(CreateDate, store),
    CreateDate,
    Tag: payments.QRCode ? ORDER.unpaid : ORDER.paid,
    payments,
  }
  data.repayments.push(repayment)
  return repayment
}
