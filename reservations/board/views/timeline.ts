import { clip, freeTime, holds, minutesOf, spanOf, withoutReplaced } from '../reserveRules'
import type { Column, DayWindow, Segment } from '../reserveRules'
import type { ReserveRecord } from '../reserves'
import type { Moment } from '../wallClock'

const LEAST_ROW_HEIGHT = 30
const IDLE_HEIGHT = 58

interface Stretch<Reserve> extends Segment<Reserve> {
  /** Shorter appointments that end before this one does. They share its cell. */
  inside: Reserve[]
}

/** A column has room for one cell at a time, so an overlapping appointment starts where the one before it ends. */
function segmentsOf<Reserve extends ReserveRecord>(own: Reserve[], window: DayWindow) {
  const segments: Stretch<Reserve>[] = []
  let cursor = window.begin
  const addFreeTime = (end: Moment) =>
    segments.push(...freeTime(window, cursor, end).map((span) => ({ ...span, inside: [] })))
  for (const reserve of withoutReplaced(own)) {
    const span = clip(spanOf(reserve), { begin: cursor, end: window.end })
    if (!minutesOf(span)) {
      if (minutesOf(clip(spanOf(reserve), window))) segments.at(-1)?.inside.push(reserve)
      continue
    }
    addFreeTime(span.begin)
    segments.push({ ...span, reserve, inside: [] })
    cursor = span.end
  }
  addFreeTime(window.end)
  return segments
}

function cardHeight({ ProjectDesc, Memo }: Pick<ReserveRecord, 'ProjectDesc' | 'Memo'>) {
  const linesOf = (text?: string | null) => Math.ceil((text?.length ?? 0) / 12)
  return Math.max(82, 48 + 17 * (Math.max(1, linesOf(ProjectDesc)) + linesOf(Memo)))
}

/**
 * A new row starts wherever an appointment of the day begins or ends, and is as tall as the cells that cross it need.
 * Rows and columns count from 0, and a cell ends before `endRow`.
 */
export function buildTimeline<Reserve extends ReserveRecord>(
  columns: Column<Reserve>[],
  reserves: Reserve[],
  window: DayWindow,
) {
  if (!minutesOf(window)) return { rows: [], cells: [] }
  const changes = reserves.map(spanOf).flatMap(({ begin, end }) => [begin, end])
  const inside = [window.opening, ...changes].filter((moment) => holds(window, moment))
  const starts = [...new Set([window.begin, ...inside])].sort((a, b) => a - b)
  const boundaries = [...starts, window.end]
  const rows = starts.map((begin, row) => ({ begin, end: boundaries[row + 1], height: LEAST_ROW_HEIGHT }))

  const cells = columns.flatMap(({ employee, reserves: own }, column) =>
    segmentsOf(own, window).map((segment) => {
      const [row, endRow] = [boundaries.indexOf(segment.begin), boundaries.indexOf(segment.end)]
      return { ...segment, employee, column, row, endRow }
    }),
  )
  for (const { reserve, inside, row, endRow } of cells) {
    const height = reserve ? [reserve, ...inside].reduce((total, card) => total + cardHeight(card), 0) : IDLE_HEIGHT
    const share = Math.ceil(height / (endRow - row))
    for (const crossed of rows.slice(row, endRow)) crossed.height = Math.max(crossed.height, share)
  }
  return { rows, cells }
}
