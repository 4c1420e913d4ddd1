import { momentOf } from '../board/wallClock'

const DAY = 24 * 60

/** The rows of the time grid, in minutes. `first` and `last` count from midnight. */
export interface GridHours {
  slot: number
  first: number
  last: number
}

/** For a store that takes no appointments. */
export const DEFAULT_HOURS: GridHours = { slot: 15, first: 10 * 60 + 30, last: DAY }

export const clockText = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')

function minuteOfDay(time?: string) {
  const [, hour, minute] = /^(\d\d?):(\d\d)/.exec(time ?? '') ?? []
  return hour ? Number(hour) * 60 + Number(minute) : undefined
}

export function storeHours(firstTime: string, lastTime: string, slot: string): GridHours {
  const first = minuteOfDay(firstTime) ?? DEFAULT_HOURS.first
  const last = minuteOfDay(lastTime) ?? DAY
  return { slot: parseInt(slot) > 0 ? parseInt(slot) : DEFAULT_HOURS.slot, first, last: last > first ? last : DAY }
}

/** Adds whole slots at both ends until every appointment shows. Employees can book outside the store's hours. */
export function covering({ slot, first, last }: GridHours, blocks: Array<{ start: string; end: string }>): GridHours {
  const minutes = blocks.flatMap(({ start, end }) => {
    const midnight = momentOf(start.slice(0, 10))
    return [start, end].map((time) => momentOf(time) - midnight).filter(Number.isFinite)
  })
  const inSlots = (length: number) => Math.ceil(length / slot) * slot
  return {
    slot,
    first: Math.max(0, first - inSlots(first - Math.min(first, ...minutes))),
    last: Math.min(DAY, last + inSlots(Math.max(last, ...minutes) - last)),
  }
}
