import type { QueryResult } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'

/** What every report asks for: one page of rows of a store in a date range. */
export interface ReportQuery extends DayRange {
  StoreID: Code | undefined
  start: number
  length: number
}

/** The store and range that a report hands to the list behind one of its rows. */
export type ListScope = Partial<DayRange> & { StoreID?: Code }

/** One page of such a list. */
export type ListQuery<Key> = ListScope & Key & { start: number; length: number }

/** A report that is a data object has its totals at the top level and its rows in one of its result sets. */
export const resultOf = <Row, Totals extends { RowsCount?: number }>(
  reply: Totals,
  rows: Row[] | null | undefined,
): QueryResult<Row, Totals> => ({ StdQuery: rows ?? [], StdQuerySum: { ...reply, RowsCount: reply.RowsCount ?? 0 } })

/**
 * Makes a list's `rowKey` from a row's id. A row without one never counts as a repeat, since two receipts or two credits
 * may well look alike.
 */
export function keyOrOwn<Row extends object>(idOf?: (row: Row) => Code | null | undefined) {
  const ownKeys = new WeakMap<Row, symbol>()
  return (row: Row) => {
    const id = String(idOf?.(row) ?? '')
    if (id) return id
    const key = ownKeys.get(row) ?? Symbol()
    ownKeys.set(row, key)
    return key
  }
}
