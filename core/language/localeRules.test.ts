/*
 * Checks how a system language tag becomes a supported locale: an exact match wins, otherwise
 * lower-case parts drop off the end, so `zh-Hans-SG` ends at `zh`.
 */
import { expect, it } from 'vitest'
import { normalizeSystemLocale } from './localeRules'

it.each([
  ['fr-FR', 'fr-FR'],
  [' pt_BR ', 'pt-BR'],
  ['pt-PT', 'pt-PT'],
  ['pt', 'pt-BR'],
  ['fr-CH', 'fr-FR'],
  ['de', 'de-DE'],
  ['zh', 'zh-CN'],
  ['zh-Hans-SG', 'zh-CN'],
  ['zh-Hant-TW', 'zh-TW'],
  ['zh_Hant_HK', 'zh-HK'],
  ['zh-MO', 'zh-HK'],
  ['tl-PH', 'fil-PH'],
  ['sv-SE', 'en-US'],
  ['', 'en-US'],
  [undefined, 'en-US'],
])('shows a phone set to %s the locale %s', (tag, locale) => {
  expect(normalizeSystemLocale(tag)).toBe(locale)
})
