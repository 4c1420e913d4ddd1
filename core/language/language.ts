import { Locale as kitLocale } from 'vant'
import { reactive, ref, shallowReactive } from 'vue'
import texts from 'virtual:texts'
import type { Catalogue } from '@/i18n/merge'
import { setDateLanguage } from '../values/dates'
import { localeContract } from './localeContract'
import { normalizeSystemLocale, resolveCanonicalLocale } from './localeRules'
import { localizeMerchantBrand, localizeMerchantBrandContent } from '../region/merchantBrandRules'
import { readJson, readPreference, writePreference } from '../shell/preferences'
import { getShell, onEvent, sendEvent } from '../shell/shell'
import type { TextGroup, TextGroups, TextKey, TextName, TextParameters, Texts } from './textKeys'

export const APP_LANGUAGE_CHANGED_EVENT = 'appLanguageChanged'
export const MERCHANT_COUNTRY_CHANGED_EVENT = 'merchant_country_changed'

export type LanguageMode = 'system' | 'manual'

const { defaultLocale, storage } = localeContract

/** Screens that read it, or that show a text, are redrawn when it changes. */
export const i18nState = reactive({
  locale: defaultLocale,
  mode: 'system' as LanguageMode,
  /** Where the merchant is registered; empty while nobody is signed in. */
  merchantCountry: '',
})

/** Counts the changes of the stored session, in any page. Read it to be redrawn after one. */
export const sessionChanges = ref(0)

export const localeOptions = [
  { value: 'system', label: '跟随系统', nativeLabel: 'System' },
  { value: 'en-US', label: '英语', nativeLabel: 'English' },
  { value: 'es-ES', label: '西班牙语', nativeLabel: 'Español' },
  { value: 'zh-CN', label: '简体中文', nativeLabel: '简体中文' },
  { value: 'zh-TW', label: '繁体中文（中国台湾）', nativeLabel: '繁體中文（中國台灣）' },
  { value: 'zh-HK', label: '繁体中文（中国香港、中国澳门）', nativeLabel: '繁體中文（中國香港、中國澳門）' },
  { value: 'vi-VN', label: '越南语', nativeLabel: 'Tiếng Việt' },
  { value: 'pt-PT', label: '葡萄牙语', nativeLabel: 'Português (Portugal)' },
  { value: 'pt-BR', label: '巴西葡萄牙语', nativeLabel: 'Português (Brasil)' },
  { value: 'ko-KR', label: '韩语', nativeLabel: '한국어' },
  { value: 'ja-JP', label: '日语', nativeLabel: '日本語' },
  { value: 'fr-FR', label: '法语', nativeLabel: 'Français' },
  { value: 'ar-SA', label: '阿拉伯语', nativeLabel: 'العربية' },
  { value: 'de-DE', label: '德语', nativeLabel: 'Deutsch' },
  { value: 'th-TH', label: '泰语', nativeLabel: 'ไทย' },
  { value: 'fil-PH', label: '菲律宾语', nativeLabel: 'Filipino' },
  { value: 'km-KH', label: '柬埔寨语', nativeLabel: 'ខ្មែរ' },
  { value: 'id-ID', label: '印度尼西亚语', nativeLabel: 'Bahasa Indonesia' },
  { value: 'ms-MY', label: '马来语', nativeLabel: 'Bahasa Melayu' },
]

export const isRightToLeft = (locale: string) => locale === 'ar-SA'

// Looking texts up

/** Reactive, since texts that failed to load may come later. */
const catalogues = shallowReactive<Record<string, Catalogue | undefined>>({})

function findText(locale: string, key: string) {
  let found: unknown = catalogues[locale]
  for (const name of key.split('.')) {
    found = typeof found === 'object' && found !== null ? (found as Catalogue)[name] : undefined
  }
  return found
}

/** The text (or the group of texts) of a key, else the default locale's, else the key. Placeholders stay. */
export function lookupText(key: TextKey | TextGroup): unknown {
  const found = findText(i18nState.locale, key) || findText(defaultLocale, key) || key
  return localizeMerchantBrandContent(found, i18nState.merchantCountry)
}

/** On a right-to-left page, an untranslated sentence is isolated, or its final punctuation would jump to its start. */
function shownText(key: TextKey) {
  const text = String(lookupText(key))
  const isForeignSentence = isRightToLeft(i18nState.locale) && !findText(i18nState.locale, key) && /[.?!…]$/.test(text)
  return isForeignSentence ? `\u2066${text}\u2069` : text
}

/** The text of a key, with `{name}` replaced by the parameter of that name. */
export function translate<Key extends TextKey>(key: Key, ...[params]: TextParameters<Texts[Key]>) {
  return fillPlaceholders(shownText(key), params ?? {})
}

/** Returns a `translate` for one group of texts: after `const text = textsOf('common')`, write `text('save')`. */
export function textsOf<Group extends TextGroup>(group: Group) {
  return <Name extends TextName<Group>>(name: Name, ...[params]: TextParameters<TextGroups[Group][Name]>) =>
    fillPlaceholders(shownText(`${group}.${name}` as TextKey), params ?? {})
}

/**
 * In a right-to-left language a text parameter is wrapped in invisible isolation marks, so that a date or a Latin name
 * keeps its order. A text that is posted, stored or compared must therefore take numbers only, which stay plain.
 */
export function fillPlaceholders(text: string, params: Record<string, unknown>, locale = i18nState.locale) {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => {
    const value = params[name]
    if (isRightToLeft(locale) && typeof value === 'string' && value) return `\u2068${value}\u2069`
    return String(value ?? placeholder)
  })
}

/** Names in a row, with the language's own separator: "A, B" in English, "A、B" in Chinese. */
export const joinNames = (names: string[]) => new Intl.ListFormat(i18nState.locale, { style: 'narrow' }).format(names)

