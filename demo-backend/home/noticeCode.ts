import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { answerOpenPath, answerPath, RawReply, Refusal } from '../server'

/** Who scans the merchant's code is told of every purchase. */
answerPath('POST', '/wxMp/getMerchantQRCode', ({ caller }) => `/demo/noticeCodes/${caller.employee.MerchantNO}`)

answerOpenPath('GET', '/demo/noticeCodes/*', async ({ file }) => {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasm)).buffer } })
  const { image, error } = await writeBarcode(`notices:${file}`, { format: 'QRCode', scale: 12, addQuietZones: true })
  if (!image) throw new Refusal(error)
  return new RawReply(Buffer.from(await image.arrayBuffer()), 'image/png')
})
