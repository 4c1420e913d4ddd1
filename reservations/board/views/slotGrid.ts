import { clip, minutesOf, openingHours, slotLength, spanOf, stepsOf, type Span } from '../reserveRules'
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

/** The rows reach from the opening to the closing, or to the end of the last appointment if that is later. */
export function buildSlotGrid(storeInfo: ReserveStoreInfo, reserves: ReserveRecord[], day: string): SlotGrid {
  const hours = openingHours(storeInfo, day)
  const ends = [hours.end, ...reserves.map((reserve) => spanOf(reserve).end)].filter(Number.isFinite)
  const span = { begin: hours.begin, end: Math.max(...ends) }
  const interval = Math.max(5, slotLength(storeInfo, 30))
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
