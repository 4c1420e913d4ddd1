import { randomUUID } from 'node:crypto'
import { requireAuthorityOver } from '../access'
import { answerOpenPath, answerPath, answerPost, Envelope, Refusal, type OpenRequest } from '../server'
import { settingOf } from '../settings/settings'
import { checkPassword, endSessions, findAccount } from './accounts'
import { spendCode } from './codes'
import { hashPassword, isPassword } from './passwords'

function signIn({ body, world }: OpenRequest) {
  const employee = findAccount(world, body.mobile)
  if (!employee || !isPassword(body.password, employee.PasswordHash)) {
    throw new Refusal('The account or the password is wrong.')
  }
  const { MerchantNO, EmployeeID, StoreID } = employee
  const data = world.merchants.get(MerchantNO)!
  const { RegisterCountry, CurrencySymbol, CurrencyCode } = data.merchant
  const Token = randomUUID()
  world.signIns.set(Token, { MerchantNO, EmployeeID })
  return {
    Token,
    UserID: EmployeeID,
    UserNO: employee.Mobile,
    Mail: employee.Mail,
    UserName: employee.UserName,
    StoreID,
    StoreDesc: data.stores.find((store) => store.StoreID === StoreID)?.StoreDesc ?? '',
    MerchantNO,
    RoleID: employee.RoleID,
    HeadimgUrl: employee.HeadimgUrl,
    SysVersion: settingOf(data, 'SysVersion'),
    CreateDate: employee.CreateDate,
    RegionCode: RegisterCountry === 'CN' ? 'CN' : 'HK',
    ApiBaseUrl: '', // the address that the app came from
    CurrencySymbol,
    CurrencyCode,
    RegisterCountry,
  }
}

answerOpenPath('POST', '/userApi/loginMerchantApp', signIn)
answerOpenPath('POST', '/userApi/loginMerchantApp2', signIn)

const exists =
  (field: 'mobile' | 'mail') =>
  ({ parameters, world }: OpenRequest) =>
    new Envelope({ isExists: Boolean(findAccount(world, parameters[field])) })

answerOpenPath('POST', '/userApi/existsMerchantApp', exists('mobile'))
answerOpenPath('POST', '/userApi/existsMobile', exists('mobile'))
answerOpenPath('POST', '/userApi/existsMail', exists('mail'))

answerOpenPath('POST', '/userApi/forgetMerchantApp', ({ parameters, world }) => {
  const { smsLog, code, password, mobile } = parameters
  const employee = findAccount(world, mobile)
  if (!employee) throw new Refusal('There is no such account.')
  checkPassword(password)
  spendCode(world, smsLog, code, mobile)
  employee.PasswordHash = hashPassword(password)
  endSessions(world, employee)
})

answerPath('POST', '/userApi/removeSession', 'manager', ({ body, data, world, caller }) => {
  const employee = data.employees.find(({ Mobile, Mail }) => body.Mobile && [Mobile, Mail].includes(body.Mobile))
  if (!employee) return
  requireAuthorityOver(caller, employee)
  endSessions(world, employee)
})

// Accounts are found where the staff is kept, so there is no route to release.
answerPath('POST', '/userApi/removeAccountRoute', 'manager', () => {})

// Nobody is notified here, and nobody counts updates, but the app does as if.
answerPath('POST', '/push/device/register', 'staff', () => {})
answerPath('POST', '/push/device/unregister', 'staff', () => {})
answerPost('AppResumeUpdate', 'staff', () => {})
