import { subtract, sum } from '../amounts'
import { ORDER, type MerchantData, type Order, type OrderLine, type Payments, type Repayment } from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { businessDay } from '../storeTime'
import { total } from './draft'
import type { Undo } from './undo'

const repaymentsOf = ({ repayments }: MerchantData, PaperNO: string, OrderIdx: number) =>
  repayments.filter((repayment) => repayment.PaperNO === PaperNO && repayment.OrderIdx === OrderIdx)

/** What has come in for a line's arrears, and what the customer still owes. */
export function arrearsOf(data: MerchantData, { PaperNO }: Order, { Idx, Arrears }: OrderLine) {
  const paid = repaymentsOf(data, PaperNO, Idx).filter(({ Tag }) => Tag === ORDER.paid)
  const repaid = sum(...paid.map(({ payments }) => total(payments)))
  return { repaid, left: subtract(Arrears, repaid) }
}

/** A customer who did not pay by phone after all may pay anew: the request that still waits is closed then. */
export function repayArrears(
  data: MerchantData,
  order: Order,
  OrderIdx: number,
  payments: Payments,
  { EmployeeID, CreateDate, StoreID = order.StoreID }: Undo & { StoreID?: string },
): Repayment {
  const line = order.lines.find(({ Idx }) => Idx === OrderIdx)
  const store = data.stores.find((item) => item.StoreID === StoreID)
  if (!line || !store || order.Tag !== ORDER.paid) throw new Refusal('Nothing is owed here.')
  const amount = total(payments)
  const { left } = arrearsOf(data, order, line)
  if (!(amount > 0 && amount <= left)) throw new Refusal(`Between 0 and ${left} can be paid.`)
  if (Object.values(payments).some((part) => part < 0)) throw new Refusal('An amount is below zero.')
  if (payments.QRCode && !data.merchant.LaKaLaMerchantNO) throw new Refusal('Payment by QR code is not set up.')
  for (const other of repaymentsOf(data, order.PaperNO, OrderIdx)) {
    if (other.Tag === ORDER.unpaid) other.Tag = ORDER.cancelled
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
