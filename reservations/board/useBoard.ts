import { computed, nextTick, reactive, ref, watchSyncEffect } from 'vue'
import { storeToday } from '@/core/backend/storeClock'
import { useLoaded } from '@/core/composables/useLoaded'
import { useReloadOnReturn } from '@/core/composables/useReloadOnReturn'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { useShellEvent } from '@/core/shell/shell'
import { loadReserveBoard, storeMoment } from './reserveBoard'
import { dayText, type Moment } from './wallClock'

interface BoardOptions {
  loadingText: TextKey
  /** The days to load for a chosen day. By default, that day alone. */
  rangeOf?: (day: string) => { first: string; last: string }
  /** The view's key in the board's tab bar. The view scrolls to the current time when its tab is chosen. */
  tab?: string
  /** Called only while the view shows today, once it has been drawn. */
  scrollTo?: (now: Moment) => void
}

/**
 * The day that a view of the board shows, with its appointments. Late answers are dropped, and after a failed load the
 * view goes back to the day whose appointments are on the screen. Call `goTo` to load the first day.
 */
export function useBoard({ loadingText, rangeOf = (day) => ({ first: day, last: day }), tab, scrollTo }: BoardOptions) {
  const currentDay = ref(storeToday())

  async function fetchBoard() {
    const { first, last } = rangeOf(currentDay.value)
    return { day: first, ...(await loadReserveBoard(first, last)) }
  }
  const { loaded, failed, load } = useLoaded(fetchBoard, () => ({ text: translate(loadingText) }))

  const isCurrent = computed(() => loaded.value?.day === rangeOf(currentDay.value).first)
  let shownDay: string | undefined
  watchSyncEffect(() => {
    if (isCurrent.value) shownDay = currentDay.value
  })

  async function reload() {
    await load()
    if (failed.value && shownDay) currentDay.value = shownDay
  }

  async function scrollToNow() {
    await nextTick()
    const now = storeMoment()
    if (isCurrent.value && currentDay.value === dayText(now)) scrollTo?.(now)
  }

  async function goTo(day = currentDay.value) {
    currentDay.value = day
    await reload()
    if (!failed.value) await scrollToNow()
  }

  useReloadOnReturn(['event_reload_reserve_list', 'resume'], reload)
  useShellEvent('reserve_v2_tab_change', ({ key }) => key === tab && scrollToNow())

  return reactive({ tab, currentDay, loaded, failed, isCurrent, goTo, reload, scrollToNow })
}

export type Board = ReturnType<typeof useBoard>
