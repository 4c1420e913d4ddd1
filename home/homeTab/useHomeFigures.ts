import { $tempPrefs, type ManagerMode } from '@/core/shell/tempPrefs'
import { usePeriodFigures, type Period } from '../period/usePeriodFigures'

/** Figures of the range that the user last picked in this view. */
export function useHomeFigures<Figures extends object>(view: ManagerMode, ask: (period: Period) => Promise<Figures>) {
  const { quickType, defaultDate } = $tempPrefs.getHomeTabs2HomeDate(view)
  return usePeriodFigures(ask, {
    start: quickType ? { quickType } : defaultDate && { defaultDate },
    remember: (range) => $tempPrefs.setHomeTabs2HomeDate(view, range),
  })
}
