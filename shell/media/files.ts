import { notify } from '../dialogs/state'
import { runPageCode } from '../pageCode'
import { shellText } from '../texts'
import type { DownloadReport, Files } from '../types'

const CACHE_FOLDER = '/cache'

/** Files by path. They outlive a restart of the app, not a reload of the browser tab. */
const files = new Map<string, Blob>()
const pathOfAddress = new Map<string, string>()

export const storeFile = (path: string, file: Blob) => void files.set(path, file)

/** Reads a reply to its end and tells how far it is, in per cent, where its length is known. */
async function readBody(response: Response, onProgress: (percent: number) => void) {
  const length = Number(response.headers.get('Content-Length'))
  const parts: BlobPart[] = []
  let read = 0
  for (const reader = response.body!.getReader(); ;) {
    const { value, done } = await reader.read()
    if (done) break
    parts.push(value)
    read += value.length
    if (length) onProgress(Math.min(100, Math.round((read / length) * 100)))
  }
  return new Blob(parts, { type: response.headers.get('Content-Type') ?? '' })
}

const download: Files['download'] = async ({ url, path: wanted, useCache }, onReport) => {
  const report = (progress: DownloadReport) => runPageCode('a download report', () => onReport(progress))
  const known = pathOfAddress.get(url)
  const path = wanted ?? known ?? `${CACHE_FOLDER}/${crypto.getRandomValues(new Uint32Array(2)).join('')}`
  try {
    let file = useCache && known ? files.get(known) : undefined
    if (!file) {
      const response = await fetch(url)
      if (!response.ok) throw new Error(`The server answered ${response.status}.`)
      file = await readBody(response, (percent) => report({ state: 0, percent }))
    }
    storeFile(path, file)
    pathOfAddress.set(url, path)
  } catch (error) {
    console.warn('The download failed:', error)
    return report({ state: 2 })
  }
  report({ state: 1, percent: 100, path })
}

/** On these phones a download does not reach the photos, but the share sheet offers to save there. */
const sharesPhotos = /iPhone|iPad|Macintosh/.test(navigator.userAgent) && navigator.maxTouchPoints > 1

const saveToAlbum: Files['saveToAlbum'] = async (path) => {
  const blob = files.get(path)
  if (!blob) return { status: false, msg: path }
  const file = new File([blob], path.split('/').pop()!, { type: blob.type })
  if (sharesPhotos && navigator.userActivation?.isActive && navigator.canShare?.({ files: [file] })) {
    return navigator.share({ files: [file] }).then(
      () => ({ status: true }),
      (error: unknown) => ({ status: false, msg: String(error) }),
    )
  }
  const href = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href, download: file.name }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
  return { status: true }
}

export const deviceFiles: Files = {
  cacheFolder: CACHE_FOLDER,
  download,
  saveToAlbum,
  install: () => notify(shellText('unsupported')),
}
