import type { EmployeeRow } from '@/controls/employees/employees'
import type { Code } from '@/core/backend/session'
import { employeeKey, readEmployeeKey, type LineEmployee, type LineEmployees, type Station } from '../order/orderValue'

type Person = Pick<EmployeeRow, 'EmployeeID' | 'UserName'>

/** Somebody newly credited; the shares come with the next computation. */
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
 * Credits a line, or one station of it, to those who are ticked: each of them anew. One who is not on the list, for she
 * has left or works elsewhere, stays as she is.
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

/** Credits somebody at a station, or takes that back; everybody else stays as they are. */
export function toggleCredit(employees: LineEmployees, person: Person, station: Station) {
  const key = employeeKey(person.EmployeeID, station)
  const { [key]: credited, ...others } = employees
  return credited ? others : { ...employees, [key]: credit(person, station) }
}
