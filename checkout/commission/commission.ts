import { equalShare } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'
import { isSame } from '@/core/values/versions'
import { calcLineCommission } from './lineCommission'
import {
  readEmployeeKey,
  STATIONS,
  type CommissionField,
  type LineCommission,
  type LineEmployee,
  type LineEmployees,
  type LineType,
  type OrderConfirmValue,
  type Station,
} from '../order/orderValue'

export type CommissionSettings = Pick<OrderConfirmValue, 'workCommissionType' | 'saleCommissionCardType'>

/** The commission fields that a line's employees share. If the shop uses stations, each station shares its own. */
const SHARED: Record<LineType, CommissionField[]> = {
  service: ['saleCommission', 'workCommission', 'assignWorkCommission'],
  goods: ['saleCommission'],
  debitcard: ['saleCommission'],
  times: ['saleCommission'],
  debitcard_consume_times: ['saleCommission'],
  give_service: ['workCommission', 'extWorkCommission'],
  give_goods: ['saleCommission'],
  times_service: ['workCommission', 'assignWorkCommission', 'geWorkCommission', 'extWorkCommission'],
  times_goods: ['saleCommission'],
  package_service: ['saleCommission'],
  package_goods: ['saleCommission'],
}

/** Whether the work on such a line is credited by station. */
export const isWorkedByStation = ({ workCommissionType }: CommissionSettings, type: LineType) =>
  isCode(workCommissionType, 2) && (type === 'service' || type === 'times_service')

/** Whether the sale of such a line is credited by kind of employee. */
export const isSoldByKind = ({ saleCommissionCardType }: CommissionSettings, type: LineType) =>
  isCode(saleCommissionCardType, 2) && (type === 'debitcard' || type === 'times')

/** Returns the employee type that a sale is credited under. */
export const kindOf = (employeeType: Code | undefined) => STATIONS.find((kind) => isCode(employeeType, kind)) ?? 1

/** Gives the employees of a line equal shares of what it earns. */
export function shareCommission(
  settings: CommissionSettings,
  type: LineType,
  own: LineCommission,
  employees: LineEmployees,
) {
  const everybody = Object.values(employees)
  for (const entry of everybody) {
    entry.employeeType ||= '1'
    if (own.saleCommissionType !== undefined) entry.saleCommissionType = own.saleCommissionType
  }

  const share = (field: CommissionField, group: LineEmployee[]) => {
    const part = group.length && equalShare(own[field], group.length)
    for (const entry of group) entry[field] = part
  }
  const at = (station: Station) =>
    Object.keys(employees)
      .filter((key) => readEmployeeKey(key).station === station)
      .map((key) => employees[key]!)

  const isByStation = isWorkedByStation(settings, type)
  for (const field of SHARED[type]) {
    if (isByStation && (field === 'workCommission' || field === 'assignWorkCommission')) {
      for (const station of STATIONS) share(`${field}${station}`, at(station))
    } else share(field, everybody)
  }
  if (!isSoldByKind(settings, type)) return
  for (const kind of STATIONS) {
    share(
      `saleCommission${kind}`,
      everybody.filter(({ employeeType }) => kindOf(employeeType) === kind),
    )
  }
}

/**
 * Recalculates each line's commission and splits it again, overwriting shares that were typed by hand. Those of a held
 * order stay until its line changes.
 */
export function calcCommission(value: OrderConfirmValue) {
  for (const [key, line] of Object.entries(value.data)) {
    const own = (value.commission[key] ??= {})
    const employees = (value.employee[key] ??= {})
    const saved = value.savedShares?.[key]
    const before = saved && JSON.stringify(own)
    calcLineCommission(own, line, value.data_pay[key], isWorkedByStation(value, line.type))
    if (saved && isSame(saved, employees) && JSON.stringify(own) === before) continue
    shareCommission(value, line.type, own, employees)
  }
}
