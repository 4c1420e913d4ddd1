import { resolveCurrencySymbol } from '@/core/region/merchantBrandRules'
import { normalizeCode } from '@/core/region/regionRules'

/** ISO 4217, with the codes of funds, metals and tests. */
const CURRENCY_CODES = (
  'AED AFN ALL AMD AOA ARS AUD AWG AZN BAM BBD BDT BHD BIF BMD BND BOB BOV BRL BSD BTN BWP BYN BZD CAD CDF CHE CHF ' +
  'CHW CLF CLP CNY COP COU CRC CUP CVE CZK DJF DKK DOP DZD EGP ERN ETB EUR FJD FKP GBP GEL GHS GIP GMD GNF GTQ GYD ' +
  'HKD HNL HTG HUF IDR ILS INR IQD IRR ISK JMD JOD JPY KES KGS KHR KMF KPW KRW KWD KYD KZT LAK LBP LKR LRD LSL LYD ' +
  'MAD MDL MGA MKD MMK MNT MOP MRU MUR MVR MWK MXN MXV MYR MZN NAD NGN NIO NOK NPR NZD OMR PAB PEN PGK PHP PKR PLN ' +
  'PYG QAR RON RSD RUB RWF SAR SBD SCR SDG SEK SGD SHP SLE SOS SRD SSP STN SVC SYP SZL THB TJS TMT TND TOP TRY TTD ' +
  'TWD TZS UAH UGX USD USN UYI UYU UYW UZS VED VES VND VUV WST XAD XAF XAG XAU XBA XBB XBC XBD XCD XCG XDR XOF XPD ' +
  'XPF XPT XSU XTS XUA XXX YER ZAR ZMW ZWG'
).split(' ')

export function getCurrencyCodeOptions(locale = 'en-US') {
  const names = currencyNames(locale)
  return CURRENCY_CODES.map((code) => {
    const name = names?.of(code)
    return { value: code, label: name && name !== code ? `${code} — ${name}` : code }
  })
}

function currencyNames(locale: string) {
  try {
    return new Intl.DisplayNames(locale, { type: 'currency' })
  } catch {
    return // the platform does not know the locale
  }
}

const trimmed = (value: unknown) => String(value ?? '').trim()

export const isCurrencyCodeValid = (code: unknown) => CURRENCY_CODES.includes(normalizeCode(code))
export const isCurrencySymbolValid = (symbol: unknown) => trimmed(symbol) !== ''

export interface MerchantBrand {
  MerchantDesc?: string | null
  Mobile?: string | null
  Mail?: string | null
  LogoUrl?: string | null
  CurrencySymbol?: string | null
  CurrencyCode?: string | null
}

/** What the brand settings edit; the upload control wants the logo as a list. */
export interface MerchantBrandForm {
  MerchantDesc: string
  Mobile: string
  Mail: string
  LogoUrl: string | string[]
  CurrencySymbol: string
  CurrencyCode: string
}

export function createMerchantBrandForm(merchant?: MerchantBrand | null): MerchantBrandForm {
  return {
    MerchantDesc: merchant?.MerchantDesc ?? '',
    Mobile: merchant?.Mobile ?? '',
    Mail: merchant?.Mail ?? '',
    LogoUrl: merchant?.LogoUrl ? [merchant.LogoUrl] : [],
    CurrencySymbol: trimmed(merchant?.CurrencySymbol),
    CurrencyCode: normalizeCode(merchant?.CurrencyCode),
  }
}

/** The new currency brings its symbol along, unless somebody has typed one of his own. */
export function changeCurrency(form: Pick<MerchantBrandForm, 'CurrencySymbol' | 'CurrencyCode'>, CurrencyCode: string) {
  const usual = resolveCurrencySymbol({ CurrencyCode: form.CurrencyCode })
  if (!form.CurrencySymbol || form.CurrencySymbol === usual) {
    form.CurrencySymbol = resolveCurrencySymbol({ CurrencyCode })
  }
  form.CurrencyCode = CurrencyCode
}

export function createMerchantModifyPayload(form?: Partial<MerchantBrandForm> | null) {
  return {
    MerchantDesc: form?.MerchantDesc ?? '',
    LogoUrl: Array.isArray(form?.LogoUrl) ? form.LogoUrl[0] : form?.LogoUrl,
    CurrencySymbol: trimmed(form?.CurrencySymbol),
    CurrencyCode: normalizeCode(form?.CurrencyCode),
  }
}