/** For keys that are only known at run time. Returns `undefined` if the default locale has no such text either. */
export function findTextIn(locale: string, key: string) {
  const found = findText(locale, key) || findText(defaultLocale, key)
  return typeof found === 'string' ? found : undefined
}

export const brandText = (text: string) => localizeMerchantBrand(text, i18nState.merchantCountry)

export const brandContent = <Content>(content: Content) =>
  localizeMerchantBrandContent(content, i18nState.merchantCountry)

// Switching the language

/** Vant's own texts. A locale without an entry gets the English ones. */
const kitWords: Record<string, () => Promise<{ default: object }>> = {
  'en-US': () => import('vant/es/locale/lang/en-US'),
  'zh-CN': async () => ({ default: {} }), // the kit brings these along
  'zh-HK': () => import('vant/es/locale/lang/zh-HK'),
  'zh-TW': () => import('vant/es/locale/lang/zh-TW'),
  'es-ES': () => import('vant/es/locale/lang/es-ES'),
  'vi-VN': () => import('vant/es/locale/lang/vi-VN'),
  'ja-JP': () => import('vant/es/locale/lang/ja-JP'),
  'fr-FR': () => import('vant/es/locale/lang/fr-FR'),
  'de-DE': () => import('vant/es/locale/lang/de-DE-formal'),
  'th-TH': () => import('vant/es/locale/lang/th-TH'),
  'ar-SA': () => import('vant/es/locale/lang/ar-SA'),
  'id-ID': () => import('vant/es/locale/lang/id-ID'),
  'km-KH': () => import('vant/es/locale/lang/km-KH'),
  'ko-KR': () => import('vant/es/locale/lang/ko-KR'),
  'pt-BR': () => import('vant/es/locale/lang/pt-BR'),
}

async function loadTexts(locale: string) {
  catalogues[locale] ??= (await texts[locale]?.())?.default
}

let switches = 0
let wantedLocale = ''
/** Some of its words could not be loaded: the next call tries again. */
let isIncomplete = false
let lastSwitch = Promise.resolve()

/** Changes the language once all its words are there. A switch that came later takes its place. */
async function switchTo(locale: string): Promise<void> {
  const thisSwitch = ++switches
  const kitLanguage = kitWords[locale] ? locale : defaultLocale
  const loads = [
    loadTexts(defaultLocale),
    loadTexts(locale),
    setDateLanguage(locale),
    kitWords[kitLanguage]!().then((words) => kitLocale.add({ [kitLanguage]: words.default })),
  ]
  const failures = (await Promise.allSettled(loads)).filter((load) => load.status === 'rejected')
  for (const { reason } of failures) console.error(`Failed to load the language ${locale}:`, reason)
  if (thisSwitch !== switches) return lastSwitch
  isIncomplete = failures.length > 0
  kitLocale.use(kitLanguage)
  document.documentElement.lang = locale
  document.documentElement.dir = isRightToLeft(locale) ? 'rtl' : 'ltr'
  i18nState.locale = locale
}

/** Asked for at every start and every return to the app, mostly for the language that is there already. */
function applyLocale(locale: unknown) {
  const code = resolveCanonicalLocale(locale)
  if (code !== wantedLocale || isIncomplete) {
    wantedLocale = code
    isIncomplete = false
    lastSwitch = switchTo(code)
  }
  return lastSwitch
}

const detectSystemLocale = () => normalizeSystemLocale(getShell()?.device.systemLanguage || navigator.language)

/** Settles when the page can show its texts in the language last asked for. */
export const textsLoaded = () => lastSwitch

/** Whether they are there: a request may have failed. */
export const hasTexts = () => !!catalogues[i18nState.locale]

/** Starts in the language that the user chose, else in the phone's. */
export function initLocale() {
  i18nState.mode = readPreference(storage.modeKey) === 'manual' ? 'manual' : 'system'
  const locale =
    i18nState.mode === 'manual' ? resolveCanonicalLocale(readPreference(storage.localeKey)) : detectSystemLocale()
  void applyLocale(locale)
  setMerchantCountry()
  return locale
}

/** The user's choice: `system` or a locale. All open pages follow. */
export async function setLanguage(choice: string) {
  const mode = choice === 'system' ? 'system' : 'manual'
  const locale = mode === 'system' ? detectSystemLocale() : resolveCanonicalLocale(choice)
  i18nState.mode = mode
  const applied = applyLocale(locale)
  const saved = Promise.all([writePreference(storage.localeKey, locale), writePreference(storage.modeKey, mode)])
  sendEvent(APP_LANGUAGE_CHANGED_EVENT, { locale, mode })
  await saved.catch((error: unknown) => console.error('Failed to save the language:', error))
  await applied
}

/** Takes the country from the session when none is given. */
export function setMerchantCountry(country?: string | null) {
  const session = getShell() && readJson<{ registerCountry?: string }>('session')
  return (i18nState.merchantCountry = String(country ?? session?.registerCountry ?? ''))
}

let listening = false

/** Keeps the page in step with the others and with the phone. */
export function listenLocaleEvents() {
  if (!getShell() || listening) return
  listening = true

  onEvent(APP_LANGUAGE_CHANGED_EVENT, (value) => {
    if (!value) return
    i18nState.mode = value.mode ?? 'manual'
    void applyLocale(value.locale)
  })
  onEvent(MERCHANT_COUNTRY_CHANGED_EVENT, (value) => {
    setMerchantCountry(value?.countryCode ?? '')
    sessionChanges.value++
  })
  onEvent('resume', () => void applyLocale(i18nState.mode === 'system' ? detectSystemLocale() : wantedLocale))
}
