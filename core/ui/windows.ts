import type { BarButton, BarWindowOptions, FrameOptions, WindowOptions } from '@/shell/types'
import { translate } from '../language/language'
import { merge } from '../values/records'
import { getShell } from '../shell/shell'
import { THEME_COLOR } from './theme'
import { $toast } from './toast'

/** Without `url`, the page of the same name. */
type Opening<Options extends { name: string; url: string }> = Omit<Options, 'url'> & { url?: string }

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

function complete<Options extends { name: string; url: string }>(defaults: object, options: Opening<Options>) {
  return merge(defaults, { url: options.name }, options) as Options
}

/** A window without a navigation bar. */
export function openWin(options: Opening<WindowOptions>) {
  getShell()?.windows.open(complete(WINDOW, options))
}

/** A window with the shell's navigation bar. */
export function openTabLayout(options: Opening<BarWindowOptions>) {
  getShell()?.windows.openWithBar(complete(BAR_WINDOW, options))
}

/** A frame over the page's window. An open one is shown again as it is. */
export function openFrame(options: Opening<FrameOptions>) {
  getShell()?.frames.open(complete(FRAME, options))
}

/** Buttons for the right side of the navigation bar; pictures by their name in `assets/images/toolbar/`. */
export const barText = (text: string): BarButton => ({ text, color: '#ffffff', fontSize: 12 })
export const barIcon = (name: string): BarButton => ({
  iconPath: `widget://assets/images/toolbar/${name}.png`,
  color: '#ffffff',
})

/** Closes the page's own window, at once or a moment later. */
export async function closeWindow(delay = 0) {
  if (delay) await new Promise((resolve) => setTimeout(resolve, delay))
  getShell()?.windows.close()
}

/** The back key and the navigation bar's left button close the window. */
export function keyBack() {
  const shell = getShell()
  if (!shell) return
  const close = () => {
    shell.device.setOrientation('auto')
    shell.windows.close()
  }
  shell.events.on('keyback', close)
  shell.events.on('navitembtn', ({ type }) => {
    if (type === 'left') close()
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
