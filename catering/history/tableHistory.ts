/*
 * Reads table orders for the history: `listTableOrders` gets one page of entries, and
 * `loadHistoryRecord` gets a single order by the `PaperNO` of its entry. In a record, `Idx` ties
 * the dishes of `$2` to their round in `$1`.
 */
import { $frame, type QueryResult } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'

/** Who ordered, when, and for how much. */
interface Ordered {
  NickName?: string
  Mobile?: string
  CreateDate?: string
  Amount?: Amount
}

export interface HistoryEntry extends Ordered {
  PaperNO: Code
  TableDesc?: string
  /** See `ORDER_STATES`. */
  Tag?: Code
  TagDesc?: string
}

interface HistoryDish {
  /** The round. */
  Idx: Code
  RelContentName?: string
  SKU?: string
  ComboGroupDesc?: string
  Memo?: string
  /** How often its kitchen ticket was printed. */
  PrintQty?: number
  Number?: Amount
  Amount?: Amount
}

export interface HistoryRecord extends HistoryEntry {
  OrigPrice?: Amount
  Discount?: Amount
  GoodsDiscount?: Amount
  People?: number
  Number?: number
  /** The rounds. */
  $1: Array<Ordered & { Idx: Code; Memo?: string }>
  $2: HistoryDish[]
}

export interface HistoryQuery extends DayRange {
  TableDesc: string
  /** -1 for all. */
  Tag: number
}

/** The backend decides the length of a page. */
const PAGE_LENGTH = 10

export async function listTableOrders(query: HistoryQuery, page: number) {
  // Pages count from 1, so page 1 starts at row 0 and page 3 at row 20.
  const params = { StoreID: currentSession().storeID, ...query, start: (page - 1) * PAGE_LENGTH }
  const reply: Partial<QueryResult<HistoryEntry>> & { RowsCount?: number } = await $frame.getStdQueryData<HistoryEntry>(
    'PC_TableOrderStd',
    params,
  )
  // The count may stand in the sum row or in the reply itself. If it is missing or not a number,
  // the total is 0.
  return { entries: reply.StdQuery ?? [], total: Number(reply.StdQuerySum?.RowsCount ?? reply.RowsCount) || 0 }
}

export async function loadHistoryRecord(PaperNO: Code): Promise<HistoryRecord> {
  const record = await $frame.getDataObjectData<Partial<HistoryRecord>>('PC_TableOrderDtlDos', { PaperNO })
  // The lists come last, so that missing ones end up empty. A `PaperNO` in the reply replaces the
  // requested one.
  return { PaperNO, ...record, $1: record?.$1 ?? [], $2: record?.$2 ?? [] }
}
