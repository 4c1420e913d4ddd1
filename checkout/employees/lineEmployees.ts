import type { EmployeeRow } from '@/controls/employees/employees'
import type { Code } from '@/core/values/codes'
import { employeeKey, readEmployeeKey, type LineEmployee, type LineEmployees, type Station } from '../order/orderValue'

type Person = Pick<EmployeeRow, 'EmployeeID' | 'UserName'>

/** Creates a credit without shares; the next calculation fills them in. */
const credit = ({ UserName }: Person, station?: Station): LineEmployee => ({
  name: UserName,
  employeeType: station ?? '1',
})

/** Those who are credited on a line, or for one station of it, by `EmployeeID`. */
export const creditedAt = (employees: LineEmployees, station?: Station) =>
  station
    ? Object.keys(employees)
        .map(readEmployeeKey)
        .filter((one) => one.station === station)
        .map(({ EmployeeID }) => EmployeeID)
    : Object.keys(employees)

/**
 * Gives each ticked employee a fresh credit on a line or one of its stations. A credited employee who is not on the
 * list, having left or moved to another store, is kept unchanged.
 */
export function creditTicked(employees: LineEmployees, ticked: Code[], list: Person[], station?: Station) {
  const people = new Map(list.map((person) => [String(person.EmployeeID), person]))
  const others = Object.entries(employees).filter(([key]) => station && readEmployeeKey(key).station !== station)
  const credited = ticked.map((id): [string, LineEmployee] => {
    const key = employeeKey(id, station)
    const person = people.get(String(id))
    return [key, person ? credit(person, station) : employees[key]!]
  })
  return Object.fromEntries([...others, ...credited])
}

/** Adds or removes one employee at a station and leaves the others unchanged. */
export function toggleCredit(employees: LineEmployees, person: Person, station: Station) {
  const key = employeeKey(person.EmployeeID, station)
  const { [key]: credited, ...others } = employees
  return credited ? others : { ...employees, [key]: credit(person, station) }
}
