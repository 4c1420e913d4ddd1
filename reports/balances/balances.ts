/*
 * Loads two balance reports and brings both into the row-and-totals shape of `resultOf`. The rows
 * sit in a different result set for each, `$2` or `$4`, and a missing set gives an empty list.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { resultOf, type ReportQuery } from '../frame/reportQuery'

type Sent = number | string

export interface CardBalance {
  CardDesc: string
  /** What a top-up of this tier costs. */
  SalePrice: Sent
  Qtys: Sent
  Amount: Sent
}

export interface CardBalances {
  TotalBalance?: Sent
  Qtys?: Sent
  RowsCount?: number
  $1?: Array<{ CateDesc: string; Amount: Sent; Qtys: Sent }>
  $2?: CardBalance[]
}

export async function listCardBalances(query: ReportQuery) {
  const reply = await $frame.getDataObjectData<CardBalances>('APP_ReportDebitCardBalance', query)
  // The whole reply serves as the totals, so `$1` stays within reach in `StdQuerySum`.
  return resultOf(reply, reply.$2)
}

export interface PackageBalances {
  RowsCount?: number
  $4?: Array<{ CardDesc: string; IsLimitTimes?: Code; SurplusNumber: Sent }>
}

export async function listPackageBalances(query: ReportQuery) {
  const reply = await $frame.getDataObjectData<PackageBalances>('APP_ReportTimesBalance', query)
  return resultOf(reply, reply.$4)
}
