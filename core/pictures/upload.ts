/*
 * Turns a data address into a Blob, checks it and uploads it, with progress and errors shown on
 * request. uploadBase64 reads the picture once, then repeats the storing step until it succeeds or
 * the user gives up. The storage object picks the route by the session's country: a form with a
 * token for Qiniu, or a PUT to a signed address. An error that the user has already seen leaves as
 * a ShownFailure, while others are thrown unchanged.
 */
import { isAgreed } from '../ui/dialogs'
import { $frame } from '../backend/frame'
import { httpClient } from '../backend/http'
import { resolveStorageProvider } from './imageUrlRules'
import { translate } from '../language/language'
import { createObjectStorage, createPutPresignedObject } from './objectStorage'
import { parseJsonObject } from '../shell/preferences'
import { uuid } from '../values/records'
import { sendFile, type FileRequest } from './sendFile'
import { currentSession, readSession } from '../backend/session'
import { getShell } from '../shell/shell'
import { $toast } from '../ui/toast'
import { ShownFailure } from '../ui/failures'

// Some phones write "jpg".
const KINDS = ['image/jpeg', 'image/jpg', 'image/png', 'image/webp', 'image/gif']
const MAX_MEGABYTES = 10

/** Where pictures from mainland China are sent; the backend's token says into whose storage. */
const QINIU_UPLOAD_ADDRESS = String(import.meta.env.VITE_QINIU_UPLOAD_ADDRESS || '/qiniu/upload')

interface UploadOptions {
  /** Shows the progress, and what went wrong. */
  showToast?: boolean
  onProgress?: FileRequest['onProgress']
}

async function uploadQiniuObject(file: Blob, name: string, _type: string, onProgress?: FileRequest['onProgress']) {
  // A new token is fetched for each attempt, so a retry doesn't reuse the one before.
  const { data } = await httpClient<{ token?: string; url?: string } | null>({
    url: '/qiniu/getUploadToken',
    method: 'POST',
    data: {},
  })
  if (!data?.token || !data.url) throw new Error(translate('globalCore010.upload.noToken'))
  const body = new FormData()
  body.set('token', data.token)
  body.set('key', name)
  body.set('file', file, name)
  // No answer and an answer without a key end in the same error. The key is the proof of success
  // here; the status isn't looked at.
  const stored = await sendFile({ method: 'POST', url: QINIU_UPLOAD_ADDRESS, body, onProgress }).catch(() => undefined)
  const key = parseJsonObject<{ key?: string }>(stored?.text)?.key
  if (!key) throw new Error(translate('globalCore010.upload.failed'))
  return { key, name: key, url: `${data.url}/${key}` }
}

const storage = createObjectStorage({
  // Read from the session at upload time, not when this module loads.
  getMerchantCountry: async () => currentSession().registerCountry,
  resolveStorageProvider,
  uploadQiniuObject,
  request: httpClient,
  putPresignedObject: createPutPresignedObject(sendFile),
})

/**
 * Throws a translated error for a picture that is too large, empty or of another kind. The size is
 * judged by the text before decoding, so a huge one costs no memory for its bytes: 10 MB allows
 * about 13.98 million characters, header included.
 */
function readPicture(address: string) {
  // Four characters carry three bytes.
  if (address.length * 0.75 > MAX_MEGABYTES * 1024 * 1024) {
    throw new Error(translate('globalCore010.upload.tooLarge', { size: MAX_MEGABYTES }))
  }
  const picture = $upload.dataURItoBlob(address)
  if (!KINDS.includes(picture.type)) throw new Error(translate('globalCore010.upload.wrongKind'))
  // The name is made here, outside the retry loop, so every attempt sends the same file under the
  // same name.
  return { picture, name: uuid().replaceAll('-', '') + (picture.type === 'image/png' ? '.png' : '.jpg') }
}

/** Uploads once, telling how far it is. */
async function store({ picture, name }: ReturnType<typeof readPicture>, { showToast, onProgress }: UploadOptions) {
  const text = translate('globalCore010.upload.uploading')
  const show = (message: string) => $toast.loading(message, { blocksTaps: true })
  let closeToast = showToast ? show(text) : undefined
  try {
    return await storage.uploadObject(picture, name, picture.type, (percent) => {
      // Each message brings its own close function. Keeping the latest lets the finally block
      // close what is on screen, after success and failure alike.
      if (showToast) closeToast = show(`${text} ${percent}%`)
      onProgress?.(percent)
    })
  } finally {
    closeToast?.()
  }
}

/** Stores pictures that come as data addresses from the camera, the album or a drawing pad. */
export const $upload = {
  /** After a failure the user may send the same picture again, unless the caller shows everything itself. */
  async uploadBase64(address: string, { showToast = true, onProgress }: UploadOptions = {}) {
    // Reading stands apart from the loop because a refused picture would be refused again; only
    // storing is worth repeating.
    let file: ReturnType<typeof readPicture>
    try {
      file = readPicture(address)
    } catch (refusal) {
      if (!showToast || !(refusal instanceof Error)) throw refusal
      $toast.text(refusal.message, { duration: 5000 })
      // Tells callers that the message has been on screen, so that they needn't show it twice.
      throw new ShownFailure(refusal.message)
    }
    for (;;) {
      try {
        return await store(file, { showToast, onProgress })
      } catch (failure) {
        // Asking needs a shell, a signed-in session and a real message. If one is missing, the
        // original failure goes to the caller untouched.
        const canAsk = showToast && getShell() && readSession()?.token && failure instanceof Error
        if (!canAsk) throw failure
        const buttons = [translate('common.cancel'), translate('globalCore010.upload.tryAgain')]
        // Agreeing falls through to the next round of the loop. Declining ends it, with the
        // message already seen in the dialog.
        if (!(await isAgreed({ msg: failure.message, buttons }))) throw new ShownFailure(failure.message)
      }
    }
  },

  /** Posts the picture to the backend's own files. */
  async uploadBase64File(address: string) {
    // Refusals go straight to the caller here: no toast, no second try.
    const { picture, name } = readPicture(address)
    const form = new FormData()
    form.set('file', picture, name)
    return $frame.uploadFile(form)
  },

  dataURItoBlob(address: string, type?: string) {
    // atob gives one character per byte, with codes from 0 to 255, so the loop below can copy the
    // codes as bytes.
    const data = atob($upload.stripBase64Header(address))
    const bytes = new Uint8Array(data.length)
    for (let i = 0; i < data.length; i++) bytes[i] = data.charCodeAt(i)
    if (!bytes.length) throw new Error(translate('globalCore010.upload.empty'))
    // The kind named in the header wins; the type argument counts only when there is no such
    // header.
    return new Blob([bytes], { type: $upload.getBase64Mime(address, type) })
  },

  // Text without a header counts as JPEG unless the caller names another kind. The pattern wants
  // ";base64," right after the kind, just as stripBase64Header does, so both recognize the same
  // headers.
  getBase64Mime: (address: string, fallback = 'image/jpeg') => /^data:([^;,]+);base64,/.exec(address)?.[1] ?? fallback,

  stripBase64Header: (address = '') => address.replace(/^data:[^;,]+;base64,/, ''),
}
