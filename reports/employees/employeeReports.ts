/*
 * Queries four employee reports: credits per order line, totals per employee, tips and monthly
 * salaries. Each function only shapes the parameters and returns the reply as it comes, so amounts
 * are still unconverted when they reach the caller.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { ReportQuery } from '../frame/reportQuery'

/**
 * Convert before calculating: with text, "10" + 5 gives "105".
 */
type Sent = number | string

/** An employee's credit on one line of an order. "34" is performance, "12" is cash commission. */
export interface CreditRecord {
  RowID?: Code
  AssignDesc: string
  EmployeeName: string
  MemberName: string
  Sex?: string
  CreateDate: string
  OrderRelContentDesc: string
  CardDesc: string
  CardSalePrice: Sent
  OrderType: Code
  SaleCommission34Money: Sent
  SaleCommission12Money: Sent
  WorkCommission34Money: Sent
  WorkCommission12Money: Sent
  GEWorkCommission34Money: Sent
  GEWorkCommission12Money: Sent
  ExtWorkCommissionMoney: Sent
  WorkCommissionItem: Sent
}

export interface EmployeeTotal {
  EmployeeID: Code
  UserName: string
  SaleCommission3_4: Sent
  WorkCommission3_4: Sent
  /** Cash commission. */
  Cash: Sent
  WorkCommissionItem: Sent
  /** Services done. */
  Qtys: Sent
  TipAmount: Sent
}

/**
 * Shared by the single tip rows and the totals of `listEmployeeTips`, so both can be shown by the
 * same field names.
 */
export interface Tips {
  OrigTipAmount: Sent
  ReturnTipAmount: Sent
  TipAmount: Sent
}

export interface EmployeeTip extends Tips {
  RowID: Code
  EmployeeName: string
  ChargeDay: string
  PaperNO: string
}

/**
 * A name added here becomes a required field of `Salary`.
 */
export type SalaryPart =
  | 'SaleAmount'
  | 'SalesCash'
  | 'WorkAmount'
  | 'WorkCash'
  | 'ItemsAmount'
  | 'StoreAmount'
  | 'WorkItemAmount'
  | 'TipAmount'

export interface Salary extends Record<SalaryPart, Sent> {
  RowID?: Code
  EmployeeID?: Code
  UserName: string
  TotalAmount: Sent
}

export const listCredits = (query: ReportQuery) =>
  $frame.getStdQueryData<CreditRecord>('APP_PerformanceEmployee', query)

/**
 * This query gets its days as `beginDate` and `endDate`. They are taken out of the rest first, so
 * `BegDate` and `EndDate` are not sent along.
 */
export const listEmployeeTotals = ({ BegDate: beginDate, EndDate: endDate, ...query }: ReportQuery) =>
  $frame.getStdQueryData<EmployeeTotal>('APP_PerformanceEmployeeSummary', { ...query, beginDate, endDate })

/**
 * The fixed `EmployeeID` comes after the spread, so it wins over one in the query.
 */
export const listEmployeeTips = (query: ReportQuery) =>
  $frame.getStdQueryData<EmployeeTip, Tips>('APP_EmployeeTipReport', { ...query, EmployeeID: '-1' })

/** `Month` is "YYYY-MM". */
export const listSalaries = (query: Omit<ReportQuery, 'BegDate' | 'EndDate'> & { Month: string }) =>
  $frame.getStdQueryData<Salary>('APP_EmployeeBonus', query)
