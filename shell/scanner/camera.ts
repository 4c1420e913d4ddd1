import { draw } from '../media/canvas'
import { fitInside, visiblePart } from '../media/scaling'
import { findCode } from './decoder'
import { createRepeatFilter } from './repeats'

export interface Camera {
  pause(): void
  resume(): void
  close(): void
  light(on: boolean): void
}

interface Reports {
  code(text: string): void
  /** There is no camera, it may not be used, or nothing can be read with it. */
  failed(): void
  /** Another scanner has taken the camera. */
  taken(): void
  ready(canLight: boolean): void
}

/** What is decoded at most: finer pictures take longer and show no more. */
const SHARP_ENOUGH = { width: 1280, height: 1280 }
/** Rest between two pictures, in milliseconds. */
const REST = 80

const endStream = (stream: MediaStream | undefined) => stream?.getTracks().forEach((track) => track.stop())

/** The whole app has one camera. */
let current: { camera: Camera; taken(): void } | undefined

/** Shows the camera's picture in a video element and reports the codes that come into it. */
export function openCamera(video: HTMLVideoElement, reports: Reports): Camera {
  const counts = createRepeatFilter()
  let stream: MediaStream | undefined
  let paused = false
  let lit = false
  /** Counts the starts: a camera that answers late is switched off again. */
  let run = 0

  async function start() {
    const thisRun = ++run
    try {
      const started = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
      })
      if (thisRun !== run) return endStream(started)
      stream = started
      video.srcObject = stream
      await video.play()
      const abilities = stream.getVideoTracks()[0]!.getCapabilities?.() ?? {} // not in every browser
      reports.ready('torch' in abilities)
      if (lit) void applyLight()
      await read(() => thisRun === run)
    } catch (error) {
      if (thisRun !== run) return
      console.warn('The camera cannot scan:', error)
      end()
      reports.failed()
    }
  }

  async function read(goesOn: () => boolean) {
    while (goesOn()) {
      const part = visiblePart(
        { width: video.videoWidth, height: video.videoHeight },
        { width: video.clientWidth, height: video.clientHeight },
      )
      const code = await findCode(draw(video, fitInside(part, SHARP_ENOUGH), part).pixels())
      if (goesOn() && counts(code, performance.now())) reports.code(code)
      await new Promise((resolve) => setTimeout(resolve, REST))
    }
  }

  function end() {
    run++
    endStream(stream)
    stream = undefined
  }

  function follow() {
    const wanted = !paused && !document.hidden
    if (wanted && !stream) void start()
    if (!wanted) end()
  }

  const applyLight = () =>
    stream
      ?.getVideoTracks()[0]!
      .applyConstraints({ advanced: [{ torch: lit } as MediaTrackConstraintSet] })
      .catch((error: unknown) => console.warn('The light does not switch:', error))

  const camera: Camera = {
    pause() {
      paused = true
      follow()
    },
    resume() {
      paused = false
      follow()
    },
    close() {
      if (current?.camera === camera) current = undefined
      document.removeEventListener('visibilitychange', follow)
      end()
    },
    light(on) {
      lit = on
      void applyLight()
    },
  }

  const last = current
  current = { camera, taken: reports.taken }
  last?.camera.close()
  last?.taken()
  document.addEventListener('visibilitychange', follow)
  follow()
  return camera
}
