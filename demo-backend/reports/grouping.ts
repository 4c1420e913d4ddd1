// What the reports share: which lines count, and how they are grouped and summed.

import { isManager, isOwner } from '../access'
import { cents, sum } from '../amounts'
import { isAll } from '../filters'
import { countedLines, type Scope } from '../ledger/figures'
import type { MerchantData } from '../model'
import type { Caller, Parameters } from '../server'

/** The store and days of a report. Only the owner gets all stores by naming none. */
export const scopeOf = ({ StoreID, BegDate, EndDate }: Parameters, { employee }: Caller): Scope => ({
  BegDate,
  EndDate,
  StoreID: isAll(StoreID) && !isOwner(employee) ? employee.StoreID : StoreID,
})

/** Whose earnings a report shows: those asked for to a manager, to anybody else only their own. */
export const earnerOf = ({ EmployeeID }: Parameters, { employee }: Caller): string | undefined =>
  isManager(employee) ? EmployeeID : employee.EmployeeID

/** The lines that were sold in the range, of these types or of all. Repayments of arrears sell nothing. */
export const soldLines = (data: MerchantData, scope: Scope, types?: number[]) =>
  countedLines(data, scope).filter(({ isRepayment, line }) => !isRepayment && (!types || types.includes(line.Type)))

export const totalOf = <Item>(items: Item[], valueOf: (item: Item) => number | string | undefined) =>
  sum(...items.map(valueOf))

export const averageOf = (amount: number, count: number) => (count ? cents(amount / count) : 0)

/** Tables show amounts as they are sent, so these go out with their two decimals. */
export const written = (amount: number) => amount.toFixed(2)

/** The page of a data object's rows that was asked for. Queries are cut by the server. */
export function pageOf<Row>({ start = 0, length }: Parameters, rows: Row[]) {
  return rows.slice(Number(start), length === undefined ? undefined : Number(start) + Number(length))
}
