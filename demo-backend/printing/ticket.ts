import { currencySign } from '@/core/region/merchantBrandRules'
import { dayjs } from '@/core/values/dates'
import { maskNumber } from '../access'
import { cents, sum } from '../amounts'
import { arrearsOf, repaidFor } from '../ledger/arrears'
import { priceOf, total } from '../ledger/draft'
import { paymentsAtSale } from '../ledger/refunds'
import { amountOf, dishesOf, openAmountOf } from '../ledger/tables'
import { receivedAt } from '../ledger/tableState'
import { ORDER, type Dish, type MerchantData, type Order, type OrderLine, type Round } from '../model'
import type { Store, TableOrder } from '../model'
import { payMethodsOf } from '../orders/rows'
import { GOODS_LINES } from '../ledger/sales'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { employeeName } from '../staff/names'
import { businessDay, storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { bold, escaped, pair, sheet, styled } from './markup'
import { kitchenLayout, receiptLayout, type Layout } from './templates'

const storeOf = ({ stores }: MerchantData, store: string) => stores.find(({ StoreID }) => StoreID === store)

const DATE_FORMATS: Record<string, string> = { DMY_SLASH: 'DD/MM/YYYY', MDY_SLASH: 'MM/DD/YYYY', DMY_DOT: 'DD.MM.YYYY' }

/** A moment as the store writes dates and times. */
function momentText(store: Store | undefined, moment: string) {
  const date = DATE_FORMATS[store?.DateFormat ?? ''] ?? 'YYYY-MM-DD'
  return dayjs.utc(moment).format(`${date} ${store?.TimeFormat === 'H12' ? 'h:mm:ss A' : 'HH:mm:ss'}`)
}

/** Counts the store's table orders anew each business day, so that a night's tables have different numbers. */
function dailyNumberOf(data: MerchantData, tableOrder: TableOrder) {
  const store = findStore(data, tableOrder.StoreID)
  const dayOf = ({ CreateDate }: TableOrder) => businessDay(CreateDate, store)
  const daysOrders = data.tableOrders.filter(
    (other) => other.StoreID === store.StoreID && dayOf(other) === dayOf(tableOrder),
  )
  return daysOrders.indexOf(tableOrder) + 1
}

const tableName = ({ tables }: MerchantData, number: string | undefined) =>
  tables.find(({ TableNO }) => TableNO === number)?.TableDesc ?? ''
const moneyOf = (data: MerchantData) => (amount: number) => currencySign(data.merchant) + amount.toFixed(2)

/** The log shows text only, so a barcode is drawn with bars around its number. */
const barcode = (number: string) => escaped(`|||| ${number} ||||`)

/** A picture, too, is shown by its name. */
const picture = (name: string, url: string | undefined) => !!url && styled(`[${name}]`, { align: 2 })

const logoOf = (data: MerchantData, { has, template }: Layout) =>
  has('base', 'Logo') && picture(wordsOf(data)('商标', 'Logo'), template.base?.Logo?.Url || data.merchant.LogoUrl)

const noteLine = (data: MerchantData, note: string) => !!note && `  ${pair(wordsOf(data)('备注', 'Note'), note)}`

const titleOf = ({ heading, template }: Layout) =>
  heading('PaperType', !!template.base?.PaperType?.text && bold(String(template.base.PaperType.text)))

type SoldLine = Pick<OrderLine, 'RelContentID' | 'RelContentName' | 'Number' | 'SalePrice' | 'SKU' | 'Memo' | 'combo'>

/** "Code Name Variant × 2 @ price", with the parts that the template asks for. */
function goodsText(data: MerchantData, { has }: Layout, line: Dish | SoldLine, unitPrice: number) {
  const goods = data.goods.find(({ GoodsID }) => GoodsID === line.RelContentID)
  const parts = [
    has('goods', 'GoodsNO') && goods?.GoodsNO,
    line.RelContentName,
    has('goods', 'Spec') && goods?.SpecType && `[${goods.Spec}${goods.SpecType}]`,
    `× ${line.Number}`,
    has('goods', 'Price') && `@ ${moneyOf(data)(unitPrice)}`,
  ]
  return parts.filter(Boolean).join(' ')
}

function receiptGoods(data: MerchantData, layout: Layout, lines: SoldLine[]) {
  const { has, template } = layout
  const isMerged = template.goods?.specPrintType === 1
  const rows = lines.flatMap((line) => {
    const options = has('goods', 'SKUKV') && line.SKU
    const named = isMerged && options ? { ...line, RelContentName: `${line.RelContentName} (${options})` } : line
    const subtotal = has('goods', 'SubTotal') ? `  ${moneyOf(data)(line.SalePrice)}` : ''
    return [
      escaped(goodsText(data, layout, named, cents(line.SalePrice / (line.Number || 1))) + subtotal),
      !isMerged && options && escaped(`  ${options}`),
      ...(line.combo ?? []).map((part) => escaped(`  ${part.RelContentDesc} × ${part.Number}`)),
      has('base', 'Memo') && noteLine(data, line.Memo),
    ]
  })
  return styled(sheet(goodsHeader(data, layout), ...rows), { size: template.goods?.size })
}

const goodsHeader = (data: MerchantData, { has }: Layout) =>
  has('goods', 'Title') && `<u>${wordsOf(data)('商品 × 数量', 'Item × quantity')}</u>`

function receiptCustomer(data: MerchantData, { section }: Layout, { MemberID, delivery }: Order) {
  const text = wordsOf(data)
  const member = data.members.find((item) => item.MemberID === MemberID)
  const cards = data.memberCards.filter((card) => card.MemberID === MemberID)
  return section('member', {
    UserName: pair(text('会员', 'Member'), member?.UserName),
    MemberNO: pair(text('卡号', 'Card number'), member?.MemberNO),
    // All staff can read the print log, also those who may not see customers' numbers.
    Mobile: pair(text('手机', 'Mobile'), maskNumber(member?.Mobile ?? '')),
    UserAddress: pair(text('地址', 'Address'), delivery?.Address),
    Balance: !!cards.length && pair(text('余额', 'Balance'), moneyOf(data)(sum(...cards.map(({ Amount }) => Amount)))),
    Point: pair(text('积分', 'Points'), member?.Points),
  })
}

/** What the customer still owes for an order: its arrears, and the share that is to come by phone. */
const owedFor = (data: MerchantData, order: Order) =>
  sum(
    order.Tag === ORDER.unpaid ? order.payments.QRCode : 0,
    ...order.lines.map((line) => arrearsOf(data, order, line).left),
  )

/** `title` says why the receipt is printed, such as "Reprint". */
export function receipt(data: MerchantData, order: Order, title: string, withGoods: boolean) {
  const text = wordsOf(data)
  const money = moneyOf(data)
  const layout = receiptLayout(data)
  const { heading, section, template } = layout
  const { PaperNO, SeqOrderNO, TablePaperNO, TipAmount, payments } = order
  const SalePrice = priceOf(order)
  const store = storeOf(data, order.StoreID)
  const tableOrder = data.tableOrders.find((item) => TablePaperNO && item.PaperNO === TablePaperNO)
  const number = SeqOrderNO || (tableOrder && dailyNumberOf(data, tableOrder))
  const off = sum(order.Discount, order.GoodsDiscount)
  const received = payMethodsOf(data, [paymentsAtSale(order), repaidFor(data, PaperNO)])
  const owed = owedFor(data, order)
  return sheet(
    logoOf(data, layout),
    heading('StoreDesc', bold(store?.StoreDesc ?? '')),
    titleOf(layout),
    title && bold(title),
    heading('TableNO', tableOrder && bold(`${text('桌台', 'Table')} ${tableName(data, tableOrder.TableNO)}`)),
    heading('Seq', !!number && bold(`#${number}`)),
    heading('Memo', pair(text('备注', 'Note'), order.Memo)),
    section('base', {
      PaperNOBarcode: barcode(PaperNO),
      PaperNO: pair(text('单号', 'Order'), PaperNO),
      SaleDate: pair(text('时间', 'Time'), momentText(store, order.CreateDate)),
      Operator: pair(text('收银', 'Served by'), employeeName(data, order.EmployeeID)),
    }),
    receiptCustomer(data, layout, order),
    withGoods && receiptGoods(data, layout, order.lines),
    section('pay', { OrigPrice: pair(text('原价', 'Original price'), money(sum(SalePrice, off))) }),
    !!off && pair(text('已优惠', 'You saved'), money(off)),
    section('goods', { Sum: bold(`${text('合计', 'Total')}: ${money(SalePrice)}`) }),
    !!TipAmount && pair(text('小费', 'Tip'), money(TipAmount)),
    ...received.map(({ PayDesc, Amount }) => styled(pair(PayDesc, money(Amount)), template.pay)),
    !!owed && bold(`${text('尚欠', 'Still to pay')}: ${money(owed)}`),
    !!payments.QRCode &&
      section('pay', {
        PayPaperNO: pair(text('支付单号', 'Payment reference'), PaperNO),
        PayPaperNOBarcode: barcode(PaperNO),
      }),
    section('other', {
      StoreTel: pair(text('电话', 'Phone'), store?.Tel),
      Address: escaped(store?.StoreAddress ?? ''),
      Text: String(template.other?.Text ?? '')
        .split('\n')
        .map(escaped)
        .join('<br>'),
      Image: picture(text('图片', 'Picture'), template.other?.Image?.Url),
      PrintDate: store && pair(text('打印时间', 'Printed at'), momentText(store, storeTime(store))),
    }),
  )
}

const unitPriceOf = (dish: Dish) => amountOf({ ...dish, Number: 1 })

/**
 * A combo is followed by its dishes, counted for all its portions. Waiters write one note for a whole round, so that is
 * the note of each of its dishes.
 */
function dishLines(data: MerchantData, layout: Layout, dish: Dish, Memo: string) {
  const optionsOf = ({ SKU }: { SKU: string }) => (SKU && layout.has('goods', 'SKUKV') ? ` (${SKU})` : '')
  const lines = [
    goodsText(data, layout, dish, unitPriceOf(dish)) + optionsOf(dish),
    ...comboDishes(dish).map((part) => `- ${part.RelContentName} × ${part.Number}${optionsOf(part)}`),
  ]
  return [...lines.map(escaped), layout.has('goods', 'GoodsMemo') && noteLine(data, Memo)]
}

const portionsOf = <Portions extends { Number: number }>(dish: Portions): Portions[] =>
  Array(Math.ceil(dish.Number)).fill({ ...dish, Number: 1 })

/** The dishes of each ticket, by the template's print mode. */
function splitByMode({ has }: Layout, dishes: Dish[]) {
  if (has('base', 'CopyPrint')) return [dishes, dishes]
  if (has('base', 'SinglePrint')) return dishes.map((dish) => [dish])
  if (has('base', 'SingleQtyPrint')) return dishes.flatMap(portionsOf).map((dish) => [dish])
  return [dishes]
}

export interface KitchenJob {
  StoreID: string
  /** Who ordered, when, and the note. */
  round: Pick<Round, 'EmployeeID' | 'CreateDate' | 'Memo'>
  /** Empty for an order from the counter, whose number is called. */
  table: string
  number: number
  People?: number
  dishes: Dish[]
  /** Says that these are no new dishes, such as "Cancelled". It is printed whatever the template says. */
  alert?: string
}

export const tableJob = (
  data: MerchantData,
  tableOrder: TableOrder,
  round: Round,
  dishes = round.dishes,
): KitchenJob => ({
  StoreID: tableOrder.StoreID,
  round,
  table: tableName(data, tableOrder.TableNO),
  number: dailyNumberOf(data, tableOrder),
  People: tableOrder.People,
  dishes,
})

/** What the kitchen of a restaurant makes for a sale, whichever till it comes from. */
export const dishesSold = <Line extends Pick<OrderLine, 'Type'>>(data: MerchantData, lines: Line[]) =>
  settingOf(data, 'SysVersion') === 'canyin' ? lines.filter(({ Type }) => GOODS_LINES.includes(Type)) : []

export const counterJob = (data: MerchantData, order: Order): KitchenJob => ({
  StoreID: order.StoreID,
  round: order,
  table: '',
  number: order.SeqOrderNO,
  dishes: dishesSold(data, order.lines).map((line) => {
    const { RelContentID, RelContentName, SKUKV, Number, SalePrice, combo } = line
    const SKU = [line.SKU, line.Memo].filter(Boolean).join(', ')
    const Price = cents(SalePrice / (Number || 1))
    const prices = { Price, OrigPrice: Price, SaleSKUPrice: 0, SaleSKUPrice_orig: 0 }
    return { RelContentID, RelContentName, SKU, SKUKV, Number, ...prices, PrintQty: 0, combo }
  }),
})

/** What the kitchen reads: where the dishes go, what happened, and the dishes. */
export function kitchenTickets(data: MerchantData, job: KitchenJob) {
  const { StoreID, round, table, number, People, dishes, alert } = job
  const text = wordsOf(data)
  const layout = kitchenLayout(data, StoreID)
  const { heading, section, template } = layout
  return (alert ? [dishes] : splitByMode(layout, dishes)).map((own) =>
    sheet(
      heading('TableNO', !!table && bold(table)),
      alert ? styled(bold(alert), template.base?.PaperType) : titleOf(layout),
      !alert && own.some(({ PrintQty }) => PrintQty > 0) && bold(text('补打', 'Reprint')),
      // The kitchen knows an order from the counter by its number alone, whatever the template says.
      heading('Seq', bold(`#${number}`)) || (!table && bold(`#${number}`)),
      section('base', {
        People: !!People && pair(text('人数', 'Guests'), People),
        Operator: pair(text('操作员', 'Served by'), employeeName(data, round.EmployeeID)),
        SaleDate: pair(text('时间', 'Time'), momentText(storeOf(data, StoreID), round.CreateDate)),
      }),
      styled(
        sheet(goodsHeader(data, layout), ...own.flatMap((dish) => dishLines(data, layout, dish, round.Memo))),
        template.goods,
      ),
      section('goods', { Sum: pair(text('合计', 'Total'), sum(...own.map((dish) => dish.Number))) }),
      !alert && heading('Memo', pair(text('备注', 'Note'), round.Memo)),
    ),
  )
}

export const comboDishes = ({ combo = [], Number }: Dish) =>
  combo.map((part) => ({ ...part, RelContentName: part.RelContentDesc, Number: part.Number * Number }))

/** One label for each portion. */
export const labels = (
  { table, number }: Pick<KitchenJob, 'table' | 'number'>,
  dish: Pick<Dish, 'RelContentName' | 'SKU' | 'Number'>,
) =>
  portionsOf(dish).map((_, index) =>
    sheet(
      bold(dish.RelContentName),
      escaped(dish.SKU),
      escaped(`${table || `#${number}`}  ${index + 1}/${dish.Number}`),
    ),
  )

/** All dishes of a table under a title, in the receipt's layout. */
function tableSheet(data: MerchantData, tableOrder: TableOrder, title: string) {
  const layout = receiptLayout(data)
  const { heading, template } = layout
  const lines = dishesOf(tableOrder).map((dish) => ({ ...dish, SalePrice: amountOf(dish), Memo: '' }))
  return sheet(
    logoOf(data, layout),
    heading('StoreDesc', bold(storeOf(data, tableOrder.StoreID)?.StoreDesc ?? '')),
    styled(bold(title), template.base?.PaperType),
    heading('TableNO', bold(tableName(data, tableOrder.TableNO))),
    heading('Seq', bold(`#${dailyNumberOf(data, tableOrder)}`)),
    receiptGoods(data, layout, lines),
  )
}

export const tableDishes = (data: MerchantData, tableOrder: TableOrder) =>
  tableSheet(data, tableOrder, wordsOf(data)('整桌菜品', 'All dishes'))

export function preBill(data: MerchantData, tableOrder: TableOrder) {
  const text = wordsOf(data)
  const received = total(receivedAt(data, tableOrder))
  return sheet(
    tableSheet(data, tableOrder, text('预结单', 'Bill')),
    !!tableOrder.Discount && pair(text('整单优惠', 'Discount'), tableOrder.Discount.toFixed(2)),
    !!received && pair(text('已付', 'Paid'), received.toFixed(2)),
    bold(`${text('应付', 'To pay')}: ${moneyOf(data)(openAmountOf(data, tableOrder))}`),
  )
}

export const tableChange = (data: MerchantData, from: string, to: string) =>
  sheet(bold(wordsOf(data)('换桌', 'Table change')), bold(`${tableName(data, from)} → ${tableName(data, to)}`))
