import dayjs from 'dayjs'
import relativeTime from 'dayjs/plugin/relativeTime'
import timezone from 'dayjs/plugin/timezone'
import utc from 'dayjs/plugin/utc'

dayjs.extend(relativeTime)
dayjs.extend(utc)
dayjs.extend(timezone)

export { dayjs }

/** A locale without an entry has English dates. */
const languages: Record<string, () => Promise<{ default: ILocale }>> = {
  'zh-CN': () => import('dayjs/locale/zh-cn'),
  'zh-HK': () => import('dayjs/locale/zh-hk'),
  'zh-TW': () => import('dayjs/locale/zh-tw'),
  'es-ES': () => import('dayjs/locale/es'),
  'vi-VN': () => import('dayjs/locale/vi'),
  'pt-PT': () => import('dayjs/locale/pt'),
  'pt-BR': () => import('dayjs/locale/pt-br'),
  'ko-KR': () => import('dayjs/locale/ko'),
  'ja-JP': () => import('dayjs/locale/ja'),
  'fr-FR': () => import('dayjs/locale/fr'),
  'ar-SA': () => import('dayjs/locale/ar'),
  'de-DE': () => import('dayjs/locale/de'),
  'th-TH': () => import('dayjs/locale/th'),
  'km-KH': () => import('dayjs/locale/km'),
  'id-ID': () => import('dayjs/locale/id'),
  'ms-MY': () => import('dayjs/locale/ms'),
}

let wanted = ''

/** Month names, "3 days ago" and the like. Settles when they are there; the latest call holds. */
export async function setDateLanguage(locale: string) {
  wanted = locale
  const language = await languages[locale]?.()
  if (wanted === locale) dayjs.locale(language?.default ?? 'en')
}

/** "today", "yesterday", "45 days ago": exact days, where dayjs would round to months. */
export function daysAgo(days: number) {
  const locale = `${wanted || 'en'}-u-nu-latn`
  const { past, dd } = dayjs.Ls[dayjs.locale()]?.relativeTime ?? {}
  // Chromium has no words for Khmer, and would answer in English.
  if (!Intl.RelativeTimeFormat.supportedLocalesOf(locale).length && typeof dd === 'string' && past) {
    return past.replace('%s', dd.replace('%d', String(days)))
  }
  return new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(-days, 'day')
}
