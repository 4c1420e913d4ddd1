import { OWN_PAY_CODES, type PayMethodLine } from '@/core/orders/payCodes'
import { parseJsonField } from '@/core/values/records'
import { roundMoney, toNumber, type Amount } from '@/core/values/money'
import type { TextName } from '@/core/language/textKeys'

type Flag = number | string | null

/** Asks for money or goods back, or for a whole order to be undone. Each share of the money is settled by itself. */
export interface ReturnRequest extends Partial<Record<(typeof OWN_PAY_CODES)[number], Amount>> {
  RowID?: string
  ReturnPaperNO: string
  PaperNO: string
  /** 0 pending, 1 rejected, 2 approved, 99 failed. */
  Tag: Flag
  /** 100 for an amount or some goods, else the whole order. */
  Type: Flag
  TypeDesc?: string
  CreateDateUtc?: string
  CreateDate?: string
  NonMemberUserName?: string
  MemberUserName?: string
  NonMemberMobile?: string
  Mobile?: string
  RelContentNames?: string
  OrderAmount?: Amount
  RefundAmount?: Amount
  Amount?: Amount
  /** Cash comes under one of two names. */
  XianJin?: Amount
  CashAmount?: Amount
  QRCode?: Amount
  DebitCard?: Amount
  /** Per share 0 open, 2 done; the QR share has two older marks besides, the one by hand has its date. */
  QRCodeRefundTag?: Flag
  IsRefund?: Flag
  RefundJSON?: unknown
  ManualRefundTag?: Flag
  CheckDate?: string | null
  DebitCardTag?: Flag
  PayMethodJSON?: unknown
}

const DONE = 2

const getRefundData = ({ RefundJSON }: ReturnRequest) => parseJsonField(RefundJSON) as { Tag?: Flag } | null | undefined

function getPayMethods({ PayMethodJSON }: ReturnRequest) {
  const methods = parseJsonField(PayMethodJSON)
  return Array.isArray(methods) ? (methods as PayMethodLine[]).filter(({ Amount }) => toNumber(Amount) !== 0) : []
}

export const refundAmountOf = ({ RefundAmount, Amount }: ReturnRequest) => toNumber(RefundAmount) || toNumber(Amount)

export const isAmountRefund = ({ Type }: ReturnRequest) => toNumber(Type) === 100

const isPending = ({ Tag }: ReturnRequest) => toNumber(Tag) === 0

const hasInterfaceRefundSuccess = (request: ReturnRequest) =>
  toNumber(request.QRCodeRefundTag) === DONE ||
  toNumber(request.IsRefund) > 0 ||
  toNumber(getRefundData(request)?.Tag) === 4

const hasManualRefundSuccess = ({ ManualRefundTag, CheckDate }: ReturnRequest) =>
  toNumber(ManualRefundTag) === DONE || !!CheckDate

const hasManualRefund = (request: ReturnRequest) =>
  (['XianJin', 'CashAmount', ...OWN_PAY_CODES] as const).some((code) => toNumber(request[code]) > 0)

const hasDebitCardSuccess = ({ DebitCardTag }: ReturnRequest) => toNumber(DebitCardTag) === DONE

const hasCompletedRefundAction = (request: ReturnRequest) =>
  (toNumber(request.QRCode) > 0 && hasInterfaceRefundSuccess(request)) ||
  (hasManualRefund(request) && hasManualRefundSuccess(request)) ||
  (toNumber(request.DebitCard) > 0 && hasDebitCardSuccess(request))

const canScanRefund = (request: ReturnRequest) =>
  isPending(request) &&
  !hasInterfaceRefundSuccess(request) &&
  toNumber(request.QRCodeRefundTag) === 0 &&
  toNumber(request.QRCode) > 0

/** The acquirer may go on refusing its share when another one is paid, so that the request can't be rejected either. */
const canPayInCash = (request: ReturnRequest) => canScanRefund(request) && hasCompletedRefundAction(request)

const canManualRefund = (request: ReturnRequest) =>
  isPending(request) && toNumber(request.ManualRefundTag) === 0 && hasManualRefund(request)

const canDebitCardRefund = (request: ReturnRequest) =>
  isPending(request) && toNumber(request.DebitCardTag) === 0 && toNumber(request.DebitCard) > 0

/** Goods alone come back, so no share is there to be approved. */
const canZeroAmountReturnApprove = (request: ReturnRequest) =>
  isPending(request) && isAmountRefund(request) && refundAmountOf(request) === 0 && !hasCompletedRefundAction(request)

const canRejectRefund = (request: ReturnRequest) => isPending(request) && !hasCompletedRefundAction(request)

/** What can still be done with a request: pay one of its shares back, or refuse it. */
const ACTION_RULES = {
  qr: canScanRefund,
  cash: canPayInCash,
  manual: (request: ReturnRequest) => canManualRefund(request) || canZeroAmountReturnApprove(request),
  debit: canDebitCardRefund,
  reject: canRejectRefund,
}
export type ReviewAction = keyof typeof ACTION_RULES

export const reviewActions = (request: ReturnRequest) =>
  (Object.keys(ACTION_RULES) as ReviewAction[]).filter((action) => ACTION_RULES[action](request))

export const hasAnyReviewAction = (request: ReturnRequest) => reviewActions(request).length > 0

/** What goes back by each way of payment. `names` are the merchant's own, `text` looks up the page's. */
export function refundPayItems(
  request: ReturnRequest,
  names: Map<string, string>,
  text: (name: TextName<'returnReview'>) => string,
) {
  const isDoneByHand = hasManualRefundSuccess(request)
  const shares = [
    {
      key: 'XianJin',
      label: text('cash'),
      amount: roundMoney(toNumber(request.XianJin) + toNumber(request.CashAmount)),
      isDone: isDoneByHand,
    },
    {
      key: 'QRCode',
      label: text('qrCode'),
      amount: toNumber(request.QRCode),
      isDone: hasInterfaceRefundSuccess(request),
    },
    {
      key: 'DebitCard',
      label: text('debitCard'),
      amount: toNumber(request.DebitCard),
      isDone: hasDebitCardSuccess(request),
    },
    ...OWN_PAY_CODES.map((key, index) => ({
      key,
      label: names.get(key) || `${text('paymentMethod')}${index + 1}`,
      amount: toNumber(request[key]),
      isDone: isDoneByHand,
    })),
  ].filter(({ amount }) => amount > 0)
  if (shares.length) return shares
  return getPayMethods(request)
    .map(({ PayCode, PayDesc, Amount }) => ({
      key: PayCode,
      label: PayDesc || text('paymentMethod'),
      amount: toNumber(Amount),
      isDone: false,
    }))
    .filter(({ amount }) => amount > 0)
}
