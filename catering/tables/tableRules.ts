import { isCode } from '@/core/values/codes'
import { plainDigits } from '@/core/values/digits'
import { orderBy } from '@/core/values/records'
import type { MapTable } from './tables'

export type TableState = 'free' | 'awaitingCheckout' | 'paidAwaitingCleanup' | 'awaitingPayment'

const STATES: Record<string, TableState> = { 0: 'free', 5: 'paidAwaitingCleanup', 20: 'awaitingPayment' }

/** An unknown code is shown as a table in use. */
export const stateOf = ({ Tag }: Pick<MapTable, 'Tag'>) => STATES[Tag] ?? 'awaitingCheckout'

export const hasOpenOrder = ({ Tag }: Pick<MapTable, 'Tag'>) => isCode(Tag, 1, 20)

export type QuickFilter = 'all' | 'free' | 'checkout' | 'pay'

const FILTERED_STATES = { free: 'free', checkout: 'awaitingCheckout', pay: 'awaitingPayment' } as const

export const filterTables = <Table extends Pick<MapTable, 'Tag'>>(tables: Table[], filter: QuickFilter) =>
  tables.filter((table) => filter === 'all' || stateOf(table) === FILTERED_STATES[filter])

/** The name of the tab that holds the tables of every area. */
export const ALL_AREAS = 'all'

export const tablesIn = (tables: MapTable[], area: string) =>
  tables.filter(({ CateNO }) => area === ALL_AREAS || isCode(CateNO, area))

export const sortTables = (tables: MapTable[]) => orderBy([...tables], ['CateOrderIdx', 'TableOrderIdx']).results

/** Returns the typed number of guests, or the name of the message that says what is wrong with it. */
export function readGuests(typed: string) {
  const text = plainDigits(typed).trim()
  if (!text) return 'peopleCountRequired'
  return /^\d+$/.test(text) ? Number(text) : 'peopleCountDigitsOnly'
}
