import { TABLE, TABLE_ORDER, type MerchantData, type Order, type Payments } from '../model'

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

/** What is in the till already for a bill whose phone part never came. */
export const paidAtTable = ({ payments: { QRCode: _, DebitCard: __, ...others } }: Order): Payments => others

/** The bill was cancelled before it was paid: the guests still sit there, and what they have paid counts for the next one. */
export function reopenTable(data: MerchantData, order: Order) {
  const { tableOrder, table } = tableOf(data, order)
  if (tableOrder) Object.assign(tableOrder, { Tag: TABLE_ORDER.open, OrderPaperNO: '', Received: paidAtTable(order) })
  if (table) table.Tag = TABLE.inUse
}
