import { deviceTestControls } from './device/testControls'
import { pageFiles } from './pages/pageFiles'
import { pause, resume } from './windows/appearance'
import { safeArea } from './windows/area'
import { pressBack, swipe, tapBar } from './windows/back'
import { until } from './windows/pageParts'
import { frontWindow, isJustUncovered, mainPage, pages, pagesOf, windows } from './windows/stack'

/** What a phone has and a browser has not, for tests. Development and test builds only. */
const shellTest = {
  ...deviceTestControls,
  /** Goes back as somebody does who looks first: a window that was uncovered just now ignores the key. */
  back: () => until(() => !isJustUncovered.value).then(pressBack),
  swipeBack: () => until(() => !isJustUncovered.value).then(() => swipe(true)),
  tapBar: (type: 'left' | 'right', index = 0) => frontWindow.value && tapBar(frontWindow.value, type, index),
  pause,
  resume,
  setSafeArea: (values: Partial<typeof safeArea>) => Object.assign(safeArea, values),
  /** How many documents stand ready to become the next page. */
  reserves: () => (pageFiles.value ? pages.filter(({ waiting }) => waiting).length : 0),
  /** The open windows from the bottom up. */
  windows: () =>
    windows
      .filter(({ closed }) => !closed)
      .sort((a, b) => a.level - b.level)
      .map((window) => ({
        name: window.name,
        title: window.title,
        page: mainPage(window)?.address,
        frames: pagesOf(window)
          .filter(({ frameName }) => frameName)
          .sort((a, b) => a.level - b.level)
          .map(({ frameName, hidden }) => ({ name: frameName, hidden })),
      })),
}

export type ShellTest = typeof shellTest

Object.assign(window, { shellTest })
