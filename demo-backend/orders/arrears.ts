import type { Arrears, Repayment, RepaymentForm } from '@/sales/arrears/repayments'
import { isSame } from '../filters'
import { arrearsOf, repayArrears } from '../ledger/arrears'
import { total } from '../ledger/draft'
import { undoBy } from '../ledger/undo'
import { ORDER, type MerchantData } from '../model'
import { collectRepayments } from '../payments/acquirer'
import { paymentsOf } from '../sales/posted'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'
import { findStore } from '../settings/stores'
import { findOrder } from './counter'
import { customerOf } from './rows'

function findLine(data: MerchantData, PaperNO: unknown, Idx: unknown) {
  const order = findOrder(data, PaperNO)
  const line = order.lines.find((line) => isSame(line.Idx, Idx))
  if (!line?.Arrears) throw new Refusal('Nothing is owed here.')
  return { order, line }
}

answerObject<Arrears>('App_V2ArrearPayInfo', 'staff', ({ PaperNO, Idx }, data) => {
  const { order, line } = findLine(data, PaperNO, Idx)
  const { repaid, left } = arrearsOf(data, order, line)
  const { MemberUserName, NonMemberUserName } = customerOf(data, order)
  return {
    ArrearPaperNO: `${order.PaperNO}-${line.Idx}`,
    MemberName: MemberUserName || NonMemberUserName,
    CreateDate: order.CreateDate,
    RelContentName: line.RelContentName,
    TotalAmount: line.SalePrice,
    Amount: repaid,
    // A payment by phone that still waits may never come.
    SurplusArrears: left,
  }
})

answerPost<RepaymentForm>('App_V2ArrearsPay', 'staff', (form, data, caller) => {
  const [, Idx] = String(form.ArrearPaperNO).split('-')
  const { order, line } = findLine(data, form.PaperNO, Idx)
  collectRepayments(caller.world, data, order)
  // Older apps don't name the store that takes the money.
  const { StoreID } = findStore(data, form.StoreID || order.StoreID)
  const by = { ...undoBy(caller), StoreID }
  const { PayPaperNO } = repayArrears(data, order, line.Idx, paymentsOf(form), by, form.UnpaidPaperNO)
  return { OrderPaperNO: PayPaperNO }
})

answerQuery<Repayment>('App_V2ArrearPayLog', 'staff', ({ PaperNO, Idx }, { repayments, employees }) =>
  repayments
    .filter((item) => item.PaperNO === PaperNO && isSame(item.OrderIdx, Idx) && item.Tag !== ORDER.cancelled)
    .map(({ PayPaperNO, CreateDate, Tag, EmployeeID, payments }) => ({
      RowID: PayPaperNO,
      PayPaperNO,
      CreateDate,
      Tag,
      Amount: total(payments),
      CreateUserName: employees.find((employee) => employee.EmployeeID === EmployeeID)?.UserName ?? '',
    }))
    .reverse(),
)
