import { normalizeCode } from '../region/regionRules'

export interface RegistrationCountry {
  countryCode: string
  countryName: string
  /** Digits. */
  callingCode: string
  smsRegistrationEnabled: boolean
  timeZones: Array<{ iana: string; mssql: string }>
}

export interface RegistrationCountries {
  data?: RegistrationCountry[]
  detectedCountryCode?: string
}

export type LoadedCountries =
  | { stale: true }
  | { stale: false; failed: false; countries: RegistrationCountry[]; detectedCountryCode?: string }
  | { stale: false; failed: true; countries: RegistrationCountry[] }

const REGION_NAMES = new Map([
  ['HK', { simplified: '中国香港', traditional: '中國香港' }],
  ['MO', { simplified: '中国澳门', traditional: '中國澳門' }],
  ['TW', { simplified: '中国台湾', traditional: '中國台灣' }],
])

/** In Chinese, three regions carry the names that are usual there; other languages keep the server's. */
export function normalizeChinaRegionNames(countries: RegistrationCountry[], locale: string) {
  const language = locale.trim()
  if (!/^zh(-|$)/i.test(language)) return countries
  const script = /^zh-(TW|HK|MO)(-|$)/i.test(language) ? 'traditional' : 'simplified'
  return countries.map((country) => {
    const names = REGION_NAMES.get(normalizeCode(country?.countryCode))
    return names ? { ...country, countryName: names[script] } : country
  })
}

/** Loads may overlap, as when the language changes; only the newest delivers, the others say that they are stale. */
export function createRegistrationCountryLoader(
  request: (options: { timeout: number }) => Promise<RegistrationCountries>,
  getLocale = () => '',
) {
  let newest = 0

  return {
    /** A failure delivers the fallback: what the caller shows already. */
    async load(fallback: RegistrationCountry[] = []): Promise<LoadedCountries> {
      const own = ++newest
      const reply = await request({ timeout: 10_000 }).catch(() => undefined) // the HTTP client has told the user
      if (own !== newest) return { stale: true }
      if (!reply) return { stale: false, failed: true, countries: fallback }
      const countries = Array.isArray(reply.data) ? normalizeChinaRegionNames(reply.data, getLocale()) : []
      return { stale: false, failed: false, countries, detectedCountryCode: reply.detectedCountryCode }
    },
  }
}
