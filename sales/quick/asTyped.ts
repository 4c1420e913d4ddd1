import type { Amount } from '@/core/values/money'

/** The quick sales post typed amounts as text. Returns the text, unless the field made something else of it. */
export const asTyped = (value: Amount, text: string) => (text && Number(text) === Number(value) ? text : value)
