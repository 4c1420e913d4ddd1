import type { Rectangle } from '@/shell/types'

/** Pixels, or a share of the window such as "80%". */
export type Length = number | string

export interface BoxPlace {
  width: Length
  height: Length
  top: number
  x?: number
  y?: number
}

function measure(length: Length, whole: number) {
  if (typeof length === 'number') return length
  const number = parseFloat(length)
  if (!length.includes('%')) return number || whole
  return Math.round((whole * (Number.isNaN(number) ? 100 : number)) / 100)
}

/** Centres the box unless a position is given, and limits its width to the window's. */
export function placeBox(
  { width, height, top, x, y = top }: BoxPlace,
  window: { width: number; height: number },
): Rectangle {
  const w = measure(width, window.width)
  return {
    x: x ?? Math.max(0, Math.round((window.width - w) / 2)),
    y,
    w: Math.min(w, window.width),
    h: measure(height, window.height),
  }
}
