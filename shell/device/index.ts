import type { Caller } from '../caller'
import { pageDialogs } from '../dialogs/ui'
import { deviceFiles } from '../media/files'
import { takePicture } from '../media/pictures'
import { playSound } from '../media/sound'
import { nativeModules } from '../modules'
import type { Shell } from '../types'
import { pageDevice } from './device'
import { permissions } from './permissions'
import { pullToRefresh } from './refresh'

/** What the window part of the shell does for this one. */
export interface HostActions {
  /** Takes all pages away and opens the root window again. */
  restart(): void
  /** Takes all pages away: the user has closed the app. `restart` brings it back. */
  close(): void
  /** The element that the app fills; the overlays lie in it, above all windows. */
  stage(): HTMLElement
  /** The area that the page can draw in, as it reads it from `page`. */
  area(caller: Caller): { width: number; height: number }
  /** Whether the page's window is the one in front. Reactive, so that templates and watchers follow it. */
  isFront(caller: Caller): boolean
}

type DeviceParts = Pick<Shell, 'ui' | 'refresh' | 'device' | 'permissions' | 'media' | 'files' | 'modules'>

export const deviceParts = (caller: Caller, host: HostActions): DeviceParts => ({
  ui: pageDialogs(caller),
  refresh: pullToRefresh(caller),
  device: pageDevice(caller, host),
  permissions,
  media: { takePicture, play: playSound },
  files: deviceFiles,
  modules: nativeModules(caller, host),
})
