import { ask, notify } from '../dialogs/state'
import { shellText } from '../texts'
import type { Media, PictureOptions } from '../types'
import { draw } from './canvas'
import { fitInside } from './scaling'

type Source = PictureOptions['source']

/** Tests put here what the user would choose next. */
export const preparedPictures: Blob[] = []

/** The choice before, which may not have ended: Safari tells only from 16.4 on that the user has cancelled. */
let endLast = () => {}

function pickFile(source: Source) {
  endLast()
  return new Promise<Blob | undefined>((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', hidden: true })
    if (source === 'camera') input.capture = 'environment'
    const end = (file?: Blob) => {
      input.remove()
      resolve(file)
    }
    input.onchange = () => end(input.files?.[0])
    input.oncancel = endLast = () => end()
    document.body.append(input) // WebKit forgets a field outside the document, and what is chosen in it
    input.click()
  })
}

/** The browser lets the user choose a file only right after a tap. When that is too long ago, a button asks for one. */
async function choosePicture(source: Source) {
  if (__DEVELOPMENT__ && preparedPictures.length) return preparedPictures.shift()
  if (!navigator.userActivation?.isActive) {
    const choose = shellText(source === 'camera' ? 'takePhoto' : 'choosePicture')
    const { button } = await ask({ title: choose, buttons: [shellText('cancel'), shellText('ok')] })
    if (button === 1) return
  }
  return pickFile(source)
}

/** A picture of the user's choice, upright. Nothing when the user changes their mind or the file is no picture. */
export async function openPicture(source: Source) {
  const file = await choosePicture(source)
  if (!file) return
  try {
    return await createImageBitmap(file)
  } catch (error) {
    console.warn('The file cannot be shown:', error)
    notify(shellText('unreadablePicture'))
  }
}

export const takePicture: Media['takePicture'] = async ({ source, quality, maxWidth, maxHeight }) => {
  const picture = await openPicture(source)
  if (!picture) return
  const size = fitInside(picture, { width: maxWidth, height: maxHeight })
  const base64Data = draw(picture, size).canvas.toDataURL('image/jpeg', quality / 100)
  picture.close()
  return { data: base64Data, base64Data }
}
