import { translate } from '@/core/language/language'
import { getShell } from '@/core/shell/shell'
import { ShownFailure } from '@/core/ui/failures'
import { uuid } from '@/core/values/records'

/** The group of texts of a page with QR codes. */
export type PictureTexts = 'dataSettingCore003.pic' | 'dataSettingCore004.pic'

/** The phone could not save a picture. The caller shows the message. */
class AlbumFailure extends ShownFailure {}

const TIME_LIMIT = 8000

/** Stops waiting after the time limit. The work itself can't be called off. */
async function inTime<Result>(work: Promise<Result>, message: string) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new AlbumFailure(message)), TIME_LIMIT)
  })
  try {
    return await Promise.race([work, limit])
  } finally {
    clearTimeout(timer)
  }
}

/** Saves a PNG data address to the phone's album. The album only takes files, so it goes through the cache folder. */
export async function saveToAlbum(picture: string, texts: PictureTexts) {
  const shell = getShell()
  const trans = shell?.modules.get('trans')
  if (!shell || !trans?.saveBase64) throw new AlbumFailure(translate(`${texts}.transUnavailable`))
  const data = picture.replace(/^data:[^,]*,/, '')
  if (!data) throw new AlbumFailure(translate(`${texts}.base64Empty`))

  const folder = shell.files.cacheFolder
  const fileName = `${uuid().replaceAll('-', '')}.png`
  const writing = new Promise<void>((resolve, reject) =>
    trans.saveBase64({ data, folder, fileName }, (result, error) =>
      result?.status ? resolve() : reject(new AlbumFailure(error?.msg || 'save image failed')),
    ),
  )
  await inTime(writing, translate(`${texts}.saveFileTimeout`, { fileName }))

  const albumPath = `${folder}/${fileName}`
  const tooLate = translate(`${texts}.writeAlbumTimeout`, { albumPath })
  const { status, msg } = await inTime(shell.files.saveToAlbum(albumPath), tooLate)
  if (!status) throw new AlbumFailure(msg || `save to album failed: ${albumPath}`)
}

/** The text of whatever was thrown; empty if it has none. Native modules fail with texts and plain objects too. */
export function failureText(failure: unknown) {
  if (!failure || typeof failure === 'string') return String(failure || '')
  const { msg, message }: { msg?: string; message?: string } = failure
  return msg || message || JSON.stringify(failure)
}
