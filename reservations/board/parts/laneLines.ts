import { holds, nearestSegments, type Segment, type Span } from '../reserveRules'
import type { Moment } from '../wallClock'

/** The `data-line` of a segment's element. Lines of the same kind and time share it across the lanes. */
export const lineKey = ({ reserve, begin, end }: Segment<unknown>) => `${reserve ? 'reserve' : 'idle'}_${begin}_${end}`

/** A selector for the lines nearest to `now`. Empty if there are none, or if `now` lies outside the day's window. */
export function linesNear(now: Moment, segments: Segment<unknown>[], window?: Span) {
  const nearest = window && holds(window, now) ? nearestSegments(segments, now) : []
  return nearest.map((segment) => `[data-line="${lineKey(segment)}"]`).join()
}
