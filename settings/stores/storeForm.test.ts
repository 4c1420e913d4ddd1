import { expect, it } from 'vitest'
import { hasReversedHours, storeForm, storePayload, type StoreDetails } from './storeForm'

it.each<[StoreDetails, object]>([
  [
    {},
    { TimeZoneIana: 'Europe/Berlin', DayCutoff: '04:00:00', DateFormat: 'YMD_DASH', TimeFormat: 'H24', StorePic: '' },
  ],
  [
    { TimeZoneIana: 'Asia/Shanghai', TimeZoneMssql: 'Other' },
    { TimeZoneIana: 'Asia/Shanghai', TimeZoneMssql: 'China Standard Time' },
  ],
  [
    { StoreAddress: null, IsReserve: '1', StorePic: '/a.png' },
    { StoreAddress: null, IsReserve: '1', StorePic: '/a.png' },
  ],
  [{ DayCutoff: '23:30:15' }, { DayCutoff: '23:30:15' }],
])('saves %o as %o', (store, payload) => {
  expect(storePayload(storeForm(store, 'Europe/Berlin'), 'S1')).toMatchObject({ StoreID: 'S1', ...payload })
})

it('sends the database name of the zone that was picked', () => {
  const form = { ...storeForm({}, 'Europe/Berlin'), TimeZoneIana: 'Asia/Shanghai' }
  expect(storePayload(form).TimeZoneMssql).toBe('China Standard Time')
})

it.each([
  { IsReserve: '1', ReserveBegTime: '18:00', ReserveEndTime: '02:00', isReversed: true },
  { IsReserve: 1, ReserveBegTime: '09:00', ReserveEndTime: '09:00:00', isReversed: true },
  { IsReserve: 0, ReserveBegTime: '18:00', ReserveEndTime: '02:00', isReversed: false },
  { IsReserve: 1, ReserveBegTime: '09:00:00', ReserveEndTime: '21:00', isReversed: false },
  { IsReserve: 1, ReserveBegTime: '09:00', ReserveEndTime: '', isReversed: false },
])('$ReserveBegTime to $ReserveEndTime with appointments $IsReserve', ({ isReversed, ...store }) => {
  expect(hasReversedHours(storeForm(store, ''))).toBe(isReversed)
})
