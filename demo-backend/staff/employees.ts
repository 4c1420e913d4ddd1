/*
 * Answers the app's requests about staff: lists and searches, work stations, a single record,
 * hiring, editing, and changes of rights or sign-in account. Reads send either the row built by
 * employeeRow or the full record without its password hash, and mayRead decides how much the
 * caller gets. Writes look up the stored employee, run their checks on a copy or on the form, and
 * assign only at the end, so that a Refusal leaves the record as it was. An edit passes through
 * recordOf, which picks the fields that may be stored, before the merged result is checked as a
 * whole.
 */
import type { EmployeeListRow, WorkStationRow } from '@/settings/employees/employees'
import { hasRight, isManager, isOwner, requireAuthorityOver, requireGrantable, RIGHTS, worksIn } from '../access'
import { checkPassword, endSessions, newAccount, refuseTaken } from '../account/accounts'
import { LOG, spendCode } from '../account/codes'
import { startingPlans } from '../account/commissionPlans'
import { newEmployee } from '../account/newMerchant'
import { hashPassword } from '../account/passwords'
import { finds, findsNumber, isAll, isSame } from '../filters'
import { numberOf, sentNumbersOf, sentOf } from '../forms'
import { ROLE, type Employee, type MerchantData } from '../model'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { storeTime } from '../storeTime'

/**
 * Returns the stored object itself, not a copy, so whatever a handler assigns to it changes the
 * merchant's data. Tag is not looked at: former employees are found too, which lets EmployeeModify
 * take somebody back.
 */
export function findEmployee({ employees }: MerchantData, EmployeeID: unknown): Employee {
  const employee = employees.find((employee) => isSame(employee.EmployeeID, EmployeeID))
  if (!employee) throw new Refusal('This employee is not known.')
  return employee
}

/**
 * An id that no store has gives an empty text instead of a refusal, so that a list can still show
 * the employee.
 */
const storeName = ({ stores }: MerchantData, wanted: string) =>
  stores.find(({ StoreID }) => StoreID === wanted)?.StoreDesc ?? ''

/** With what somebody signs in, and all the rest of the record, is for managers and himself. */
const mayRead = (caller: Caller, employee: Employee) => isManager(caller.employee) || caller.employee === employee

/** What others may see of an employee. */
function employeeRow(data: MerchantData, caller: Caller, employee: Employee) {
  // The fields are named one by one, so a new field of Employee reaches the lists only if it is
  // added here. Mobile and Mail are blanked rather than dropped, which keeps the shape of the row
  // the same for every caller.
  const { EmployeeID, UserName, NickName, Mobile, Mail, RoleID, StoreID, StoreIDS, HeadimgUrl } = employee
  return {
    EmployeeID,
    UserName,
    NickName,
    ...(mayRead(caller, employee) ? { Mobile, Mail } : { Mobile: '', Mail: '' }),
    RoleID,
    StoreID,
    StoreDesc: storeName(data, StoreID),
    StoreDescs: StoreIDS.map((store) => storeName(data, store)).join(
      data.merchant.RegisterCountry === 'CN' ? '、' : ', ',
    ),
    HeadimgUrl,
    WorkStation1: employee.WorkStation1,
    WorkStation2: employee.WorkStation2,
    WorkStation3: employee.WorkStation3,
  }
}

/**
 * Any Tag but 0 drops out, so former employees appear in no search, booking list or work station
 * list.
 */
const active = ({ employees }: MerchantData) => employees.filter(({ Tag }) => Tag === 0)

// The list asks for the former ones with 1, though their own mark is 2.
answerQuery<EmployeeListRow>('APP_V2MEmployee', 'staff', ({ Tag }, data, caller) =>
  data.employees
    .filter((employee) => isAll(Tag) || (employee.Tag === 0) === isSame(Tag, 0))
    .map((employee) => employeeRow(data, caller, employee)),
)

/**
 * Searches the finished rows, not the records. For a caller who may not read a number, Mobile is
 * already blank there, so typing digits cannot tell him whose number it is. Filtering before
 * employeeRow would give that away.
 */
