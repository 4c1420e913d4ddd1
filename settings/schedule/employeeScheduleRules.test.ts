/*
 * Checks the rota rules: day arithmetic, reading backend records, editing and comparing assignment
 * maps, building cycle and copy changes, preparing a month to save, and validating shift segments.
 * Cells are written as short texts, which `change` turns into objects and `mapOf` into a frozen
 * map. Inputs and expected results thus share one notation.
 */
import { expect, it } from 'vitest'
import {
  addDays,
  applyChanges,
  buildCopyChanges,
  buildCycleChanges,
  buildStoreMonth,
  buildVisibleWeek,
  differences,
  monthToCopy,
  normalizeMonthData,
  serializeMonthAssignments,
  setAssignments,
  validateShiftSegments,
  weekToCopy,
  type CycleOptions,
  type RotaChange,
} from './employeeScheduleRules'

/** From "employee day shift". */
function change(text: string): RotaChange {
  // A missing part becomes empty text. '1 2024-05-01' is therefore a change that clears its cell,
  // and a leading space gives a record without an employee.
  const [EmployeeID = '', ChargeDay = '', ScheduleNO = ''] = text.split(' ')
  return { EmployeeID, ChargeDay, ScheduleNO }
}
/**
 * Frozen, so a rule that adds, replaces or deletes an entry in its input throws instead of passing
 * unnoticed.
 */
const mapOf = (...texts: string[]) => Object.freeze(applyChanges({}, texts.map(change)))

it.each([
  ['2024-03-01', -1, '2024-02-29'],
  ['2023-03-01', -1, '2023-02-28'],
  ['2024-12-31', 1, '2025-01-01'],
  ['2024-03-09', 2, '2024-03-11'],
])('%s plus %i days is %s', (day, count, result) => expect(addDays(day, count)).toBe(result))

// 2100 is divisible by 100 but not by 400, so it is not a leap year.
it.each([
  ['2024-02', 29],
  ['2100-02', 28],
  ['2024-04', 30],
  ['2024-12', 31],
])('%s has %i days', (month, length) => {
  const days = buildStoreMonth(month)
  expect([days.length, days[0], days.at(-1)]).toEqual([length, `${month}-01`, `${month}-${length}`])
})

// 2 June 2024 is a Sunday, which `getUTCDay` numbers 0. It must close the week that began six days
// earlier, not open a new one.
it.each([
  ['2024-06-02', '2024-05-27', '2024-06-02'],
  ['2024-06-03', '2024-06-03', '2024-06-09'],
  ['2025-01-01', '2024-12-30', '2025-01-05'],
])('the week of %s runs from %s to %s', (day, monday, sunday) => {
  const week = buildVisibleWeek(day)
  expect([week.length, week[0], week[6]]).toEqual([7, monday, sunday])
})

const week: CycleOptions = { employeeIDs: [1], startDay: '2024-02-26', endDay: '2024-03-03', mode: 'sequence' }

// '2024-13' has the form of a month, so it is the day check that rejects it, naming its first day.
// The reversed range must fail even without employees.
it.each([
  ['Invalid date: 2023-02-29', () => addDays('2023-02-29', 1)],
  ['Invalid date: 2024-5-1', () => buildVisibleWeek('2024-5-1')],
  ['Invalid date: 2024-13-01', () => buildStoreMonth('2024-13')],
  ['Invalid month: 2024-5', () => buildStoreMonth('2024-5')],
  ['End date must not precede start date', () => buildCycleChanges({ ...week, employeeIDs: [], endDay: '2024-02-25' })],
])('fails with "%s"', (message, run) => expect(run).toThrow(message))

it('reads both spellings of a record, keeps the later of two, and drops what is malformed', () => {
  // The second record names the same cell as the first, with a numeric employee and shift and a
  // time after the day. Of the last four, three lack a shift, an employee or a padded day, and the
  // fourth belongs to June.
  const records = [
    change('12 2024-05-03 A'),
    { nEmployeeID: 12, sChargeDay: '2024-05-03 00:00:00', sScheduleNO: 7, ScheduleDesc: 'Late' },
    ...['12 2024-05-04', ' 2024-05-04 A', '12 2024-5-4 A', '12 2024-06-01 A'].map(change),
  ]
  expect(normalizeMonthData(records, '2024-05')).toEqual({
    '12|2024-05-03': { ...records[1], ...change('12 2024-05-03 7'), RowID: 'SCH:12:2024-05-03' },
  })
  // Without a month, the June record is kept as well.
  expect(Object.keys(normalizeMonthData(records))).toEqual(['12|2024-05-03', '12|2024-06-01'])
  expect(normalizeMonthData(null)).toEqual({})
})

it('sets and clears cells in a copy, and tells which of them differ', () => {
  const stored = mapOf('1 2024-05-01 A', '1 2024-05-02 -1')
  const cells = ['1 2024-05-01', '1 2024-05-02', '1 2024-05-03'].map(change)
  const keys = cells.map(({ ChargeDay }) => `1|${ChargeDay}`)
  // Employee 0 counts as missing, so that cell is skipped. The shift -1 becomes the text '-1' and
  // is stored like any other.
  const resting = setAssignments(stored, [...cells, { EmployeeID: 0, ChargeDay: '2024-05-01' }], -1)
  expect(Object.keys(resting)).toEqual(keys)
  // 2 May already had '-1', so only the other two days differ.
  expect(differences(stored, resting, keys)).toEqual(['1 2024-05-01 -1', '1 2024-05-03 -1'].map(change))
  const cleared = setAssignments(stored, cells)
  // Repeated keys are reported once. 3 May has no shift in either map, so clearing it is no
  // difference.
  expect(differences(stored, cleared, [...keys, ...keys])).toEqual(cells.slice(0, 2))
})

