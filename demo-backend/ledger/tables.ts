/*
 * Carries a table's order from seating the guests to the sale. `openTable` creates the order and
 * marks the table as in use under its number, `addRound` appends dishes while the order is open,
 * and `settleTable` books the dishes of all rounds as one sale, whose number it keeps in
 * `OrderPaperNO`. Totals are worked out from the rounds on each call and not stored, so a new
 * round shows in the next total without further steps.
 */
import { multiply, subtract, sum } from '../amounts'
import {
  LINE,
  ORDER,
  SALE,
  TABLE,
  TABLE_ORDER,
  type ComboPart,
  type Dish,
  type MerchantData,
  type Round,
  type Table,
  type TableOrder,
} from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { total, type NewLine, type Sale } from './draft'
import { recordSale, replaceUnpaid } from './sales'
import { billOf, keepReceived, receivedAt } from './tableState'
import type { Undo } from './undo'

/**
 * The SKU's price is added to each piece before multiplying: a Price of 20 and a SaleSKUPrice of 3
 * for 2 pieces make 46.
 */
export const amountOf = ({ Price, SaleSKUPrice, Number }: Dish) => multiply(sum(Price, SaleSKUPrice), Number)

export const dishesOf = ({ rounds }: TableOrder) => rounds.flatMap((round) => round.dishes)

/** What a table order comes to. `Amount` is after the dish discounts; `due` is after the order's discount too. */
export function totalsOf(tableOrder: TableOrder) {
  const dishes = dishesOf(tableOrder)
  const Amount = sum(...dishes.map(amountOf))
  const saved = (dish: Dish) =>
    subtract(multiply(sum(dish.OrigPrice, dish.SaleSKUPrice_orig), dish.Number), amountOf(dish))
  // Savings are cut at 0 dish by dish, so a dish sold above its original price does not eat up
  // what another one saved: 5 and -3 give 5, not 2. `due` stops at 0 as well, for a Discount
  // larger than the Amount.
  return {
    Number: sum(...dishes.map((dish) => dish.Number)),
    Amount,
    GoodsDiscount: sum(...dishes.map((dish) => Math.max(0, saved(dish)))),
    due: Math.max(0, subtract(Amount, tableOrder.Discount)),
  }
}

/** What the guests still have to pay. */
export const openAmountOf = (data: MerchantData, tableOrder: TableOrder) =>
  Math.max(0, subtract(totalsOf(tableOrder).due, total(receivedAt(data, tableOrder))))

/** What a combo always holds. Of its groups the guests choose, so a combo that nobody has ordered yet has no more. */
const fixedPartsOf = ({ comboItems, goods }: MerchantData, combo: string): ComboPart[] =>
  comboItems
    .filter(({ ComboGoodsID, GroupNO }) => ComboGoodsID === combo && !GroupNO)
    .map(({ GoodsID, Number }) => ({
      RelContentID: GoodsID,
      RelContentDesc: goods.find((item) => item.GoodsID === GoodsID)?.GoodsDesc ?? '',
      GroupDesc: '',
      Number,
      SalePrice: 0,
      SKU: '',
      SKUKV: '',
    }))

function dishOf(data: MerchantData, GoodsID: string, Number: number): Dish | undefined {
  const goods = data.goods.find((item) => item.GoodsID === GoodsID && item.SaleTag !== SALE.deleted)
  if (!goods) return
  const combo = fixedPartsOf(data, GoodsID)
  // Original and selling price start out equal, so such a dish brings no goods discount. Without
  // fixed parts, spreading the 0 of `combo.length` adds nothing, and the `combo` key is absent
  // instead of an empty list.
  return {
    RelContentID: GoodsID,
    RelContentName: goods.GoodsDesc,
    SKU: '',
    SKUKV: '',
    OrigPrice: goods.Price,
    SaleSKUPrice_orig: 0,
    Price: goods.Price,
    SaleSKUPrice: 0,
    Number,
    PrintQty: 0,
    ...(combo.length && { combo }),
  }
}

