import { expect, it } from 'vitest'
import { booked, DAY, drawn } from './exampleDay'
import { buildTimeSlots, columnsOf, durationText, findConflict, laneOf, laneWindow } from './reserveRules'
import { dayWindow, nearestSegments, spanOf } from './reserveRules'
import { momentAt } from './wallClock'

it.each([
  { store: {}, count: 13, last: '21:00' },
  { store: { ReserveEndTime: '12:00', ReserveTime: 45 }, count: 5, last: '12:00' },
  { store: { ReserveTime: '50' }, count: 15, last: '20:40' },
  { store: { ReserveEndTime: '08:00' }, count: 13, last: '21:00' },
  { store: { ReserveTime: '0' }, count: 13, last: '21:00' },
  { store: { ReserveTime: -15 }, count: 13, last: '21:00' },
  { store: { ReserveBegTime: '01:00', ReserveEndTime: '04:00' }, count: 4, last: '04:00' },
  { store: { ReserveBegTime: 'soon' }, count: 0, last: undefined },
])('gives $store $count slots, the last at $last', ({ store, count, last }) => {
  const slots = buildTimeSlots(store, DAY)
  expect([slots.length, slots.at(-1)]).toEqual([count, last])
})

it.each([
  ['10:00-11:05', '1:5'],
  ['10:00-12:00', '2h'],
  ['10:00-10:45', '45m'],
  ['10:00-10:00', ''],
  ['10:00-09:00', ''],
])('writes the length of %s as "%s"', (span, text) => {
  expect(durationText(spanOf(booked(span)[0]))).toBe(text)
})

it.each([
  { day: '', lane: '09:00-21:00' },
  { day: '13:30-14:00 10:00-11:00', lane: '09:00-10:00 10:00-11:00#2 11:00-13:30 13:30-14:00#1 14:00-21:00' },
  {
    day: '10:00-11:00 10:30-12:00 10:40-10:50',
    lane: '09:00-10:00 10:00-11:00#1 10:30-12:00#2 10:40-10:50#3 12:00-21:00',
  },
  { day: '07:10-08:00 08:00-09:30', lane: '07:10-08:00#1 08:00-09:30#2 09:30-21:00' },
  { day: '07:10-08:00x 08:xx-08:30 08:30-08:20', lane: '09:00-21:00' },
  {
    day: '09:00-12:00x 10:00-11:00 12:00-13:00x',
    lane: '09:00-10:00 10:00-11:00#2 11:00-12:00 12:00-13:00#3 13:00-21:00',
  },
  { day: '20:45-21:00', store: { ReserveTime: 50 }, lane: '09:00-20:45 20:45-21:00#1' },
  { day: '21:30-22:30', store: { LastDateTime: '22:30' }, lane: '09:00-21:30 21:30-22:30#1' },
  { day: '', store: { LastDateTime: '20:00' }, lane: '09:00-21:00' },
])('draws "$day" as $lane', ({ day, store = {}, lane }) => {
  expect(drawn(laneOf(booked(day), laneWindow(store, DAY, booked(day))!))).toBe(lane)
})

it.each([
  { wanted: '10:30-11:30', conflict: 1 },
  { wanted: '09:00-13:00', conflict: 1 },
  { wanted: '10:15-10:30', fields: { EmployeeID: '7' }, conflict: 1 },
  { wanted: '09:00-10:00', conflict: undefined },
  { wanted: '11:00-12:00', conflict: undefined },
  { wanted: '14:00-15:00', conflict: undefined },
  { wanted: '10:30-11:30', fields: { PaperNO: '1' }, conflict: undefined },
  { wanted: '10:30-11:30', fields: { EmployeeID: 8 }, conflict: undefined },
  { wanted: '16:00-17:00', fields: { EmployeeID: '' }, conflict: undefined },
])('finds that $wanted with $fields meets appointment $conflict', ({ wanted, fields, conflict }) => {
  const day = [...booked('10:00-11:00 12:00-13:00 14:00-15:00x'), ...booked('16:00-17:00', { EmployeeID: '' })]
  expect(findConflict(day, booked(wanted, { PaperNO: '', ...fields })[0])?.PaperNO).toBe(conflict)
})

it('shows the unassigned and the nameless only with appointments', () => {
  const employees = [
    { EmployeeID: '7', UserName: 'Ann' },
    { EmployeeID: 8, UserName: ' ' },
    { EmployeeID: '', UserName: '未指定' },
  ]
  const shown = (...ids: Array<number | null>) =>
    columnsOf(
      employees,
      ids.flatMap((EmployeeID) => booked('10:00-11:00', { EmployeeID })),
    ).map(({ employee, reserves }) => `${employee.EmployeeID}:${reserves.length}`)
  expect(shown()).toEqual(['7:0'])
  expect(shown(7, 8, null)).toEqual(['7:1', '8:1', ':1'])
})

it.each([
  { now: '13:00', nearest: '13:30-14:00#1' },
  { now: '12:20', nearest: '10:00-12:00#1' },
  { now: '09:10', nearest: '09:00-10:00' },
])('scrolls to $nearest at $now, never to a long stretch of free time', ({ now, nearest }) => {
  const lines = ['10:00-12:00', '13:30-14:00'].flatMap((day) => laneOf(booked(day), dayWindow({}, DAY)))
  expect(drawn(nearestSegments(lines, momentAt(DAY, now)))).toBe(nearest)
})
