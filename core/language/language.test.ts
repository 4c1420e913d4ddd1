// @vitest-environment happy-dom
import { Locale as kitLocale } from 'vant'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { dayjs } from '../values/dates'
import {
  i18nState,
  initLocale,
  listenLocaleEvents,
  lookupText,
  setLanguage,
  setMerchantCountry,
  textsLoaded,
  translate as translateKnown,
} from './language'

/** Texts that load only when the test says so. */
const slow = vi.hoisted(() => {
  const waiting: Record<string, () => void> = {}
  return { waiting, texts: (locale: string) => new Promise<void>((resolve) => (waiting[locale] = resolve)) }
})

vi.mock('virtual:texts', () => {
  const english = {
    login: { title: 'Log in', unit: ' ', empty: '', brand: 'Welcome to Qilan Puji', ask: 'Are you sure?' },
    order: { line: '{count} × {name}', hyphen: '{a-b}' },
    policy: { user: { title: 'Qilan Puji', paragraphs: ['One', 'By Qilan Puji'] } },
  }
  return {
    default: {
      'en-US': async () => ({ default: english }),
      'zh-CN': async () => ({ default: { login: { title: '登录', unit: '元' } } }),
      'ar-SA': async () => ({ default: { login: { title: 'تسجيل الدخول', unit: '' } } }),
      'fr-FR': async () => {
        await slow.texts('fr-FR')
        return { default: { login: { title: 'Connexion' } } }
      },
    },
  }
})

// The catalogues of this test have keys of their own.
const translate = translateKnown as (key: string, params?: object) => string

const prefs = new Map<string, string>()
const sent = vi.fn()
const device = { systemLanguage: 'en-US' }
const heard: Record<string, (event: { value?: unknown }) => void> = {}

Object.defineProperty(window, 'parent', {
  value: {
    shellOf: () => ({
      device,
      prefs: {
        get: (key: string) => prefs.get(key),
        set: async (key: string, text: string) => void prefs.set(key, text),
      },
      events: { send: sent, on: (name: string, fn: (event: { value?: unknown }) => void) => (heard[name] = fn) },
    }),
  },
})

beforeEach(async () => {
  prefs.clear()
  device.systemLanguage = 'en-US'
  initLocale()
  await textsLoaded()
})

describe('looking texts up', () => {
  it.each([
    { locale: 'zh-CN', key: 'login.title', text: '登录' },
    { locale: 'zh-CN', key: 'login.brand', text: 'Welcome to Lumra' }, // only English has it
    { locale: 'ar-SA', key: 'login.unit', text: ' ' }, // an empty text counts as missing
    { locale: 'ar-SA', key: 'login.ask', text: '\u2066Are you sure?\u2069' }, // the question mark stays at the end
    { locale: 'zh-CN', key: 'login.ask', text: 'Are you sure?' },
    { locale: 'en-US', key: 'login.empty', text: 'login.empty' },
    { locale: 'en-US', key: 'login.title.more', text: 'login.title.more' },
    { locale: 'km-KH', key: 'login.title', text: 'Log in' }, // no texts at all
  ])('$key in $locale is "$text"', async ({ locale, key, text }) => {
    await setLanguage(locale)
    expect(translate(key)).toBe(text)
  })

  it.each([
    { params: undefined, text: '{count} × {name}' },
    { params: { count: 0, name: '$& Co.' }, text: '0 × $& Co.' },
    { params: { count: null, name: 'Qilan Puji' }, text: '{count} × Qilan Puji' },
  ])('fills $params in', ({ params, text }) => {
    expect(translate('order.line', params)).toBe(text)
  })

  it('leaves braces around anything but a name alone', () => {
    expect(translate('order.hyphen', { 'a-b': 1 })).toBe('{a-b}')
  })

  it('names the brand by the merchant’s country, in groups of texts too', () => {
    setMerchantCountry('CN')
    expect(translate('login.brand')).toBe('Welcome to Qilan Puji')
    setMerchantCountry('')
    expect(lookupText('policy.user')).toEqual({ title: 'Lumra', paragraphs: ['One', 'By Lumra'] })
  })
})

