import { readAmount, type Amount } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'

// How a commission is kept: types 1 and 2 are paid in cash, 3 and 4 count as performance; 1 and 3 are amounts, 2 and 4
// percentages.

export const UNIT = { amount: 1, percent: 2 }
export const KIND = { performance: 1, cash: 2 }

export const typeOf = (kind: number, unit: number) => (kind === KIND.cash ? 0 : 2) + unit

export const isKnownType = (type: Code) => isCode(type, 1, 2, 3, 4)

/** The editors show an unknown type as a percentage that counts as performance. */
export const unitOf = (type: Code) => (isCode(type, 1, 3) ? UNIT.amount : UNIT.percent)
export const kindOf = (type: Code) => (isCode(type, 1, 2) ? KIND.cash : KIND.performance)

/** A percentage may not exceed 100. */
export const isWithinLimit = (value: Amount, type: Code) => unitOf(type) === UNIT.amount || readAmount(value).lte(100)
