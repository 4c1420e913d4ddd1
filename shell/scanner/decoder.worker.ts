import { prepareZXingModule, readBarcodes, type ReadResult } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Reads codes beside the pages, which share one thread.

prepareZXingModule({ overrides: { locateFile: () => wasm } })

interface Code {
  text: string
  x: number
  y: number
}

type Decode = (picture: ImageData) => Promise<Code[]>

/** The browser's own detector, which few browsers have. */
interface BarcodeDetector {
  detect(picture: ImageData): Promise<Array<{ rawValue: string; boundingBox: DOMRectReadOnly }>>
}

declare const BarcodeDetector:
  { new (options: { formats: string[] }): BarcodeDetector; getSupportedFormats(): Promise<string[]> } | undefined

const FORMATS = ['ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39', 'qr_code']

/** The digits below the bars. The decoder lengthens American codes to thirteen. */
function printedText({ text, format, extra }: ReadResult): string {
  if (format === 'UPCE') return JSON.parse(extra).UPCE
  return format === 'EAN13' ? text.replace(/^0/, '') : text
}

async function chooseDecoder(): Promise<Decode> {
  if (typeof BarcodeDetector !== 'undefined') {
    const supported = await BarcodeDetector.getSupportedFormats()
    if (FORMATS.every((format) => supported.includes(format))) {
      const detector = new BarcodeDetector({ formats: FORMATS })
      return async (picture) =>
        (await detector.detect(picture)).map(({ rawValue, boundingBox: { x, y, width, height } }) => ({
          text: rawValue,
          x: x + width / 2,
          y: y + height / 2,
        }))
    }
  }
  return async (picture) => {
    const codes = await readBarcodes(picture, {
      formats: ['EAN13', 'EAN8', 'UPCA', 'UPCE', 'Code128', 'Code39', 'QRCode'],
      textMode: 'Plain',
    })
    return codes.map((code) => ({
      text: printedText(code),
      x: (code.position.topLeft.x + code.position.bottomRight.x) / 2,
      y: (code.position.topLeft.y + code.position.bottomRight.y) / 2,
    }))
  }
}

const decoder = chooseDecoder()

/** The user aims with the middle of the picture. */
function nearestToMiddle(codes: Code[], { width, height }: ImageData) {
  const distance = ({ x, y }: Code) => Math.hypot(x - width / 2, y - height / 2)
  return codes.sort((a, b) => distance(a) - distance(b))[0]?.text
}

onmessage = async ({ data: picture, ports: [caller] }: MessageEvent<ImageData>) => {
  try {
    const decode = await decoder
    caller?.postMessage({ code: nearestToMiddle(await decode(picture), picture) })
  } catch (error) {
    caller?.postMessage({ failure: String(error) })
  }
}
