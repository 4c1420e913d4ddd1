import { equalShare, floorToCents } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'
import { isSoldByKind, kindOf, type CommissionSettings } from './commission'
import {
  readEmployeeKey,
  STATIONS,
  type CommissionField,
  type LineCommission,
  type LineEmployee,
  type LineEmployees,
  type LineType,
} from '../order/orderValue'
import { sumOf } from '../order/totals'

const NOT_SOLD: LineType[] = ['give_service', 'times_service']
const WORKED: LineType[] = ['service', 'give_service', 'times_service']
const WITH_STATIONS: LineType[] = ['service', 'times_service', 'package_service', 'package_goods']

/** Whether the employees of such a line are listed by station. */
export const isListedByStation = ({ workCommissionType }: CommissionSettings, type: LineType) =>
  isCode(workCommissionType, 2) && WITH_STATIONS.includes(type)

/** Returns the sale totals that a line's employees share, with their types: one, or one for each kind on the line. */
export function saleTotalsOf(
  settings: CommissionSettings,
  type: LineType,
  own: LineCommission,
  employees: LineEmployees,
): [CommissionField, Code | undefined][] {
  if (!isSoldByKind(settings, type)) return [['saleCommission', own.saleCommissionType]]
  const present = Object.values(employees).map(({ employeeType }) => kindOf(employeeType))
  // Whoever is added to a line without employees will be of the first kind.
  const kinds = STATIONS.filter((kind) => (present.length ? present.includes(kind) : kind === 1))
  return kinds.map((kind) => [`saleCommission${kind}`, own[`saleCommissionType${kind}`]])
}

/** One employee's editable share of a line's commission. */
export interface Share {
  field: CommissionField
  /** The commission type, which decides the share's label. A share of the surcharge has no type. */
  type?: Code
  total: number
  min: number
  max: number
}

/** Returns an employee's shares on a line in display order, skipping commissions that the line doesn't earn. */
export function sharesOf(
  settings: CommissionSettings,
  type: LineType,
  own: LineCommission,
  [key, entry]: [key: string, entry: LineEmployee],
): Share[] {
  const work = entry.isAssign ? 'assignWorkCommission' : 'workCommission'
  const fields: [CommissionField, Code | undefined][] = []
  if (isListedByStation(settings, type)) {
    const { station } = readEmployeeKey(key)
    if (station) fields.push([`${work}${station}`, own[`${work}Type${station}`]])
  } else {
    const kind = isSoldByKind(settings, type) ? kindOf(entry.employeeType) : ''
    if (!NOT_SOLD.includes(type)) fields.push([`saleCommission${kind}`, own[`saleCommissionType${kind}`]])
    if (WORKED.includes(type)) fields.push([work, own[`${work}Type`]])
  }
  fields.push(['extWorkCommission', undefined], ['geWorkCommission', own.geWorkCommissionType])
  return fields
    .map(([field, type]) => ({ field, type, total: floorToCents(own[field]) }))
    .filter(({ field, type, total }) => total && (field === 'extWorkCommission' || isCode(type, 1, 2, 3, 4)))
    .map((share) => ({ ...share, min: Math.min(0, share.total), max: Math.max(0, share.total) }))
}

/** Returns the employees who share a field: everybody on the line, one station, or one employee type. */
function sharersOf(employees: LineEmployees, field: CommissionField) {
  const group = Number(field.at(-1))
  const entries = Object.entries(employees)
  if (!group) return entries
  return field.startsWith('saleCommission')
    ? entries.filter(([, entry]) => kindOf(entry.employeeType) === group)
    : entries.filter(([key]) => readEmployeeKey(key).station === group)
}

/**
 * Checks that no share is empty and that the shares don't add up to more than the total. If the total is negative,
 * as for a discount, they may not deduct more than that total.
 */
export function fitsTotal(own: LineCommission, employees: LineEmployees, field: CommissionField) {
  const shares = sharersOf(employees, field).map(([, entry]) => entry[field])
  if (shares.some((share) => (share ?? '') === '')) return false
  const total = floorToCents(own[field])
  const sum = floorToCents(sumOf(shares))
  // Equal shares of a negative total are rounded down too, so their sum may exceed it by a few cents.
  const lowest = Math.min(0, floorToCents(sumOf(shares.map(() => equalShare(total, shares.length)))))
  return sum <= Math.max(0, total) && sum >= lowest
}
