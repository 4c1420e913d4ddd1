import { digitsOf, finds, findsNumber, isAll, isSame } from './filters'
import { ALL_RIGHTS, ROLE, type Employee, type Right, type Rights } from './model'
import { Refusal } from './refusal'
import type { Caller, Parameters } from './server'

/** Who may make a call: everybody signed in, the owner and managers, the owner alone, or whoever holds a right. */
export type Need = 'staff' | 'manager' | 'owner' | Right

/**
 * What every handler states when it is registered. A function returns all that this particular call needs.
 *
 * A call that names a `StoreID` is also refused unless the caller works in that store. `anyStore` lifts that, for calls
 * in which the store only describes something that all stores share, such as a member's home store.
 */
export type Access = Needs | { needs: Needs; anyStore: true }
type Needs = Need | ((parameters: Parameters) => Need[])

export const RIGHTS = Object.keys(ALL_RIGHTS) as Right[]

export const isOwner = ({ RoleID }: Employee) => RoleID === ROLE.owner

export const isManager = (employee: Employee) =>
  isOwner(employee) || employee.RoleID === ROLE.manager || employee.IsSysMan === 1

/** Editing members goes with the job of a manager: no page can grant it. */
export function rightsOf(employee: Employee) {
  const rights = Object.fromEntries(RIGHTS.map((right) => [right, employee[right]])) as Rights
  if (isManager(employee)) rights.ModifyMemberInfo = 1
  return rights
}

export const hasRight = (employee: Employee, right: Right) => isSame(rightsOf(employee)[right], ALL_RIGHTS[right])

/** The owner works in every store. */
export const worksIn = (employee: Employee, StoreID: unknown) =>
  isOwner(employee) || [employee.StoreID, ...employee.StoreIDS].some((own) => isSame(own, StoreID))

/** Selling to members and selling to walk-ins are separate rights. */
export const toSell = ({ MemberID }: Parameters): Need[] => [MemberID ? 'MemberConsume' : 'OutsiderConsume']

/** For a call that finds its store through a record, such as an order, instead of naming it. */
export function requireStore({ employee }: Caller, { StoreID }: { StoreID: unknown }) {
  if (!worksIn(employee, StoreID)) throw new Refusal('You do not work in this store.')
}

/** An administrator does a manager's work, but ranks below one. */
const rankOf = (employee: Employee) => (isOwner(employee) ? 2 : employee.RoleID === ROLE.manager ? 1 : 0)

/** Managers look after the staff of their own stores, and never after somebody above them. */
export function requireAuthorityOver(caller: Caller, other: Employee) {
  if (rankOf(other) > rankOf(caller.employee)) {
    throw new Refusal(isOwner(other) ? 'Only the owner may change an owner.' : 'You cannot change somebody above you.')
  }
  requireStore(caller, other)
}

/** Nobody hands out a role, right or store that he lacks himself. What an employee had before may stay. */
export function requireGrantable(caller: Caller, after: Employee, before?: Employee) {
  if (before) requireAuthorityOver(caller, before)
  if (isOwner(caller.employee)) return
  const granted = RIGHTS.filter((right) => Number(after[right]) > Number(before?.[right] ?? 0))
  if (rankOf(after) > rankOf(caller.employee) || granted.some((right) => !hasRight(caller.employee, right))) {
    throw new Refusal('You cannot grant a role or right that you do not have.')
  }
  for (const StoreID of after.StoreIDS) if (!before?.StoreIDS.includes(StoreID)) requireStore(caller, { StoreID })
}

/** 139****1234: enough to tell members apart. */
export const maskNumber = (mobile: string) =>
  mobile.length > 7 ? `${mobile.slice(0, 3)}****${mobile.slice(-4)}` : mobile.replace(/./g, '*')

/** A customer's number as this employee may see it. Every reply that holds one takes it from here. */
export const mobileFor = (employee: Employee, mobile = '') =>
  hasRight(employee, 'ViewMobile') ? mobile : maskNumber(mobile)

/**
 * Whether somebody's name or number holds what was typed. An employee who sees numbers masked has to type all of the
 * hidden digits at once, or just the last four: otherwise they could be found out one by one.
 */
export function findsPerson(employee: Employee, typed: unknown, names: (string | undefined)[], mobile = '') {
  if (finds(typed, ...names)) return true
  if (hasRight(employee, 'ViewMobile')) return findsNumber(typed, mobile)
  const digits = digitsOf(typed)
  const isWhole = (number: string) => number.length >= Math.max(mobile.length - 3, 5) && mobile.endsWith(number)
  return isWhole(digits) || isWhole(digits.replace(/^0+/, '')) || (digits.length === 4 && mobile.endsWith(digits))
}

function requireNeed(employee: Employee, need: Need) {
  if (need === 'staff') return
  if (need === 'owner') {
    if (!isOwner(employee)) throw new Refusal('Only the owner may do this.')
  } else if (need === 'manager') {
    if (!isManager(employee)) throw new Refusal('Only the owner and managers may do this.')
  } else if (!hasRight(employee, need)) {
    if (need !== 'MemberConsume') throw new Refusal('You have no right to do this.')
    // The staff editor calls this right so.
    throw new Refusal('You have no right to do this. Selling to members needs the permission "Customer list".')
  }
}

export function requireAccess(caller: Caller, access: Access, parameters: Parameters) {
  const { needs, anyStore } = typeof access === 'object' ? access : { needs: access, anyStore: false }
  for (const need of typeof needs === 'function' ? needs(parameters) : [needs]) requireNeed(caller.employee, need)
  const { StoreID } = parameters
  if (!anyStore && !isAll(StoreID)) requireStore(caller, { StoreID })
}
