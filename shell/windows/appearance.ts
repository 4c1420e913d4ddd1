import { watch } from 'vue'
import { tell } from '../events'
import { languageChecks } from '../texts'
import { isIn } from './back'
import { frontWindow } from './stack'

/** Names the app where a window has no title. */
export const appTitle = document.title

/** Browsers take long to change the document's title, so the window's page is drawn first. In milliseconds. */
const TITLE_DELAY = 300

const tellFront = (name: string) => frontWindow.value && tell({ name }, isIn(frontWindow.value))

/** The app comes to the foreground, or leaves it. */
export function resume() {
  languageChecks.value++
  tell({ name: 'resume' })
  tellFront('viewappear')
}
export function pause() {
  tell({ name: 'pause' })
  tellFront('viewdisappear')
}

export function followAppearance() {
  watch(
    frontWindow,
    (_, before) => {
      if (before) tell({ name: 'viewdisappear' }, isIn(before))
      tellFront('viewappear')
    },
    { flush: 'sync' }, // a window that closes still hears it
  )
  watch(
    () => frontWindow.value?.title || appTitle,
    (title) => setTimeout(() => (document.title = title), TITLE_DELAY),
  )
  document.addEventListener('visibilitychange', () => (document.hidden ? pause() : resume()))
}
