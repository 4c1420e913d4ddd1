import { ALL_RIGHTS, ROLE, type Employee, type Right, type Rights } from '../model'
import { answerObject, Refusal, type Caller } from '../server'
import { settingOf } from '../settings/settings'

export const RIGHTS = Object.keys(ALL_RIGHTS) as Right[]

export const isManager = ({ RoleID, IsSysMan }: Employee) =>
  RoleID === ROLE.owner || RoleID === ROLE.manager || IsSysMan === 1

/** Editing members goes with the job of a manager: no page can grant it. */
export function rightsOf(employee: Employee) {
  const rights = Object.fromEntries(RIGHTS.map((right) => [right, employee[right]])) as Rights
  if (isManager(employee)) rights.ModifyMemberInfo = 1
  return rights
}

export function requireManager({ employee }: Caller) {
  if (!isManager(employee)) throw new Refusal('Only the owner and managers may do this.')
}

export function requireRight({ employee }: Caller, right: Right) {
  if (rightsOf(employee)[right] !== ALL_RIGHTS[right]) throw new Refusal('You have no right to do this.')
}

answerObject('App_EmpPower', (_parameters, _data, { employee }) => rightsOf(employee))

answerObject('App_V2EmployeeConfig', (_parameters, data, { employee }) => ({
  SysVersion: settingOf(data, 'SysVersion'),
  OutsiderConsume: employee.OutsiderConsume,
  QMOrder: settingOf(data, 'SysVersion') === 'qmei' ? 1 : 0,
  AppConfig: employee.AppConfig,
}))