describe('the language', () => {
  it.each([
    { saved: {}, phone: 'zh_CN', shown: 'zh-CN' },
    { saved: { app_locale_mode: 'Manual', app_locale: 'ar-SA' }, phone: 'zh-CN', shown: 'zh-CN' },
    { saved: { app_locale_mode: 'manual', app_locale: 'ar-SA' }, phone: 'zh-CN', shown: 'ar-SA' },
    { saved: { app_locale_mode: 'manual', app_locale: 'xx-XX' }, phone: 'zh-CN', shown: 'en-US' },
  ])('starts in $shown with $saved on a phone set to $phone', async ({ saved, phone, shown }) => {
    for (const [key, text] of Object.entries(saved)) prefs.set(key, text)
    device.systemLanguage = phone
    expect(initLocale()).toBe(shown)
    await textsLoaded()
    expect(i18nState.locale).toBe(shown)
  })

  it('reaches the document, the dates and the kit', async () => {
    await setLanguage('ar-SA')
    expect(document.documentElement).toMatchObject({ lang: 'ar-SA', dir: 'rtl' })
    expect(dayjs('2024-05-01').format('MMMM')).toBe('مايو')
    expect(kitLocale.messages().cancel).toBe('إلغاء')
    await setLanguage('zh-CN')
    expect(document.documentElement).toMatchObject({ lang: 'zh-CN', dir: 'ltr' })
    expect(dayjs('2024-05-01').format('MMMM')).toBe('五月')
    expect(kitLocale.messages().cancel).toBe('取消')
  })

  it('keeps the order of text parameters when it runs from right to left, and leaves numbers plain', async () => {
    await setLanguage('ar-SA')
    expect(translate('order.line', { count: 2, name: '1977-03-23' })).toBe('2 × \u20681977-03-23\u2069')
    expect(translate('order.line', { name: '' })).toBe('{count} × ')
  })

  it('is saved and told to the other pages', async () => {
    await setLanguage('zh-CN')
    expect(Object.fromEntries(prefs)).toEqual({ app_locale: 'zh-CN', app_locale_mode: 'manual' })
    expect(sent).toHaveBeenLastCalledWith('appLanguageChanged', { locale: 'zh-CN', mode: 'manual' })
    await setLanguage('system')
    expect(Object.fromEntries(prefs)).toEqual({ app_locale: 'en-US', app_locale_mode: 'system' })
  })

  it('changes only when its texts are there, and not when another was chosen meanwhile', async () => {
    const french = setLanguage('fr-FR')
    await vi.waitUntil(() => slow.waiting['fr-FR'])
    expect(translate('login.title')).toBe('Log in')
    const chinese = setLanguage('zh-CN')
    await vi.waitUntil(() => i18nState.locale === 'zh-CN')
    slow.waiting['fr-FR']!()
    await Promise.all([french, chinese])
    expect(translate('login.title')).toBe('登录')
    expect(dayjs.locale()).toBe('zh-cn')
  })

  it('keeps to a choice whose texts still load on the return to the app', async () => {
    listenLocaleEvents()
    const chosen = setLanguage('zh-CN')
    heard.resume!({})
    await chosen
    expect(i18nState.locale).toBe('zh-CN')
  })

  it('follows other pages, and the phone unless the user chose one', async () => {
    listenLocaleEvents()
    device.systemLanguage = 'ar-EG'
    heard.resume!({})
    await vi.waitUntil(() => i18nState.locale === 'ar-SA')
    heard.appLanguageChanged!({ value: { locale: 'zh-CN', mode: 'manual' } })
    await vi.waitUntil(() => i18nState.locale === 'zh-CN')
    heard.resume!({})
    heard.appLanguageChanged!({})
    await textsLoaded()
    expect(i18nState).toMatchObject({ locale: 'zh-CN', mode: 'manual' })
  })
})

it('takes the merchant’s country from the session, then from the events', () => {
  listenLocaleEvents()
  prefs.set('session', '{"registerCountry":"CN"}')
  expect(setMerchantCountry()).toBe('CN')
  heard.merchant_country_changed!({ value: { countryCode: 'FR' } })
  expect(i18nState.merchantCountry).toBe('FR')
  heard.merchant_country_changed!({})
  expect(i18nState.merchantCountry).toBe('')
  prefs.set('session', '{"registerCou')
  expect(setMerchantCountry()).toBe('')
})
