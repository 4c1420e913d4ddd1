/*
 * Turns what an employee is credited with on an order line into the labelled amounts worth
 * showing. `creditFigures` lays out six candidates in display order and lets `word` choose the
 * label wherever the credit carries a type. Candidates whose amount is zero are dropped at the
 * end, so the result may be empty.
 */
import { readAmount, type Amount } from '@/core/values/money'

/** What an employee is credited with on a line of an order. Types 1 and 2 are commissions, all others performance. */
export interface EmployeeCredit {
  /** 1: the customer asked for this employee. */
  IsAssign: number
  WorkCommission?: Amount
  WorkCommissionType?: number
  AssignWorkCommission?: Amount
  AssignWorkCommissionType?: number
  ExtWorkCommission?: Amount
  GEWorkCommission?: Amount
  GEWorkCommissionType?: number
  WorkCommissionItem?: Amount
  SaleCommission?: Amount
  SaleCommissionType?: number
  TipAmount?: Amount
}

export type CreditName =
  | 'laborCommission'
  | 'laborPerformance'
  | 'assignedLaborCommission'
  | 'assignedLaborPerformance'
  | 'surchargeLaborPerformance'
  | 'extraLaborCommission'
  | 'extraLaborPerformance'
  | 'itemCommission'
  | 'salesCommission'
  | 'salesPerformance'
  | 'tip'

/**
 * The comparison is strict: 2 gives the commission name, while 0, 3 or a missing type gives the
 * performance name.
 */
const word = (type: number | undefined, commission: CreditName, performance: CreditName) =>
  type === 1 || type === 2 ? commission : performance

const isSet = (amount: Amount) => !readAmount(amount).isZero()

/** Returns the figures that a credit has, in display order. */
export function creditFigures(credit: EmployeeCredit): Array<{ label: CreditName; amount: Amount }> {
  const { IsAssign, TipAmount } = credit
  // `IsAssign` decides which labor amount is read; the other one is not listed even if it is set.
  const figures: Array<[CreditName, Amount]> = [
    IsAssign
      ? [
          word(credit.AssignWorkCommissionType, 'assignedLaborCommission', 'assignedLaborPerformance'),
          credit.AssignWorkCommission,
        ]
      : [word(credit.WorkCommissionType, 'laborCommission', 'laborPerformance'), credit.WorkCommission],
    ['surchargeLaborPerformance', credit.ExtWorkCommission],
    [word(credit.GEWorkCommissionType, 'extraLaborCommission', 'extraLaborPerformance'), credit.GEWorkCommission],
    ['itemCommission', credit.WorkCommissionItem],
    [word(credit.SaleCommissionType, 'salesCommission', 'salesPerformance'), credit.SaleCommission],
    ['tip', readAmount(TipAmount).gt(0) ? TipAmount : 0],
  ]
  // Only zero drops out, so a commission of -5 is kept, whereas a tip of -5 has already become 0
  // above.
  return figures.filter(([, amount]) => isSet(amount)).map(([label, amount]) => ({ label, amount }))
}
