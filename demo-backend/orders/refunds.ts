import { cents, subtract, sum } from '../amounts'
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

/** The order without what the customer still owes, and the tip apart; requests to be reviewed count as refunded. */
answerObject('APP_OrderRefundDos', ({ PaperNO }, data) => {
  const order = findOrder(data, PaperNO)
  const { lines, payments, TipAmount } = order
  const tips = lineTipsLeft(data, order)
  const asked = refunded(data, order.PaperNO, { asked: true })
  const tipLeft = sum(...tips)
  return {
    PaperNO: order.PaperNO,
    SalePrice: subtract(total(payments), TipAmount),
    TipAmount: tipLeft,
    RefundAmount: subtract(total(asked), subtract(TipAmount, tipLeft)),
    $1: lines.map((line, index) => {
      const { Idx, Type, RelContentID, RelContentName, Number, SalePrice, SKU } = line
      const { Qty, Amount } = returnedOf(data, order.PaperNO, Idx)
      return {
        RowID: `${order.PaperNO}-${Idx}`,
        ...{ Idx, Type, RelContentID, RelContentName, Number, SalePrice, SKU },
        ReturnedQty: Qty,
        ReturnedAmount: Amount,
        LineTipAmount: tips[index],
      }
    }),
    $2: [payments],
    $3: [Object.fromEntries(PAY_CODES.map((code) => [`${code}Desc`, payName(data, code)]))],
    $4: [{ ...asked, Amount: total(asked) }],
  }
})
