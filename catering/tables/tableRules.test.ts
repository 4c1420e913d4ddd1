/*
 * Checks how a typed number of guests is read and which table states each quick filter keeps.
 */
import { expect, it } from 'vitest'
import { filterTables, readGuests, type QuickFilter } from './tableRules'

it.each([
  [' 4 ', 4],
  ['04', 4],
  ['0', 0],
  ['', 'peopleCountRequired'],
  ['  ', 'peopleCountRequired'],
  ['4a', 'peopleCountDigitsOnly'],
  ['+4', 'peopleCountDigitsOnly'],
  ['2.5', 'peopleCountDigitsOnly'],
])('reads "%s" guests as %s', (typed, guests) => {
  expect(readGuests(typed)).toBe(guests)
})

// State 7 is unknown and so counts as awaiting checkout, while 5 has no filter of its own and
// shows up only under `all`.
it.each<[QuickFilter, unknown[]]>([
  ['all', [0, '0', 1, 5, 20, 7]],
  ['free', [0, '0']],
  ['checkout', [1, 7]],
  ['pay', [20]],
])('the filter %s keeps the states %j', (filter, kept) => {
  const tables = [0, '0', 1, 5, 20, 7].map((Tag) => ({ Tag }))
  expect(filterTables(tables, filter).map(({ Tag }) => Tag)).toEqual(kept)
})
