interface Size {
  width: number
  height: number
}

const MARGIN = 8
const POINTER = 10

/**
 * Where a pop-up menu stands whose pointer touches the anchor with its tip, at 90 % of the menu's width. A menu that
 * would leave the window is moved and cut inside it, and the pointer stays on the anchor as far as the menu reaches.
 */
export function placeMenu({ x, y, width, height }: Size & { x: number; y: number }, area: Size) {
  const top = y + POINTER
  const wide = Math.min(width, area.width - 2 * MARGIN)
  const left = Math.min(Math.max(x - wide * 0.9, MARGIN), area.width - MARGIN - wide)
  return {
    left,
    top,
    width: wide,
    height: Math.min(height, area.height - MARGIN - top),
    pointer: Math.min(Math.max(x - left, POINTER), wide - POINTER),
  }
}