const findEmployees = (data: MerchantData, caller: Caller, typed: unknown, employees = active(data)) =>
  employees
    .map((employee) => employeeRow(data, caller, employee))
    .filter(({ UserName, NickName, Mobile }) => finds(typed, UserName, NickName) || findsNumber(typed, Mobile))

// UserName holds whatever was typed: it is compared with both names and with the number.
answerQuery('App_V2EmployeeAll', 'staff', ({ UserName }, data, caller) => findEmployees(data, caller, UserName))

answerQuery('App_ReserveEmployee', 'staff', ({ UserName }, data, caller) => {
  // Narrowed before the rows are built, because they do not carry IsReserve.
  const bookable = active(data).filter(({ IsReserve }) => IsReserve)
  return findEmployees(data, caller, UserName, bookable)
})

/**
 * Leads from the number in a request to the field that holds the flag. NUMBERS takes its station
 * fields from here as well, so a station added here can also be saved through EmployeeModify.
 */
const STATIONS = { 1: 'WorkStation1', 2: 'WorkStation2', 3: 'WorkStation3' } as const

/**
 * Accepts a number or its text: both 2 and '2' give 'WorkStation2'. Values without an entry, such
 * as 0, 4 or 'x' (which becomes NaN), are refused, so the result is always one of the three field
 * names.
 */
function stationOf(value: unknown) {
  const station = STATIONS[Number(value) as keyof typeof STATIONS]
  if (!station) throw new Refusal('This work station is not known.')
  return station
}

// Looking at StoreIDS is enough to find somebody by his home store, because recordOf puts that
// store among them on each save.
answerQuery<WorkStationRow>('App_V2EmployeeWorkStation', 'staff', ({ WorkStation, StoreID }, data, caller) =>
  active(data)
    .filter((employee) => isAll(StoreID) || employee.StoreIDS.some((store) => isSame(store, StoreID)))
    .filter((employee) => isAll(WorkStation) || employee[stationOf(WorkStation)])
    .map((employee) => employeeRow(data, caller, employee)),
)

answerPost('App_V2EmployeeWorkStationModify', 'staff', (form, data, caller) => {
  const station = stationOf(form.WorkStationType)
  // One store of the employee that passes worksIn for the caller is enough, be it his home store
  // or one of the others.
  function findColleague(EmployeeID: unknown) {
    const employee = findEmployee(data, EmployeeID)
    const isColleague = [employee.StoreID, ...employee.StoreIDS].some((store) => worksIn(caller.employee, store))
    if (!isColleague) throw new Refusal('This employee does not work in this store.')
    return employee
  }
  // Both lists are looked up in full before the first flag changes, so a single refused id leaves
  // all the stations as they were.
  const cleared: Employee[] = form.ClearEmployeeID.map(findColleague)
  const chosen: Employee[] = form.EmployeeID.map(findColleague)
  // Clearing goes first, so somebody who is in both lists ends up with 1.
  for (const employee of cleared) employee[station] = 0
  for (const employee of chosen) employee[station] = 1
})

/**
 * Prefixes of field names: 'Sale' stands for SaleBonusNO on the employee, and for SaleBonusDesc
 * and SaleRuleTypeDesc in the answer.
 */
const PLANS = ['Sale', 'Work', 'Item', 'Store'] as const

/**
 * Takes a partial employee, so it serves a stored record as well as the bare starting plans of a
 * new one. A plan number that is missing or unknown gives empty texts, so all eight names are
 * present in the result.
 */
function planNames({ commissionPlans }: MerchantData, employee: Partial<Employee>): Record<string, string> {
  const names = PLANS.map((plan) => {
    const chosen = commissionPlans.find(({ BonusNO }) => BonusNO === employee[`${plan}BonusNO`])
    return { [`${plan}BonusDesc`]: chosen?.BonusDesc ?? '', [`${plan}RuleTypeDesc`]: chosen?.RuleTypeDesc ?? '' }
  })
  return Object.assign({}, ...names)
}

