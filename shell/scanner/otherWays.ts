import { ask, notify } from '../dialogs/state'
import { draw } from '../media/canvas'
import { openPicture } from '../media/pictures'
import { fitInside } from '../media/scaling'
import { shellText } from '../texts'
import { findCode } from './decoder'

const SHARP_ENOUGH = { width: 2400, height: 2400 }

/** A code from a picture that the user chooses. */
export async function readPicture() {
  const picture = await openPicture('album')
  if (!picture) return
  const pixels = draw(picture, fitInside(picture, SHARP_ENOUGH)).pixels()
  picture.close()
  const code = await findCode(pixels).catch((error: unknown) => console.error('Failed to look for a code:', error))
  if (!code) notify(shellText('noCodeFound'))
  return code
}

/** A code that the user types in. */
export async function typeCode() {
  const { button, text } = await ask({
    title: shellText('typeCode'),
    field: { text: '', type: 'text' },
    buttons: [shellText('ok'), shellText('cancel')],
  })
  return button === 1 ? text.trim() : undefined
}
