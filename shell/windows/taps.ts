/** Longer than the gap within a double tap. */
export const DOUBLE_TAP = 400

let last: { frame?: Element | null; x: number; y: number; time: number } | undefined

/** Remembers where a page, or the shell itself, is tapped. */
export function noteTap({ view, clientX, clientY }: MouseEvent) {
  const frame = view?.frameElement
  const { left = 0, top = 0 } = frame?.getBoundingClientRect() ?? {}
  last = { frame, x: left + clientX, y: top + clientY, time: Date.now() }
}

/** The last tap, for as long as it may be the first half of a double tap. */
export const recentTap = () => (last && Date.now() - last.time < DOUBLE_TAP ? last : undefined)
