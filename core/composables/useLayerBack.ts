import { computed, watchEffect } from 'vue'
import { useBackKey } from './useBackKey'
import { getShell } from '../shell/shell'

/** While a layer is open, every way back closes it instead of the window. So does any button of the navigation bar. */
export function useLayerBack(isOpen: () => boolean, close: () => void) {
  useBackKey(isOpen, close)
  const opened = computed(isOpen)
  watchEffect((onCleanup) => {
    const events = opened.value ? getShell()?.events : undefined
    const stops = [
      events?.on('navitembtn', () => close(), { alone: true }),
      events?.on('swiperight', () => close(), { alone: true }),
    ]
    onCleanup(() => stops.forEach((stop) => stop?.()))
  })
}
