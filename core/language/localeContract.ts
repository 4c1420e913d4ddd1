/** What the app agrees on about languages. */
export const localeContract = {
  /** Every text that another locale lacks comes from here. */
  defaultLocale: 'en-US',

  supportedLocales: [
    'en-US',
    'es-ES',
    'zh-CN',
    'zh-TW',
    'zh-HK',
    'vi-VN',
    'pt-PT',
    'pt-BR',
    'ko-KR',
    'ja-JP',
    'fr-FR',
    'ar-SA',
    'de-DE',
    'th-TH',
    'fil-PH',
    'km-KH',
    'id-ID',
    'ms-MY',
  ],

  /** System language tags, in lower case. A tag also covers all longer ones that have no entry of their own. */
  systemLocaleAliases: {
    en: 'en-US',
    es: 'es-ES',
    zh: 'zh-CN',
    'zh-tw': 'zh-TW',
    'zh-hant': 'zh-TW',
    'zh-hk': 'zh-HK',
    'zh-mo': 'zh-HK',
    'zh-hant-hk': 'zh-HK',
    'zh-hant-mo': 'zh-HK',
    yue: 'zh-HK',
    vi: 'vi-VN',
    pt: 'pt-BR',
    'pt-pt': 'pt-PT',
    'pt-ao': 'pt-PT',
    'pt-mz': 'pt-PT',
    ko: 'ko-KR',
    ja: 'ja-JP',
    fr: 'fr-FR',
    ar: 'ar-SA',
    de: 'de-DE',
    th: 'th-TH',
    fil: 'fil-PH',
    tl: 'fil-PH',
    km: 'km-KH',
    id: 'id-ID',
    in: 'id-ID', // older Android phones
    ms: 'ms-MY',
  } as Record<string, string | undefined>,

  /** Preference keys. */
  storage: { localeKey: 'app_locale', modeKey: 'app_locale_mode' },
}
