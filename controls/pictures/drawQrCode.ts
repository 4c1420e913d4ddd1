import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import wasm from 'zxing-wasm/writer/zxing_writer.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => wasm } })

/** The address of a picture, for any size. */
export async function drawQrCode(text: string) {
  const { svg, error } = await writeBarcode(text, { format: 'QRCode', options: 'ecLevel=Q' })
  if (error) throw new Error(error)
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}
