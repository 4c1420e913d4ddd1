import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

/** An appointment. Its times are texts by the store's clock: read them with `momentOf`, never with `Date` or dayjs. */
export interface ReserveRecord {
  PaperNO: Code
  RowID?: Code
  /** Empty while no employee is named. */
  EmployeeID?: Code | null
  EmployeeName?: string
  EmpUserName?: string
  /** Empty for a walk-in guest. */
  MemberID?: Code | null
  /** The customer's name. */
  UserName?: string
  BegDate: string
  EndDate: string
  /** The services' ids and names, each joined by commas in the same order. */
  ProjectID?: Code | null
  ProjectDesc?: string | null
  /** The expected spend. */
  Consume?: number | string | null
  /** The projected performance credit. */
  Cash?: number | string | null
  Memo?: string | null
  /** 2 if the customer booked online. */
  Type?: Code
  /** Read it with `stateOf`. */
  Tag?: Code
}

export interface ReserveEmployee {
  EmployeeID: Code
  RowID?: Code
  UserName?: string
  /** 1 on the employee's day of rest. */
  IsRest?: Code
}

/** A store's booking settings for one day. Times are "HH:mm". */
export interface ReserveStoreInfo {
  ReserveBegTime?: string
  ReserveEndTime?: string
  /** The minutes of one slot. */
  ReserveTime?: Code
  /** When the day's last appointment ends. */
  LastDateTime?: string
  /** The bookable employees, in the order of the columns. */
  $1?: ReserveEmployee[]
}

export interface ReserveMove {
  PaperNO: Code
  BegDate: string
  EndDate: string
  /** Left out if only the length changes. */
  EmployeeID?: Code
}

export const loadReserveStoreInfo = (StoreID: Code, CurrentDay: string) =>
  $frame.getDataObjectData<ReserveStoreInfo>('APP_ReserveStoreInfo', { StoreID, CurrentDay })

/** All appointments that begin on the days from `BegDate` to `EndDate`, cancelled ones included. */
export async function listReserves(StoreID: Code, BegDate: string, EndDate = BegDate) {
  const reply = await $frame.getStdQueryData<ReserveRecord>('APP_ReserveList', { BegDate, EndDate, StoreID })
  return reply?.StdQuery ?? []
}

export const moveReserve = (move: ReserveMove) => $frame.postBusiness('APP_ReserveModify', move)

/** Sets the slot length for all of the merchant's stores. */
export const saveSlotLength = (minutes: number) =>
  $frame.postBusiness('PC_MerchantConfigModify', { Code: ['ReserveTime'], Value: [String(minutes)] })
