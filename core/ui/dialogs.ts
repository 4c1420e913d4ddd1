import type { PermissionName } from '@/shell/types'
import { ShownFailure } from './failures'
import { translate } from '../language/language'
import { getShell } from '../shell/shell'
import { $toast } from './toast'

export interface ConfirmOptions {
  title?: string
  msg?: string
  buttons?: string[]
  /** The button that means yes, counted from 1. */
  confirmIndex?: number
  /** Going ahead destroys something or can't be undone: its button is red. */
  danger?: boolean
  /** The page goes on reading the codes of a scan gun. Without it, what is scanned meanwhile is lost. */
  hearsScans?: boolean
  /** Reject when the user declines. Without it, the promise then never settles. */
  cancelCb?: boolean
}

/** Never settles if the user cancels, unless `cancelCb` is set. So set a busy mark after it, not before. */
export function confirm(options: ConfirmOptions | string = {}) {
  const {
    title = translate('common.notice'),
    msg = translate('globalUtils001.utils.operationConfirm'),
    buttons = [translate('common.cancel'), translate('common.confirm')],
    confirmIndex = 2,
    danger = false,
    hearsScans = false,
    cancelCb = false,
  } = typeof options === 'string' ? { msg: options } : options
  return new Promise<void>((resolve, reject) => {
    void getShell()
      ?.ui.confirm({ title, msg, buttons, leading: confirmIndex, danger, hearsScans })
      .then(({ button }) => {
        if (button === confirmIndex) resolve()
        else if (cancelCb) reject(new ShownFailure('The user has declined.'))
      })
  })
}

/** Whether the user agrees. */
export const isAgreed = (options: ConfirmOptions | string) =>
  confirm({ ...(typeof options === 'string' ? { msg: options } : options), cancelCb: true }).then(
    () => true,
    () => false,
  )

export async function alert({
  title = translate('common.notice'),
  msg = translate('globalUtils001.utils.operationConfirm'),
  buttons = [translate('common.confirm')],
}: { title?: string; msg?: string; buttons?: string[] } = {}) {
  await getShell()?.ui.alert({ title, msg, buttons })
}

/** Settles when the permission is there, rejects when the user declines to give it. */
function needPermission(name: PermissionName, question: string, refusal = question) {
  return new Promise<void>((resolve, reject) => {
    async function ask() {
      const shell = getShell()
      if (!shell || (await shell.permissions.check(name))) return resolve()
      const buttons = [translate('common.cancel'), translate('globalUtils001.utils.goSettings')]
      const { button } = await shell.ui.confirm({ msg: question, buttons })
      if (button === 2) {
        const answers = await shell.permissions.request([name])
        if (answers.length && answers.slice(0, 2).every(({ granted }) => granted)) resolve()
      } else {
        $toast.text(refusal, { duration: 1500 })
        reject(new ShownFailure(refusal))
      }
    }
    ask().catch(reject)
  })
}

export const hasPhotos = (question?: string) => {
  const text = translate('globalUtils001.utils.photoPermission')
  return needPermission('photos', question ?? text, text)
}
export const hasCamera = (question = translate('globalUtils001.utils.cameraPermission')) =>
  needPermission('camera', question)
export const hasPhoneCall = () => needPermission('phone-call', translate('globalUtils001.utils.phonePermission'))

/** Places the shell's pop-up menu below the navigation bar's right button, as wide as its longest title. */
export function popupPlace(
  titles: string[],
  { windowWidth, safeAreaTop }: { windowWidth: number; safeAreaTop: number },
) {
  return {
    x: windowWidth - 30,
    y: safeAreaTop + 35,
    width: Math.max(100, 14 * Math.max(0, ...titles.map((title) => title.length))),
    height: 41 * titles.length,
  }
}

/** A menu at the top right; resolves to the index of the tapped item, and never settles if it is dismissed. */
export function openRightPop(items: Array<{ title?: string }>) {
  const titles = items.map(({ title = '' }) => title)
  return new Promise<number>((resolve) => {
    const shell = getShell()
    if (!shell) return
    const { windowWidth, safeArea } = shell.page
    const place = popupPlace(titles, { windowWidth, safeAreaTop: safeArea.top })
    shell.modules.get('MNPopups')?.open({ titles, ...place }, ({ eventType, index }) => {
      if (eventType === 'click' && index !== undefined) resolve(index)
    })
  })
}
