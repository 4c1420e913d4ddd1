import type { RefundDetail, RefundForm } from '@/sales/refunds/orderRefundRules'
import type { ReturnRequest } from '@/sales/refunds/returnReviewRules'
import { hasRight, mobileFor, requireStore, worksIn } from '../access'
import { cents, subtract } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { priceOf, total } from '../ledger/draft'
import {
  lineTipsLeft,
  paidForGrants,
  refunded,
  rejectRefund,
  requestRefund,
  returnedOf,
  settleInCash,
  settleShare,
  tipLeft,
  waysBack,
} from '../ledger/refunds'
import { undoBy } from '../ledger/undo'
import { ORDER, PAY_CODES, REFUND, type Employee, type MerchantData, type Refund, type RefundShare } from '../model'
import { paymentsOf } from '../sales/posted'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { wordsOf } from '../words'
import { findOrder } from './counter'
import { customerOf, payName, requireSeen } from './rows'

/** What can go back: of the money that came in, the tip apart, less what was asked back already. */
answerObject<RefundDetail>('APP_OrderRefundDos', 'staff', ({ PaperNO }, data, caller) => {
  const order = findOrder(data, PaperNO)
  // Whoever makes refunds also makes those of colleagues' orders.
  if (hasRight(caller.employee, 'ReturnOrder')) requireStore(caller, order)
  else requireSeen(caller, order)
  const { ChargeDay, MemberID, NonMember } = order
  const visit = { ChargeDay, MemberID, NonMember }
  if (order.Tag !== ORDER.paid) {
    // An unpaid order can only be voided, and of a voided one everything goes back already.
    const SalePrice = priceOf(order)
    const VoidOnlyAmount = order.Tag === ORDER.unpaid ? SalePrice : 0
    return { ...visit, PaperNO: order.PaperNO, SalePrice, VoidOnlyAmount, $1: [] }
  }
  const tips = lineTipsLeft(data, order)
  const TipAmount = tipLeft(data, order)
  const asked = refunded(data, order.PaperNO, { asked: true })
  return {
    ...visit,
    PaperNO: order.PaperNO,
    SalePrice: subtract(total(order.payments), order.TipAmount),
    VoidOnlyAmount: paidForGrants(order),
    TipAmount,
    RefundAmount: subtract(total(asked), subtract(order.TipAmount, TipAmount)),
    RequestEmployeeID: data.refunds.findLast((refund) => refund.PaperNO === order.PaperNO)?.EmployeeID,
    $1: order.lines.map(({ Idx, Type, RelContentID, RelContentName, Number, SalePrice, SKU }, index) => {
      const returned = returnedOf(data, order.PaperNO, Idx)
      return {
        RowID: `${order.PaperNO}-${Idx}`,
        Idx,
        Type,
        RelContentID,
        RelContentName,
        Number,
        SalePrice,
        SKU,
        ReturnedQty: returned.Qty,
        ReturnedAmount: returned.Amount,
        LineTipAmount: tips[index],
      }
    }),
    $2: [order.payments],
    $3: [Object.fromEntries(PAY_CODES.map((code) => [`${code}Desc`, payName(data, code)]))],
    $4: [{ ...asked, Amount: total(asked) }],
  }
})

answerPost<RefundForm>('APP_OrderRefundSubmit', 'ReturnOrder', (form, data, caller) => {
  const lines = rowsOf(form, ['OrderIdx', 'ReturnQty', 'ReturnAmount', 'StockHandleType']).map((row) => ({
    OrderIdx: numberOf(row.OrderIdx),
    Qty: numberOf(row.ReturnQty),
    Amount: cents(row.ReturnAmount),
    StockHandleType: numberOf(row.StockHandleType),
  }))
  const request = { payments: paymentsOf(form), TipAmount: cents(form.ReturnTipAmount), lines }
  const order = findOrder(data, form.PaperNO)
  requireStore(caller, order)
  const { ReturnPaperNO } = requestRefund(data, order, request, undoBy(caller))
  return { ReturnPaperNO }
})

