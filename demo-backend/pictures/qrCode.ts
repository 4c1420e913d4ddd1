import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { Refusal } from '../refusal'

/** The code as a PNG file. */
export async function drawQrCode(text: string) {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasm)).buffer } })
  const { image } = await writeBarcode(text, { format: 'QRCode', scale: 12, addQuietZones: true })
  if (!image) throw new Refusal('This text does not fit into a QR code.')
  return Buffer.from(await image.arrayBuffer())
}
