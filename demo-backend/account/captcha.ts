// Digits as a small GIF, the form in which the app expects the picture.

const WIDTH = 120
const HEIGHT = 44
const SCALE = 4

/** Seven rows of five points for each digit. */
const DIGITS = [
  '01110 10001 10011 10101 11001 10001 01110',
  '00100 01100 00100 00100 00100 00100 01110',
  '01110 10001 00001 00110 01000 10000 11111',
  '01110 10001 00001 00110 00001 10001 01110',
  '00010 00110 01010 10010 11111 00010 00010',
  '11111 10000 11110 00001 00001 10001 01110',
  '00110 01000 10000 11110 10001 10001 01110',
  '11111 00001 00010 00100 01000 01000 01000',
  '01110 10001 10001 01110 10001 10001 01110',
  '01110 10001 10001 01111 00001 00010 01100',
].map((rows) => rows.split(' '))

/**
 * Low byte first, as GIF stores its 16-bit numbers: 120 becomes [120, 0].
 */
const word = (value: number) => [value & 255, value >> 8]

function pointsOf(text: string) {
  const points = new Uint8Array(WIDTH * HEIGHT)
  // The dots go in before the digits, so ink overwrites them and no digit gets holes.
  for (let dot = 0; dot < 160; dot++) points[Math.floor(Math.random() * points.length)] = 2
  for (const [index, digit] of [...text].entries()) {
    const left = 12 + index * 26
    // A digit is 28 points high, so the largest top, 13, ends at row 40 of 44.
    const top = 2 + Math.floor(Math.random() * 12)
    for (let y = 0; y < 7 * SCALE; y++) {
      for (let x = 0; x < 5 * SCALE; x++) {
        const isInk = DIGITS[Number(digit)]![Math.floor(y / SCALE)]![Math.floor(x / SCALE)] === '1'
        if (isInk) points[(top + y) * WIDTH + left + x] = 1
      }
    }
  }
  return points
}

/** The format's own compression, left unused: a clear code comes before the codes would grow past one byte. */
function codesOf(points: Uint8Array) {
  const codes: number[] = []
  // After a clear code, 100 points add at most 99 table entries to the 130 codes already taken.
  // That stays below 256, so codes remain 8 bits wide and each fits one array element.
  for (let start = 0; start < points.length; start += 100) codes.push(128, ...points.subarray(start, start + 100))
  return [...codes, 129]
}

export function drawCaptcha(text: string) {
  const codes = codesOf(pointsOf(text))
  const blocks: number[] = []
  // A GIF data block states its length in one byte, hence at most 255 codes in each.
  for (let start = 0; start < codes.length; start += 255) {
    const block = codes.slice(start, start + 255)
    blocks.push(block.length, ...block)
  }
  const colours = new Array<number>(128 * 3).fill(0)
  colours.splice(0, 9, 245, 247, 250, 52, 84, 128, 160, 178, 205)
  const size = [...word(WIDTH), ...word(HEIGHT)]
  // The low bits 110 of the packed byte announce 128 colours, which must match the length of
  // `colours`.
  const head = [...Buffer.from('GIF89a'), ...size, 0b1111_0110, 0, 0, ...colours]
  return Buffer.from([...head, 0x2c, 0, 0, 0, 0, ...size, 0, 7, ...blocks, 0, 0x3b])
}
