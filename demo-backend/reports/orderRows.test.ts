import { expect, it } from 'vitest'
import { at, DAY, exampleShop, goldCard, haircut, soap } from '../exampleShop'
import { repayArrears } from '../ledger/arrears'
import { countedLines } from '../ledger/figures'
import { requestRefund, settleShare } from '../ledger/refunds'
import { LINE } from '../model'
import { itemSummary } from './orderRows'

const member = { MemberID: 'M1' }
const undo = { EmployeeID: 'an', CreateDate: at('18:00') }

it('tells repayments and returned lines from sales, and keeps separators out of names', () => {
  const { data, sell } = exampleShop()
  const order = sell([soap(1), soap(2, { RelContentName: 'Soap|big^' })], { XianJin: 30 }, member)
  const lines = [1, 2].map((OrderIdx) => ({ OrderIdx, Qty: 1, Amount: 10, StockHandleType: 1 }))
  settleShare(data, requestRefund(data, order, { payments: { XianJin: 20 }, lines }, undo), 'ManualRefundTag', undo)
  repayArrears(data, sell([{ ...goldCard, Arrears: 200 }], { XianJin: 300 }, member), 1, { XianJin: 50 }, undo)

  expect(itemSummary(data, countedLines(data, { BegDate: DAY, EndDate: DAY })).split('|')).toEqual([
    '已退：Soap^0^0',
    'Soap big ^1^10',
    'Gold^1^500',
    '还款：Gold^1^50',
  ])
})

it('names each thing that a card paid for once', () => {
  const { data, sell } = exampleShop()
  sell([goldCard], { XianJin: 500 }, member)
  const soapByCard = soap(1, { Type: LINE.cardGoods, CardAmount: 10 })
  sell([soapByCard, haircut({ Type: LINE.cardService, CardAmount: 100 }), soapByCard], { DebitCard: 120 }, member)
  expect(data.cardMovements.at(-1)?.RelContentDesc).toBe('Soap, Haircut')
})
