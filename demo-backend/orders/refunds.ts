import { cents, subtract } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { priceOf, total } from '../ledger/draft'
import {
  lineTipsLeft,
  refunded,
  rejectRefund,
  requestRefund,
  returnedOf,
  settleShare,
  tipLeft,
  type RefundShare,
} from '../ledger/refunds'
import { undoBy } from '../ledger/undo'
import { maskNumber } from '../members/members'
import { PAY_CODES, type Employee, type MerchantData, type Refund } from '../model'
import { paymentsOf } from '../sales/posted'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { requireRight, rightsOf } from '../staff/rights'
import { wordsOf } from '../words'
import { findOrder } from './counter'
import { customerOf, payName } from './rows'

/** What can go back: of the money that came in, the tip apart, less what was asked back already. */
answerObject('APP_OrderRefundDos', ({ PaperNO }, data) => {
  const order = findOrder(data, PaperNO)
  const tips = lineTipsLeft(data, order)
  const TipAmount = tipLeft(data, order)
  const asked = refunded(data, order.PaperNO, { asked: true })
  return {
    PaperNO: order.PaperNO,
    SalePrice: subtract(total(order.payments), order.TipAmount),
    TipAmount,
    RefundAmount: subtract(total(asked), subtract(order.TipAmount, TipAmount)),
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

answerPost('APP_OrderRefundSubmit', (form, data, caller) => {
  requireRight(caller, 'ReturnOrder')
  const lines = rowsOf(form, ['OrderIdx', 'ReturnQty', 'ReturnAmount', 'StockHandleType']).map((row) => ({
    OrderIdx: numberOf(row.OrderIdx),
    Qty: numberOf(row.ReturnQty),
    Amount: cents(row.ReturnAmount),
    StockHandleType: numberOf(row.StockHandleType),
  }))
  const request = { payments: paymentsOf(form), TipAmount: cents(form.ReturnTipAmount), lines }
  const { ReturnPaperNO } = requestRefund(data, findOrder(data, form.PaperNO), request, undoBy(caller))
  return { ReturnPaperNO }
})

function requestRow(data: MerchantData, employee: Employee, refund: Refund) {
  const { PaperNO, ReturnPaperNO, Tag, Type, CreateDate, CheckDate, payments } = refund
  const { QRCodeRefundTag, ManualRefundTag, DebitCardTag } = refund
  const text = wordsOf(data)
  const order = findOrder(data, PaperNO)
  const mobile = data.members.find(({ MemberID }) => MemberID === order.MemberID)?.Mobile ?? ''
  const returned = order.lines.filter(({ Idx }) => refund.lines.some(({ OrderIdx }) => OrderIdx === Idx))
  return {
    ...customerOf(data, order),
    Mobile: rightsOf(employee).ViewMobile ? mobile : maskNumber(mobile),
    RowID: ReturnPaperNO,
    ReturnPaperNO,
    PaperNO,
    Tag,
    Type,
    TypeDesc: Type ? text('部分退款', 'Partial refund') : text('整单退款', 'Whole order'),
    CreateDate,
    RelContentNames: returned.map(({ RelContentName }) => RelContentName).join(', '),
    OrderAmount: priceOf(order),
    RefundAmount: total(payments),
    ...payments,
    QRCodeRefundTag,
    ManualRefundTag,
    DebitCardTag,
    CheckDate,
  }
}

answerQuery('PC_TradReturnStd', ({ StoreID, UserName, BegDate, EndDate, Tag }, data, { employee }) =>
  data.refunds
    .toReversed()
    .filter((refund) => {
      const day = refund.CreateDate.slice(0, 10)
      return passes(refund.StoreID, StoreID) && passes(refund.Tag, Tag) && day >= BegDate && day <= EndDate
    })
    .map((refund) => requestRow(data, employee, refund))
    .filter(({ NonMemberUserName, MemberUserName }) => finds(UserName, NonMemberUserName, MemberUserName)),
)

const isOfWholeOrder = ({ Type }: Refund) => Type === 0

function findRefund({ refunds }: MerchantData, matches: (refund: Refund) => boolean) {
  const refund = refunds.findLast(matches)
  if (!refund) throw new Refusal('This refund request is not known.')
  return refund
}

const settle = (share: RefundShare) => (form: Parameters, data: MerchantData, caller: Caller) => {
  requireRight(caller, 'ReturnOrder')
  const refund = findRefund(data, ({ ReturnPaperNO }) => isSame(ReturnPaperNO, form.ReturnPaperNO))
  settleShare(data, refund, share, undoBy(caller))
}

answerPost('PC_V2OrderReturnCheck', settle('ManualRefundTag'))
answerPost('PC_V2OrderReturnDebitCardCheck', settle('DebitCardTag'))

answerPost('App_V2MemberOrderReturnAmountDel', ({ ReturnPaperNO }, data, caller) => {
  requireRight(caller, 'ReturnOrder')
  const isMeant = (refund: Refund) => !isOfWholeOrder(refund) && isSame(refund.ReturnPaperNO, ReturnPaperNO)
  rejectRefund(data, findRefund(data, isMeant))
})

answerPost('App_V2MemberOrderReturnDel', ({ PaperNO }, data, caller) => {
  requireRight(caller, 'ReturnOrder')
  rejectRefund(
    data,
    findRefund(data, (refund) => isOfWholeOrder(refund) && isSame(refund.PaperNO, PaperNO)),
  )
})
