/*
 * Fetches the merchant's stores and what each has taken, in two independent queries. The paired
 * amounts of `StoreTakings` get their names from `TAKINGS`, so a field added there also appears in
 * this type.
 */
import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { StoreChoice } from '@/core/backend/session'
import type { Taking, TAKINGS } from './takings'

export interface StoreRecord extends StoreChoice {
  Tel?: string
  StoreAddress?: string
  /** 0 for a store. */
  Type: number | string
  TableCount?: number
  HasPrintDevice?: number
  HasCateringFee?: number
  HasDistribution?: number
}

/**
 * The union of all field names in `TAKINGS`, for the period and for today; it stays exact because
 * that table is `as const`.
 */
type TakingField = (typeof TAKINGS)[Taking][number]

/** What each store has taken: "ByMonth" is the chosen period, whatever its length, and "ByDay" today. */
export interface StoreTakings extends StoreChoice, Record<TakingField, Amount> {
  CashTotalAmountByMonth: Amount
  CashTotalAmountByDay: Amount
  MemberDistinctCountByMonth: number
  MemberCountByMonth: number
  MemberCountByDay: number
  NonMemberCountByMonth: number
  NonMemberCountByDay: number
  MemberMultiToStore: number
  NewMemberByMonth: number
  NewMemberByDay: number
  NewMemberPercentByMonth?: number
}

export async function listStores(parameters?: { Type: number }) {
  const { StdQuery } = await $frame.getStdQueryData<StoreRecord>('APP_V2MStore', parameters)
  // `Type` may come as a text, so it is converted first: "0" passes as well as 0.
  return StdQuery.filter(({ Type }) => Number(Type) === 0)
}

export async function listStoreTakings([beginDate, endDate]: string[]) {
  return (await $frame.getStdQueryData<StoreTakings>('AppV2StoreListStd', { beginDate, endDate })).StdQuery
}
