import { PAY_CODES, type PayCode, type PayMethodLine } from '@/core/orders/payCodes'
import { isCode, type Code } from '@/core/values/codes'
import { roundMoney, toNumber, type Amount } from '@/core/values/money'

export const toAmount = toNumber

/** Tips are rounded like money, but to 4 decimals. */
export const roundRatio = (value: Amount) => Math.round(toAmount(value) * 10_000) / 10_000

const sum = <Item>(items: Item[], amount: (item: Item) => number) =>
  items.reduce((total, item) => total + amount(item), 0)

/** What is left of money or a quantity. Rounded, or 5.10 less 1.70 would not reach 3.40. */
const remaining = (value: Amount) => Math.max(roundMoney(value), 0)

/** An order line as the backend sends it; two names for one thing come from two kinds of lines. */
export interface RefundOrderLine {
  Idx?: number | string | null
  OrderIdx?: number | string | null
  RelContentID?: number | string | null
  GoodsID?: number | string | null
  RelContentName?: string
  GoodsName?: string
  Type?: number | string
  OrderType?: number | string
  Number?: Amount
  Qty?: Amount
  SalePrice?: Amount
  ReturnedQty?: Amount
  ReturnedAmount?: Amount
  CanReturnQty?: Amount
  CanReturnAmount?: Amount
  LineTipAmount?: Amount
  RowID?: string
  SKU?: string
  CardDesc?: string
}

type Amounts = Partial<Record<PayCode, Amount>>

export interface RefundDetail {
  /** The visit in whose details the whole order can be voided. */
  ChargeDay?: string
  MemberID?: Code
  NonMember?: Code
  SalePrice?: Amount
  /** The part of `SalePrice` that goes back only with the whole order: top-ups, packages, what awaits payment. */
  VoidOnlyAmount?: Amount
  TipAmount?: Amount
  /** Taken by earlier requests; wins over the amount of `$4`. */
  RefundAmount?: Amount
  /** Who has asked for the latest refund. */
  RequestEmployeeID?: Code
  $1?: RefundOrderLine[] | null
  /** Paid by each method. */
  $2?: Amounts[] | null
  /** The merchant's names of the methods. */
  $3?: Array<Partial<Record<`${PayCode}Desc`, string>>> | null
  /** Refunded by each method, and in all. */
  $4?: Array<Amounts & { Amount?: Amount }> | null
}

export type NormalizedRefundDetail = ReturnType<typeof normalizeRefundDetail>

export function normalizeRefundDetail(detail: RefundDetail) {
  const { $1, $2, $3, $4 } = detail
  const [paid, names, refunded] = [$2?.[0] ?? {}, $3?.[0] ?? {}, $4?.[0] ?? {}]
  const PayMethodList: PayMethodLine[] = PAY_CODES.map((PayCode) => ({
    PayCode,
    PayDesc: names[`${PayCode}Desc`] || PayCode,
    Amount: roundMoney(paid[PayCode]),
  })).filter(({ Amount }) => Amount > 0)
  const PayMethodRefund = PAY_CODES.map((PayCode) => ({
    PayCode,
    SuccessAmount: roundMoney(refunded[PayCode]),
    PendingAmount: 0,
  }))
  return {
    ...detail,
    GoodsList: $1 ?? [],
    PayMethodList,
    RefundSummary: { PayMethodRefund },
    OccupiedAmount: ($1 ?? $2 ?? $4) ? roundMoney(detail.RefundAmount ?? refunded.Amount) : 0,
  }
}

/** The kinds of lines that can be given back. */
const RETURNABLE_TYPES = ['0', '2', '11', '13', '22']

export interface ReturnableLine extends RefundOrderLine {
  CanReturnQty: number
  CanReturnAmount: number
  /** A line without this mark counts as selected when it returns anything. */
  selected?: boolean
  returnQty: Amount
  returnAmount: Amount
  /** 1 back into stock, 2 written off, 0 no change of stock. */
  stockHandleType: number | string
}

