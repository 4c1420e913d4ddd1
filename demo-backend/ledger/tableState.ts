import {
  TABLE,
  TABLE_ORDER,
  type MerchantData,
  type Order,
  type Payments,
  type TableOrder,
  type TableReceipt,
} from '../model'
import { balanceOf } from './draft'
import type { Undo } from './undo'

function tableOf({ tables, tableOrders }: MerchantData, { TablePaperNO }: Order) {
  const tableOrder = TablePaperNO ? tableOrders.find(({ PaperNO }) => PaperNO === TablePaperNO) : undefined
  return { tableOrder, table: tableOrder && tables.find(({ PaperNO }) => PaperNO === TablePaperNO) }
}

/** The bill is paid: the next guests may come. */
export function closeTable(data: MerchantData, order: Order) {
  const { tableOrder, table } = tableOf(data, order)
  if (tableOrder) tableOrder.Tag = TABLE_ORDER.paid
  if (table) Object.assign(table, { Tag: TABLE.free, PaperNO: '' })
}

/** The bill waits for the guest's phone. */
export function awaitTablePayment(data: MerchantData, order: Order) {
  const { tableOrder, table } = tableOf(data, order)
  if (tableOrder) tableOrder.Tag = TABLE_ORDER.unpaid
  if (table) table.Tag = TABLE.unpaid
}

/** The bill that waits for payment, if the order has one. */
export const billOf = ({ orders }: MerchantData, { OrderPaperNO }: TableOrder) =>
  OrderPaperNO ? orders.find(({ PaperNO }) => PaperNO === OrderPaperNO) : undefined

/** What is in the till for a bill, also while the guest's phone has yet to pay the rest. */
const inTill = ({ payments: { QRCode: _, DebitCard: __, ...others } }: Order): Payments => others

/** What the guests have paid for bills that stand no more. */
export const receivedEarlier = ({ receipts }: TableOrder) => balanceOf(receipts.map(({ payments }) => payments))

/** What the guests have paid so far, apart from what a card or their phone pays. */
export function receivedAt(data: MerchantData, tableOrder: TableOrder) {
  const bill = billOf(data, tableOrder)
  return bill ? inTill(bill) : receivedEarlier(tableOrder)
}

/** From now on, the guests have paid so much. The difference came in, or went back, with the paper that is named. */
function setReceived(tableOrder: TableOrder, paper: Omit<TableReceipt, 'payments'>, received: Payments) {
  const payments = balanceOf([received], [receivedEarlier(tableOrder)])
  if (!Object.values(payments).some(Boolean)) return
  const { PaperNO, EmployeeID, CreateDate } = paper
  tableOrder.receipts.push({ PaperNO, EmployeeID, CreateDate, payments })
}

/** Keeps what a bill has brought in that was replaced or cancelled. It counts for the next one. */
export const keepReceived = (tableOrder: TableOrder, bill: Order) => setReceived(tableOrder, bill, inTill(bill))

/** The guests leave without a bill, and get back what they have paid. */
export function handBack(tableOrder: TableOrder, by: Undo) {
  const latest = tableOrder.receipts.at(-1)
  if (latest) setReceived(tableOrder, { ...latest, ...by }, {})
}

/** The bill was cancelled before it was paid: the guests still sit there. */
export function reopenTable(data: MerchantData, order: Order) {
  const { tableOrder, table } = tableOf(data, order)
  if (tableOrder) {
    keepReceived(tableOrder, order)
    Object.assign(tableOrder, { Tag: TABLE_ORDER.open, OrderPaperNO: '' })
  }
  if (table) table.Tag = TABLE.inUse
}
