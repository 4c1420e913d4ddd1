import { drawQrCode } from '../pictures/qrCode'
import { answerPath, type PathRequest } from '../server'

/** The code that opens a page of a mini-program, as a data address. */
async function drawPageCode({ body: { page, scene } }: PathRequest) {
  const picture = await drawQrCode(`${page}?${scene}`)
  return `data:image/png;base64,${picture.toString('base64')}`
}

// The merchant's own mini-program, and the one that all restaurants share.
answerPath('POST', '/miniApp/getQRCode', 'staff', drawPageCode)
answerPath('POST', '/miniAppCateringApi/getQRCode', 'staff', drawPageCode)
