import { normalizeMerchantCountry } from '../region/regionRules'

export const normalizeCountryCode = normalizeMerchantCountry

/** Merchants in mainland China, and those without a country, have a storage of their own. */
export function resolveStorageProvider(country: unknown) {
  return ['', 'CN'].includes(normalizeCountryCode(country)) ? 'qiniu' : 'aws'
}

/** Serves the pictures of merchants abroad. */
export const AWS_IMAGE_HOST = String(import.meta.env.VITE_AWS_IMAGE_HOST ?? '').toLowerCase()

function parseAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return // a path or a bare key
  }
}

export const isAwsImageUrl = (address: string) => !!AWS_IMAGE_HOST && parseAddress(address)?.host === AWS_IMAGE_HOST

export interface ThumbnailOptions {
  width?: number | string
  height?: number | string
  quality?: number | string
  fit?: string
  format?: string
}

const positive = (value: unknown, usual: number) => (/^0*[1-9]\d*$/.test(String(value)) ? Number(value) : usual)

/** The same picture, small: each storage has its own way to ask for that. */
export function buildThumbnailUrl(address: string, options: ThumbnailOptions = {}) {
  const url = address.trim()
  const width = positive(options.width, 200)
  const height = positive(options.height, 200)
  if (isAwsImageUrl(url)) {
    const parsed = new URL(url)
    const { fit = 'cover', format = 'webp' } = options
    for (const [name, value] of Object.entries({ width, height, fit, format })) {
      parsed.searchParams.set(name, String(value))
    }
    return parsed.href
  }
  if (!url || /[?&]imageView2\//.test(url)) return url
  const quality = positive(options.quality, 55)
  return `${url}${url.includes('?') ? '&' : '?'}imageView2/1/w/${width}/h/${height}/q/${quality}`
}

/** Under which key a picture is stored. */
export function extractObjectKey(address: string) {
  const text = address.trim()
  const path = parseAddress(text)?.pathname.replace(/\/+$/, '') ?? text.split('?')[0]!
  const key = path.slice(path.lastIndexOf('/') + 1)
  try {
    return decodeURIComponent(key)
  } catch {
    return key
  }
}
