import { computed } from 'vue'
import { useAfterBooking } from '@/core/composables/useAfterBooking'
import { useReloadOnReturn } from '@/core/composables/useReloadOnReturn'
import { showNotice, useLoaded } from '@/core/composables/useLoaded'
import { CalendarClass } from '@/core/navigation/calendar'
import { translate } from '@/core/language/language'
import { useShellEvent } from '@/core/shell/shell'
import type { HomeDate } from '@/core/shell/tempPrefs'
import type { Lacking } from '@/controls/figures/figures'

/** A range as backend calls and reports take it. */
export type Period = { BegDate: string; EndDate: string }

/** Today, this and last week, this and last month, this year. */
const PERIODS = [1, 20, 21, 30, 31, 50]
const THIS_MONTH = 30

interface PeriodOptions {
  /** The range at the start: this month, unless it is given. */
  start?: HomeDate
  /** Handed each range that the user picks, in the form of `start`. */
  remember?: (range: HomeDate) => void
}

/**
 * Figures of a range that the user picks. `load` asks for them, and so does every change of the range. After a failure
 * the last ones stay, but never below the name of another range.
 */
export function usePeriodFigures<Figures extends object>(
  ask: (period: Period) => Promise<Figures>,
  { start = { quickType: THIS_MONTH }, remember }: PeriodOptions = {},
) {
  const calendar = new CalendarClass({ showQuickType: PERIODS, ...start }, ({ quickType }) => {
    remember?.(quickType ? { quickType } : { defaultDate: calendar.getDate() })
    loaded.value = undefined
    void load()
  })

  function period(): Period {
    const [BegDate, EndDate] = calendar.getDate()
    return { BegDate, EndDate }
  }

  const {
    loaded,
    failed,
    load: refresh,
    lookAgain,
  } = useLoaded(async () => {
    const asked = period()
    return { period: asked, figures: await ask(asked) }
  })

  async function load() {
    const clearNotice = showNotice(() => ({ text: translate('common.loading') }))
    await refresh()
    clearNotice?.()
  }

  useAfterBooking(() => loaded.value && refresh())
  useReloadOnReturn(['resume'], () => loaded.value && lookAgain())
  useShellEvent('viewappear', () => {
    if (loaded.value && loaded.value.period.EndDate !== period().EndDate) void refresh() // the app was open overnight
  })

  const figures = computed(() => loaded.value?.figures)
  // "Today" moves on at midnight, but figures keep the dates that they were loaded for.
  const shownPeriod = computed(() => loaded.value?.period ?? period())

  return {
    figures,
    shownPeriod,
    failed,
    lacking: computed((): Lacking => (figures.value ? undefined : failed.value ? 'failed' : 'waiting')),
    /** For a `RangeButton`. */
    calendar,
    load,
    /** What a tap on a figure does: its report opens with the range on screen. */
    report: (open: (period: Period) => void) => () => open(shownPeriod.value),
  }
}
