// What the handlers of service logs and follow-ups share.

import type { MissingCount } from '@/workspace/logs/logs'
import { findsPerson, isManager, worksIn } from '../access'
import { isAll, passes } from '../filters'
import { SERVICE_LINES } from '../ledger/sales'
import type { MerchantData, Order, OrderLine } from '../model'
import type { Caller, Parameters } from '../server'
import { findEmployee } from '../staff/employees'
import { today } from '../storeTime'

/** Returns the days asked for, by default the current month. */
export function periodOf({ BegDate, EndDate }: Parameters, { store }: Caller): [string, string] {
  const day = today(store)
  return [BegDate || `${day.slice(0, 7)}-01`, EndDate || day]
}

/**
 * A report covers one store: the one asked for, or the caller's own. Only managers see the logs of other employees, so
 * anybody else gets their own, and none if they ask for a colleague's.
 */
export function scopeOf({ StoreID, EmployeeID }: Parameters, { store, employee }: Caller) {
  return {
    StoreID: isAll(StoreID) ? store.StoreID : String(StoreID),
    isShown: (row: { EmployeeID: string }) =>
      passes(row.EmployeeID, EmployeeID) && (isManager(employee) || row.EmployeeID === employee.EmployeeID),
  }
}

/** Whether the caller may write a log that these employees owe: one of them, or a manager of the store. */
export const mayWrite = ({ employee }: Caller, StoreID: string, owing: string[]) =>
  owing.includes(employee.EmployeeID) || (isManager(employee) && worksIn(employee, StoreID))

export const nameOfEmployee = (data: MerchantData, EmployeeID: string) => findEmployee(data, EmployeeID).UserName

export const creditedNames = (data: MerchantData, { credits }: OrderLine) =>
  [...new Set(credits.map(({ EmployeeID }) => nameOfEmployee(data, EmployeeID)))].join(', ')

export const servicesOf = ({ lines }: Order) => lines.filter(({ Type }) => SERVICE_LINES.includes(Type))

export const serviceNames = (lines: OrderLine[]) =>
  [...new Set(lines.map(({ RelContentName }) => RelContentName))].join(', ')

/** Whether the name or mobile number of the order's customer matches what was typed. */
export function isCustomerFound(data: MerchantData, { employee }: Caller, order: Order, typed: unknown) {
  const member = data.members.find(({ MemberID }) => MemberID === order.MemberID)
  const names = [member?.UserName, order.NonMemberUserName]
  return findsPerson(employee, typed, names, member?.Mobile || order.NonMemberMobile)
}

/** Counts the rows of each employee, the highest count first. */
export function countByEmployee(data: MerchantData, rows: { EmployeeID: string }[]): MissingCount[] {
  const EmployeeIDs = rows.map(({ EmployeeID }) => EmployeeID)
  return [...new Set(EmployeeIDs)]
    .map((EmployeeID) => ({
      EmployeeID,
      EmpUserName: nameOfEmployee(data, EmployeeID),
      Qtys: EmployeeIDs.filter((id) => id === EmployeeID).length,
    }))
    .sort((a, b) => b.Qtys - a.Qtys)
}