export function buildReturnableGoods({ GoodsList }: Pick<NormalizedRefundDetail, 'GoodsList'>) {
  return GoodsList.filter(({ OrderType, Type }) => RETURNABLE_TYPES.includes(String(OrderType ?? Type))).map((line) => {
    const sold = roundMoney(line.Number ?? line.Qty)
    const ReturnedQty = roundMoney(line.ReturnedQty)
    const ReturnedAmount = roundMoney(line.ReturnedAmount)
    return {
      ...line,
      Idx: line.Idx ?? line.OrderIdx,
      RelContentID: line.RelContentID ?? line.GoodsID,
      RelContentName: line.RelContentName ?? line.GoodsName,
      Type: line.Type ?? line.OrderType,
      Number: sold,
      ReturnedQty,
      ReturnedAmount,
      CanReturnQty: remaining(line.CanReturnQty ?? sold - ReturnedQty),
      CanReturnAmount: remaining(line.CanReturnAmount ?? roundMoney(line.SalePrice) - ReturnedAmount),
      selected: false,
      returnQty: 0,
      returnAmount: 0,
      stockHandleType: 1,
    } satisfies ReturnableLine
  })
}

export interface RefundPayRow {
  key: string
  desc: string
  paid: number
  used: number
  /** Can still be refunded. */
  value: number
  /** What the user asks back, the tip included. */
  refundPrice: Amount
}

export function buildRefundPayRows(
  { PayMethodList, RefundSummary }: Pick<NormalizedRefundDetail, 'PayMethodList' | 'RefundSummary'>,
  labels: Record<string, string> = {},
): RefundPayRow[] {
  return PayMethodList.map(({ PayCode, PayDesc, Amount }) => {
    const refunded = RefundSummary.PayMethodRefund.find((method) => method.PayCode === PayCode)
    const paid = roundMoney(Amount)
    const used = roundMoney((refunded?.SuccessAmount ?? 0) + (refunded?.PendingAmount ?? 0))
    const desc = labels[PayCode] || PayDesc || PayCode
    return { key: PayCode, desc, paid, used, value: remaining(paid - used), refundPrice: 0 }
  }).filter(({ paid }) => paid > 0)
}

const isSelected = ({ selected, returnQty, returnAmount }: ReturnableLine) =>
  selected ?? (toAmount(returnQty) > 0 || toAmount(returnAmount) > 0)

const lineTip = ({ LineTipAmount }: ReturnableLine) => Math.max(toAmount(LineTipAmount), 0)

/** The most tip that a return of goods may give back. */
export const sumSelectedLineTips = (lines: ReturnableLine[]) => roundRatio(sum(lines.filter(isSelected), lineTip))

/** The tip that goes back with the goods: of each line as much as of its goods. */
export function returnedTipAmount(lines: ReturnableLine[]) {
  const share = ({ returnQty, returnAmount, CanReturnQty, CanReturnAmount }: ReturnableLine) => {
    const returned =
      CanReturnQty > 0 ? toAmount(returnQty) / CanReturnQty : toAmount(returnAmount) / Math.max(CanReturnAmount, 1)
    return Math.min(Math.max(returned, 0), 1)
  }
  return roundRatio(sum(lines.filter(isSelected), (line) => lineTip(line) * share(line)))
}

export const isWithinAmount = (value: Amount, limit: Amount) =>
  toAmount(value) >= 0 && roundRatio(value) <= roundRatio(limit)

/** Why a refund can't be asked for; the empty text when it can. */
export type RefundFault =
  | ''
  | 'selectReturnGoods'
  | 'cannotBeNegative'
  | 'quantityAmountRequired'
  | 'goodsQtyExceeds'
  | 'goodsAmountExceeds'
  | 'missingOrderLine'
  | 'refundRequired'
  | 'amountExceeds'
  | 'refundLessThanTip'
  | 'requestExceedsSelectedGoods'
  | 'paymentAmountExceeds'

