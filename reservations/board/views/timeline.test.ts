/*
 * Checks how a day's appointments become rows and cells, from days written as text such as
 * "10:00-11:00". `timelineOf` builds the columns and the window from the same appointments and
 * hands them to `buildTimeline`. The number after # is the appointment's place in the text, from
 * 1.
 */
import { expect, it } from 'vitest'
import { booked, DAY, drawn } from '../exampleDay'
import { columnsOf, dayWindow } from '../reserveRules'
import type { ReserveRecord } from '../reserves'
import { timeText } from '../wallClock'
import { buildTimeline } from './timeline'

const employees = [7, 8].map((EmployeeID) => ({ EmployeeID, UserName: 'Ann' }))
const timelineOf = (reserves: ReserveRecord[], store = {}) =>
  buildTimeline(columnsOf(employees, reserves), reserves, dayWindow(store, DAY, reserves))

// In the first day #2 is cut to start at 11:00, where #1 ends, and #3 gets no cell because the
// time is used up to 12:00 by then. In the second, the window opens early for #1 but still cuts #3
// at 21:00.
it.each([
  { day: '10:00-11:00 10:30-12:00 10:40-10:50', cells: '09:00-10:00 10:00-11:00#1 11:00-12:00#2 12:00-21:00' },
  {
    day: '07:00-08:00 08:30-09:30 20:30-22:00',
    cells: '07:00-08:00#1 08:30-09:30#2 09:30-20:30 20:30-21:00#3',
  },
  { day: '10:00-12:00x 10:30-11:00', cells: '09:00-10:30 10:30-11:00#2 11:00-21:00' },
])('draws "$day" as $cells', ({ day, cells }) => {
  expect(drawn(timelineOf(booked(day)).cells.filter(({ column }) => column === 0))).toBe(cells)
})

it('draws an appointment that lies inside another one in the same cell', () => {
  const { cells } = timelineOf(booked('10:00-12:00 10:30-11:00 11:30-12:00 13:00-14:00'))
  const shown = cells.filter(({ reserve }) => reserve).map(({ inside }) => inside.map(({ PaperNO }) => PaperNO))
  expect(shown).toEqual([[2, 3], []])
})

// The long card needs 48 + 17 * (3 + 3) = 150, so 75 in each of its two rows. The other needs 82,
// so 41 in each, which loses to 75 at 10:30 and decides the row at 11:00.
it('starts a row at every begin and end, and shares out the height that each cell needs', () => {
  const long = booked('10:00-11:00', { ProjectDesc: 'x'.repeat(30), Memo: 'x'.repeat(25) })
  const { rows, cells } = timelineOf([...long, ...booked('10:30-14:00', { EmployeeID: 8 })])
  expect(rows.map(({ begin, height }) => `${timeText(begin)} ${height}`)).toEqual([
    '09:00 58',
    '10:00 75',
    '10:30 75',
    '11:00 41',
    '14:00 58',
  ])
  expect(cells.filter(({ reserve }) => reserve)).toMatchObject([
    { column: 0, row: 1, endRow: 3 },
    { column: 1, row: 2, endRow: 4 },
  ])
})

it('is empty if the store closes when it opens', () => {
  expect(timelineOf([], { ReserveEndTime: '09:00' })).toEqual({ rows: [], cells: [] })
})
