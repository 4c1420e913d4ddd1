/*
 * Checks how price, quantity, surcharge and arrears become the money due, and how a card's balance
 * is spent over the lines. The first table calls `amountOf` directly; the other cases go through
 * `payFor`, which builds an order, runs `calcTotals` once and returns the totals with the split of
 * each line. The balance passes from one line to the next, so the order of the lines in a case is
 * part of the case.
 */
import { expect, it } from 'vitest'
import { createOrderValue, type OrderLine } from './orderValue'
import { amountOf, calcTotals, type CardTerms } from './totals'

/**
 * Lines are given in part. What is missing comes from a service with quantity 1 and price 0, which
 * is why the gift case needs no price.
 */
function payFor(lines: Partial<OrderLine>[], card?: CardTerms, TipAmount = 0) {
  const value = createOrderValue({ OrderDate: new Date(), TipAmount })
  lines.forEach((line, index) => {
    // Keys such as `line0` keep the order in which they are added, and `calcTotals` spends the
    // balance in that order. Keys that are plain integers would be sorted instead.
    value.data[`line${index}`] = { type: 'service', desc: '', qty: 1, price: 0, memo: '', ...line }
  })
  calcTotals(value, card)
  return { pay: value.pay, lines: Object.values(value.data_pay) }
}

// Arrears are taken off what is due now: 300 - 30 - 70 = 200. An emptied quantity counts as 0, so
// 0 - 5 is raised to 0. The price 1.005 gives 1.01 because it is calculated in decimals; as a
// binary fraction it lies just below the half cent.
it.each([
  ['a discount', { price: 100, qty: 1, extracharge: -10 }, 90],
  ['several pieces', { price: '19.99', qty: '3' }, 59.97],
  ['money owed', { price: 300, qty: 1, extracharge: -30, arrear: 70 }, 200],
  ['a field that is being typed', { price: '8.', qty: 1, extracharge: '-' }, 8],
  ['an emptied quantity', { price: 8, qty: '', extracharge: -5 }, 0],
  ['fractions of a cent', { price: 1.005, qty: 1 }, 1.01],
])('charges a line with %s', (_, line, amount) => {
  expect(amountOf(line).toNumber()).toBe(amount)
})

// 90 and 40 for the lines and 5 for the tip make 135.
it('collects the tip with the lines, once', () => {
  expect(
    payFor(
      [
        { price: 100, extracharge: -10 },
        { price: 20, qty: 2 },
      ],
      undefined,
      5,
    ).pay.amount,
  ).toBe(135)
})

/**
 * 80 is the list price of 100 at 80 per cent, and 40 that of 50. One discount type is a number and
 * the other text, since both must count as 1.
 */
const service = { price: 80, origPrice: 100, discount: 80, discountType: 1 }
const goods = { price: 40, origPrice: 50, discount: 80, discountType: '1' }

it.each<[string, Partial<OrderLine>[], CardTerms, number[][], { amount: number; consume: number; balance: number }]>([
  [
    'the full price where the balance is too low for the card’s',
    [service, goods],
    { Amount: 100, DebitCardConsumeCalcPercent: 100 },
    [
      [80, 0, 0.8],
      [20, 30, 1],
    ],
    { consume: 100, amount: 30, balance: 0 },
  ],
  [
    'the card’s price where the catalogue has no other',
    [{ ...goods, origPrice: '0.00' }],
    { Amount: 0, DebitCardConsumeCalcPercent: 100 },
    [[0, 40, 1]],
    { consume: 0, amount: 40, balance: 0 },
  ],
  [
    'the card’s price while the balance covers the share that the merchant asks for',
    [service, goods],
    { Amount: 100, DebitCardConsumeCalcPercent: 50 },
    [
      [80, 0, 0.8],
      [20, 20, 0.8],
    ],
    { consume: 100, amount: 20, balance: 0 },
  ],
  [
    'the card’s price always when the merchant asks for no share',
    [service, goods],
    { Amount: 0, DebitCardConsumeCalcPercent: 0 },
    [
      [0, 80, 0.8],
      [0, 40, 0.8],
    ],
    { consume: 0, amount: 120, balance: 0 },
  ],
  [
    'a surcharge with the card’s discount',
    [{ ...service, extracharge: 10 }],
    { Amount: 100, DebitCardConsumeCalcPercent: 100, DebitCardConsumeExtrachargeDiscount: '1' },
    [[88, 0, 0.8]],
    { consume: 88, amount: 0, balance: 12 },
  ],
  [
    'whole cents for a surcharge with a discount',
    [{ ...service, extracharge: 9.99 }],
    { Amount: '50.5', DebitCardConsumeExtrachargeDiscount: 1 },
    [[50.5, 37.49, 0.8]],
    { consume: 50.5, amount: 37.49, balance: 0 },
  ],
  [
    'no list price for a trial, member or voucher price when the balance is too low',
    [{ isFirst: true }, { isGrade: true }, { DMCode: '300400500600' }].map((kind) => ({
      ...service,
      ...kind,
      price: 10,
    })),
    { Amount: 3, DebitCardConsumeCalcPercent: 50 },
    [
      [3, 7, 1],
      [0, 10, 1],
      [0, 10, 1],
    ],
    { consume: 3, amount: 27, balance: 0 },
  ],
  [
    'the card’s price for the line that comes first',
    [goods, service],
    { Amount: 100, DebitCardConsumeCalcPercent: 100 },
    [
      [40, 0, 0.8],
      [60, 40, 1],
    ],
    { consume: 100, amount: 40, balance: 0 },
  ],
  [
    'the whole surcharge at a discount of 0 per cent',
    [{ ...service, discount: 0, extracharge: 10 }],
    { Amount: 100, DebitCardConsumeExtrachargeDiscount: 1 },
    [[90, 0, 1]],
    { consume: 90, amount: 0, balance: 10 },
  ],
  ['nothing for gifts', [{ type: 'give_service' }], { Amount: 0 }, [[0, 0, 1]], { consume: 0, amount: 0, balance: 0 }],
])('takes from a card: %s', (_, lines, card, split, totals) => {
  const order = payFor(lines, card)
  expect(order.lines.map(({ consume, cash, discount }) => [consume, cash, discount])).toEqual(split)
  // `pay` also holds the cash and QR fields, which `calcTotals` does not fill, so just the named
  // totals are compared.
  expect(order.pay).toMatchObject(totals)
})
