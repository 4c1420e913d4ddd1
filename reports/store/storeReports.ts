/*
 * Queries the backend for the store reports: receipts, payment methods, items sold and tips. Lists
 * with totals pass the reply of `getStdQueryData` on unchanged, while sold items go through
 * `resultOf`, as the rankings do.
 */
import { $frame } from '@/core/backend/frame'
import { payMethodsOf, type PayCode, type PayLabels } from '@/core/orders/payCodes'
import type { Code } from '@/core/values/codes'
import { resultOf, type ReportQuery } from '../frame/reportQuery'

type Sent = number | string

/**
 * The template type yields one field name per payment code, so a code `X` would give `XMoney`, and
 * new codes are covered without a change here.
 */
export type ReceiptAmount = 'AmountMoney' | 'RefundAmount' | `${PayCode}Money`
export type ReceiptAmounts = Partial<Record<ReceiptAmount, Sent>>

export interface Receipt extends ReceiptAmounts {
  /** Empty for a walk-in. */
  UserName: string
  Mobile: string
  NonMemberUserName: string
  NonMemberMobile: string
  CreateEmployeeName: string
  CreateDate: string
}

export const listReceipts = (query: ReportQuery & { EmployeeID: string; UserName: string }) =>
  $frame.getStdQueryData<Receipt, ReceiptAmounts>('APP_Receive', query)

/** The payment methods that the merchant has named. */
export async function listNamedMethods() {
  const { StdQuery: rows } = await $frame.getStdQueryData<PayLabels>('APP_PayDesc')
  // Only a single row counts as the merchant's names. No rows, or two, give an empty list.
  return rows.length === 1 ? payMethodsOf(rows[0]) : []
}

export interface SoldItem {
  GoodsDesc?: string
  ProjectDesc?: string
  Qtys: Sent
  SumPrice: Sent
  AvgPrice: Sent
}

export interface SoldItems {
  RowsCount?: number
  /**
   * Sold items arrive as the second table of the reply, whereas the rankings read theirs from
   * `$1`.
   */
  $2?: SoldItem[]
}

const SOLD_ITEMS = { goods: 'APP_ReportGoodsConsume', service: 'APP_ReportServiceConsume' }

export type ItemKind = keyof typeof SOLD_ITEMS

export async function listSoldItems(kind: ItemKind, query: ReportQuery) {
  const reply = await $frame.getDataObjectData<SoldItems>(SOLD_ITEMS[kind], query)
  return resultOf(reply, reply.$2)
}

export interface StoreTip {
  RowID: Code
  StoreDesc: string
  ChargeDay: string
  TipAmount: Sent
}

export const listStoreTips = (query: ReportQuery) =>
  $frame.getStdQueryData<StoreTip, { TipAmount?: Sent }>('APP_StoreTipReport', query)
