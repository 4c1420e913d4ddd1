// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { latestToday, storeBusinessDay, storeNow } from './storeClock'

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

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

it.each([
  { at: '03:59:59', dayCutoff: '04:00:00', day: '2026-12-26' },
  { at: '04:00:00', dayCutoff: '04:00:00', day: '2026-12-27' },
  { at: '00:10:00', dayCutoff: undefined, day: '2026-12-27' },
])('at $at with the cut-off $dayCutoff, the business day is $day', ({ at, dayCutoff, day }) => {
  localStorage.setItem('session', JSON.stringify({ timeZoneIana: 'Asia/Shanghai', dayCutoff }))
  expect(storeBusinessDay(new Date(`2026-12-27T${at}+08:00`)).format('YYYY-MM-DD')).toBe(day)
})

it.each([
  { store: 'ahead of', zone: 'Pacific/Kiritimati', day: '2026-12-27' },
  { store: 'behind', zone: 'Pacific/Pago_Pago', day: '2026-12-26' },
])('ends a list on $day in a store $store the phone', ({ zone, day }) => {
  vi.useFakeTimers({ now: new Date('2026-12-26T12:00:00Z') })
  localStorage.setItem('session', JSON.stringify({ timeZoneIana: zone }))
  expect(latestToday()).toBe(day)
})
