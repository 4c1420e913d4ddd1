// @vitest-environment happy-dom
import { beforeAll, expect, it } from 'vitest'
import { setLanguage } from '@/core/language/language'
import { availabilityLines, type WantedTime } from './availability'

const at = (time: string) => `2024-05-01 ${time}`
/**
 * The latest time stands first, so that the order of this list cannot decide which conflict is
 * named. The last three must not block anyone: one is cancelled, one has no employee and one has
 * no readable start.
 */
const DAY = [
  { PaperNO: 2, EmployeeID: 7, BegDate: at('20:00'), EndDate: at('20:45') },
  { PaperNO: 1, EmployeeID: 7, BegDate: at('10:00:00'), EndDate: at('11:00:00'), UserName: '安' },
  { PaperNO: 3, EmployeeID: 7, BegDate: at('14:00'), EndDate: at('15:00'), Tag: '1' },
  { PaperNO: 4, EmployeeID: '', BegDate: at('10:00'), EndDate: at('11:00') },
  { PaperNO: 5, EmployeeID: 7, BegDate: 'soon', EndDate: at('23:00') },
]

/**
 * The employee is '7' here and 7 in `DAY`, so both forms of a code have to match. `more` is spread
 * last and can replace any field, even the start.
 */
const lines = (start: string, expectedMinutes: number, more?: Partial<WantedTime>) =>
  availabilityLines(
    {
      ...{
        employeeId: '7',
        serviceCount: 0,
        serviceMinutes: 0,
        hasUnknownDuration: false,
        storeEndTime: '21:00',
        currentPaperNo: '',
      },
      ...{ reserveValue: at(start), expectedMinutes },
      ...more,
    },
    DAY,
  )

// The last test compares a whole Chinese sentence.
beforeAll(() => setLanguage('zh-CN'))

/**
 * The types of the lines for the start, the span and the verdict, in that order.
 */
const FREE = 'success success success'

// Touching appointments do not collide: 09:00 plus 60 minutes ends at 10:00 and is free, while 61
// minutes run one minute into the next. Closing works alike, as 20:45 plus 15 is allowed and plus
// 16 is not. Without a length there is no span to judge, so one line or two remain. Errors outrank
// the warning about services that need longer.
it.each<[string, string, number, string, Partial<WantedTime>?]>([
  ['starts as another ends', '11:00', 60, FREE],
  ['ends as another starts', '09:00', 60, FREE],
  ['starts with another', '10:00', 30, 'error error error'],
  ['runs into another', '09:00', 61, 'success error error'],
  ['takes a cancelled time', '14:00', 60, FREE],
  ['is with another employee', '10:00', 60, FREE, { employeeId: 8 }],
  ['has no employee', '10:00', 60, FREE, { employeeId: '' }],
  ['is the one being edited', '10:30', 60, FREE, { currentPaperNo: '1' }],
  ['ends at closing', '20:45', 15, FREE],
  ['ends after closing', '20:45', 16, 'success success error'],
  ['ends after midnight', '23:30', 60, 'success success error'],
  ['has no closing time', '23:30', 60, FREE, { storeEndTime: '' }],
  ['has no length', '12:00', 0, 'success warning', { hasUnknownDuration: true }],
  ['has a service without a duration', '12:00', 30, 'success success warning', { hasUnknownDuration: true }],
  ['is shorter than its services', '12:00', 30, 'success success warning', { serviceMinutes: 45 }],
  ['is too short and runs into another', '09:45', 30, 'success error error', { serviceMinutes: 45 }],
  [
    'ends as another starts, though its services would not',
    '09:30',
    30,
    'success success warning',
    { serviceMinutes: 45 },
  ],
  ['has no start', '', 30, '', { reserveValue: '' }],
])('an appointment that %s', (_name, start, minutes, types, more) => {
  expect(
    lines(start, minutes, more)
      .map(({ type }) => type)
      .join(' '),
  ).toBe(types)
})

// 09:30 plus 700 minutes is 21:10, which overlaps the appointments at 10:00 and at 20:00 and
// passes closing.
it('names the earliest appointment in the way, after the closing time', () => {
  expect(lines('09:30', 700, { serviceCount: 2 }).at(-1)?.text).toBe(
    '预计需要 11小时40分钟，共 2 项服务；预计完成时间超过门店营业结束时间 21:00；预计服务至 21:10，与 10:00 - 11:00（安） 冲突',
  )
})