it('cycles over a leap day and a month end, with every employee in step', () => {
  // The empty turn is dropped and takes up no day, which leaves A, B, -1. The seventh day has
  // index 6, and 6 % 3 is 0, so it gets A again.
  const changes = buildCycleChanges({ ...week, employeeIDs: [2, 1], sequence: ['A', '', 'B', -1] })
  const turns = ['02-26 A', '02-27 B', '02-28 -1', '02-29 A', '03-01 B', '03-02 -1', '03-03 A']
  expect(changes).toEqual([2, 1].flatMap((id) => turns.map((turn) => change(`${id} 2024-${turn}`))))
})

// The week starts on a Monday, whose empty shift yields nothing, while Saturday and Sunday get
// theirs. Equal start and end days make a cycle of one day. An empty sequence gives no changes.
it.each<[Partial<CycleOptions>, string[]]>([
  [{ mode: 'weekday', weekdayMap: { 0: 'A', 1: '', 6: -1 } }, ['1 2024-03-02 -1', '1 2024-03-03 A']],
  [{ sequence: ['A', 'B'], endDay: week.startDay }, ['1 2024-02-26 A']],
  [{ sequence: [] }, []],
  [{ sequence: ['A'], employeeIDs: [] }, []],
])('cycles %j', (options, changes) => expect(buildCycleChanges({ ...week, ...options })).toEqual(changes.map(change)))

it.each([
  { strategy: 'fill-empty', changes: ['1 2024-05-01 -1'], counts: { added: 1, overwritten: 0, unchanged: 2 } },
  {
    strategy: 'overwrite',
    changes: ['1 2024-05-01 -1', '1 2024-05-02 A'],
    counts: { added: 1, overwritten: 1, unchanged: 1 },
  },
] as const)('copies a week with $strategy', ({ strategy, changes, counts }) => {
  // Each source moves seven days on. 1 May is empty and is added. 2 May holds another shift, so
  // the strategy decides. 3 May already has B and is unchanged either way. 4 May has no source, so
  // it is neither counted nor cleared. Employee 2 was not asked for.
  const sources = ['1 2024-04-24 -1', '1 2024-04-25 A', '1 2024-04-26 B', '2 2024-04-24 A']
  const assignments = mapOf(...sources, '1 2024-05-02 -1', '1 2024-05-03 B', '1 2024-05-04 A')
  const copy = buildCopyChanges({ assignments, employeeIDs: [1], strategy, ...weekToCopy('2024-04-24', '2024-05-01') })
  expect(copy).toEqual({ changes: changes.map(change), counts })
})

// Each source day has itself as its shift, so the last change tells what was copied where.
it.each([
  { days: weekToCopy('2024-04-22', '2024-04-29'), count: 2, last: '1 2024-04-30 2024-04-23' },
  { days: weekToCopy('2024-02-27', '2024-03-05'), count: 7, last: '1 2024-03-11 2024-03-04' },
  { days: monthToCopy('2024-03'), count: 29, last: '1 2024-03-29 2024-02-29' },
  { days: monthToCopy('2024-02'), count: 29, last: '1 2024-02-29 2024-01-29' },
  { days: monthToCopy('2024-01'), count: 31, last: '1 2024-01-31 2023-12-31' },
])('copies $count days, the last as $last', ({ days, count, last }) => {
  const allDays = ['2023-12', '2024-01', '2024-02', '2024-03', '2024-04'].flatMap(buildStoreMonth)
  // Every target already holds a shift other than its source's, so with 'overwrite' each pair of
  // days yields one change, and the count equals the number of pairs.
  const assignments = mapOf(...allDays.map((day) => `1 ${day} ${day}`))
  const { changes } = buildCopyChanges({ assignments, employeeIDs: [1], strategy: 'overwrite', ...days })
  expect([changes.length, changes.at(-1)]).toEqual([count, change(last)])
})

it('saves one month, by employee as text and then by day', () => {
  // Employees compare as text, so '10' comes before '9'. The June cell is left out.
  const assignments = mapOf('9 2024-05-01 A', '10 2024-05-31 -1', '10 2024-05-02 B', '9 2024-06-01 A')
  expect(serializeMonthAssignments(assignments, '2024-05')).toEqual(
    ['10 2024-05-02 B', '10 2024-05-31 -1', '9 2024-05-01 A'].map(change),
  )
})

// The first fault found is returned, and overlaps are looked for only once each segment is sound
// by itself. That is why the case with both an overlap and a night shift gives 'range'. Seconds
// are cut off before comparing, which makes the duplicate. The last case is valid because segments
// may touch at 12:00, in whatever order they are listed.
it.each([
  [[], 'required'],
  [['09:00-'], 'incomplete'],
  [['09:00-24:00'], 'invalid'],
  [['9:00-12:00'], 'invalid'],
  [['09:00-09:00'], 'equal'],
  [['22:00-06:00'], 'range'],
  [['09:00-12:00', '09:00:00-12:00:00'], 'duplicate'],
  [['11:00-14:00', '15:00-16:00', '09:00-12:00'], 'overlap'],
  [['09:00-12:00', '11:00-14:00', '22:00-06:00'], 'range'],
  [['12:00-18:00', '09:00-12:00'], ''],
])('the segments %j give "%s"', (spans, code) => {
  const times = spans.map((span) => span.split('-'))
  const result = { valid: !code, code }
  expect(validateShiftSegments(times.map(([BegTime, EndTime]) => ({ BegTime, EndTime })))).toEqual(result)
  // The same times under the backend's other field names must give the same result.
  expect(validateShiftSegments(times.map(([dBegTime, dEndTime]) => ({ dBegTime, dEndTime })))).toEqual(result)
})
