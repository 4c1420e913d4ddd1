import Decimal from 'decimal.js'
import { readAmount, toMoney, type Amount } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'

/** Opportunities in one stage: 0 a need is found, 1 the customer warms up, 2 the time has come. */
export interface OpportunityRow {
  StatusType: Code
  Orders: Amount
  Amount: Amount
}

const sum = (values: Amount[]) => Decimal.sum(0, ...values.map(readAmount))

/** How many opportunities each stage holds, and what they are worth. */
export const sumStages = (rows: OpportunityRow[]) =>
  [0, 1, 2].map((stage) => {
    const own = rows.filter(({ StatusType }) => isCode(StatusType, stage))
    const amount = sum(own.map(({ Amount }) => Amount))
    return { count: String(sum(own.map(({ Orders }) => Orders))), amount: amount.isZero() ? '0' : toMoney(amount, 2) }
  })

export type StageSum = ReturnType<typeof sumStages>[number]
