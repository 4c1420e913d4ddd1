import type { TradeOrderRow } from '@/home/orders/tradeOrders'
import { mobileFor, requireStore, worksIn } from '../access'
import { passes } from '../filters'
import { paymentsLeft } from '../ledger/refunds'
import { ORDER, type Delivery, type Employee, type MerchantData, type Order } from '../model'
import { answerPath, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { takePage } from './paging'
import {
  amountsOf,
  comboRows,
  customerOf,
  historyOf,
  lineRow,
  maySee,
  payMethodsOf,
  paySuccessOf,
  refundSummary,
  typeName,
} from './rows'

export function findOrder({ orders }: MerchantData, PaperNO: unknown): Order {
  const order = orders.find((item) => item.PaperNO === String(PaperNO))
  if (!order) throw new Refusal('This order is not known.')
  return order
}

const BROUGHT = [1, 2, 4]

/** At the till and at the tables is everything that is neither delivered nor fetched; the filter calls it 100. */
const passesWay = (DistributionType: number, wanted: unknown) =>
  String(wanted) === '100' ? !BROUGHT.includes(DistributionType) : passes(DistributionType, wanted)

/** Restaurants and shops list orders line by line; each line carries its order's fields. */
function orderRows(data: MerchantData, order: Order, employee: Employee) {
  const { lines, delivery, TablePaperNO, DistributionType, Tag } = order
  const tableOrder = TablePaperNO ? data.tableOrders.find(({ PaperNO }) => PaperNO === TablePaperNO) : undefined
  const table = data.tables.find(({ TableNO }) => TableNO === tableOrder?.TableNO)
  const amounts = amountsOf(data, order)
  const wallet = paySuccessOf(order)
  const shared = {
    ...customerOf(data, order, employee),
    ...historyOf(data, order),
    ...(delivery && { ...delivery, Mobile: mobileFor(employee, delivery.Mobile) }),
    PaperNO: order.PaperNO,
    StoreID: order.StoreID,
    ChargeDay: order.ChargeDay,
    CreateDate: order.CreateDate,
    DistributionType,
    TableDesc: table?.TableDesc ?? '',
    TableCateDesc: data.categories.find(({ CateNO }) => CateNO === table?.CateNO)?.CateDesc ?? '',
    SeqOrderNO: order.SeqOrderNO || '',
    ChannelDesc: BROUGHT.includes(DistributionType) ? wordsOf(data)('小程序', 'Mini-program') : '',
    OrderTag: Tag,
    ...amounts,
    OrderSalePrice: amounts.SalePrice,
    GoodsDiscount: order.GoodsDiscount,
    Discount: order.Discount,
    PayMethodJSON: JSON.stringify(payMethodsOf(data, [paymentsLeft(data, order)])),
    PaySuccessJSON: wallet ? JSON.stringify(wallet) : '',
    RefundJSON: JSON.stringify(refundSummary(data, order)),
  }
  return lines.map((line) => {
    const { PaperID, RelContentID, RelContentName } = lineRow(data, order, line)
    return {
      ...shared,
      PaperID,
      RelContentID,
      RelContentName,
      OrderNumber: line.Number,
      SalePriceMoney: line.SalePrice.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 }),
      SKU: line.SKU,
      GoodsMemo: line.Memo,
      GoodsImage: data.goods.find(({ GoodsID }) => GoodsID === RelContentID)?.Url0 ?? '',
      OrderType: line.Type,
      TypeDesc: typeName(data, line.Type),
      ComboMustGoodsJSON: JSON.stringify(comboRows(line.combo, false)),
      ComboChooseGoodsJSON: JSON.stringify(comboRows(line.combo, true)),
    }
  })
}

/** Only orders that are delivered or fetched have the fields of a delivery. */
type Row = Omit<TradeOrderRow, keyof Delivery> & Partial<Pick<TradeOrderRow, keyof Delivery>>

answerQuery<Row>('APP_TradGoodsStd', 'staff', (parameters, data, { employee }) => {
  const { StoreID, PayTag, DistributionType } = parameters
  const orders = data.orders
    .filter(
      (order) =>
        order.Tag !== ORDER.cancelled &&
        passes(order.StoreID, StoreID) &&
        worksIn(employee, order.StoreID) &&
        passes(order.Tag, PayTag) &&
        passesWay(order.DistributionType, DistributionType) &&
        maySee(employee, order),
    )
    .reverse()
  return {
    rows: takePage(parameters, orders).flatMap((order) => orderRows(data, order, employee)),
    totals: { RowsCount: orders.length },
  }
})

// Orders of the mini-program are here as soon as they are made, and nobody else wants to know that one was handed over.
answerPath('POST', '/wxOrder/sync_order', 'staff', () => null)
answerPath('POST', '/wxOrder/upload_shipping_info', 'staff', ({ body, data }) => {
  findOrder(data, body.PaperNO)
})

const PICKUP = 2

/** The customer has fetched the order: its number is called no more, and the list of orders shows when it was. */
export function handOver(order: Order, { store }: Caller) {
  if (order.IsTaken) return
  order.IsTaken = 1
  if (order.delivery && order.DistributionType === PICKUP) {
    Object.assign(order.delivery, { DeliveryTag: 20, DeliveryFinishDate: storeTime(store) })
  }
}

answerPost('distributionType2_finish', 'staff', ({ PaperNO }, data, caller) => {
  const order = findOrder(data, PaperNO)
  requireStore(caller, order)
  const { delivery, DistributionType, Tag } = order
  if (!delivery || DistributionType !== PICKUP || Tag !== ORDER.paid) {
    throw new Refusal('This order is not to be picked up.')
  }
  handOver(order, caller)
})
