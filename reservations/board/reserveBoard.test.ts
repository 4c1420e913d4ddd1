// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { booked } from './exampleDay'
import { monthDays, statusTextOf, withBoardFields } from './reserveBoard'

it.each([
  { Tag: '3', Type: 2, key: 'pendingQuote' },
  { Tag: 4, Type: 2, key: 'inService' },
  { Tag: 5, Type: 2, key: 'complete' },
  { Tag: 1, Type: 2, key: 'cancel' },
  { Tag: 2, Type: '2', key: 'online' },
  { Tag: 0, Type: 1, key: 'pendingService' },
])('calls state $Tag of origin $Type $key', ({ key, ...reserve }) => {
  expect(statusTextOf(reserve).split('.').at(-1)).toBe(key)
})

it('colours by position in the reply, and finds a key for every record', () => {
  const [one] = booked('10:00-11:30')
  const rows = [{ ...one, RowID: 'r' }, one, one, one, one, { ...one, PaperNO: '' }].map(withBoardFields)
  expect(rows.map(({ color }) => color).join()).toBe('pink,blue,orange,purple,green,pink')
  expect(rows.map(({ RowID }) => RowID)).toEqual(['r', 1, 1, 1, 1, `7_${one.BegDate}_${one.EndDate}`])
  expect(rows[0]).toMatchObject({ begTime: '10:00', endTime: '11:30', duration: '1:30' })
})

it('lists the days of February in a leap year', () => {
  const days = monthDays('2024-02-10')
  expect([days.length, days[0].day, days[28].date]).toEqual([29, '01', '2024-02-29'])
})
