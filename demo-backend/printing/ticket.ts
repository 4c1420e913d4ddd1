import { sum } from '../amounts'
import { amountOf, dishesOf, totalsOf } from '../ledger/tables'
import type { Dish, MerchantData, Order, TableOrder } from '../model'
import { amountsOf, payMethodsOf } from '../orders/rows'
import { wordsOf } from '../words'

// Printers take simple markup, and the print log shows it: line breaks and bold text, nothing else.

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')
const bold = (text: string) => `<b>${escaped(text)}</b>`

/** Lines of text; empty ones are left out. */
const sheet = (...lines: (string | false)[]) => lines.filter(Boolean).join('<br>')
const pair = (name: string, value: string | number) => escaped(`${name}: ${value}`)

const storeOf = ({ stores }: MerchantData, store: string) => stores.find(({ StoreID }) => StoreID === store)
const employeeName = ({ employees }: MerchantData, id: string) =>
  employees.find(({ EmployeeID }) => EmployeeID === id)?.UserName ?? ''
const tableName = ({ tables }: MerchantData, number: string | undefined) =>
  tables.find(({ TableNO }) => TableNO === number)?.TableDesc ?? ''

export function receipt(data: MerchantData, order: Order, title: string, withGoods: boolean) {
  const text = wordsOf(data)
  const symbol = data.merchant.CurrencySymbol
  const money = (amount: number) => symbol + amount.toFixed(2)
  const { SalePrice, TipAmount } = amountsOf(order)
  const { lines, PaperNO, CreateDate, StoreID, SeqOrderNO, Discount, GoodsDiscount, TablePaperNO } = order
  const member = data.members.find(({ MemberID }) => MemberID === order.MemberID)
  const tableOrder = data.tableOrders.find((item) => TablePaperNO && item.PaperNO === TablePaperNO)
  const off = sum(Discount, GoodsDiscount)
  return sheet(
    bold(storeOf(data, StoreID)?.StoreDesc ?? ''),
    title && bold(title),
    !!tableOrder && bold(`${text('桌台', 'Table')} ${tableName(data, tableOrder.TableNO)}`),
    !!SeqOrderNO && bold(`#${SeqOrderNO}`),
    pair(text('单号', 'Order'), PaperNO),
    pair(text('时间', 'Time'), CreateDate),
    pair(text('收银', 'Served by'), employeeName(data, order.EmployeeID)),
    !!member && pair(text('会员', 'Member'), member.UserName),
    ...(withGoods
      ? lines.flatMap((line) => [
          escaped(`${line.RelContentName} × ${line.Number}  ${money(line.SalePrice)}`),
          !!line.SKU && escaped(`  ${line.SKU}`),
          ...(line.combo ?? []).map((part) => escaped(`  ${part.RelContentDesc} × ${part.Number}`)),
        ])
      : []),
    !!off && pair(text('已优惠', 'You saved'), money(off)),
    bold(`${text('合计', 'Total')}: ${money(SalePrice)}`),
    !!TipAmount && pair(text('小费', 'Tip'), money(TipAmount)),
    ...payMethodsOf(data, [order]).map(({ PayDesc, Amount }) => pair(PayDesc, money(Amount))),
    text('谢谢惠顾', 'Thank you!'),
  )
}

const dishLine = (name: string, count: number, options: string) =>
  escaped(`${name} × ${count}${options && ` (${options})`}`)

/** A combo is followed by its dishes, counted for all its portions. */
const dishLines = ({ RelContentName, Number, SKU, combo = [] }: Dish) => [
  dishLine(RelContentName, Number, SKU),
  ...combo.map((part) => dishLine(`- ${part.RelContentDesc}`, part.Number * Number, part.SKU)),
]

/** What the kitchen reads: the table, what happened, and the dishes. */
export function kitchenTicket(data: MerchantData, tableOrder: TableOrder, title: string, dishes: Dish[], Memo = '') {
  return sheet(
    bold(tableName(data, tableOrder.TableNO)),
    bold(title),
    ...dishes.flatMap(dishLines),
    !!Memo && pair(wordsOf(data)('备注', 'Note'), Memo),
  )
}

export function preBill(data: MerchantData, tableOrder: TableOrder) {
  const text = wordsOf(data)
  const dishes = dishesOf(tableOrder)
  const { due } = totalsOf(tableOrder)
  return sheet(
    bold(storeOf(data, tableOrder.StoreID)?.StoreDesc ?? ''),
    bold(text('预结单', 'Bill')),
    bold(tableName(data, tableOrder.TableNO)),
    ...dishes.map((dish) => escaped(`${dish.RelContentName} × ${dish.Number}  ${amountOf(dish).toFixed(2)}`)),
    !!tableOrder.Discount && pair(text('整单优惠', 'Discount'), tableOrder.Discount.toFixed(2)),
    bold(`${text('应付', 'To pay')}: ${data.merchant.CurrencySymbol}${due.toFixed(2)}`),
  )
}

export const tableChange = (data: MerchantData, from: string, to: string) =>
  sheet(bold(wordsOf(data)('换桌', 'Table change')), bold(`${tableName(data, from)} → ${tableName(data, to)}`))
