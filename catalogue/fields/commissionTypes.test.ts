import { expect, it } from 'vitest'
import { isWithinLimit, KIND, kindOf, typeOf, UNIT, unitOf } from './commissionTypes'

it.each([
  { type: 1, kind: KIND.cash, unit: UNIT.amount, most: Infinity },
  { type: 2, kind: KIND.cash, unit: UNIT.percent, most: 100 },
  { type: 3, kind: KIND.performance, unit: UNIT.amount, most: Infinity },
  { type: 4, kind: KIND.performance, unit: UNIT.percent, most: 100 },
])('type $type is of kind $kind in unit $unit, up to $most', ({ type, kind, unit, most }) => {
  expect([kindOf(type), unitOf(String(type)), typeOf(kind, unit)]).toEqual([kind, unit, type])
  expect([100, 100.01].map((value) => isWithinLimit(value, type))).toEqual([true, most > 100])
})
