import fc from 'fast-check'
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { addLine, clampLine } from '@/checkout/order/orderLines'
import { columns, goodsFields, sentLines, serviceFields } from '@/checkout/order/orderPayload'
import { createOrderValue } from '@/checkout/order/orderValue'
import { payFields, payInOne } from '@/checkout/payment/paySplit'
import { allocateTipByEmployee, applyTip, splitTipByLine } from '@/checkout/tips/tipRules'
import { calcTotals } from '@/checkout/order/totals'
import { audit } from '../audit'
import { exampleShop, goldCard, haircut, soap } from '../exampleShop'
import { rowsOf } from '../forms'
import { LINE } from '../model'
import type { Parameters } from '../server'

const seller = { userID: 'an', userName: 'An' }
const ITEMS = {
  service: { RowID: 'service_cut', price: 100, item: { OrigWorkCommission: 0.4, WorkCommissionType: 2 } },
  goods: { RowID: 'goods_soap', price: 10, item: { OrigSaleCommission: 0.1, SaleCommissionType: 4 } },
}

const cents = (least: number, most: number) => fc.integer({ min: least * 100, max: most * 100 }).map((n) => n / 100)

const basket = fc.record({
  lines: fc.array(
    fc.record({
      type: fc.constantFrom('service' as const, 'goods' as const),
      qty: fc.integer({ min: 1, max: 3 }),
      extracharge: cents(-20, 20),
      colleagues: fc.subarray(['bo', 'cy']),
    }),
    { minLength: 1, maxLength: 9 },
  ),
  tip: cents(0, 30),
  isPaidByCard: fc.boolean(),
})

type Basket = typeof basket extends fc.Arbitrary<infer Value> ? Value : never

/** The basket as a cashier works on it, up to what the app sends. */
function checkOut({ lines, tip, isPaidByCard }: Basket) {
  const value = createOrderValue({ OrderDate: new Date() })
  lines.forEach(({ type, colleagues, ...fields }, index) => {
    const { RowID, price, item } = ITEMS[type]
    const key = `${RowID}_${index}`
    addLine(value, key, { type, desc: '', price, origPrice: price, ...fields }, { item, seller, isPaidByCard })
    for (const id of colleagues) value.employee[key]![id] = { name: id, isAssign: true }
    clampLine(value.data[key]!)
  })
  calcTotals(value, isPaidByCard ? { Amount: 550, DebitCardConsumeCalcPercent: 50 } : undefined)
  calcCommission(value)

  const served = sentLines(value)
    .filter(({ line }) => line.type === 'service')
    .flatMap(({ credits, total }) => credits.map((credit) => ({ ...credit, total })))
  const tipRows = served.map(({ orderIdx, EmployeeID, total }) => ({
    orderIdx,
    employeeId: EmployeeID,
    employeeName: '',
    amount: total,
  }))
  if (served.length) applyTip(value, tip)
  value.EmployeeTipDetails = splitTipByLine(tipRows, allocateTipByEmployee(tipRows, value.TipAmount))
  payInOne(value.pay, 'xianjin')

  const sent = sentLines(value)
  const services = sent.filter(({ line }) => line.type === 'service')
  const goods = sent.filter(({ line }) => line.type === 'goods')
  return {
    ...payFields(value.pay),
    Consume: Number(value.pay.consume),
    TipAmount: Number(value.TipAmount),
    ...serviceFields(sent),
    ...columns(services, { ServiceConsume: ({ consume }) => consume }),
    ...columns(
      services.flatMap(({ credits }) => credits),
      { ServiceEmployeeTipAmount: ({ tipAmount }) => tipAmount },
    ),
    ...goodsFields(sent),
    ...columns(goods, { GoodsConsume: ({ consume }) => consume }),
  }
}

/** The lines of one kind, each with the credits that point to it. */
function linesOf(form: Parameters, kind: 'Service' | 'Goods') {
  const earned = ['WorkCommission', 'SaleCommission', 'IsAssign', 'TipAmount']
  const credits = rowsOf(form, ['ID', 'OrderIdx', ...earned], `${kind}Employee`)
  return rowsOf(form, ['OrderIdx', 'Qty', 'Total', 'Extracharge', 'Consume'], kind).map((row) => {
    const servers = credits
      .filter(({ OrderIdx }) => OrderIdx === row.OrderIdx)
      .map(({ ID, TipAmount = 0, ...credit }) => ({ ...credit, EmployeeID: ID, TipAmount }))
    const fields = {
      Number: row.Qty,
      SalePrice: row.Total,
      Extracharge: row.Extracharge,
      CardAmount: row.Consume,
      servers,
    }
    return kind === 'Service'
      ? haircut({ ...fields, Type: LINE.cardService })
      : soap(row.Qty, { ...fields, Type: LINE.cardGoods })
  })
}

it('books whatever the checkout makes of an order', () => {
  fc.assert(
    fc.property(basket, (order) => {
      const { data, sell } = exampleShop()
      const member = { MemberID: 'M1' }
      sell([goldCard], { XianJin: 500 }, { ...member, time: '09:00' })
      const form = checkOut(order)
      const { XianJin, Consume, TipAmount } = form
      const payments = { XianJin, ...(Consume && { DebitCard: Consume }) }
      const lines = [...linesOf(form, 'Service'), ...linesOf(form, 'Goods')]
      sell(lines, payments, { ...member, TipAmount })
      expect(audit(data)).toEqual([])
      expect(lines).toHaveLength(order.lines.length)
    }),
    { numRuns: 100 },
  )
})
