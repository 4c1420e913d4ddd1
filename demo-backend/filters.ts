import { match } from 'pinyin-pro'

/** A filter that lets everything pass: absent, empty, "-1" or "%%". */
export const isAll = (value: unknown) => ['', '-1', '%%'].includes(String(value ?? ''))

/** Ids come as numbers or as texts. */
export const isSame = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

/** Whether a row passes a filter by id or code. */
export const passes = (value: unknown, filter: unknown) => isAll(filter) || isSame(value, filter)

/** Whether one of the texts holds what was typed, or its pinyin or initials do. */
export function finds(typed: unknown, ...texts: (string | undefined)[]) {
  if (isAll(typed)) return true
  const wanted = String(typed).replace(/^%|%$/g, '').trim().toLowerCase()
  return texts.some((text) => text && (text.toLowerCase().includes(wanted) || match(text, wanted) !== null))
}
