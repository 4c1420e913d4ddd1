import { drawQrCode } from '../pictures/qrCode'
import { answerOpenPath, answerPath, RawReply } from '../server'

/** Who scans the merchant's code is told of every purchase. */
answerPath(
  'POST',
  '/wxMp/getMerchantQRCode',
  'staff',
  ({ caller }) => `/demo/noticeCodes/${caller.employee.MerchantNO}`,
)

answerOpenPath(
  'GET',
  '/demo/noticeCodes/*',
  async ({ file }) => new RawReply(await drawQrCode(`notices:${file}`), 'image/png'),
)
