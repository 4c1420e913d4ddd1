import { requireStore } from '../access'
import { isSame } from '../filters'
import { balanceOf } from '../ledger/draft'
import { cancelUnpaid } from '../ledger/refunds'
import { openAmountOf } from '../ledger/tables'
import { billOf, receivedAt } from '../ledger/tableState'
import { undoBy } from '../ledger/undo'
import { TABLE, TABLE_ORDER, type MerchantData, type TableOrder } from '../model'
import { collect } from '../payments/acquirer'
import type { RefusalText } from '../refusal'
import { paymentsOf } from '../sales/posted'
import { Refusal, type Caller, type Parameters } from '../server'

const ENDINGS: Partial<Record<TableOrder['Tag'], RefusalText>> = {
  [TABLE_ORDER.paid]: 'This table order is paid already.',
  [TABLE_ORDER.tableChanged]: 'This table order was merged into another table.',
  [TABLE_ORDER.cancelled]: 'This table order was cancelled.',
}

export const isOpen = ({ Tag }: TableOrder) => !ENDINGS[Tag]

export function findTable(data: MerchantData, caller: Caller, TableNO: unknown) {
  const table = data.tables.find((item) => isSame(item.TableNO, TableNO) && item.Tag !== TABLE.deleted)
  if (!table) throw new Refusal('This table is not known.')
  requireStore(caller, table)
  return table
}

export function findTableOrder(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const tableOrder = data.tableOrders.find((item) => isSame(item.PaperNO, PaperNO))
  if (!tableOrder) throw new Refusal('This table order is not known.')
  requireStore(caller, tableOrder)
  return tableOrder
}

/** Returns an order that can still be worked on, or refuses with what another phone has done to it meanwhile. */
export function findOpenOrder(data: MerchantData, caller: Caller, PaperNO: unknown, TableNO?: unknown) {
  const tableOrder = findTableOrder(data, caller, PaperNO)
  const bill = billOf(data, tableOrder)
  // The guest may have paid by phone since anybody last asked the acquirer.
  if (bill) collect(caller.world, data, bill)
  const ending = ENDINGS[tableOrder.Tag]
  if (ending) throw new Refusal(ending)
  if (TableNO !== undefined && !isSame(tableOrder.TableNO, TableNO)) {
    throw new Refusal(`This order was moved to table ${findTable(data, caller, tableOrder.TableNO).TableDesc}.`)
  }
  return tableOrder
}

/** Says what is still to be paid. */
export const outOfDate = (data: MerchantData, tableOrder: TableOrder) =>
  new Refusal(`This order has changed. The amount due is now ${openAmountOf(data, tableOrder).toFixed(2)}.`)

/**
 * Whoever settles or cancels an order has to know what the guests have paid, and how: a colleague may have taken it just
 * now, and money goes back in the way in which it came.
 */
export function requireReceived(data: MerchantData, tableOrder: TableOrder, Received: Parameters = {}) {
  const change = balanceOf([receivedAt(data, tableOrder)], [paymentsOf(Received)])
  if (Object.values(change).some(Boolean)) throw outOfDate(data, tableOrder)
}

/** Call this before an open order changes: a bill that waits for payment no longer holds, so it is cancelled. */
export function withdrawBill(data: MerchantData, caller: Caller, tableOrder: TableOrder) {
  const bill = billOf(data, tableOrder)
  if (bill) cancelUnpaid(data, bill, undoBy(caller))
}
