import { expect, it } from 'vitest'
import { addLine, countService } from '@/checkout/order/orderLines'
import { createOrderValue, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { payInOne } from '@/checkout/payment/paySplit'
import { applyTip, splitTipByLine } from '@/checkout/tips/tipRules'
import { calcTotals } from '@/checkout/order/totals'
import { singleSaleForm, tipServiceRows } from './singleSale'

const sale = { StoreID: 1, now: new Date(2025, 4, 2, 9, 0, 7), recordsGuest: false }

/** Two shampoos and a cut for 50. */
function order(given: Partial<OrderConfirmValue> = {}) {
  const value = createOrderValue({ OrderDate: new Date(2025, 4, 1, 14, 30, 59), ...given })
  const seller = { userID: 7, userName: 'An' }
  addLine(value, 'goods_3', { type: 'goods', desc: 'Shampoo', price: 20, qty: 2 }, { item: {}, seller })
  const cut = { SaleCommission: 9, SaleCommissionType: 3 }
  addLine(value, countService(value, 'service_12'), { type: 'service', desc: 'Cut', price: 50 }, { item: cut, seller })
  return value
}

function pay(value: OrderConfirmValue, tip = 0) {
  applyTip(value, tip)
  calcTotals(value)
  payInOne(value.pay, 'xianjin')
  const rows = tipServiceRows(value)
  value.EmployeeTipDetails = splitTipByLine(rows, [{ employeeId: '7', tipAmount: tip }])
  return rows
}

it('sends what was sold, with the time that was chosen and the second of the post', () => {
  const value = order()
  pay(value)
  expect(singleSaleForm(value, sale)).toMatchObject({
    ...{ Sex: '男', MakeOrder_PaperNO: '', OrderDate: '2025-05-01 14:30:07', StoreID: 1 },
    ...{ Amount: 90, TipAmount: 0, XianJin: 90, QRCode: 0 },
    ...{ GoodsID: ['3'], GoodsQty: [2], GoodsTotal: [40], GoodsOrderIdx: [1], GoodsEmployeeID: ['7'] },
    ...{ ServiceID: ['12'], ServiceTotal: [50], ServiceOrderIdx: [2], ServiceDMCode: [''], ServiceSaleCommission: [9] },
    ...{ ServiceEmployeeOrderIdx: [2], ServiceEmployeeID: ['7'], ServiceEmployeeWorkStationType: [0] },
  })
})

it('gives a tip once to somebody who works at two stations, and the whole sale to everybody', () => {
  const value = order({ workCommissionType: 2 })
  value.employee.service_12_1 = {
    '7_WorkStation1': { name: 'An', employeeType: 1, workCommission1: 5 },
    '7_WorkStation2': { name: 'An', employeeType: 2, workCommission2: 3 },
  }
  expect(pay(value, 10)).toEqual([1, 2].map(() => ({ orderIdx: 2, employeeId: '7', employeeName: 'An', amount: 50 })))
  expect(singleSaleForm(value, sale)).toMatchObject({
    ...{ Amount: 100, TipAmount: 10, ServiceEmployeeTipAmount: [10, 0], ServiceEmployeeSaleCommission: [9, 9] },
    ...{ ServiceEmployeeID: ['7', '7'], ServiceEmployeeWorkStationType: [1, 2], ServiceEmployeeWorkCommission: [5, 3] },
  })
})

it.each([
  { case: 'a member', MemberID: 'M1', recordsGuest: true, sent: { MemberID: 'M1' } },
  {
    case: 'a guest whom the merchant records',
    recordsGuest: true,
    sent: { NonMemberUserName: 'Li', NonMemberMobile: '139' },
  },
  { case: 'anybody else', recordsGuest: false, sent: {} },
])('tells that it sold to $case', ({ MemberID, recordsGuest, sent }) => {
  const value = order({ MemberID, userinfo: { username: 'Li', mobile: '139' } })
  const form: Record<string, unknown> = singleSaleForm(value, { ...sale, recordsGuest })
  const names = ['MemberID', 'NonMemberUserName', 'NonMemberMobile'].filter((name) => name in form)
  expect(Object.fromEntries(names.map((name) => [name, form[name]]))).toEqual(sent)
})
