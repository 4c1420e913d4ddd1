import { watchEffect } from 'vue'
import { useBackKey } from './useBackKey'
import { getShell } from '../shell/shell'

/** While a layer above the page is open, each way back closes it alone: also the navigation bar's button and a swipe. */
export function useLayerBack(isOpen: () => boolean, close: () => void) {
  useBackKey(isOpen, close)
  watchEffect((onCleanup) => {
    const events = isOpen() ? getShell()?.events : undefined
    const stops = [
      events?.on('navitembtn', ({ type }) => type === 'left' && close(), { alone: true }),
      events?.on('swiperight', () => close(), { alone: true }),
    ]
    onCleanup(() => stops.forEach((stop) => stop?.()))
  })
}
