import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule as prepareReader, readBarcodes } from 'zxing-wasm/reader'
import { prepareZXingModule, writeBarcode, type WriterOptions } from 'zxing-wasm/writer'

function fromDisk(wasm: string) {
  const file = readFileSync(createRequire(import.meta.url).resolve(wasm))
  return { overrides: { wasmBinary: new Uint8Array(file).buffer } }
}
prepareZXingModule(fromDisk('zxing-wasm/writer/zxing_writer.wasm'))
prepareReader(fromDisk('zxing-wasm/reader/zxing_reader.wasm'))

/** A picture of a code, as a PNG file. */
export async function drawCode(text: string, format: WriterOptions['format']) {
  const { image, error } = await writeBarcode(text, { format, scale: 3, addQuietZones: true })
  if (!image) throw new Error(error)
  return Buffer.from(await image.arrayBuffer())
}

/** The text of the code in a picture file, or `undefined` if none can be read. */
export const readCode = async (picture: Buffer) => (await readBarcodes(new Uint8Array(picture)))[0]?.text
