/*
 * Signs people in and out, tells whether an account exists, and resets a forgotten password. A
 * sign-in passes `checkSignIn`, which counts failures in `world.failedSignIns`, and then leaves a
 * token in `world.signIns` that later identifies the session. A reset changes both: it clears the
 * failures of the account and ends its sessions. The last routes do nothing but accept the
 * request.
 */
import { randomUUID } from 'node:crypto'
import { plainDigits } from '@/core/values/digits'
import { requireAuthorityOver } from '../access'
import { now } from '../clock'
import { answerOpenPath, answerPath, answerPost, Envelope, Refusal, type OpenRequest } from '../server'
import { settingOf } from '../settings/settings'
import { checkPassword, endSessions, findAccount, normalizeAccount } from './accounts'
import { spendCode } from './codes'
import { hashPassword, isPassword } from './passwords'

const MAX_FAILURES = 10
const MAX_FAILURES_OF_ALL = 50
const MINUTES_OF_REST = 10

/**
 * The password of an account can only be guessed slowly, also of one that doesn't exist. Every sender has his own tries,
 * and guesses from many places don't lock the owner out where he has signed in before.
 */
function checkSignIn({ body, world, sender }: OpenRequest) {
  const account = normalizeAccount(body.mobile)
  // True if `plainDigits` leaves the password unchanged. Failures of the two kinds are counted
  // apart, so one kind doesn't use up the tries of the other.
  const isPlain = plainDigits(String(body.password)) === body.password
  const since = now().getTime() - MINUTES_OF_REST * 60_000
  const recent = world.failedSignIns.filter(({ at }) => at.getTime() > since)
  // Drops failures older than ten minutes for all accounts, which keeps the list short. It is the
  // same array as `recent`, so the push below lands in the world too.
  world.failedSignIns = recent
  const failures = recent.filter((failed) => failed.account === account && failed.isPlain === isPlain)
  const isOwn = (other: { sender: string }) => other.sender === sender

  const employee = findAccount(world, account)
  // An open session from this sender is what makes him known. For an unknown account the ID is
  // undefined and matches no session.
  const isKnownHere = Array.from(world.signIns.values()).some(
    (signedIn) => signedIn.EmployeeID === employee?.EmployeeID && isOwn(signedIn),
  )
  // The tenth recent failure of one sender blocks him. Fifty from all senders together block only
  // those without a session here. This runs before the password is compared, so even the right one
  // is refused meanwhile.
  if (failures.filter(isOwn).length >= MAX_FAILURES || (!isKnownHere && failures.length >= MAX_FAILURES_OF_ALL)) {
    throw new Refusal('Too many wrong passwords. Please try again in a few minutes, or recover the password.')
  }
  if (!employee || !isPassword(body.password, employee.PasswordHash)) {
    // Unknown accounts are recorded as well, and get the same answer as a wrong password.
    recent.push({ account, sender, isPlain, at: now() })
    throw new Refusal('The account or the password is wrong.')
  }
  // Success forgives this sender's failures for this account, of both kinds; those of other
  // senders still count.
  world.failedSignIns = recent.filter((failed) => failed.account !== account || !isOwn(failed))
  return employee
}

function signIn(request: OpenRequest) {
  const { world, sender } = request
  const employee = checkSignIn(request)
  const { MerchantNO, EmployeeID, StoreID } = employee
  const data = world.merchants.get(MerchantNO)!
  const { RegisterCountry, CurrencySymbol, CurrencyCode } = data.merchant
  const Token = randomUUID()
  // The sender is kept with the session so that `checkSignIn` can recognise him later.
  world.signIns.set(Token, { MerchantNO, EmployeeID, sender })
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
  // Comes after the password check, so that a password that is too short doesn't cost the code.
  spendCode(world, smsLog, code, mobile)
  employee.PasswordHash = hashPassword(password)
  world.failedSignIns = world.failedSignIns.filter(({ account }) => account !== normalizeAccount(mobile))
  // No token is kept, unlike in a password change by somebody signed in: all devices must sign in
  // again.
  endSessions(world, employee)
})

answerPath('POST', '/userApi/removeSession', 'manager', ({ body, data, world, caller }) => {
  // The field may hold a mail address too. An empty value must match nobody, because employees
  // without a contact have an empty string there.
  const employee = data.employees.find(({ Mobile, Mail }) => body.Mobile && [Mobile, Mail].includes(body.Mobile))
  if (!employee) return
  // Must come before the sessions end, as it is what stops a caller without authority over this
  // employee.
  requireAuthorityOver(caller, employee)
  endSessions(world, employee)
})

// Accounts are found where the staff is kept, so there is no route to release. Everybody may change his own contact.
answerPath('POST', '/userApi/removeAccountRoute', 'staff', () => {})

// Nobody is notified here, and nobody counts updates, but the app does as if.
answerPath('POST', '/push/device/register', 'staff', () => {})
answerPath('POST', '/push/device/unregister', 'staff', () => {})
answerPost('AppResumeUpdate', 'staff', () => {})