export function validateReturnLine(line: ReturnableLine): RefundFault {
  const { selected, CanReturnQty, CanReturnAmount } = line
  const [quantity, amount] = [toAmount(line.returnQty), toAmount(line.returnAmount)]
  if (selected === false) return ''
  if (quantity < 0 || amount < 0) return 'cannotBeNegative'
  if (selected && quantity === 0) return 'quantityAmountRequired'
  if (quantity > CanReturnQty) return 'goodsQtyExceeds'
  if (amount > CanReturnAmount) return 'goodsAmountExceeds'
  // What was given away, or refunded without its goods, is returned by quantity alone.
  if (quantity > 0 ? amount === 0 && CanReturnAmount > 0 : amount > 0) return 'quantityAmountRequired'
  return ''
}

export function validatePayRefund({ refundPrice, value }: RefundPayRow): RefundFault {
  if (toAmount(refundPrice) < 0) return 'cannotBeNegative'
  return toAmount(refundPrice) > value ? 'paymentAmountExceeds' : ''
}

export interface RefundRequest {
  /** 1 return goods and refund, 0 refund an amount only. */
  returnMode: number | string
  /** The tip given back, a part of what the pay methods refund. */
  returnTipAmount?: Amount
  goodsItems?: ReturnableLine[]
  payItems?: RefundPayRow[]
}

const returnsGoods = ({ returnMode }: RefundRequest) => isCode(returnMode, 1)

/** The first fault, in the order in which the screen shows what it concerns. */
export function validateRefundRequest(request: RefundRequest & { availableAmount: Amount }): RefundFault {
  const { availableAmount, goodsItems = [], payItems = [] } = request
  const total = roundMoney(sum(payItems, ({ refundPrice }) => toAmount(refundPrice)))
  const tip = roundRatio(request.returnTipAmount)
  const lines = returnsGoods(request) ? goodsItems.filter(isSelected) : []

  if (returnsGoods(request)) {
    if (!lines.length) return 'selectReturnGoods'
    const fault = goodsItems.map(validateReturnLine).find(Boolean)
    if (fault) return fault
    if (lines.some(({ Idx, RelContentID }) => (Idx ?? null) === null || !RelContentID)) return 'missingOrderLine'
  }
  if (total <= 0 && !lines.some(({ returnQty }) => toAmount(returnQty) > 0)) return 'refundRequired'
  if (total > roundMoney(availableAmount)) return 'amountExceeds'
  if (total < tip) return 'refundLessThanTip'
  if (returnsGoods(request)) {
    const goods = roundMoney(sum(lines, ({ returnAmount }) => toAmount(returnAmount)))
    if (total > roundMoney(goods + tip)) return 'requestExceedsSelectedGoods'
  }
  return payItems.map(validatePayRefund).find(Boolean) ?? ''
}

/** What `APP_OrderRefundSubmit` takes: one field per pay code that refunds, and one list per field of the lines. */
export function buildRefundPayload(request: RefundRequest & { PaperNO: string; StoreID: number | string }) {
  const { PaperNO, StoreID, returnMode, goodsItems = [], payItems = [] } = request
  const refunds = payItems
    .map(({ key, refundPrice }) => ({ key, refund: roundMoney(refundPrice) }))
    .filter(({ refund }) => refund > 0)
  const payments: { [Code in PayCode]?: number } = Object.fromEntries(refunds.map(({ key, refund }) => [key, refund]))
  const ReturnTipAmount = roundRatio(request.returnTipAmount)
  const lines = goodsItems.filter(isSelected)
  return {
    PaperNO,
    StoreID,
    ReturnMode: toAmount(returnMode),
    Amount: roundMoney(roundMoney(sum(refunds, ({ refund }) => refund)) - ReturnTipAmount),
    ReturnTipAmount,
    ...payments,
    ...(returnsGoods(request) && {
      OrderIdx: lines.map(({ Idx }) => Idx),
      GoodsID: lines.map(({ RelContentID }) => RelContentID),
      ReturnQty: lines.map(({ returnQty }) => roundMoney(returnQty)),
      ReturnAmount: lines.map(({ returnAmount }) => roundMoney(returnAmount)),
      StockHandleType: lines.map(({ stockHandleType }) => toAmount(stockHandleType)),
    }),
  }
}
export type RefundForm = ReturnType<typeof buildRefundPayload>
