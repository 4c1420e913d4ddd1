import { localeContract } from './localeContract'

const { defaultLocale, supportedLocales, systemLocaleAliases } = localeContract

export const resolveCanonicalLocale = (value: unknown) =>
  supportedLocales.find((locale) => locale === value) ?? defaultLocale

/** The locale for a phone's or browser's language tag, such as `pt_BR`, `zh-Hant-HK` or `fr-CH`. */
export function normalizeSystemLocale(value: unknown) {
  const tag = String(value ?? '')
    .trim()
    .replaceAll('_', '-')
  if (supportedLocales.includes(tag)) return tag
  const parts = tag.toLowerCase().split('-')
  while (parts.length) {
    const alias = systemLocaleAliases[parts.join('-')]
    if (alias) return alias
    parts.pop()
  }
  return defaultLocale
}
