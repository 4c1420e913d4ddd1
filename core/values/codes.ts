import { plainDigits } from './digits'

/** An id or a code. The backend sends the same one as a number or as a text, so compare them with `isCode`. */
export type Code = string | number

/** Whether the value is one of the codes, no matter which of them are numbers and which texts. */
export const isCode = (value: unknown, ...codes: unknown[]) => codes.some((code) => String(value) === String(code))

/** A typed barcode as a scanner reads it. It is printed in groups of digits, and may have been saved with blanks. */
export function plainCode(code: unknown) {
  const text = plainDigits(String(code ?? '')).trim()
  return /^[\d\s]+$/.test(text) ? text.replace(/\s/g, '') : text
}