// Type may name several types: '1,2' gives the plans of type 1 and of type 2. Whole pieces are
// compared as text, so '12' does not bring in type 1.
answerQuery('EmployeeCommissionType', 'staff', ({ Type }, { commissionPlans }) =>
  commissionPlans.filter((plan) => String(Type).split(',').includes(String(plan.Type))),
)

answerObject('APP_V2MEmployee', 'staff', ({ EmployeeID }, data, caller) => {
  // Without a particular id the answer is the blank form for a new employee. An id that is given
  // but unknown is refused.
  const known = isAll(EmployeeID) ? undefined : findEmployee(data, EmployeeID)
  // The stores that the caller may give an employee, and those that he has.
  const $1 = data.stores
    .filter(({ StoreID }) => worksIn(caller.employee, StoreID) || known?.StoreIDS.includes(StoreID))
    .map(({ StoreID, StoreDesc }) => ({ StoreID, StoreDesc }))
  if (!known) {
    // A new employee may sell from the start, and is paid for it.
    const selling = (['MemberConsume', 'OutsiderConsume'] as const).filter((right) => hasRight(caller.employee, right))
    // A caller who holds only the first right gets { MemberConsume: 1 }. A right that he lacks is
    // not preset, since saving the form goes through requireGrantable.
    const rights = Object.fromEntries(selling.map((right) => [right, 1]))
    const plans = startingPlans(data)
    return { ...rights, ...plans, ...planNames(data, plans), $1, $2: [] }
  }
  const $2 = known.StoreIDS.map((StoreID) => ({ StoreID }))
  // Everybody else gets the short row, without rights or commission plans.
  if (!mayRead(caller, known)) return { ...employeeRow(data, caller, known), $1, $2 }
  // Takes the hash out of the answer; the rest of the record goes to the app as it is. Another
  // field that must stay on the server would have to be taken out here too.
  const { PasswordHash: _, ...employee } = known
  return { ...employee, ...planNames(data, known), $1, $2 }
})

/**
 * Mobile and Mail are not among these, so an edit that posts them leaves the account alone.
 */
const TEXTS = ['UserName', 'NickName', 'InfoUrl', 'Memo']
// A right is stored only as a number. Any other value would pass the check of what the caller may grant.
const NUMBERS = [...Object.values(STATIONS), 'IsReserve', 'ReserveCount', ...RIGHTS]

/**
 * Picks the fields to store by name, so a form cannot bring in others such as PasswordHash. It
 * checks only that stores and role exist; whether the caller may grant them is left to
 * requireGrantable.
 */
function recordOf({ stores }: MerchantData, form: Parameters): Partial<Employee> {
  // The home store goes first and the Set drops its repeat: home 'A' with the list ['B', 'A']
  // gives ['A', 'B'].
  const StoreID = String(form.StoreID)
  // Everybody may work in his home store.
  const StoreIDS = [...new Set<string>([StoreID, ...(form.StoreIDS ?? []).map(String)])]
  if (StoreIDS.some((wanted) => !stores.some((store) => store.StoreID === wanted))) {
    throw new Refusal('This store is not known.')
  }
  if (!Object.values(ROLE).some((role) => isSame(role, form.RoleID))) throw new Refusal('This role is not known.')
  // The picture and the plan numbers become empty if the form lacks them, so an edit has to post
  // the ones that should stay.
  return {
    ...sentOf(form, TEXTS),
    ...sentNumbersOf(form, NUMBERS),
    StoreID,
    StoreIDS,
    RoleID: numberOf(form.RoleID),
    Tag: numberOf(form.Tag),
    HeadimgUrl: form.HeadimgUrl ?? '',
    SaleBonusNO: form.SaleBonusNO ?? '',
    WorkBonusNO: form.WorkBonusNO ?? '',
    ItemBonusNO: form.ItemsBonusNO ?? '',
    StoreBonusNO: form.StoreBonusNO ?? '',
  }
}

/**
 * Plays the change through on a copy of the list. If the only owner gets Tag 2 or another role,
 * nobody in the copy is an owner with Tag 0, and the change is refused. With a second active owner
 * it passes.
 */
