/** How codes of countries, regions and currencies are compared. */
export const normalizeCode = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toUpperCase()

/** A two-letter country code; anything else gives the empty text. */
export function normalizeMerchantCountry(value: unknown) {
  const code = normalizeCode(value)
  return /^[A-Z]{2}$/.test(code) ? code : ''
}

export const isChinaMerchant = (country: unknown) => normalizeMerchantCountry(country) === 'CN'

/** Data is kept in two regions. */
export function normalizeRegionCode(value: unknown) {
  const code = normalizeCode(value)
  return code === 'CN' || code === 'HK' ? code : ''
}

/** An https origin without path; anything else gives the empty text. */
export function normalizeRegionApiBase(value: unknown) {
  const address = String(value ?? '')
    .trim()
    .replace(/\/+$/, '')
  return /^https:\/\/[a-z\d.-]+(:\d+)?$/i.test(address) ? address : ''
}

export const resolveRegionApiBase = (value: unknown, fallback: string) => normalizeRegionApiBase(value) || fallback