export function addRound(tableOrder: TableOrder, dishes: Dish[], { EmployeeID, CreateDate }: Undo, Memo = ''): Round {
  if (tableOrder.Tag !== TABLE_ORDER.open) throw new Refusal('This table order is closed.')
  // Numbered from 1 by the present length, which keeps `Idx` unique only as long as no earlier
  // round is taken out.
  const round = { Idx: tableOrder.rounds.length + 1, EmployeeID, CreateDate, Memo, dishes }
  tableOrder.rounds.push(round)
  return round
}

/** Seats guests. Where the bill comes after the meal, what everybody gets is ordered at once. */
export function openTable(data: MerchantData, table: Table, People: number, by: Undo, MemberID = ''): TableOrder {
  const { EmployeeID, CreateDate } = by
  if (table.Tag !== TABLE.free) throw new Refusal('This table is taken.')
  const { StoreID, TableNO } = table
  const tableOrder: TableOrder = {
    PaperNO: newPaperNO(data, CreateDate),
    StoreID,
    TableNO,
    People,
    MemberID,
    EmployeeID,
    CreateDate,
    Tag: TABLE_ORDER.open,
    Discount: 0,
    rounds: [],
    OrderPaperNO: '',
    receipts: [],
  }
  data.tableOrders.push(tableOrder)
  Object.assign(table, { Tag: TABLE.inUse, PaperNO: tableOrder.PaperNO })
  // With a RuleType of 2 the quantity is for each guest: a RuleQty of 1 for 4 people orders 4
  // pieces. Otherwise RuleQty is for the whole table. Deleted goods come back as undefined and
  // drop out, as do quantities of 0.
  const required = data.requiredItems
    .filter((item) => item.StoreID === StoreID && table.ServeType === 0)
    .map(({ GoodsID, RuleType, RuleQty }) => dishOf(data, GoodsID, RuleType === 2 ? RuleQty * People : RuleQty))
    .filter((dish) => dish !== undefined)
    .filter((dish) => dish.Number > 0)
  if (required.length) addRound(tableOrder, required, by)
  return tableOrder
}

/** Dishes as a sale has them. */
export const linesOf = (dishes: Dish[], EmployeeID: string): NewLine[] =>
  dishes.map((dish) => ({
    Type: LINE.dish,
    RelContentID: dish.RelContentID,
    RelContentName: dish.RelContentName,
    Number: dish.Number,
    OrigPrice: multiply(sum(dish.OrigPrice, dish.SaleSKUPrice_orig), dish.Number),
    SalePrice: amountOf(dish),
    SKU: dish.SKU,
    SKUKV: dish.SKUKV,
    ...(dish.combo && { combo: dish.combo }),
    servers: [{ EmployeeID }],
  }))

/** Turns the table order into a sale. A bill that was not paid yet is replaced under its number. */
export function settleTable(
  data: MerchantData,
  tableOrder: TableOrder,
  sale: Pick<Sale, 'payments' | 'TipAmount' | 'MemberID' | 'EmployeeID' | 'CreateDate'>,
) {
  const { PaperNO, StoreID } = tableOrder
  const { Amount, GoodsDiscount, due } = totalsOf(tableOrder)
  const bill = billOf(data, tableOrder)
  if (bill && bill.Tag !== ORDER.unpaid) throw new Refusal('This table order is settled already.')
  // The discount is derived from `due`, not copied from the table order, so it cannot exceed the
  // Amount: 30 with a Discount of 40 is booked with 30.
  const tableSale: Sale = {
    ...sale,
    StoreID,
    lines: linesOf(dishesOf(tableOrder), tableOrder.EmployeeID),
    Discount: subtract(Amount, due),
    GoodsDiscount,
    TablePaperNO: PaperNO,
  }
  const order = bill ? replaceUnpaid(data, bill, tableSale) : recordSale(data, tableSale)
  if (bill) keepReceived(tableOrder, bill)
  // Linked last: if recording the sale throws, the table order keeps the number it had.
  tableOrder.OrderPaperNO = order.PaperNO
  return order
}
