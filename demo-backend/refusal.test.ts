/*
 * Checks that each English refusal finds its Chinese counterpart with the values carried over, and
 * that other languages get English.
 */
import { expect, it } from 'vitest'
import { chineseRefusals } from './chineseRefusals'
import { inLanguage } from './refusal'

it('translates every refusal, and keeps its values', () => {
  // The parentheses and the dot in the filler show that values may contain characters with a
  // meaning in patterns.
  const filled = (text: string) => text.replace(/\{(\w+)\}/g, 'the $1 (1.5)')
  // Sorted, because a translation may name its values in another order.
  const values = (text: string) => [...text.matchAll(/\{\w+\}/g)].map(String).sort()
  for (const [english, chinese] of Object.entries(chineseRefusals)) {
    expect(values(chinese), english).toEqual(values(english))
    expect(inLanguage('zh-CN', filled(english))).toBe(filled(chinese))
  }
})

it.each([
  ['zh-TW', '皂：库存仅剩 3。'],
  ['de-DE', '皂: only 3 in stock.'],
  [undefined, '皂: only 3 in stock.'],
])('refuses in the language %s: %s', (locale, message) => {
  expect(inLanguage(locale, '皂: only 3 in stock.')).toBe(message)
})
