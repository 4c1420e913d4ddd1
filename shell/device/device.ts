import { version } from '../../package.json'
import type { Caller } from '../caller'
import type { HostActions } from '.'
import { ask, reopenApp } from '../dialogs/state'
import { readStored, store } from '../storage'
import { shellText } from '../texts'
import type { Device } from '../types'
import { safeArea } from '../windows/area'
import { deviceSettings } from './settings'

const DEVICE_ID = 'shell_device_id'
const CONSENT = 'shell_privacy_consent'

function deviceId() {
  let id = readStored(DEVICE_ID)
  if (!id) {
    id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')
    store(DEVICE_ID, id)
  }
  return id
}

/** The clipboard is open to the page that has the focus, and only over a secure connection. */
async function copyText({ window, document }: Caller, text: string) {
  try {
    return await window.navigator.clipboard.writeText(text)
  } catch (error) {
    console.info('Copying the older way:', error)
  }
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true // no keyboard comes up
  field.style.position = 'fixed'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('The text could not be copied.')
}

const follow = (href: string, target = '') =>
  Object.assign(document.createElement('a'), { href, target, rel: 'noopener noreferrer' }).click()

async function call(number: string) {
  const title = `\u2066${number}\u2069` // from left to right in every language
  const { button } = await ask({ title, buttons: [shellText('cancel'), shellText('call')] })
  if (button === 2) follow(`tel:${number.replace(/[^\d+*#,;]/g, '')}`)
}

/** Browsers open a tab only right after a tap. When that is too long ago, a button asks for one. */
async function openOutside(address: string) {
  const { href, protocol } = new URL(address)
  if (protocol !== 'https:' && protocol !== 'http:') throw new Error(`This address does not open: ${protocol}`)
  if (!navigator.userActivation?.isActive) {
    const buttons = [shellText('cancel'), shellText('openPage')]
    const { button } = await ask({ msg: shellText('outsidePage'), buttons })
    if (button === 1) return
  }
  follow(href, '_blank')
}

export function pageDevice(caller: Caller, host: HostActions): Device {
  return {
    get systemType() {
      return deviceSettings.systemType
    },
    get systemLanguage() {
      return deviceSettings.systemLanguage
    },
    systemVersion: /(?:Firefox|Chrome|Version)\/([\d.]+)/.exec(navigator.userAgent)?.[1] ?? '',
    appVersion: version,
    get deviceId() {
      return deviceId()
    },
    async info() {
      const { width, height } = host.area(caller)
      const { clientHeight: screenHeight } = host.stage()
      return { windowWidth: width, windowHeight: height, screenHeight, statusBarHeight: safeArea.top }
    },
    async recordConsent() {
      store(CONSENT, new Date().toISOString())
    },
    restart: host.restart,
    exit() {
      host.close()
      reopenApp.value = () => {
        reopenApp.value = undefined
        host.restart()
      }
    },
    copyText: (text) => copyText(caller, text),
    call: (number) => void call(number),
    openOutside: ({ android }) => openOutside(android),
    vibrate: (ms = 10) => void navigator.vibrate?.(ms),

    // A browser has its own ways for these, or none.
    setOrientation() {},
    setStatusBar() {},
    setFullScreen() {},
    hideLaunchView() {},
    applyTapFeedback() {},
  }
}
