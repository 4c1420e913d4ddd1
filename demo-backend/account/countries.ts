/*
 * Holds the calling code, currency and time zones for each country open to registration, and
 * resolves the zone names to entries of the shared zone table. Registration accepts only a zone
 * that `zonesOf` returns. A name that the table lacks is dropped without an error, so a country
 * whose names were all missing there could not be chosen successfully.
 */
import { timeZoneTable } from '@/core/region/timeZoneTable'

interface Country {
  /**
   * Digits only, without a plus sign.
   */
  callingCode: string
  currency: string
  /**
   * IANA names, spelled exactly as in `timeZoneTable`, because they are compared as they stand.
   */
  zones: string[]
}

const country = (callingCode: string, currency: string, ...zones: string[]): Country => ({
  callingCode,
  currency,
  zones,
})

/** Where a merchant can register. */
export const countries: Record<string, Country> = {
  CN: country('86', 'CNY', 'Asia/Shanghai'),
  HK: country('852', 'HKD', 'Asia/Hong_Kong'),
  TW: country('886', 'TWD', 'Asia/Taipei'),
  AE: country('971', 'AED', 'Asia/Dubai'),
  BR: country('55', 'BRL', 'America/Sao_Paulo', 'America/Manaus'),
  DE: country('49', 'EUR', 'Europe/Berlin'),
  ES: country('34', 'EUR', 'Europe/Madrid', 'Atlantic/Canary'),
  FR: country('33', 'EUR', 'Europe/Paris'),
  GB: country('44', 'GBP', 'Europe/London'),
  ID: country('62', 'IDR', 'Asia/Jakarta', 'Asia/Makassar', 'Asia/Jayapura'),
  IN: country('91', 'INR', 'Asia/Kolkata'),
  JP: country('81', 'JPY', 'Asia/Tokyo'),
  KH: country('855', 'KHR', 'Asia/Phnom_Penh'),
  KR: country('82', 'KRW', 'Asia/Seoul'),
  MY: country('60', 'MYR', 'Asia/Kuala_Lumpur'),
  PH: country('63', 'PHP', 'Asia/Manila'),
  PT: country('351', 'EUR', 'Europe/Lisbon', 'Atlantic/Azores'),
  SA: country('966', 'SAR', 'Asia/Riyadh'),
  TH: country('66', 'THB', 'Asia/Bangkok'),
  US: country(
    '1',
    'USD',
    'America/New_York',
    'America/Chicago',
    'America/Denver',
    'America/Los_Angeles',
    'America/Anchorage',
    'Pacific/Honolulu',
  ),
  VN: country('84', 'VND', 'Asia/Ho_Chi_Minh'),
}

/** The zones that both the country and the table of zones have. */
export const zonesOf = ({ zones }: Country) =>
  zones.flatMap((zone) => timeZoneTable.find(({ iana }) => iana === zone) ?? [])
