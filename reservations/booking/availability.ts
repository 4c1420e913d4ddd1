/*
 * Judges whether a wanted time fits into an employee's day and words the result for the user.
 * `availabilityLines` turns the times into moments, looks for blocking appointments and grades the
 * result as success, warning or error. `overlapWarning` is the lighter check for someone's own
 * bookings, where a conflict leads to a question instead of a refusal. Both treat appointments
 * that merely touch as free.
 */
import { textsOf } from '@/core/language/language'
import type { Code } from '@/core/values/codes'
import { blockingReserves, byStart, holds, isCancelled, overlaps, spanOf } from '../board/reserveRules'
import type { ReserveRecord } from '../board/reserves'
import { dayText, momentAt, momentOf, timeText } from '../board/wallClock'
import { durationText } from './formWords'

export interface StatusLine {
  type: 'success' | 'warning' | 'error'
  text: string
}

/**
 * `expectedMinutes` is the length to book, `serviceMinutes` what the chosen services need as far
 * as known. `currentPaperNo` is the appointment being edited, which must not block itself. An
 * empty `storeEndTime` sets no limit.
 */
export interface WantedTime {
  employeeId: Code
  reserveValue: string
  expectedMinutes: number
  serviceMinutes: number
  serviceCount: number
  hasUnknownDuration: boolean
  storeEndTime: string
  currentPaperNo: Code
}

const t = textsOf('workerCore005.availability')

function reserveLabel(reserve: ReserveRecord) {
  const { begin, end } = spanOf(reserve)
  return `${timeText(begin)} - ${timeText(end)}${reserve.UserName ? t('customer', { name: reserve.UserName }) : ''}`
}

/** A line each for the start, for the span up to the end, and for the verdict. Any error forbids the booking. */
export function availabilityLines(wanted: WantedTime, dayReserves: ReserveRecord[]): StatusLine[] {
  const { expectedMinutes, serviceMinutes, serviceCount, hasUnknownDuration, storeEndTime } = wanted
  const begin = momentOf(wanted.reserveValue)
  // An empty list means that there is nothing to judge yet, not that the time is free.
  if (Number.isNaN(begin)) return []
  const others = blockingReserves(dayReserves, wanted.employeeId, wanted.currentPaperNo)

  const atStart = others.find((other) => holds(spanOf(other), begin))
  const startLine: StatusLine = atStart
    ? { type: 'error', text: t('startOccupied', { reserve: reserveLabel(atStart) }) }
    : { type: 'success', text: t('startAvailable', { time: timeText(begin) }) }
  // Without a length there is no end, so neither the span nor closing can be judged.
  if (expectedMinutes <= 0)
    return hasUnknownDuration ? [startLine, { type: 'warning', text: t('unknown') }] : [startLine]

  const end = begin + expectedMinutes
  const time = timeText(end)
  // `find` takes the first match, so the order of `others` decides which appointment is named. A
  // start inside another appointment overlaps here too, so the verdict need not look at `atStart`.
  const conflict = others.find((other) => overlaps(spanOf(other), { begin, end }))
  const spanLine: StatusLine = conflict
    ? { type: 'error', text: t('rangeOccupied', { reserve: reserveLabel(conflict) }) }
    : { type: 'success', text: t('endAvailable', { time }) }

  const lengthText = (minutes: number) => durationText(minutes, 'workerCore005.timeline')
  const duration =
    t('duration', { duration: lengthText(expectedMinutes) }) +
    (serviceCount > 0 ? t('serviceCount', { count: serviceCount }) : '')
  // The end is compared as a moment with closing on the day of the start, so 23:30 plus 60 minutes
  // counts as late although it reads 00:30. Without a closing time the comparison is with `NaN`
  // and is false.
  const problems = [
    end > momentAt(dayText(begin), storeEndTime) && t('afterClose', { time: storeEndTime }),
    conflict && t('conflict', { time, reserve: reserveLabel(conflict) }),
  ].filter(Boolean)
  if (problems.length) {
    return [startLine, spanLine, { type: 'error', text: [duration, ...problems].join(t('separator')) }]
  }
  // A length below that of the services is allowed with a warning: 30 minutes booked for 45
  // minutes of services.
  if (serviceMinutes > expectedMinutes) {
    const lengths = { duration: lengthText(expectedMinutes), needed: lengthText(serviceMinutes) }
    return [startLine, spanLine, { type: 'warning', text: t('tooShort', lengths) }]
  }
  // With a duration missing, the known sum may be too low, so even a sufficient length gets a
  // warning.
  const suffix = hasUnknownDuration ? t('partial') : ''
  const type = hasUnknownDuration ? 'warning' : 'success'
  return [startLine, spanLine, { type, text: t('sufficient', { duration, time, suffix }) }]
}

/** Names the first of one employee's appointments that overlaps the given time, if there is one. */
export function overlapWarning(own: ReserveRecord[], BegDate: string, EndDate: string) {
  const span = spanOf({ BegDate, EndDate })
  // Sorted first, so that the earliest conflict is named. No appointment is left out as the one
  // being edited, so this suits new bookings.
  const conflict = byStart(own).find((other) => !isCancelled(other) && overlaps(spanOf(other), span))
  return conflict && t('rangeOccupied', { reserve: reserveLabel(conflict) })
}
