/*
 * Checks the rules for grouping tables by area, reordering one group, naming a batch and filling a
 * draft. Grouping and reordering share one mixed list of tables, and the expected results depend
 * on its order. Area ids are numbers and texts on purpose, since a chosen area arrives as text and
 * must still match a numeric id.
 */
import { expect, it } from 'vitest'
import type { TableRecord } from '../tableSettings'
import { batchNames, blankDraft, draftOf } from './tableDraft'
import { ALL_AREAS, groupTables, withGroupOrder } from './tableGroups'

const areas = [
  { CateNO: 10, CateDesc: 'Garden' },
  { CateNO: 'K1', CateDesc: 'Bar' },
  { CateNO: 9, CateDesc: 'Hall' },
  { CateNO: 'K2', CateDesc: 'Roof' },
]

const tableIn = (CateNO: TableRecord['CateNO'], TableDesc: string): TableRecord => ({
  TableNO: `Z${TableDesc}`,
  TableDesc,
  Tag: 0,
  CateNO,
  CateDesc: areas.find((area) => area.CateNO === CateNO)?.CateDesc,
})

const [b1, b2] = [tableIn('K1', 'B1'), tableIn('K1', 'B2')]
const tables = [b1, tableIn(null, 'X'), tableIn(10, 'G1'), tableIn('', 'Y'), tableIn(9, 'H1'), b2]
const names = (tables: TableRecord[]) => tables.map(({ TableDesc }) => TableDesc).join()

// Integer-like object keys are listed first and ascending, so 9 (Hall) precedes 10 (Garden)
// although G1 comes before H1 in the list. K1 and the empty key follow in the order they were met.
// A null area and an empty one share the key '', which puts X and Y together.
it.each([
  { chosen: ALL_AREAS, groups: ['Hall: H1', 'Garden: G1', 'Bar: B1,B2', ': X,Y'] },
  { chosen: 'K1', groups: ['Bar: B1,B2'] },
  { chosen: '10', groups: ['Garden: G1'] },
  { chosen: 'K2', groups: [] },
])('groups the tables of area "$chosen"', ({ chosen, groups }) => {
  expect(groupTables(tables, areas, chosen).map(({ name, tables }) => `${name}: ${names(tables)}`)).toEqual(groups)
})

// The group holds the first and last places of the list, so B2 fills the first and B1 the last.
it('reorders one group without moving the others', () => {
  expect(names(withGroupOrder(tables, [b2, b1]))).toBe('B2,X,G1,Y,H1,B1')
})

// The first number goes through Number, so '007' counts on from 7 without its zeros.
it.each([
  { prefix: 'A', first: '8', count: '3', made: ['A8', 'A9', 'A10'] },
  { prefix: '', first: '007', count: '2', made: ['7', '8'] },
  { prefix: ' Bar ', first: '0', count: '1', made: ['Bar0'] },
  { prefix: 'A', first: '1', count: '0', made: [] },
])('names a batch of $count from "$prefix" $first', ({ prefix, first, count, made }) => {
  expect(batchNames({ ...draftOf({}), Prefix_TableDesc: prefix, TableDesc: first, Qty: count })).toEqual(made)
})

// An empty or unknown area falls back to the first one; without areas the draft's area stays
// empty.
it.each([
  { among: areas, shown: '9', area: { CateNO: 9, CateDesc: 'Hall' } },
  { among: areas, shown: '', area: { CateNO: 10, CateDesc: 'Garden' } },
  { among: areas, shown: 'deleted', area: { CateNO: 10, CateDesc: 'Garden' } },
  { among: [], shown: '9', area: { CateNO: '', CateDesc: '' } },
])('starts a new table in "$area.CateDesc" when the list shows "$shown"', ({ among, shown, area }) => {
  expect(blankDraft(among, shown)).toMatchObject({ ...area, TableNO: '', TablePeople: '1', ServeType: 1 })
})

it.each([
  { table: { TablePeople: 0, ServeType: 0 }, TablePeople: '1', ServeType: 0 },
  { table: { TablePeople: '0', ServeType: '0' }, TablePeople: '1', ServeType: 0 },
  { table: { TablePeople: '6', ServeType: '' }, TablePeople: '6', ServeType: 1 },
  { table: { TablePeople: null, ServeType: null }, TablePeople: '1', ServeType: 1 },
])('opens $table with at least one seat, and with the payment that the list shows', ({ table, ...draft }) => {
  expect(draftOf(table)).toMatchObject(draft)
})
