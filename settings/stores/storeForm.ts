import { findTimeZone, normalizeStoreTimeSettings } from '@/core/region/storeTimeZoneRules'
import { isCode, type Code } from '@/core/values/codes'

type TextField =
  | 'StoreDesc'
  | 'StoreAddress'
  | 'Tel'
  | 'StorePic'
  | 'ReserveBegTime'
  | 'ReserveEndTime'
  | 'TimeZoneIana'
  | 'TimeZoneMssql'
  | 'DayCutoff'
  | 'DateFormat'
  | 'TimeFormat'
  | 'DouYinStoreID'
  | 'DouYinStoreDesc'
  | 'MeiTuanStoreID'
  | 'MeiTuanAccountId'

export interface StoreDetails extends Partial<Record<TextField, string | null>> {
  /** 1 if the store takes appointments. */
  IsReserve?: Code | null
}

export const DATE_FORMATS = [
  { value: 'YMD_DASH', text: 'YYYY-MM-DD · 2026-07-27' },
  { value: 'DMY_SLASH', text: 'DD/MM/YYYY · 27/07/2026' },
  { value: 'MDY_SLASH', text: 'MM/DD/YYYY · 07/27/2026' },
  { value: 'DMY_DOT', text: 'DD.MM.YYYY · 27.07.2026' },
]

export type StoreForm = ReturnType<typeof storeForm>
export type StorePayload = ReturnType<typeof storePayload>

export const storeForm = (store: StoreDetails, deviceZone: string) => ({
  StoreDesc: store.StoreDesc ?? '',
  StoreAddress: store.StoreAddress,
  Tel: store.Tel ?? '',
  StorePic: store.StorePic ? [store.StorePic] : [],
  IsReserve: store.IsReserve,
  ReserveBegTime: store.ReserveBegTime,
  ReserveEndTime: store.ReserveEndTime,
  ...normalizeStoreTimeSettings(store, deviceZone),
  DateFormat: store.DateFormat || 'YMD_DASH',
  TimeFormat: store.TimeFormat || 'H24',
})

/** Appointment hours can't run past midnight or be equal: the booking pages would have no time to offer. */
export function hasReversedHours({ IsReserve, ReserveBegTime: begin, ReserveEndTime: end }: StoreForm) {
  return isCode(IsReserve, 1) && !!begin && !!end && end.slice(0, 5) <= begin.slice(0, 5)
}

export const storePayload = (form: StoreForm, StoreID?: Code) => ({
  ...form,
  StoreID,
  StorePic: form.StorePic.at(0) ?? '',
  TimeZoneMssql: findTimeZone(form.TimeZoneIana)?.mssql,
})
