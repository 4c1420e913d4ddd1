import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import { textsOf, translate } from '@/core/language/language'
import type { Amount } from '@/core/values/money'
import { parseRefundSummary } from '@/core/orders/refundSummary'
import { currentSession } from '@/core/backend/session'
import { logFailure } from '@/core/ui/failures'
import type { Code } from '@/core/values/codes'
import { parseJsonArray } from './jsonList'

/** Restaurants; shops of goods and clothing. */
export type Trade = 'canyin' | 'lingshou'

/** The words of a trade for its orders. */
export const orderWords = (trade: Trade) => textsOf(`homeTabs_${trade}.order`)
export type OrderText = ReturnType<typeof orderWords>

/** What the trade calls an order that is placed in the store. */
export const inStoreText = (trade: Trade) =>
  translate(trade === 'canyin' ? 'homeTabs_canyin.order.dineIn' : 'homeTabs_lingshou.order.cashier')

/** How an order reaches the customer. Any other value stands for the table or the till. */
export const WAY = { delivery: 1, pickup: 2, express: 4 } as const

export const ORDER_TAG = { paid: 0, unpaid: 20 } as const

/** `DeliveryTag` of an order that the customer has. */
export const HANDED_OVER = 20

export interface ComboItem {
  RelContentDesc: string
  Number: number
  /** On top of the combo's price. */
  SalePrice: Amount
  SKU: string
  /** The choice that an item was picked from, under either name. */
  GroupDesc?: string
  groupDesc?: string
}

interface OrderFields {
  PaperNO: string
  StoreID: Code
  DistributionType: number
  TableCateDesc: string
  TableDesc: string
  /** The number that is called when the order is ready. */
  SeqOrderNO: Code
  NonMember: number
  NonMemberUserName: string
  NonMemberMobile: string
  MemberID: Code
  MemberUserName: string
  NickName: string
  IsNewMember: number
  CreateDate: string
  /** Where the order was made. */
  ChannelDesc: string
  /** Who receives it. */
  Name: string
  Mobile: string
  Address: string
  AddressName: string
  Area: string
  DeliveryTag: number
  DeliverException: string
  /** The time asked for; empty: at once. */
  DeliverDate: string
  DeliveryFinishDate: string
  OrderTag: number
  /** Waits to be paid by phone. */
  QRCodePayAmount: Amount
  /** The price, discounts taken off. */
  OrderSalePrice: Amount
  GoodsDiscount: Amount
  Discount: Amount
  TipAmount: Amount
  CardAmount: Amount
  CashAmount: Amount
  RefundJSON?: unknown
}

interface LineFields {
  PaperID: string
  RelContentName: string
  OrderNumber: number
  SalePriceMoney: string
  SKU: string
  GoodsMemo: string
  GoodsImage: string
  OrderType: number
  TypeDesc: string
  ComboMustGoodsJSON?: unknown
  ComboChooseGoodsJSON?: unknown
}

/** The backend lists lines; each carries the fields of its order. */
export type TradeOrderRow = OrderFields & LineFields

export interface TradeOrderLine extends LineFields {
  ComboMustGoods: ComboItem[]
  /** By the name of the choice. */
  ComboChooseGoods: Map<string, ComboItem[]>
}

export interface TradeOrder extends OrderFields {
  RefundDisplay: ReturnType<typeof parseRefundSummary>
  lines: TradeOrderLine[]
}

function normalizeComboGoods(row: TradeOrderRow): TradeOrderLine {
  const ComboChooseGoods = new Map<string, ComboItem[]>()
  for (const item of parseJsonArray<ComboItem>(row.ComboChooseGoodsJSON)) {
    const group = item.GroupDesc || item.groupDesc || translate('homeTabs_canyin.order.optionalDishes')
    ComboChooseGoods.set(group, [...(ComboChooseGoods.get(group) ?? []), item])
  }
  return { ...row, ComboMustGoods: parseJsonArray(row.ComboMustGoodsJSON), ComboChooseGoods }
}

/**
 * The orders of a page. The latest row tells an order's own fields. One that began on an earlier page keeps the lines
 * that it had there, and no line comes twice.
 */
export function groupOrders(rows: TradeOrderRow[], earlier: TradeOrder[] = []) {
  const orders = new Map<string, TradeOrder>()
  for (const row of rows) {
    const { PaperNO } = row
    const before = orders.get(PaperNO) ?? earlier.find((order) => order.PaperNO === PaperNO)
    const lines = new Map(before?.lines.map((line) => [line.PaperID, line]))
    lines.set(row.PaperID, normalizeComboGoods(row))
    orders.set(PaperNO, { ...row, RefundDisplay: parseRefundSummary(row.RefundJSON), lines: [...lines.values()] })
  }
  return [...orders.values()]
}

/** Chinese addresses are written without blanks between their parts. */
export function deliveryAddress({ Address, AddressName, Area }: Pick<TradeOrder, 'Address' | 'AddressName' | 'Area'>) {
  const parts = [Address, AddressName, Area].filter(Boolean)
  return parts.join(/\p{Script=Han}/u.test(parts.join('')) ? '' : ' ')
}

export interface OrderFilter {
  PayTag: number
  DistributionType: number
}

/** Fetches what was ordered by chat. Nobody waits for it, and the HTTP client tells of a failure. */
function sync_order() {
  httpClient({ url: '/wxOrder/sync_order', method: 'POST' }).catch(logFailure)
}

export async function listTradeOrders(filter: OrderFilter & { start: number; length: number }) {
  sync_order()
  const { storeID } = currentSession()
  const { StdQuery } = await $frame.getStdQueryData<TradeOrderRow>('APP_TradGoodsStd', { ...filter, StoreID: storeID })
  return StdQuery
}

/** The customer has fetched the order: its chat is told first. */
export async function finishPickup(PaperNO: string) {
  await httpClient({ url: '/wxOrder/upload_shipping_info', method: 'POST', data: { PaperNO } })
  return $frame.postBusiness('distributionType2_finish', { PaperNO })
}

/** What a folded order shows of its lines. */
export const firstThree = <Item>(list: Item[] | null | undefined, expanded: boolean) =>
  Array.isArray(list) ? (expanded ? list : list.slice(0, 3)) : []
