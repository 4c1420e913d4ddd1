import type { Code } from '@/core/values/codes'
import { localDay, type DayRange } from '@/core/values/dateRanges'
import { dayjs } from '@/core/values/dates'

/** A report's page parameters. Some openers wrap them once more. */
export type RangeParameters = Partial<DayRange> & { pageParam?: Partial<DayRange> }

/** Returns the range that an opener or an event names, or `undefined` unless it has both days. */
export function rangeOf(given: RangeParameters | undefined): DayRange | undefined {
  const { BegDate, EndDate } = given?.pageParam ?? given ?? {}
  if (!BegDate || !EndDate || !dayjs(BegDate).isValid() || !dayjs(EndDate).isValid()) return undefined
  return { BegDate: localDay(BegDate), EndDate: localDay(EndDate) }
}

export interface StoreParameters {
  StoreID?: Code
  storeID?: Code
}

/** Returns the store that an opener names, in either spelling. */
export function storeOf(given: (StoreParameters & { pageParam?: StoreParameters }) | undefined) {
  const { StoreID, storeID } = given?.pageParam ?? given ?? {}
  return StoreID || storeID
}

export type FirstRange = 'today' | 'month'

export const firstRange = (period: FirstRange, now: Date): DayRange => ({
  BegDate: localDay(period === 'month' ? dayjs(now).startOf('month').toDate() : now),
  EndDate: localDay(now),
})
