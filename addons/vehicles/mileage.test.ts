import { expect, it } from 'vitest'
import { readMileage } from './mileage'

it.each([
  ['52000', 52000],
  ['52.000', 52000],
  ['1,152,000', 1152000],
  ['152 000 km', 152000],
  ['52000.5', 52000.5],
  ['52000,5', 52000.5],
  ['0', 0],
  ['', undefined],
  ['km', undefined],
])('reads %j as %j', (text, mileage) => {
  expect(readMileage(text)).toBe(mileage)
})