function requestRow(data: MerchantData, employee: Employee, refund: Refund) {
  const { PaperNO, ReturnPaperNO, Tag, Type, CreateDate, CheckDate } = refund
  const { QRCodeRefundTag, ManualRefundTag, DebitCardTag } = refund
  const text = wordsOf(data)
  const order = findOrder(data, PaperNO)
  const mobile = data.members.find(({ MemberID }) => MemberID === order.MemberID)?.Mobile ?? ''
  const returned = order.lines.filter(({ Idx }) => refund.lines.some(({ OrderIdx }) => OrderIdx === Idx))
  return {
    ...customerOf(data, order, employee),
    Mobile: mobileFor(employee, mobile),
    RowID: ReturnPaperNO,
    ReturnPaperNO,
    PaperNO,
    Tag,
    Type,
    TypeDesc: Type ? text('部分退款', 'Partial refund') : text('整单退款', 'Whole order'),
    CreateDate,
    RelContentNames: returned.map(({ RelContentName }) => RelContentName).join(', '),
    OrderAmount: priceOf(order),
    RefundAmount: total(refund.payments),
    // Until all is approved, each share stays under the way in which it was paid.
    ...(Tag === REFUND.approved ? waysBack(refund) : refund.payments),
    QRCodeRefundTag,
    ManualRefundTag,
    DebitCardTag,
    CheckDate,
  }
}

answerQuery<ReturnRequest>(
  'PC_TradReturnStd',
  'staff',
  ({ StoreID, UserName, BegDate, EndDate, Tag }, data, { employee }) =>
    data.refunds
      .toReversed()
      .filter((refund) => {
        const day = refund.CreateDate.slice(0, 10)
        const isHere = passes(refund.StoreID, StoreID) && worksIn(employee, refund.StoreID)
        return isHere && passes(refund.Tag, Tag) && day >= BegDate && day <= EndDate
      })
      .map((refund) => requestRow(data, employee, refund))
      .filter(({ NonMemberUserName, MemberUserName }) => finds(UserName, NonMemberUserName, MemberUserName)),
)

const isOfWholeOrder = ({ Type }: Refund) => Type === 0

export function findRefund({ refunds }: MerchantData, caller: Caller, matches: (refund: Refund) => boolean) {
  const refund = refunds.findLast(matches)
  if (!refund) throw new Refusal('This refund request is not known.')
  requireStore(caller, refund)
  return refund
}

const settle = (share: RefundShare) => (form: Parameters, data: MerchantData, caller: Caller) => {
  const refund = findRefund(data, caller, ({ ReturnPaperNO }) => isSame(ReturnPaperNO, form.ReturnPaperNO))
  if (isSame(form.QRCodeInCash, 1)) settleInCash(data, refund, undoBy(caller))
  else settleShare(data, refund, share, undoBy(caller))
}

answerPost('PC_V2OrderReturnCheck', 'ReturnOrder', settle('ManualRefundTag'))
answerPost('PC_V2OrderReturnDebitCardCheck', 'ReturnOrder', settle('DebitCardTag'))

answerPost<Pick<ReturnRequest, 'ReturnPaperNO'>>(
  'App_V2MemberOrderReturnAmountDel',
  'ReturnOrder',
  ({ ReturnPaperNO }, data, caller) => {
    const isMeant = (refund: Refund) => !isOfWholeOrder(refund) && isSame(refund.ReturnPaperNO, ReturnPaperNO)
    rejectRefund(data, findRefund(data, caller, isMeant), undoBy(caller))
  },
)

answerPost<Pick<ReturnRequest, 'PaperNO'>>('App_V2MemberOrderReturnDel', 'ReturnOrder', ({ PaperNO }, data, caller) => {
  rejectRefund(
    data,
    findRefund(data, caller, (refund) => isOfWholeOrder(refund) && isSame(refund.PaperNO, PaperNO)),
    undoBy(caller),
  )
})
