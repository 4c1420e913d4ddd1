import { isCode, type Code } from '@/core/values/codes'

/** Kinds 1 and 2 are cash commission, 3 and 4 performance. A share without a kind is not involved. */
export interface CheckFigures {
  SaleCommissionType?: Code | null
  SaleCommission?: Code
  WorkCommissionType?: Code | null
  WorkCommission?: Code
  /** Performance on a surcharge. */
  ExtWorkCommission?: Code | null
}

export type FigureName = 'saleCash' | 'salePerformance' | 'workCash' | 'workPerformance' | 'surcharge'

function nameOf(kind: Code | null | undefined, share: 'sale' | 'work') {
  if (isCode(kind, 1, 2)) return `${share}Cash` as const
  return isCode(kind, 3, 4) ? (`${share}Performance` as const) : undefined
}

/** The figures of a whole check, in display order and as the backend wrote them. */
export function checkFigures(check: CheckFigures) {
  const figures: Array<{ name: FigureName | undefined; value: Code | null | undefined }> = [
    { name: nameOf(check.SaleCommissionType, 'sale'), value: check.SaleCommission },
    { name: nameOf(check.WorkCommissionType, 'work'), value: check.WorkCommission },
    { name: Number(check.ExtWorkCommission) ? 'surcharge' : undefined, value: check.ExtWorkCommission },
  ]
  return figures.flatMap(({ name, value }) => (name ? [{ name, value }] : []))
}

/** The figures of one employee, for whom a surcharge only counts together with a work share. */
export const employeeFigures = (line: CheckFigures) =>
  checkFigures(line).filter(({ name }) => name !== 'surcharge' || nameOf(line.WorkCommissionType, 'work'))
