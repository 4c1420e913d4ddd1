import fc from 'fast-check'
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission'
import { addLine, clampLine } from '@/checkout/orderLines'
import { columns, goodsFields, sentLines, serviceFields } from '@/checkout/orderPayload'
import { createOrderValue } from '@/checkout/orderValue'
import { payFields, payInOne } from '@/checkout/paySplit'
import { allocateTipByEmployee, applyTip, splitTipByLine } from '@/checkout/tipRules'
import { calcTotals } from '@/checkout/totals'
import { audit } from '../audit'
import { exampleShop, goldCard, haircut, soap } from '../exampleShop'
import { rowsOf } from '../forms'
import { LINE } from '../model'
import type { Server } from './credits'

const seller = { userID: 'an', userName: 'An' }
const ITEMS = {
  service: { key: 'service_cut', price: 100, item: { OrigWorkCommission: 0.4, WorkCommissionType: 2 } },
  goods: { key: 'goods_soap', price: 10, item: { OrigSaleCommission: 0.1, SaleCommissionType: 4 } },
}

const cents = (least: number, most: number) => fc.integer({ min: least * 100, max: most * 100 }).map((n) => n / 100)

/** An order as a cashier makes it, and as the app sends it. */
const post = fc
  .record({
    lines: fc.array(
      fc.record({
        type: fc.constantFrom('service' as const, 'goods' as const),
        qty: fc.integer({ min: 1, max: 3 }),
        extracharge: cents(-20, 20),
        servers: fc.integer({ min: 1, max: 3 }),
      }),
      { minLength: 1, maxLength: 9 },
    ),
    tip: cents(0, 30),
    isPaidByCard: fc.boolean(),
  })
  .map(({ lines, tip, isPaidByCard }) => {
    const value = createOrderValue({ OrderDate: new Date() })
    lines.forEach(({ type, servers, ...fields }, index) => {
      const { key: RowID, price, item } = ITEMS[type]
      const key = `${RowID}_${index}`
      addLine(value, key, { type, desc: '', price, origPrice: price, ...fields }, { item, seller, isPaidByCard })
      if (servers > 1) value.employee[key]!.bo = { name: 'Bo', isAssign: true }
      if (servers > 2) value.employee[key]!.cy = { name: 'Cy' }
      clampLine(value.data[key]!)
    })
    calcTotals(value, isPaidByCard ? { Amount: 550, DebitCardConsumeCalcPercent: 50 } : undefined)
    calcCommission(value)
    const served = sentLines(value).filter(({ line }) => line.type === 'service')
    if (served.length) applyTip(value, tip)
    const rows = served.flatMap(({ orderIdx, credits, cash }) =>
      credits.map(({ EmployeeID, entry }) => ({
        orderIdx,
        employeeId: EmployeeID,
        employeeName: entry.name,
        amount: cash,
      })),
    )
    value.EmployeeTipDetails = splitTipByLine(rows, allocateTipByEmployee(rows, value.TipAmount))
    payInOne(value.pay, 'xianjin')

    const sent = sentLines(value)
    const tipped = sent.filter(({ line }) => line.type === 'service').flatMap(({ credits }) => credits)
    return {
      ...payFields(value.pay),
      TipAmount: value.TipAmount,
      Consume: value.pay.consume,
      ...goodsFields(sent),
      ...columns(sent, { LineOrderIdx: ({ orderIdx }) => orderIdx, LineConsume: ({ consume }) => consume }),
      ...serviceFields(sent),
      ...columns(tipped, { ServiceEmployeeTipAmount: ({ tipAmount }) => tipAmount }),
    }
  })

it('books whatever the checkout makes of an order', () => {
  fc.assert(
    fc.property(post, (form) => {
      const { data, sell } = exampleShop()
      sell([goldCard], { XianJin: 500 }, { MemberID: 'M1', time: '09:00' })
      const lines = (['Service', 'Goods'] as const).flatMap((kind) => {
        const credits = rowsOf(
          form,
          ['OrderIdx', 'ID', 'WorkCommission', 'SaleCommission', 'TipAmount', 'IsAssign'],
          `${kind}Employee`,
        )
        return rowsOf(form, ['OrderIdx', 'Qty', 'Total', 'Extracharge'], kind).map((row) => {
          const servers: Server[] = credits
            .filter(({ OrderIdx }) => OrderIdx === row.OrderIdx)
            .map(({ ID, TipAmount = 0, ...credit }) => ({ EmployeeID: ID, TipAmount, ...credit }))
          const CardAmount = form.LineConsume[form.LineOrderIdx.indexOf(row.OrderIdx)]!
          const more = { Number: row.Qty, SalePrice: row.Total, Extracharge: row.Extracharge, CardAmount, servers }
          const Type = kind === 'Service' ? LINE.cardService : LINE.cardGoods
          return { Idx: row.OrderIdx, ...(kind === 'Service' ? haircut(more) : soap(row.Qty, more)), Type }
        })
      })
      const { XianJin, Consume, TipAmount } = form
      const payments = { XianJin, ...(Consume ? { DebitCard: Number(Consume) } : {}) }
      const order = sell(lines, payments, { MemberID: 'M1', TipAmount: Number(TipAmount) })
      expect(audit(data)).toEqual([])
      const tips = order.lines.flatMap(({ credits }) => credits.map((credit) => credit.TipAmount))
      expect(tips.reduce((sum, tip) => sum + tip, 0)).toBeCloseTo(order.TipAmount, 5)
    }),
    { numRuns: 200 },
  )
})
