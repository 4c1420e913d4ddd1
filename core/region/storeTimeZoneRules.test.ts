import { afterEach, expect, it, vi } from 'vitest'
import {
  buildAllZoneOptions,
  buildZoneOptions,
  filterTimeZones,
  findTimeZone,
  formatInZone,
  normalizeStoreTimeSettings,
  pickTimeZone,
  timeZoneTable,
} from './storeTimeZoneRules'

const winter = new Date('2026-01-15T12:00:00Z')
const summer = new Date('2026-07-15T12:00:00Z')

afterEach(() => vi.unstubAllEnvs())

it('has a database name for every zone that a phone can report', () => {
  const reported = Intl.supportedValuesOf('timeZone').filter((zone) => zone !== 'Antarctica/Troll')
  expect(reported.filter((zone) => !findTimeZone(zone))).toEqual([])
  expect(new Set(timeZoneTable.map(({ iana }) => iana)).size).toBe(timeZoneTable.length)
})

it.each([
  ['Asia/Shanghai', 'China Standard Time'],
  [' Asia/Kolkata ', 'India Standard Time'],
  ['Asia/Calcutta', 'India Standard Time'],
  ['Europe/Paris', 'Romance Standard Time'],
  ['UTC', 'UTC'],
  ['Mars/Base', undefined],
])('knows %s as %s', (name, mssql) => {
  expect(findTimeZone(name)?.mssql).toBe(mssql)
})

it.each([
  { store: { TimeZoneIana: 'Europe/Paris', TimeZoneMssql: 'Romance Standard Time' }, zone: 'Europe/Paris' },
  { store: { TimeZoneIana: 'Europe/Paris', TimeZoneMssql: '' }, zone: 'Europe/Paris' }, // the phone in hand moves no store
  { store: { TimeZoneIana: 'Mars/Base', TimeZoneMssql: 'China Standard Time' }, zone: 'America/New_York' },
  { store: {}, zone: 'America/New_York' },
  { store: {}, deviceZone: 'Mars/Base', zone: 'Asia/Shanghai' },
])('takes $zone for $store', ({ store, deviceZone = 'America/New_York', zone }) => {
  expect(normalizeStoreTimeSettings(store, deviceZone)).toMatchObject({
    TimeZoneIana: zone,
    TimeZoneMssql: findTimeZone(zone)?.mssql,
  })
})

it.each([
  ['05:30', '05:30:00'],
  ['23:59:59.000', '23:59:59'],
  ['24:00', '04:00:00'],
  ['12:60', '04:00:00'],
  ['4:00', '04:00:00'],
  [null, '04:00:00'],
])('turns the business day of %s at %s', (DayCutoff, expected) => {
  expect(normalizeStoreTimeSettings({ DayCutoff }).DayCutoff).toBe(expected)
})

it.each([
  ['Asia/Shanghai', winter, 'UTC+08:00 — Asia/Shanghai', 480],
  ['Asia/Shanghai', summer, 'UTC+08:00 — Asia/Shanghai', 480],
  ['Asia/Kolkata', winter, 'UTC+05:30 — Asia/Kolkata', 330],
  ['America/St_Johns', winter, 'UTC-03:30 — America/St_Johns', -210],
  ['America/St_Johns', summer, 'UTC-02:30 — America/St_Johns', -150],
  ['UTC', winter, 'UTC+00:00 — UTC', 0],
  ['Mars/Base', winter, 'UTC+00:00 — Mars/Base', 0],
])('labels %s', (iana, now, label, offsetMinutes) => {
  expect(buildZoneOptions([{ iana, mssql: '' }], now)).toEqual([expect.objectContaining({ label, offsetMinutes })])
})

it('offers all zones from west to east, by name where the offset is the same', () => {
  const options = buildAllZoneOptions(winter)
  expect(options).toHaveLength(timeZoneTable.length)
  const places = options.map(({ offsetMinutes, iana }) => `${String(offsetMinutes + 1000).padStart(5, '0')} ${iana}`)
  expect(places).toEqual(places.toSorted())
})

it.each([
  ['asia/shang', ['Asia/Shanghai']],
  [' new york', ['America/New_York']],
  ['utc+08', ['Asia/Shanghai']],
  ['china standard', ['Asia/Shanghai']],
  ['', ['America/New_York', 'Asia/Shanghai']],
  ['nowhere', []],
])('finds by "%s"', (search, found) => {
  const zones = ['Asia/Shanghai', 'America/New_York'].map((name) => findTimeZone(name)!)
  expect(filterTimeZones(buildZoneOptions(zones, winter), search).map(({ iana }) => iana)).toEqual(found)
})

it.each([
  ['2026-01-15 20:30:00', 'Asia/Shanghai', '2026-01-16 04:30'],
  ['2026-07-15T12:00:00Z', 'America/New_York', '2026-07-15 08:00'],
  ['2026-01-15 20:30:00', 'Mars/Base', ''],
  ['2026-01-15 20:30:00', '', ''],
  ['soon', 'Asia/Shanghai', ''],
  ['', 'Asia/Shanghai', ''],
])('shows %s in %s as "%s"', (time, zone, text) => {
  expect(formatInZone(time, zone)).toBe(text)
})

it('does not depend on the clock change of the phone', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // There, no clock shows 02:30 on that day.
  expect(formatInZone('2026-03-08 02:30:00', 'Europe/London')).toBe('2026-03-08 02:30')
  expect(formatInZone('2026-03-07 18:30:00', 'Asia/Shanghai')).toBe('2026-03-08 02:30')
})

it('picks a zone from a country’s list', () => {
  const zones = ['Asia/Shanghai', 'Europe/Paris', 'Asia/Tokyo'].map((name) => findTimeZone(name)!)
  expect(pickTimeZone(zones, 'Asia/Tokyo', 'Europe/Paris').TimeZoneIana).toBe('Asia/Tokyo')
  expect(pickTimeZone(zones, 'Mars/Base', 'Europe/Paris').TimeZoneIana).toBe('Europe/Paris')
  expect(pickTimeZone(zones, '', '').TimeZoneIana).toBe('Asia/Shanghai')
  expect(pickTimeZone([], 'Asia/Tokyo', 'Europe/Paris')).toEqual({ TimeZoneIana: '', TimeZoneMssql: '' })
})
