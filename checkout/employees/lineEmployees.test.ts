/*
 * Checks how credits on an order line are replaced, kept and removed, both for the whole line and
 * for single stations. The table runs `creditTicked` and reads its result back with `creditedAt`;
 * the last test taps one person on and off with `toggleCredit`.
 */
import { expect, it } from 'vitest'
import type { LineEmployees, Station } from '../order/orderValue'
import { creditedAt, creditTicked, toggleCredit } from './lineEmployees'

const list = [
  { EmployeeID: 2, UserName: 'Bo' },
  { EmployeeID: 12, UserName: 'Cy' },
]
/**
 * Marks a credit as an old one: a fresh credit has no shares, so these fields survive only where
 * the credit was kept.
 */
const share = { workCommission: 7, isAssign: true }

it.each<{ case: string; before: LineEmployees; ticked: string[]; station?: Station; after: LineEmployees }>([
  {
    case: 'credits everybody anew, but keeps one who has left',
    before: { 1: { name: 'An', ...share }, 2: { name: 'Bo', ...share } },
    ticked: ['1', '2', '12'],
    after: { 1: { name: 'An', ...share }, 2: { name: 'Bo', employeeType: '1' }, 12: { name: 'Cy', employeeType: '1' } },
  },
  {
    case: 'leaves the other stations alone',
    station: 2,
    before: { '2_WorkStation1': { name: 'Bo', ...share }, '2_WorkStation2': { name: 'Bo', ...share } },
    ticked: ['12'],
    after: { '2_WorkStation1': { name: 'Bo', ...share }, '12_WorkStation2': { name: 'Cy', employeeType: 2 } },
  },
  {
    case: 'clears a station',
    station: 2,
    before: { '2_WorkStation1': { name: 'Bo' }, '2_WorkStation2': { name: 'Bo' } },
    ticked: [],
    after: { '2_WorkStation1': { name: 'Bo' } },
  },
])('$case', ({ before, ticked, station, after }) => {
  const credited = creditTicked(before, ticked, list, station)
  expect(credited).toEqual(after)
  // Both sides are sorted because the keys needn't come in the order of the ticks. `ticked` is
  // copied first, so that the row of the table stays as it is.
  expect(creditedAt(credited, station).sort()).toEqual([...ticked].sort())
})

it('credits one person at two stations, and takes back one of them', () => {
  const tap = (employees: object, station: Station) => toggleCredit({ ...employees }, list[0]!, station)
  const other = { '12_WorkStation1': { name: 'Cy', ...share } }
  const both = tap(tap(other, 1), 3)
  expect(both).toEqual({
    ...other,
    '2_WorkStation1': { name: 'Bo', employeeType: 1 },
    '2_WorkStation3': { name: 'Bo', employeeType: 3 },
  })
  // The second tap at station 1 removes only that key; Bo's credit at station 3 and Cy's at
  // station 1 remain.
  expect(Object.keys(tap(both, 1))).toEqual(['12_WorkStation1', '2_WorkStation3'])
})
