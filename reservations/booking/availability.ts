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

export interface WantedTime {
  employeeId: Code
  reserveValue: string
  expectedMinutes: number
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
  const { expectedMinutes, serviceCount, hasUnknownDuration, storeEndTime } = wanted
  const begin = momentOf(wanted.reserveValue)
  if (Number.isNaN(begin)) return []
  const others = blockingReserves(dayReserves, wanted.employeeId, wanted.currentPaperNo)

  const atStart = others.find((other) => holds(spanOf(other), begin))
  const startLine: StatusLine = atStart
    ? { type: 'error', text: t('startOccupied', { reserve: reserveLabel(atStart) }) }
    : { type: 'success', text: t('startAvailable', { time: timeText(begin) }) }
  if (expectedMinutes <= 0)
    return hasUnknownDuration ? [startLine, { type: 'warning', text: t('unknown') }] : [startLine]

  const end = begin + expectedMinutes
  const time = timeText(end)
  const conflict = others.find((other) => overlaps(spanOf(other), { begin, end }))
  const spanLine: StatusLine = conflict
    ? { type: 'error', text: t('rangeOccupied', { reserve: reserveLabel(conflict) }) }
    : { type: 'success', text: t('endAvailable', { time }) }

  const duration =
    t('duration', { duration: durationText(expectedMinutes, 'workerCore005.timeline') }) +
    (serviceCount > 0 ? t('serviceCount', { count: serviceCount }) : '')
  const problems = [
    end > momentAt(dayText(begin), storeEndTime) && t('afterClose', { time: storeEndTime }),
    conflict && t('conflict', { time, reserve: reserveLabel(conflict) }),
  ].filter(Boolean)
  const summary: StatusLine = problems.length
    ? { type: 'error', text: [duration, ...problems].join(t('separator')) }
    : {
        type: hasUnknownDuration ? 'warning' : 'success',
        text: t('sufficient', { duration, time, suffix: hasUnknownDuration ? t('partial') : '' }),
      }
  return [startLine, spanLine, summary]
}

/** Names the first of one employee's appointments that overlaps the given time, if there is one. */
export function overlapWarning(own: ReserveRecord[], BegDate: string, EndDate: string) {
  const span = spanOf({ BegDate, EndDate })
  const conflict = byStart(own).find((other) => !isCancelled(other) && overlaps(spanOf(other), span))
  return conflict && t('rangeOccupied', { reserve: reserveLabel(conflict) })
}
