import type { BarButton, BarWindowOptions, FrameOptions, WindowOptions } from '@/shell/types'
import { translate } from '../language/language'
import { merge } from '../values/records'
import { getShell } from '../shell/shell'
import type { PageName, WithParameters } from '../shell/pages'
import { THEME_COLOR } from './theme'
import { $toast } from './toast'

/** Which page to open, with its parameters and the shell's options. */
export type Opening<Name extends PageName, Options> = Omit<Options, 'name' | 'url' | 'pageParam'> & {
  name: Name
  /** The name of the window or frame, if it is not that of the page. One page can then be open several times. */
  as?: string
} & NoInfer<WithParameters<Name>>

const WINDOW = {
  useWKWebView: true,
  allowEdit: true,
  softInputBarEnabled: false,
  overScrollMode: 'always',
  bounces: false,
}

const FRAME = {
  useWKWebView: true,
  allowEdit: true,
  softInputBarEnabled: false,
  overScrollMode: 'always',
  animation: { type: 'none', subType: 'from_right', duration: 300 },
}

const BAR_WINDOW = {
  useWKWebView: true,
  allowEdit: true,
  navigationBar: {
    background: THEME_COLOR,
    shadow: THEME_COLOR,
    color: '#fff',
    leftButtons: [{ iconPath: 'widget://assets/images/toolbar/toolbar-return.png' }],
  },
}

function complete<Options>(defaults: object, { name, as = name, ...options }: { name: string; as?: string }) {
  return merge(defaults, options, { name: as, url: name }) as Options
}

/** A window without a navigation bar. */
export function openWin<Name extends PageName>(options: Opening<Name, WindowOptions>) {
  getShell()?.windows.open(complete(WINDOW, options))
}

/** A window with the shell's navigation bar. */
export function openTabLayout<Name extends PageName>(options: Opening<Name, BarWindowOptions>) {
  getShell()?.windows.openWithBar(complete(BAR_WINDOW, options))
}

/** A frame over the page's window. An open one is shown again as it is. */
export function openFrame<Name extends PageName>(options: Opening<Name, FrameOptions>) {
  getShell()?.frames.open(complete(FRAME, options))
}

/** A window that shows a web address. With a title it has a navigation bar. */
export function openWebsite(name: string, url: string, title?: string) {
  if (title) getShell()?.windows.openWithBar({ ...BAR_WINDOW, name, url, title })
  else getShell()?.windows.open({ ...WINDOW, name, url })
}

/** The pictures in `assets/images/toolbar/`. */
export type BarIconName =
  'tollbar-date-50' | 'toolbar-filter' | 'toolbar-more2' | 'toolbar-plus-80' | 'toolbar-scan-80' | 'toolbar-setting-80'

/** A text button for the right side of the navigation bar. */
export const barText = (text: string): BarButton => ({ text, color: '#ffffff', fontSize: 12 })

/** A picture button for the right side of the navigation bar. Screen readers announce the label. */
export const barIcon = (name: BarIconName, label: string): BarButton => ({
  label,
  iconPath: `widget://assets/images/toolbar/${name}.png`,
  color: '#ffffff',
})

/** Closes the page's own window, at once or a moment later. */
export async function closeWindow(delay = 0) {
  if (delay) await new Promise((resolve) => setTimeout(resolve, delay))
  getShell()?.windows.close()
}

/** What `useBack` has put in the place of closing the window. The last one counts. */
export const backHandlers: Array<() => unknown> = []
let hearsBack = false

/** The back key, the navigation bar's left button and a swipe back close the window. Further calls do nothing. */
export function keyBack() {
  const shell = getShell()
  if (!shell || hearsBack) return
  hearsBack = true
  const close = () => {
    shell.device.setOrientation('auto')
    shell.windows.close()
  }
  function goBack() {
    $toast.endText()
    void (backHandlers.at(-1) ?? close)()
  }
  shell.events.on('keyback', goBack, { interceptSwipeBack: true })
  shell.events.on('navitembtn', ({ type }) => {
    if (type === 'left') goBack()
  })
}

const EXIT_NOTICE = 1500

/** The root window ends the app at the second press of the back key, while the notice of the first still shows. */
export function closeApp() {
  const shell = getShell()
  let armed = false
  shell?.events.on('keyback', () => {
    if (armed) return shell.device.exit()
    armed = true
    setTimeout(() => (armed = false), EXIT_NOTICE)
    $toast.text(translate('globalUtils001.utils.pressAgainExit'), { duration: EXIT_NOTICE, place: 'middle' })
  })
}
