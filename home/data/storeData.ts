/*
 * Fetches the figures of the data pages from the backend for a given period. `ofStore` builds the
 * three functions for a store's figures, which differ only in the name they ask for and the type
 * they promise; the employee's daily performance is asked for without a store. The types are not
 * checked at run time.
 */
import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import type { OwnPerformance } from '../homeTab/performance'
import type { Period } from '../period/usePeriodFigures'

/** Asks for figures of the store that the user works in. */
const ofStore =
  <Figures extends object>(name: string) =>
  async (period: Period) => {
    // Read at each call rather than when the function is built, so the request carries the store
    // of the current session.
    const { storeID } = currentSession()
    // `StoreID` stands after the spread, so nothing in `period` can replace it.
    return $frame.getDataObjectData<Figures>(name, { ...period, StoreID: storeID })
  }

export const getStoreData = ofStore<{
  CashTotalAmount: Amount
  CashDebitCardAmount: Amount
  CashCardAmount: Amount
  CashNonMemberTotalAmount: Amount
  CashMemberTotalAmount: Amount
  CashMemberSuppTotalAmount: Amount
}>('APP_V2DataStore')

export const getCustomerData = ofStore<{
  MemberCount: number
  MemberDistinctCount: number
  MemberMultiToStore: number
  NonMemberCount: number
  NewMemberCount: number
  ReserveCount: number
}>('APP_V2DataCustomer')

export const getEmployeeData = ofStore<{
  ConsumeItems: number
  TimesConsume: number
  DebitCount: number
  TimesCount: number
  DebitCardConsume: Amount
  WorkCommissionTotalAmount1_2: Amount
  WorkCommissionTotalAmount3_4: Amount
  WorkCommissionItem: Amount
  SaleCommissionTotalAmount1_2: Amount
  SaleCommissionTotalAmount3_4: Amount
}>('APP_V2DataEmployee')

/** What an employee was credited with on a day. */
export interface PerformanceDay {
  ChargeDay: string
  SaleCommissionTotalAmount3_4: Amount
  WorkCommissionTotalAmount3_4: Amount
}

/** The signed-in employee's own work, in all stores. */
export const getDailyPerformance = (period: Period) =>
  $frame.getDataObjectData<OwnPerformance & { $1: PerformanceDay[] }>('App_V2HomeR3Dos', period)
