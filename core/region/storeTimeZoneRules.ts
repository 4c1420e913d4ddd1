import { dayjs } from '../values/dates'
import { timeZoneTable, type TimeZone } from './timeZoneTable'

export { timeZoneTable, type TimeZone }

const DEFAULT_ZONE = 'Asia/Shanghai'
const DEFAULT_DAY_CUTOFF = '04:00:00'

export const findTimeZone = (name?: string | null) => timeZoneTable.find(({ iana }) => iana === name?.trim())

/** The phone's own zone; the empty text when it does not tell. */
export function deviceTimeZone() {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone ?? ''
  } catch {
    return ''
  }
}

export interface StoreTimeSettings {
  TimeZoneIana: string
  TimeZoneMssql: string
  /** When the business day turns, "HH:mm:ss". */
  DayCutoff: string
}

/**
 * Fills what a store's record lacks. A known zone stays, and only its database name is mended: another zone would move
 * the store's business day.
 */
export function normalizeStoreTimeSettings(
  store: { [Field in keyof StoreTimeSettings]?: string | null },
  deviceZone = '',
): StoreTimeSettings {
  const zone = findTimeZone(store.TimeZoneIana) ?? findTimeZone(deviceZone) ?? findTimeZone(DEFAULT_ZONE)!
  return { ...zoneFields(zone), DayCutoff: normalizeDayCutoff(store.DayCutoff) }
}

const zoneFields = (zone?: TimeZone) => ({ TimeZoneIana: zone?.iana ?? '', TimeZoneMssql: zone?.mssql ?? '' })

function normalizeDayCutoff(time?: string | null) {
  const [, hours, minutes, seconds = '00'] = /^(\d{2}):(\d{2})(?::(\d{2}))?/.exec(time ?? '') ?? []
  const isTime = hours && minutes && Number(hours) < 24 && Number(minutes) < 60 && Number(seconds) < 60
  return isTime ? `${hours}:${minutes}:${seconds}` : DEFAULT_DAY_CUTOFF
}

/** Returns the minutes east of UTC, or `undefined` for a zone that the platform does not know. */
function offsetAt(moment: Date, iana: string) {
  try {
    const format = new Intl.DateTimeFormat('en-US', { timeZone: iana, timeZoneName: 'longOffset' })
    const [, sign, hours, minutes] = /GMT([+-])(\d\d):(\d\d)/.exec(format.format(moment)) ?? [] // "GMT" alone is UTC
    return hours ? Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) : 0
  } catch {
    return
  }
}

/** The time in that zone; the empty text when the time or the zone is none. */
export function formatInZone(utcTime: string | Date | null | undefined, iana: string, format = 'YYYY-MM-DD HH:mm') {
  const time = dayjs.utc(utcTime || NaN)
  const offset = time.isValid() && iana ? offsetAt(time.toDate(), iana) : undefined
  return offset === undefined ? '' : time.add(offset, 'minute').format(format)
}

export interface TimeZoneOption extends TimeZone {
  offsetMinutes: number
  offset: string
  label: string
}

/** For pickers, from west to east. The offsets are those of the moment, summer time included. */
export function buildZoneOptions(zones: TimeZone[], now: Date): TimeZoneOption[] {
  return zones
    .map((zone) => {
      const offsetMinutes = offsetAt(now, zone.iana) ?? 0
      const offset = offsetText(offsetMinutes)
      return { ...zone, offsetMinutes, offset, label: `${offset} — ${zone.iana}` }
    })
    .sort((a, b) => a.offsetMinutes - b.offsetMinutes)
}

export const buildAllZoneOptions = (now: Date) =>
  buildZoneOptions(
    [...timeZoneTable].sort((a, b) => (a.iana < b.iana ? -1 : 1)),
    now,
  )

function offsetText(minutes: number) {
  const twoDigits = (value: number) => String(value).padStart(2, '0')
  const size = Math.abs(minutes)
  return `UTC${minutes < 0 ? '-' : '+'}${twoDigits(Math.floor(size / 60))}:${twoDigits(size % 60)}`
}

/** "asia shang" finds Asia/Shanghai, and so do "utc+08" and "china standard". */
export function filterTimeZones<Option extends TimeZoneOption>(options: Option[], search: string) {
  const wanted = searchText(search)
  return options.filter(({ label, iana, mssql }) => searchText(`${label} ${iana} ${mssql}`).includes(wanted))
}

const searchText = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[_/.-]+/g, ' ')

/** The preferred zone of a list, else the fallback, else the first. */
export function pickTimeZone(zones: TimeZone[], preferred: string, fallback: string) {
  const find = (name: string) => zones.find(({ iana }) => iana === name)
  return zoneFields(find(preferred) ?? find(fallback) ?? zones[0])
}
