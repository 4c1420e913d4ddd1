import { shallowReactive, shallowRef } from 'vue'
import type { Rectangle } from '../types'

/** The same as `--bar-height` in the tokens. */
export const BAR_HEIGHT = 48

/** The element that the app fills: the whole screen of a phone, a phone-sized part of a desktop's. */
export const stage = shallowRef<HTMLElement>()

/** Zero in a browser, which keeps everything inside the safe area by itself. Tests may set other values. */
export const safeArea = shallowReactive({ top: 0, right: 0, bottom: 0, left: 0 })

/** The distances of a page from the edges of the stage. */
export type Inset = Readonly<{ top: number; right: number; bottom: number; left: number }>

export function sizeInside({ top, right, bottom, left }: Inset) {
  const { clientWidth = 0, clientHeight = 0 } = stage.value ?? {}
  return { width: clientWidth - left - right, height: clientHeight - top - bottom }
}

/** A rectangle keeps its distance from all four edges of its window, also when the phone is turned. */
export function insetOf(window: Inset, rect: Rectangle | undefined): Inset {
  if (!rect) return window
  const { width, height } = sizeInside(window)
  return {
    top: window.top + rect.y,
    right: window.right + width - rect.x - rect.w,
    bottom: window.bottom + height - rect.y - rect.h,
    left: window.left + rect.x,
  }
}
