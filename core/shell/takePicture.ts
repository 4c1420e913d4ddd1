import type { PictureOptions } from '@/shell/types'
import { getShell } from './shell'

/** Returns a picture from the camera or the album as a data URL, or `undefined` if the user cancels. */
export async function takePicture(source: PictureOptions['source']) {
  const shell = getShell()
  const picture = await shell?.media.takePicture({
    source,
    media: 'pic',
    destinationType: 'base64',
    quality: 80,
    maxWidth: 2 * shell.page.windowWidth,
    maxHeight: 2 * shell.page.windowHeight,
    keepInAlbum: false,
  })
  return picture?.data ? picture.base64Data : undefined
}
