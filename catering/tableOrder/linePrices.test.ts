import { expect, it } from 'vitest'
import { discountByAmount, discountByRate, dishDiscountOf, formerAmount } from './linePrices'

const dish = { OrigPrice: 20, SaleSKUPrice_orig: 5, Price: 20, SaleSKUPrice: 5, Number: 2, Amount: 50 }

it.each([
  { name: 'with an option', line: dish, base: 25, off: 0, former: undefined },
  { name: 'discounted', line: { ...dish, Price: 22, SaleSKUPrice: 0, Amount: 44 }, base: 25, off: 3, former: 50 },
  { name: 'without a regular price', line: { ...dish, OrigPrice: 0 }, base: 25, off: 0, former: undefined },
  { name: 'without a unit price', line: { ...dish, Price: '', Amount: 41 }, base: 25, off: 4.5, former: 50 },
  { name: 'given away', line: { ...dish, Price: 0, SaleSKUPrice: 0, Amount: 0 }, base: 25, off: 25, former: 50 },
])('a dish $name: $off off $base', ({ line, base, off, former }) => {
  expect(dishDiscountOf(line)).toEqual({ base, off })
  expect(formerAmount(line)).toBe(former)
})

it.each([
  { by: discountByAmount, base: 30, typed: 10, off: 10, rate: 66.67, price: 20 },
  { by: discountByAmount, base: 30, typed: 31, off: 30, rate: 0, price: 0 },
  { by: discountByAmount, base: 30, typed: '', off: 0, rate: 100, price: 30 },
  { by: discountByAmount, base: 0, typed: 5, off: 0, rate: 100, price: 0 },
  { by: discountByRate, base: 9.9, typed: 88, off: 1.19, rate: 88, price: 8.71 },
  { by: discountByRate, base: 30, typed: 88.5, off: 3.3, rate: 88.5, price: 26.7 },
  { by: discountByRate, base: 30, typed: 150, off: 0, rate: 100, price: 30 },
  { by: discountByRate, base: 30, typed: '', off: 30, rate: 0, price: 0 },
])('$by.name: $typed on $base leaves $price', ({ by, base, typed, ...figures }) => {
  expect(by(base, typed)).toEqual(figures)
})
