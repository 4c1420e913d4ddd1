/*
 * Checks the way of measurements from a loaded day to the posted record and the chart. The cases
 * share one set of names, and `fieldsOf` turns it into the fields that the other functions work
 * on.
 */
import { expect, it } from 'vitest'
import { fieldsOf, measuredDayOf, recordOf, trendOf } from './measurements'

/**
 * Slot 10 stands before slot 2 to show that the order comes from the slots, not the keys. The
 * empty and the null name yield no field.
 */
const $1 = [{ BodyDesc10: 'Hips', BodyDesc2: 'Weight', BodyDesc3: '', BodyDesc4: null }]
/**
 * Slot 3 has a value but no name, so its 7 is never shown.
 */
const may = { ChargeDay: '2025-05-01', BodyDesc2: '52.50', BodyDesc3: 7, BodyDesc10: 0 }

it.each([
  { case: 'one record', $1, $2: [may], day: '2025-05-01', shown: ['Weight 52.50', 'Hips 0'] },
  { case: 'no record', $1, $2: [], day: '', shown: ['Weight ', 'Hips '] },
  { case: 'two records', $1, $2: [may, may], day: '', shown: ['Weight ', 'Hips '] },
  { case: 'no names', $1: [], $2: [may], day: '2025-05-01', shown: [] },
])('reads a day from $case', ({ $1, $2, day, shown }) => {
  const { ChargeDay, fields } = measuredDayOf({ $1, $2 })
  expect([ChargeDay, fields.map(({ name, value }) => `${name} ${value}`)]).toEqual([day, shown])
})

it.each([
  { values: ['52.50', 90], sent: { Body2: '52.50', Body10: 90 } },
  { values: ['', 0], sent: { Body10: 0 } },
  { values: ['', ''], sent: {} },
])('posts $values as $sent', ({ values, sent }) => {
  // The values go by position: the first to slot 2, the second to slot 10.
  const fields = fieldsOf($1).map((field, index) => ({ ...field, value: values[index]! }))
  expect(recordOf({ ChargeDay: '2025-05-01', fields })).toEqual({ ChargeDay: '2025-05-01', ...sent })
})

it('leaves gaps in the chart where nothing was measured', () => {
  // Newest first, so the days come out reversed. Text that is no number becomes a gap, while 0
  // stays a point.
  const history = [
    { ChargeDay: '2025-05-03', Body2: '52.5', Body10: '' },
    { ChargeDay: '2025-05-02', Body2: 'n/a', Body10: 0 },
    { ChargeDay: '2025-05-01', Body10: null },
  ]
  expect(trendOf(fieldsOf($1), history)).toEqual({
    days: ['2025-05-01', '2025-05-02', '2025-05-03'],
    view: { min: 0, max: 2 },
    lines: [
      { name: 'Weight', points: [null, null, 52.5] },
      { name: 'Hips', points: [null, 0, null] },
    ],
  })
})

const twelveDays = Array.from({ length: 12 }, (_, index) => ({ ChargeDay: `2025-05-${index + 11}` }))

it.each([
  { order: 'oldest first', history: twelveDays, shown: ['2025-05-11', '2025-05-18'] },
  { order: 'newest first', history: [...twelveDays].reverse(), shown: ['2025-05-15', '2025-05-22'] },
])('opens the chart on the first eight records, $order', ({ history, shown }) => {
  // Newest first, the twelve days are turned round and the view covers positions 4 to 11.
  const { days, view } = trendOf([], history)
  expect([days[view.min], days[view.max]]).toEqual(shown)
})
