import { shallowRef } from 'vue'
import type { Caller } from '../caller'
import type { HostActions } from '../device'
import type { Rectangle, ScannerOptions, ScannerReport } from '../types'
import { openCamera, type Camera } from './camera'

interface Box {
  caller: Caller
  video: HTMLVideoElement
  camera: Camera
  found(code: string): void
}

/** A scanner whose camera shows nothing. Other ways to give a code are offered in its place. */
export interface BlindBox {
  /** Inside the element that the app fills. */
  place: Rectangle
  isFront(): boolean
  found(code: string): void
}

export const blindBox = shallowRef<BlindBox>()

/** One for the whole app: a page may close what another one has opened. */
let box: Box | undefined

/** Opens a scanner inside a rectangle of the page, above all else in the page except its pop-ups. */
export function openBox(
  caller: Caller,
  host: HostActions,
  { rect }: ScannerOptions,
  report: (report: ScannerReport) => void,
) {
  const { innerWidth, innerHeight } = caller.window
  const place = rect ?? { x: 0, y: 0, w: innerWidth, h: innerHeight }
  const found = (code: string) => report({ eventType: 'scan', status: true, result: code })

  const video = caller.document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true, ariaHidden: 'true' })
  Object.assign(video.style, {
    position: 'fixed',
    left: `${place.x}px`,
    top: `${place.y}px`,
    width: `${place.w}px`,
    height: `${place.h}px`,
    objectFit: 'cover',
    background: '#000',
    zIndex: '1999',
    pointerEvents: 'none',
  })
  caller.document.body.append(video)

  const camera = openCamera(video, {
    code: found,
    ready() {
      if (blindBox.value) report({ eventType: 'camera', status: true })
      blindBox.value = undefined
    },
    failed() {
      report({ eventType: 'camera', status: false })
      const page = caller.iframe.getBoundingClientRect()
      const stage = host.stage().getBoundingClientRect()
      blindBox.value = {
        place: { ...place, x: page.left - stage.left + place.x, y: page.top - stage.top + place.y },
        isFront: () => host.isFront(caller),
        found,
      }
    },
    taken() {
      closeBox()
      report({ eventType: 'close' })
    },
  })
  box = { caller, video, camera, found }
}

export function closeBox() {
  box?.camera.close()
  box?.video.remove()
  box = blindBox.value = undefined
}

export function closeBoxOf(caller: Caller) {
  if (box?.caller === caller) closeBox()
}

export function showBox(shown: boolean) {
  if (!box) return
  box.video.style.visibility = shown ? '' : 'hidden'
  if (shown) box.camera.resume()
  else box.camera.pause()
}

export const giveToBox = (code: string) => box?.found(code)

export const lightBox = (on: boolean) => box?.camera.light(on)
