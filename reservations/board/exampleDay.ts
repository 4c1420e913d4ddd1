import type { Segment } from './reserveRules'
import type { ReserveRecord } from './reserves'
import { timeText } from './wallClock'

/** For the tests. On this day, clocks in New York skip from 02:00 to 03:00. */
export const DAY = '2024-03-10'

/** Turns "10:00-11:00 13:00-14:00x" into appointments of one employee, numbered from 1. An "x" means cancelled. */
export const booked = (spans: string, fields: Partial<ReserveRecord> = {}): ReserveRecord[] =>
  spans
    .split(' ')
    .filter(Boolean)
    .map((span, index) => ({
      PaperNO: index + 1,
      EmployeeID: 7,
      BegDate: `${DAY} ${span.slice(0, 5)}:00`,
      EndDate: `${DAY} ${span.slice(6, 11)}:00`,
      Tag: span.endsWith('x') ? 1 : 0,
      ...fields,
    }))

/** Writes an appointment's segment as "10:00-11:00#1", and free time without a number. */
export const drawn = (segments: Segment<ReserveRecord>[]) =>
  segments
    .map(({ begin, end, reserve }) => `${timeText(begin)}-${timeText(end)}${reserve ? `#${reserve.PaperNO}` : ''}`)
    .join(' ')
