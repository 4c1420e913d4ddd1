import { isCode } from '@/core/values/codes'
import type { Area, TableRecord } from '../tableSettings'

export const ALL_AREAS = ''

export interface TableGroup {
  CateNO: string
  /** Empty for tables without an area. */
  name: string
  tables: TableRecord[]
}

const areaOf = ({ CateNO }: TableRecord) => String(CateNO ?? '')

/** One group per area that has tables. Integer area ids come first, ascending, then the others as they first appear. */
export function groupTables(tables: TableRecord[], areas: Area[], chosenArea: string): TableGroup[] {
  const chosen = areas.find(({ CateNO }) => isCode(CateNO, chosenArea))
  const groups: Record<string, TableGroup> = {}
  for (const table of tables) {
    const CateNO = areaOf(table)
    if (chosenArea !== ALL_AREAS && CateNO !== chosenArea) continue
    groups[CateNO] ??= { CateNO, name: (chosen ?? table).CateDesc ?? '', tables: [] }
    groups[CateNO].tables.push(table)
  }
  return Object.values(groups)
}

/** Returns all tables with one group's tables in their new order. The other groups keep their places. */
export function withGroupOrder(tables: TableRecord[], sorted: TableRecord[]) {
  const waiting = [...sorted]
  const keys = new Set(sorted.map(({ TableNO }) => TableNO))
  return tables.map((table) => (keys.has(table.TableNO) && waiting.shift()) || table)
}
