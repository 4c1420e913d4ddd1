import { expect, it } from 'vitest'
import { booked, DAY } from '../exampleDay'
import { timeText } from '../wallClock'
import { buildSlotGrid, placeBlock, slotAt } from './slotGrid'

it.each([
  { ReserveTime: '', day: '', interval: 30, last: '20:30' },
  { ReserveTime: 3, day: '', interval: 5, last: '20:55' },
  { ReserveTime: '90', day: '', interval: 90, last: '19:30' },
  { ReserveTime: 0, day: '21:00-22:10', interval: 30, last: '22:00' },
])('has rows of $interval minutes up to $last for "$ReserveTime"', ({ ReserveTime, day, interval, last }) => {
  const grid = buildSlotGrid({ ReserveTime }, booked(day), DAY)
  expect([grid.interval, timeText(grid.rows.at(-1)!)]).toEqual([interval, last])
})

it('starts whole steps before the opening if an appointment is earlier', () => {
  const early = booked('07:10-08:00 06:00-07:00x')
  const { rows } = buildSlotGrid({ ReserveBegTime: '09:15' }, early, DAY)
  expect(rows.slice(0, 2).map(timeText)).toEqual(['06:45', '07:15'])
})

const grid = buildSlotGrid({}, [], DAY)

it.each([
  { span: '10:15-10:30', top: 70, height: 34 },
  { span: '08:00-10:30', top: 0, height: 84 },
])('places $span at $top px, $height px high', ({ span, ...place }) => {
  expect(placeBlock(grid, booked(span)[0])).toEqual(place)
})

it.each([
  [-1, '09:00'],
  [55, '09:30'],
  [70, '10:00'],
])('books a tap at %i px for %s', (offset, time) => {
  expect(timeText(slotAt(grid, offset))).toBe(time)
})