function requireOwnerLeft({ employees }: MerchantData, changed: Employee) {
  const after = employees.map((employee) => (employee.EmployeeID === changed.EmployeeID ? changed : employee))
  if (!after.some((employee) => isOwner(employee) && !employee.Tag)) throw new Refusal('The business needs an owner.')
}

// UpdateFlag 'U' edits a known employee; any other value hires a new one.
answerPost('EmployeeModify', 'manager', (form, data, caller) => {
  const { world, store } = caller
  const record = recordOf(data, form)
  if (form.UpdateFlag === 'U') {
    // Account and password have ways of their own to change.
    const employee = findEmployee(data, form.EmployeeID)
    // The checks judge this merged copy, so fields that the form leaves alone count too, and the
    // stored employee stays untouched if one of them refuses.
    const changed = { ...employee, ...record }
    requireGrantable(caller, changed, employee)
    requireOwnerLeft(data, changed)
    // The account of a former employee is free, so someone else may have it by now.
    if (!changed.Tag) for (const account of [employee.Mobile, employee.Mail]) refuseTaken(world, account, employee)
    // The app learns role and home store at the sign-in.
    const isMoved = !isSame(employee.RoleID, changed.RoleID) || !isSame(employee.StoreID, changed.StoreID)
    // isMoved has to be worked out before this, as the old role and store are gone afterwards.
    // Writing into the stored object keeps its identity, by which mayRead recognises the caller
    // himself.
    Object.assign(employee, record)
    if (employee.Tag || isMoved) endSessions(world, employee)
    return { EmployeeID: employee.EmployeeID }
  }
  // The code proves only one account. A second one could be somebody else's.
  const kind = form.Mobile ? 'Mobile' : 'Mail'
  const account = newAccount(kind, form[kind])
  refuseTaken(world, account)
  const PasswordHash = hashPassword(checkPassword(form.Password))
  const CreateDate = storeTime(store)
  const { UserName, StoreID } = form
  // Later entries win, so the StoreID checked in recordOf replaces the raw one from the form.
  const employee = newEmployee(data, { UserName, StoreID, CreateDate, ...record, [kind]: account, PasswordHash })
  requireGrantable(caller, employee)
  // Stands after the other checks, so that a form refused for its password or its rights does not
  // use up the code, and before the push, so that a refused code hires nobody.
  spendCode(world, form[LOG[kind]], form.ValidateCode, account)
  data.employees.push(employee)
  return { EmployeeID: employee.EmployeeID }
})

answerPost(
  'APP_V2MEmployeeStockPowerModify',
  'manager',
  ({ EmployeeID, ViewCostPrice, ViewStockAmount }, data, caller) => {
    const employee = findEmployee(data, EmployeeID)
    const rights = { ViewCostPrice: numberOf(ViewCostPrice), ViewStockAmount: numberOf(ViewStockAmount) }
    // The copy with both rights set is checked against the present record first; only then are
    // these two fields written.
    requireGrantable(caller, { ...employee, ...rights }, employee)
    Object.assign(employee, rights)
  },
)

/**
 * Builds the handler for one kind of account, so that phone and mail pass the same checks in the
 * same order. The code is spent just before the write, so a caller refused earlier leaves it
 * usable.
 */
const changeAccount = (kind: 'Mobile' | 'Mail') => (form: Parameters, data: MerchantData, caller: Caller) => {
  const employee = findEmployee(data, form.EmployeeID)
  requireAuthorityOver(caller, employee)
  // Whoever holds the new account can reset the password, so the caller needs every right that the employee has.
  requireGrantable(caller, employee)
  const account = newAccount(kind, form[kind])
  refuseTaken(caller.world, account, employee)
  spendCode(caller.world, form[LOG[kind]], form.ValidateCode, account)
  employee[kind] = account
}

answerPost('EmployeeModifyMobile', 'manager', changeAccount('Mobile'))
answerPost('EmployeeModifyMail', 'manager', changeAccount('Mail'))
