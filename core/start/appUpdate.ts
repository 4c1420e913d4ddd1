import { alert, confirm } from '../ui/dialogs'
import { $frame } from '../backend/frame'
import { textsOf, translate } from '../language/language'
import { getShell } from '../shell/shell'
import { $toast } from '../ui/toast'

interface VersionCheck {
  update?: boolean
  /** Updates are switched off. */
  closed?: boolean
  version?: string
  updateTip?: string
  source?: string
  time?: string
}

const text = textsOf('globalCore008')

let updating = false

/** The user's own system checks who has signed the app; it must only come over a safe connection. */
function install(source = '') {
  const shell = getShell()
  if (!source.startsWith('https://')) return alert({ msg: translate('common.operationFail') })
  if (shell?.device.systemType.toLowerCase() !== 'android') return shell?.files.install(source)
  shell.files.download({ url: source, useCache: true, resumable: true }, ({ state, percent, path }) => {
    if (state === 0) $toast.text(text('update.downloading', { percent }))
    else if (state === 1 && path) shell.files.install(path)
    else $toast.text(translate('common.operationFail'))
  })
}

/** Small updates of the app's own pages, and new versions of the whole app, as the shell's update module knows them. */
export const appUpdater = {
  /** Applies a small update that waits. */
  updateApplication() {
    const updates = getShell()?.modules.get('mam')
    if (updating || !updates) return
    updating = true
    updates.checkSmartUpdate({}, (pending) => {
      if (!pending?.packages?.length) return (updating = false)
      updates.startSmartUpdate({}, (progress) => {
        if (!progress) updating = false
        else if ((progress as { state?: number }).state === 3) void appUpdater.updateFinish()
      })
    })
  },

  async updateFinish() {
    await $frame.postBusiness('AppResumeUpdate', { UpdateState: 1 })
    updating = false
    getShell()?.device.restart()
  },

  /** Asks for a new version of the whole app and offers to install it. */
  checkUpdate() {
    getShell()
      ?.modules.get('mam')
      ?.checkUpdate({}, async (found: VersionCheck, error) => {
        if (error) return alert({ msg: JSON.stringify(found) + JSON.stringify(error) })
        if (!found.update || found.closed) return alert({ msg: text('update.none') })
        const { version, updateTip: tip, source, time } = found
        await confirm({
          title: text('update.confirmTitle'),
          msg: text('update.details', { version, tip, source, time }),
          buttons: [text('common.confirm'), text('common.cancel')],
          confirmIndex: 1,
        })
        return install(source)
      })
  },

  // The home calls these at its start; the shell looks for updates by itself.
  update() {},
  async download() {},
}
