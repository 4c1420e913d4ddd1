import { readAmount, toFixed, type Amount } from '@/core/money'
import type { Code } from '@/core/session'
import { calcLineCommission } from './lineCommission'
import {
  isCode,
  readEmployeeKey,
  STATIONS,
  type CommissionField,
  type LineCommission,
  type LineEmployees,
  type LineType,
  type OrderConfirmValue,
} from './orderValue'

export type CommissionSettings = Pick<OrderConfirmValue, 'workCommissionType' | 'saleCommissionCardType'>

/** What the employees of a line share. In shops that work by station, each station shares its own work. */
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

/** The kind of employee that a sale is credited by. */
export const kindOf = (employeeType: Code | undefined) => STATIONS.find((kind) => isCode(employeeType, kind)) ?? 1

/** An equal part, cut down to cents. The cents cut off go to nobody. */
export const equalShare = (total: Amount, among: number) => toFixed(readAmount(total).div(among))

/** Gives the employees of a line equal shares of what it earns. */
export function shareCommission(
  settings: CommissionSettings,
  type: LineType,
  own: LineCommission,
  employees: LineEmployees,
) {
  const isByStation = isWorkedByStation(settings, type)
  const entries = Object.entries(employees).map(([key, entry]) => ({ entry, station: readEmployeeKey(key).station }))

  for (const { entry, station } of entries) {
    entry.employeeType ||= '1'
    for (const field of SHARED[type]) {
      if (isByStation && (field === 'workCommission' || field === 'assignWorkCommission')) {
        const colleagues = entries.filter((other) => other.station === station).length
        if (station) entry[`${field}${station}`] = equalShare(own[`${field}${station}`], colleagues)
      } else entry[field] = equalShare(own[field], entries.length)
    }
    if (own.saleCommissionType !== undefined) entry.saleCommissionType = own.saleCommissionType
  }
  if (!isSoldByKind(settings, type)) return
  for (const { entry } of entries) {
    const kind = kindOf(entry.employeeType)
    const colleagues = entries.filter((other) => kindOf(other.entry.employeeType) === kind).length
    entry[`saleCommission${kind}`] = equalShare(own[`saleCommission${kind}`], colleagues)
  }
}

/** Works out what each line earns, and shares it anew: shares that somebody typed are gone. */
export function calcCommission(value: OrderConfirmValue) {
  for (const [key, line] of Object.entries(value.data)) {
    const own = (value.commission[key] ??= {})
    calcLineCommission(own, line, value.data_pay[key], isWorkedByStation(value, line.type))
    shareCommission(value, line.type, own, (value.employee[key] ??= {}))
  }
}
