import { drawQrCode } from '../pictures/qrCode'
import { answerPath } from '../server'

/** The code that opens a page of the merchant's mini-program, as a data address. */
answerPath('POST', '/miniApp/getQRCode', 'staff', async ({ body: { page, scene } }) => {
  const picture = await drawQrCode(`${page}?${scene}`)
  return `data:image/png;base64,${picture.toString('base64')}`
})
