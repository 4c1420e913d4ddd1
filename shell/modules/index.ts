import type { Caller } from '../caller'
import type { HostActions } from '../device'
import { closeMenu, closeScanner, codeTaker, menu, type CodeTaker, type Menu } from '../dialogs/state'
import { storeFile } from '../media/files'
import { playSound } from '../media/sound'
import { runPageCode } from '../pageCode'
import { closeBox, closeBoxOf, lightBox, openBox, showBox } from '../scanner/box'
import { shellText } from '../texts'
import type { NotificationReport, Shell, ShellModules } from '../types'

type Offered = { [Name in keyof ShellModules]?: ShellModules[Name] }

/** Answers a page later, never inside its call. An error in the page stops nothing here. */
function later<Values extends unknown[]>(callback: ((...values: Values) => void) | undefined, ...values: Values) {
  if (callback) setTimeout(() => runPageCode('a module callback', () => callback(...values)))
}

const ASK = 'requestPermission'

/** The browser knows one setting. Once refused, only its own menus change it. */
function notificationSettings(): NotificationReport {
  const permission = typeof Notification === 'undefined' ? undefined : Notification.permission
  const status = { granted: 'enabled', denied: 'disabled', default: 'recommended' } as const
  const action = permission === 'default' ? ASK : ''
  return {
    platform: 'web',
    manufacturer: '',
    vendor: '',
    items: [
      { id: 'notifications', status: permission ? status[permission] : 'notApplicable', action, detectable: true },
    ],
  }
}

function modulesOf(caller: Caller, host: HostActions): Offered {
  let ownMenu: Menu | undefined
  let ownTaker: CodeTaker | undefined

  caller.onClose(() => {
    if (ownMenu && menu.value === ownMenu) closeMenu()
    if (ownTaker && codeTaker.value === ownTaker) closeScanner()
    closeBoxOf(caller)
  })

  return {
    hwScanner: {
      customizedScannerNew: (options, report) => openBox(caller, host, options, (result) => later(report, result)),
      hideCustomizedScanner: () => showBox(false),
      showCustomizedScanner: () => showBox(true),
      closeCustomizedScanner: closeBox,
      switchLight: ({ status }) => lightBox(status === 'on'),
    },

    FNScanner: {
      openScanner({ sound }, report) {
        ownTaker = (content) => {
          if (!content) return later(report, { eventType: 'cancel' })
          if (sound) playSound(sound).catch((error: unknown) => console.warn('The sound does not play:', error))
          later(report, { eventType: 'success', content })
        }
        codeTaker.value = ownTaker
      },
    },

    MNPopups: {
      open(options, report) {
        const { clientWidth: width, clientHeight: height } = host.stage()
        ownMenu = {
          ...options,
          area: { width, height },
          pick: (index) => later(report, { eventType: 'click', index }),
        }
        menu.value = ownMenu
      },
    },

    tsrMobPush: {
      getNotificationSettings: (_options, done) => later(done, notificationSettings()),
      async openNotificationSetting({ action }, done) {
        const answer = action === ASK && (await Notification.requestPermission())
        if (answer === 'granted') later(done, {})
        else later(done, undefined, { msg: shellText('unsupported') })
      },
    },

    mam: {
      checkUpdate: (_options, done) => later(done, { update: false, closed: true }),
      checkSmartUpdate: (_options, done) => later(done, {}),
      startSmartUpdate: (_options, done) => later(done, undefined, { msg: shellText('unsupported') }),
    },

    trans: {
      async saveBase64({ data, folder, fileName }, done) {
        const path = `${folder}/${fileName}`
        try {
          storeFile(path, await (await fetch(`data:image/png;base64,${data}`)).blob())
          later(done, { status: true, path })
        } catch (error) {
          later(done, { status: false }, { msg: String(error) })
        }
      },
    },

    softKeyboard: { show: () => (caller.document.activeElement as HTMLElement | null)?.focus() },

    signatureInfo: { get: (_options, done) => later(done, { message: shellText('unsupported') }) },
  }
}

/** The native modules that a browser can stand in for. Advertising has none. */
export function nativeModules(caller: Caller, host: HostActions): Shell['modules'] {
  const modules = modulesOf(caller, host)
  return { get: (name) => (Object.hasOwn(modules, name) ? modules[name as keyof Offered] : undefined) as never }
}
