/*
 * Answers the history of a store's table orders, as a paged list and as one full record with its
 * rounds and dishes. Both build on `entryOf`, so an order shows the same state, guest and amount
 * in either place. The state comes from `stateOf`, which also looks at the sale behind the order,
 * and not straight from the stored Tag.
 */
import type { HistoryEntry, HistoryRecord } from '@/catering/history/tableHistory'
import { mobileFor } from '../access'
import { sum } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { amountOf, totalsOf } from '../ledger/tables'
import { ORDER, TABLE_ORDER, type Dish, type MerchantData, type TableOrder } from '../model'
import { answerObject, answerQuery, type Caller } from '../server'
import { findTableOrder } from './openOrders'

const PAGE_LENGTH = 10

/** The sale that settled a table order may have been voided since. */
const stateOf = ({ orders }: MerchantData, { OrderPaperNO, Tag }: TableOrder) =>
  orders.some((order) => order.PaperNO === OrderPaperNO && order.Tag === ORDER.cancelled) ? TABLE_ORDER.cancelled : Tag

/**
 * An order without a known member leaves the name undefined, and a member without a NickName
 * appears under UserName. The table is found whatever its Tag, so one marked as deleted still
 * shows its name here.
 */
function entryOf(data: MerchantData, { employee }: Caller, tableOrder: TableOrder): HistoryEntry {
  const { PaperNO, CreateDate } = tableOrder
  const member = data.members.find(({ MemberID }) => MemberID === tableOrder.MemberID)
  return {
    PaperNO,
    TableDesc: data.tables.find(({ TableNO }) => TableNO === tableOrder.TableNO)?.TableDesc ?? '',
    Tag: stateOf(data, tableOrder),
    CreateDate,
    NickName: member?.NickName || member?.UserName,
    Mobile: mobileFor(employee, member?.Mobile),
    Amount: totalsOf(tableOrder).due,
  }
}

answerQuery<HistoryEntry>('PC_TableOrderStd', 'staff', (parameters, data, caller) => {
  const { StoreID, TableDesc, Tag, BegDate, EndDate } = parameters
  // Unlike other lists, this one is paged without being sent a length.
  parameters.length ??= PAGE_LENGTH
  // Filtering by `stateOf` puts an order whose sale was voided under cancelled, as it is
  // displayed. Days compare as text, with both ends included. `reverse` puts the latest first and
  // acts on the filtered copy, so the stored order of the array stays. The table's name is matched
  // last because `entryOf` has to look it up first.
  return data.tableOrders
    .filter((order) => isSame(order.StoreID, StoreID) && passes(stateOf(data, order), Tag))
    .filter(({ CreateDate }) => CreateDate.slice(0, 10) >= BegDate && CreateDate.slice(0, 10) <= EndDate)
    .reverse()
    .map((order) => entryOf(data, caller, order))
    .filter((entry) => finds(TableDesc, entry.TableDesc))
})

/** A combo's parts follow it, without amounts of their own. */
const rowsOf = (Idx: number, dish: Dish): HistoryRecord['$2'] => [
  {
    Idx,
    RelContentName: dish.RelContentName,
    SKU: dish.SKU,
    PrintQty: dish.PrintQty,
    Number: dish.Number,
    Amount: amountOf(dish),
  },
  ...(dish.combo ?? []).map((part) => ({
    Idx,
    RelContentName: part.RelContentDesc,
    SKU: part.SKU,
    ComboGroupDesc: part.GroupDesc || dish.RelContentName,
    Number: part.Number * dish.Number,
    Amount: 0,
  })),
]

answerObject<HistoryRecord>('PC_TableOrderDtlDos', 'staff', ({ PaperNO }, data, caller) => {
  const tableOrder = findTableOrder(data, caller, PaperNO)
  const { People, Discount, rounds } = tableOrder
  const { Number, Amount, GoodsDiscount } = totalsOf(tableOrder)
  // OrigPrice adds the reductions on dishes back: an Amount of 90 with a GoodsDiscount of 10 gives
  // 100. The discount on the whole order is capped at Amount, since voids can leave it larger: 40
  // on an order of 20 shows as 20. Rows in `$2` belong to the round in `$1` with the same Idx.
  return {
    ...entryOf(data, caller, tableOrder),
    OrigPrice: sum(Amount, GoodsDiscount),
    Discount: Math.min(Discount, Amount),
    GoodsDiscount,
    People,
    Number,
    $1: rounds.map(({ Idx, EmployeeID, CreateDate, Memo, dishes }) => ({
      Idx,
      NickName: data.employees.find((employee) => employee.EmployeeID === EmployeeID)?.UserName,
      CreateDate,
      Memo,
      Amount: sum(...dishes.map(amountOf)),
    })),
    $2: rounds.flatMap(({ Idx, dishes }) => dishes.flatMap((dish) => rowsOf(Idx, dish))),
  }
})
