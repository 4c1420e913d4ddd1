/*
 * Runs random orders through the checkout and checks that no cent appears or gets lost on the way.
 * Each order is built from generated lines, totalled, tipped, credited to employees and paid in
 * one field, then read back as the lines that are sent. The steps change one order value in place,
 * so their order matters: totals come before tips, and payment after the last totals. At the end
 * the tip is divided by employee and by line.
 */
import fc from 'fast-check'
import { expect, it } from 'vitest'
import { readAmount } from '@/core/values/money'
import { calcCommission } from '../commission/commission'
import { fitsTotal } from '../commission/commissionShares'
import { addLine, clampLine, removeLine, switchPrice } from './orderLines'
import { sentLines } from './orderPayload'
import { createOrderValue, type CommissionField, type LineType } from './orderValue'
import { firstPayField, isPaidInFull, payInOne } from '../payment/paySplit'
import { allocateTipByEmployee, applyTip, splitTipByLine } from '../tips/tipRules'
import { calcTotals, sumOf } from './totals'

/**
 * The limits are whole units of money. Drawing integers and dividing once keeps every amount to
 * two decimals at most: 1234 becomes 12.34.
 */
const cents = (least: number, most: number) => fc.integer({ min: least * 100, max: most * 100 }).map((n) => n / 100)
/** As a number, as text, or half typed. */
const typed = (least: number, most: number) =>
  fc.oneof(
    cents(least, most),
    cents(least, most).map((amount) => amount.toFixed(2)),
    fc.constantFrom('', '-', '3.'),
  )
/**
 * 0.333 is no whole number of cents even before it is multiplied, so the commissions have to cope
 * with rounding.
 */
const rate = fc.constantFrom(0, 0.05, 0.333, 0.08, 0.5)
const type = fc.constantFrom(1, 2, 3, 4, '2', undefined)

/**
 * A surcharge goes down to -600 while a price ends at 500, so a line as typed can come to less
 * than zero: one piece at 100 with -600 makes -500.
 */
const line = fc.record({
  type: fc.constantFrom<LineType>(
    'service',
    'goods',
    'times',
    'debitcard_consume_times',
    'package_goods',
    'give_goods',
  ),
  price: typed(0, 500),
  origPrice: typed(0, 600),
  qty: fc.integer({ min: 1, max: 4 }),
  extracharge: typed(-600, 100),
  arrear: typed(0, 600),
  firstPrice: cents(0, 50),
  isTried: fc.boolean(),
  discount: fc.integer({ min: 0, max: 100 }),
  discountType: fc.constantFrom(1, 2, '1'),
  employees: fc.integer({ min: 1, max: 4 }),
  item: fc.record({
    ...{ SaleCommissionType: type, OrigSaleCommission: rate, SaleCommission: rate },
    ...{ WorkCommissionType: type, OrigWorkCommission: rate, WorkCommission: rate },
    ...{ CostCommissionType: type, CostCommission: fc.integer({ min: 0, max: 30 }) },
  }),
})

const order = fc.record({
  lines: fc.array(line, { minLength: 1, maxLength: 8 }),
  card: fc.option(
    fc.record({
      Amount: cents(0, 1000),
      DebitCardConsumeCalcPercent: fc.constantFrom(0, 50, 100),
      DebitCardConsumeExtrachargeDiscount: fc.constantFrom(0, 1),
    }),
    { nil: undefined },
  ),
  tips: fc.array(cents(0, 40), { maxLength: 3 }),
  DefaultPayType: fc.constantFrom(0, 1, '0'),
})

it('makes orders that always add up, to the cent', () => {
  fc.assert(
    fc.property(order, ({ lines, card, tips, DefaultPayType }) => {
      const value = createOrderValue({ OrderDate: new Date(0), DefaultPayType })
      lines.forEach(({ item, employees, isTried, ...fields }, index) => {
        const key = `x_${index}`
        addLine(
          value,
          key,
          { desc: '', ...fields },
          { item, seller: { userID: 0, userName: '' }, isPaidByCard: !!card },
        )
        // Starts at 1 because the seller has `userID` 0. With `employees` at 4 this adds the keys
        // 1 to 3.
        for (let id = 1; id < employees; id++) value.employee[key]![id] = { name: '' }
        if (isTried) switchPrice(value.data[key]!, 'isFirst', true)
        // Comes after the switch, so that it sees the price the line is left with.
        clampLine(value.data[key]!)
      })
      if (lines.length > 2) removeLine(value, 'x_1')

      calcTotals(value, card)
      for (const tip of tips) applyTip(value, tip)
      // `calcTotals` works out the amount anew from the lines and `TipAmount`. If it still matches
      // this one, the tip was neither lost nor added twice.
      const dueWithTip = value.pay.amount
      calcTotals(value, card)
      calcCommission(value)
      payInOne(value.pay, firstPayField(value))

      const { pay, TipAmount } = value
      const sent = sentLines(value)
      expect(pay.amount).toBe(dueWithTip)
      expect(isPaidInFull(pay)).toBe(true)
      // What is sent has to match what is collected. Lines of 90 and 40 with a tip of 5 make 135;
      // if a card pays 100 of them, `amount` is 35 and `consume` 100.
      expect(sumOf([...sent.map(({ total }) => total), TipAmount]).toNumber()).toBe(
        sumOf([pay.amount, pay.consume]).toNumber(),
      )
      // Without a card `calcTotals` leaves `balance` alone, so there is nothing to compare.
      if (card) expect(sumOf([pay.balance, pay.consume]).toNumber()).toBe(card.Amount)
      for (const { cash, consume, own, key } of sent) {
        expect([cash, consume].every((part) => part >= 0 && readAmount(part).decimalPlaces() <= 2)).toBe(true)
        const fields: CommissionField[] = ['saleCommission', 'workCommission']
        for (const field of fields.filter((field) => own[field] !== undefined)) {
          const shares = Object.values(value.employee[key]!).map((entry) => entry[field])
          // The shares may add up to less than the line earned, but never to more.
          expect(sumOf(shares).lte(readAmount(own[field]))).toBe(true)
        }
        expect(fitsTotal(own, value.employee[key]!, 'saleCommission')).toBe(true)
      }

      // One row for each person credited on a line, with the line's whole cash. Two people on a
      // line of 30 give two rows of 30; a line paid wholly by card gives rows of 0.
      const rows = sent.flatMap(({ credits, orderIdx, cash }) =>
        credits.map(({ EmployeeID }) => ({ orderIdx, employeeId: EmployeeID, employeeName: '', amount: cash })),
      )
      const shares = allocateTipByEmployee(rows, TipAmount)
      const lineTips = splitTipByLine(rows, shares)
      for (const parts of [shares, lineTips]) {
        // Both divisions must reach the tip exactly, so cents left over from rounding have to land
        // somewhere: 10 among three cannot be 3.33 each.
        expect(sumOf(parts.map(({ tipAmount }) => tipAmount)).toNumber()).toBe(TipAmount)
        expect(parts.every(({ tipAmount }) => readAmount(tipAmount).gte(0))).toBe(true)
      }
    }),
    { numRuns: 500 },
  )
})
