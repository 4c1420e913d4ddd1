import { isCode, type Code } from '@/core/values/codes'
import type { Area, TableRecord } from '../tableSettings'
import { SERVE_TYPE } from '../tableCodes'

export const MAX_BATCH = 100

export interface TableDraft {
  CateNO: Code
  CateDesc: string
  TableNO: Code
  /** The name, or in a batch the first number. */
  TableDesc: string
  TablePeople: string
  ServeType: number
  Prefix_TableDesc: string
  Qty: string
}

export const draftOf = (table: Partial<TableRecord>): TableDraft => ({
  CateNO: table.CateNO ?? '',
  CateDesc: table.CateDesc ?? '',
  TableNO: table.TableNO ?? '',
  TableDesc: String(table.TableDesc ?? ''),
  TablePeople: String(Number(table.TablePeople) || 1),
  ServeType: isCode(table.ServeType, SERVE_TYPE.payAfter) ? SERVE_TYPE.payAfter : SERVE_TYPE.payBefore,
  Prefix_TableDesc: '',
  Qty: '',
})

/** A new table starts in the area that the list shows, or else in the first. */
export const blankDraft = (areas: Area[], shownArea?: Code | null) =>
  draftOf(areas.find(({ CateNO }) => isCode(CateNO, shownArea)) ?? areas[0] ?? {})

/** Prefix "A", first number 8 and count 3 give A8, A9 and A10. */
export const batchNames = ({ Prefix_TableDesc, TableDesc, Qty }: TableDraft) =>
  Array.from({ length: Number(Qty) }, (_, index) => `${Prefix_TableDesc.trim()}${Number(TableDesc) + index}`)
