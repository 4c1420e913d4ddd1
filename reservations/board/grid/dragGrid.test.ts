/*
 * Checks how appointments become blocks of the grid and what a moved block posts. `gridOf` books
 * all its appointments for employee 7, so employee 8 only provides another column. Unless a store
 * says otherwise, rows are 30 minutes long and run from 09:00 to 21:00.
 */
import { expect, it } from 'vitest'
import { booked, DAY } from '../exampleDay'
import { timeText } from '../wallClock'
import { buildDragGrid, moveTo } from './dragGrid'

const employees = [{ EmployeeID: 7 }, { EmployeeID: 8 }]
const gridOf = (day: string, store = {}) => buildDragGrid(store, employees, booked(day), DAY)

// The end of the board is a label even off the step: hourly rows from 09:00 to 21:00 make 13
// labels, and 21:30 is the 14th.
it.each([
  { store: { ReserveTime: 30, LastDateTime: '20:00' }, count: 25, last: ['20:30', '21:00'] },
  { store: { ReserveTime: 60, ReserveEndTime: '21:30' }, count: 14, last: ['21:00', '21:30'] },
  { store: { ReserveTime: 60, LastDateTime: '22:00' }, count: 14, last: ['21:00', '22:00'] },
])('ends the rows of $store with $last', ({ store, count, last }) => {
  const { labels } = gridOf('', store)
  expect([labels.length, labels.slice(-2).map(timeText)]).toEqual([count, last])
})

// For 10:10-10:50, three labels lie before the start and four before the end, hence row 3 and a
// height of 1. At 10:05-10:20 both counts are 3, and the minimum of one row applies. 20:45 would
// fall on the closing label, so it is held to row 23.
it.each([
  { span: '10:00-11:00', y: 2, h: 2 },
  { span: '10:10-10:50', y: 3, h: 1 },
  { span: '10:05-10:20', y: 3, h: 1 },
  { span: '08:00-09:30', y: 0, h: 1 },
  { span: '20:45-23:00', y: 23, h: 1 },
])('draws $span from row $y, $h high', ({ span, y, h }) => {
  expect(gridOf(span).blocks).toMatchObject([{ x: 0, y, h }])
})

// Number 1 is cancelled and placed last, so it moves to a second column of employee 7. Numbers 2
// and 3 only touch at 11:00 and share the first.
it('puts overlapping appointments side by side, the cancelled one last', () => {
  const { columns, blocks } = gridOf('09:30-11:00x 10:00-11:00 11:00-12:00')
  expect(columns.map(({ EmployeeID }) => EmployeeID)).toEqual([7, 7, 8])
  expect(blocks.map(({ i, x }) => [i, x])).toEqual([
    [2, 0],
    [3, 0],
    [1, 1],
  ])
})

it('fixes the appointments that have begun', () => {
  const reserves = [0, 3, '4', 5].flatMap((Tag) => booked('10:00-11:00', { Tag }))
  expect(buildDragGrid({}, employees, reserves, DAY).blocks.map((block) => block.static)).toEqual([
    false,
    false,
    true,
    true,
  ])
})

// Two rows down add 60 minutes, so 10:10 becomes 11:10. A new height instead keeps the start,
// takes the end from label 3 + 3, which is 12:00, and posts no employee.
it.each([
  { to: { x: 1, y: 3, h: 1 }, posted: '10:10-10:50 8' },
  { to: { x: 0, y: 5, h: 1 }, posted: '11:10-11:50 7' },
  { to: { x: 0, y: 3, h: 3 }, posted: '10:10-12:00 undefined' },
  { to: { x: 0, y: 3, h: 1 }, posted: undefined },
])('posts $posted when 10:10-10:50 goes to $to', ({ to, posted }) => {
  const grid = gridOf('10:10-10:50')
  const move = moveTo(grid, grid.blocks[0], to)
  expect(move && `${move.BegDate.slice(11)}-${move.EndDate.slice(11)} ${move.EmployeeID}`).toBe(posted)
})
