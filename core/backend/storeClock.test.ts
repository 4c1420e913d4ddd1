// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { storeNow } from './storeClock'

beforeEach(() => localStorage.clear())

it.each([
  { zone: 'Asia/Shanghai', shows: '2026-12-27 01:30' },
  { zone: 'America/New_York', shows: '2026-12-26 12:30' },
])('shows $shows in $zone', ({ zone, shows }) => {
  localStorage.setItem('session', JSON.stringify({ timeZoneIana: zone }))
  expect(storeNow(new Date('2026-12-26T17:30:00Z')).format('YYYY-MM-DD HH:mm')).toBe(shows)
})

it.each(['', 'Nowhere/Land'])('keeps to the phone where the zone is "%s"', (zone) => {
  localStorage.setItem('session', JSON.stringify({ timeZoneIana: zone }))
  const now = new Date('2026-12-26T17:30:00Z')
  expect(storeNow(now).unix()).toBe(now.getTime() / 1000)
})
