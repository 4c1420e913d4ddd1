import { clip, dayWindow, minutesOf, openingHours, slotLength, spanOf, stepsOf, type Span } from '../reserveRules'
import type { ReserveRecord, ReserveStoreInfo } from '../reserves'
import type { Moment } from '../wallClock'

export const ROW_HEIGHT = 28
const LEAST_BLOCK_HEIGHT = 34

/** The slot lengths that can be chosen, in minutes. */
export const SLOT_LENGTHS = Array.from({ length: 12 }, (_, index) => (index + 1) * 5)

export interface SlotGrid extends Span {
  /** The minutes of one row. */
  interval: number
  rows: Moment[]
}

/**
 * The rows reach from the opening to the closing, and further if an appointment begins earlier or ends later. Earlier
 * rows are whole steps before the opening, so that the usual start times stay on the lines.
 */
export function buildSlotGrid(storeInfo: ReserveStoreInfo, reserves: ReserveRecord[], day: string): SlotGrid {
  const hours = openingHours(storeInfo, day)
  const interval = Math.max(5, slotLength(storeInfo, 30))
  const earlyRows = Math.ceil((hours.begin - dayWindow(storeInfo, day, reserves).begin) / interval)
  const ends = [hours.end, ...reserves.map((reserve) => spanOf(reserve).end)].filter(Number.isFinite)
  const span = { begin: hours.begin - earlyRows * interval, end: Math.max(...ends) }
  return { ...span, interval, rows: stepsOf(span, interval) }
}

/** How many pixels below the grid's top a moment lies. */
export const offsetOf = ({ begin, interval }: SlotGrid, moment: Moment) => ((moment - begin) / interval) * ROW_HEIGHT

export function placeBlock(grid: SlotGrid, reserve: ReserveRecord) {
  const span = clip(spanOf(reserve), grid)
  const height = (minutesOf(span) / grid.interval) * ROW_HEIGHT
  return { top: offsetOf(grid, span.begin), height: Math.max(LEAST_BLOCK_HEIGHT, height) }
}

/** The start of the slot that lies this many pixels below the grid's top. */
export const slotAt = ({ begin, interval }: SlotGrid, offset: number): Moment =>
  begin + Math.max(0, Math.floor(offset / ROW_HEIGHT)) * interval
