import { match } from 'pinyin-pro'
import { buildLoginAccount } from '@/core/region/loginAccountRules'
import { plainCode } from '@/core/values/codes'

/** A filter that lets everything pass: absent, empty, "-1" or "%%". */
export const isAll = (value: unknown) => ['', '-1', '%%'].includes(String(value ?? ''))

/** Ids come as numbers or as texts. */
export const isSame = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

/** Whether a row passes a filter by id or code. */
export const passes = (value: unknown, filter: unknown) => isAll(filter) || isSame(value, filter)

type Searched = (string | undefined)[]

const wordOf = (typed: unknown) => String(typed).replace(/^%|%$/g, '').trim().toLowerCase()

/** Whether two texts are the same barcode or product code, in whatever groups they were typed. */
export const isSameCode = (a: unknown, b: unknown) => plainCode(a) !== '' && plainCode(a) === plainCode(b)

/** Whether one of the names or codes holds what was typed. Chinese names are also found by their pinyin or initials. */
export function finds(typed: unknown, ...texts: Searched) {
  if (isAll(typed)) return true
  const wanted = wordOf(typed)
  const code = plainCode(wanted)
  const readsAs = (text: string) => /\p{Script=Han}/u.test(text) && match(text, wanted, { continuous: true })
  return texts.some((text) => text && (text.toLowerCase().includes(wanted) || text.includes(code) || readsAs(text)))
}

/** The digits of a phone number without its signs; nothing if the text is no number. */
export function digitsOf(typed: unknown) {
  const number = buildLoginAccount('CN', '86', wordOf(typed))
  return /^\d+$/.test(number) ? number : ''
}

/** Whether one of the phone numbers holds the typed digits. People say a number with a 0 in place of the calling code. */
export function findsNumber(typed: unknown, ...numbers: Searched) {
  if (isAll(typed)) return true
  const digits = digitsOf(typed)
  // Fewer digits after the 0 are the end of a number, such as 0188.
  const said = new RegExp(digits.replace(/^0+(?=\d{4})/, '^\\d{0,3}'))
  return digits !== '' && numbers.map(digitsOf).some((number) => number.includes(digits) || said.test(number))
}
