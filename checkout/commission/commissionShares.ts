import { toFixed } from '@/core/values/money'
import type { Code } from '@/core/backend/session'
import { equalShare, isSoldByKind, kindOf, type CommissionSettings } from './commission'
import {
  isCode,
  readEmployeeKey,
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

/** What one employee gets of a total, to be changed by hand. */
export interface Share {
  field: CommissionField
  /** Of the line's total, for its wording; the surcharge's has none. */
  type?: Code
  total: number
  min: number
  max: number
}

/** The shares of an employee on a line, in the order of display. What the line does not earn is not shared. */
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
    .map(([field, type]) => ({ field, type, total: toFixed(own[field]) }))
    .filter(({ field, type, total }) => total && (field === 'extWorkCommission' || [1, 2, 3, 4].includes(Number(type))))
    .map((share) => ({ ...share, min: Math.min(0, share.total), max: Math.max(0, share.total) }))
}

/** Those who share a total: everybody on the line, a station, or the employees of one kind. */
function sharersOf(employees: LineEmployees, field: CommissionField) {
  const group = Number(field.at(-1))
  const entries = Object.entries(employees)
  if (!group) return entries
  return field.startsWith('saleCommission')
    ? entries.filter(([, entry]) => kindOf(entry.employeeType) === group)
    : entries.filter(([key]) => readEmployeeKey(key).station === group)
}

/**
 * Whether a total may be handed out as the shares now stand: none is empty, and together they are not more than the
 * total; of a total below 0, as for a discount, not more is taken from anybody than there is.
 */
export function fitsTotal(own: LineCommission, employees: LineEmployees, field: CommissionField) {
  const shares = sharersOf(employees, field).map(([, entry]) => entry[field])
  if (shares.some((share) => (share ?? '') === '')) return false
  const total = toFixed(own[field])
  const sum = toFixed(sumOf(shares))
  // Equal shares of what is below 0 are cut down too, and so go some cents beyond it.
  const lowest = Math.min(0, toFixed(sumOf(shares.map(() => equalShare(total, shares.length)))))
  return sum <= Math.max(0, total) && sum >= lowest
}
