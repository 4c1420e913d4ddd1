/*
 * Looks up report texts and joins counts to their units, choosing the singular by the number as it
 * will be shown.
 */
import { textsOf } from '@/core/language/language'
import type { TextName } from '@/core/language/textKeys'
import type { Amount } from '@/core/values/money'
import { getNumberText } from './reportNumbers'

export type ReportText = TextName<'report'>

export const reportText = textsOf('report')

const SINGULARS = {
  cardUnit: 'cardUnitOne',
  person: 'personOne',
  timesUnit: 'timesUnitOne',
  transUnit: 'transUnitOne',
} as const

export type Unit = keyof typeof SINGULARS | 'cardKindsUnit' | 'itemUnit' | 'goodsQtyUnit'

/** "1 card", "2.5 uses". A unit that the language leaves out is a blank in its catalogue. */
export function withUnit(count: Amount, unit: Unit) {
  // The wider type allows a lookup with units that have no singular, which then fall back to
  // `unit`.
  const singulars: Partial<Record<Unit, ReportText>> = SINGULARS
  // Rounding comes first, so 1.004 reads "1" and takes the singular.
  const number = getNumberText(count)
  return (number + reportText((number === '1' && singulars[unit]) || unit)).trim()
}
