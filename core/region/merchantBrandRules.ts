import { isChinaMerchant, normalizeCode } from './regionRules'

export { isChinaMerchant }

const MAINLAND_BRAND = '栖岚铺记'
const TRADITIONAL_BRAND = '棲嵐舖記'
const OVERSEAS_BRAND = 'Lumra'

/** The mainland brand as texts spell it. The order counts: each form sees what the ones before it have left. */
const BRAND_FORMS = [
  /栖岚铺记/g,
  /棲嵐舖記/g,
  /\bQLPJ\b/gi,
  /Qilan\s+Smart\s+Advisor/gi,
  /Qilan\s+Intelligence/gi,
  /Qilan[\s-]*Puji/gi,
  /치란\s*스마트\s*어드바이저/g,
  /치란푸지/g,
  /시란푸지/g,
]

export const merchantBrandName = (country: unknown) => (isChinaMerchant(country) ? MAINLAND_BRAND : OVERSEAS_BRAND)

/** Before the login no merchant is known, only the language. */
export function loginBrandName(locale?: string) {
  const code = locale?.trim()
  if (code === 'zh-CN') return MAINLAND_BRAND
  return code === 'zh-HK' || code === 'zh-TW' ? TRADITIONAL_BRAND : OVERSEAS_BRAND
}

export function localizeMerchantBrand<Value>(text: Value, country: unknown): Value | string {
  if (typeof text !== 'string' || isChinaMerchant(country)) return text
  return BRAND_FORMS.reduce((result: string, form) => result.replace(form, OVERSEAS_BRAND), text)
}

/** The same for every text inside lists and plain records, which are copied. */
export function localizeMerchantBrandContent<Value>(value: Value, country: unknown): Value {
  const localize = (content: unknown): unknown => {
    if (Array.isArray(content)) return content.map(localize)
    if (!isPlainRecord(content)) return localizeMerchantBrand(content, country)
    return Object.fromEntries(Object.entries(content).map(([name, member]) => [name, localize(member)]))
  }
  return localize(value) as Value
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

const CURRENCY_SYMBOLS = new Map([
  ['AED', 'د.إ.'],
  ['BRL', 'R$'],
  ['CNY', '\u00a5'],
  ['EUR', '€'],
  ['GBP', '£'],
  ['IDR', 'Rp'],
  ['INR', '₹'],
  ['JPY', '\uffe5'],
  ['KHR', '៛'],
  ['KRW', '₩'],
  ['MYR', 'RM'],
  ['PHP', '₱'],
  ['SAR', 'ر.س'],
  ['THB', '฿'],
  ['VND', '₫'],
])

const COUNTRY_CURRENCIES = new Map([
  ['AE', 'AED'],
  ['BR', 'BRL'],
  ['CN', 'CNY'],
  ['DE', 'EUR'],
  ['ES', 'EUR'],
  ['FR', 'EUR'],
  ['GB', 'GBP'],
  ['HK', 'HKD'],
  ['ID', 'IDR'],
  ['IN', 'INR'],
  ['JP', 'JPY'],
  ['KH', 'KHR'],
  ['KR', 'KRW'],
  ['MY', 'MYR'],
  ['PH', 'PHP'],
  ['PT', 'EUR'],
  ['SA', 'SAR'],
  ['TH', 'THB'],
  ['TW', 'TWD'],
  ['US', 'USD'],
  ['VN', 'VND'],
])

const trimmed = (value: unknown) => String(value ?? '').trim()

export interface CurrencyHolder {
  CurrencySymbol?: string | null
  CurrencyCode?: string | null
  RegisterCountry?: string | null
  RegionCode?: string | null
}

/** The symbol that the merchant chose, else that of its currency, else that of its country's currency. */
export function resolveCurrencySymbol(record?: CurrencyHolder | null) {
  const symbol = trimmed(record?.CurrencySymbol)
  if (symbol) return symbol
  const country = normalizeCode(record?.RegisterCountry) || normalizeCode(record?.RegionCode)
  const code = normalizeCode(record?.CurrencyCode) || COUNTRY_CURRENCIES.get(country)
  return code ? (CURRENCY_SYMBOLS.get(code) ?? platformSymbol(code)) : '¤'
}

/**
 * The symbol as it stands beside an amount. Arabic letters would turn the digits round, so marks set them apart and keep
 * both in order, in a text of any direction.
 */
export function currencySign(record?: CurrencyHolder | null) {
  const symbol = resolveCurrencySymbol(record)
  return /\p{Script=Arabic}/u.test(symbol) ? `\u200e\u2068${symbol}\u2069\u200e` : symbol
}

function platformSymbol(code: string) {
  try {
    const format = new Intl.NumberFormat('en', { style: 'currency', currency: code, currencyDisplay: 'narrowSymbol' })
    return (
      format
        .formatToParts(0)
        .find(({ type }) => type === 'currency')
        ?.value.trim() || code
    )
  } catch {
    return code // no currency code
  }
}
