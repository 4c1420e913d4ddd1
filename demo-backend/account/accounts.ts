import { buildLoginAccount, internationalAccount } from '@/core/region/loginAccountRules'
import { isValidMail } from '@/core/values/mail'
import type { Employee } from '../model'
import { Refusal } from '../server'
import type { World } from '../world'

/**
 * As accounts are kept and compared: e-mail addresses in lower case, and a number in one form, however it was typed. With
 * or without the 0 that is dialled within a country, and the 86 of mainland China, it is the same account.
 */
export function normalizeAccount(account: unknown) {
  const typed = buildLoginAccount('CN', '86', String(account ?? ''))
  return /^\d+$/.test(typed) ? internationalAccount(`+${typed}`) : typed.toLowerCase()
}

/** What somebody wants to sign in with from now on. */
export function newAccount(kind: 'Mobile' | 'Mail', typed: unknown) {
  const account = normalizeAccount(typed)
  const isValid = kind === 'Mail' ? isValidMail(account) : /^\d{8,15}$/.test(account)
  if (!isValid) throw new Refusal(`This is no valid ${kind === 'Mail' ? 'e-mail address' : 'mobile number'}.`)
  return account
}

/** Who signs in with this mobile number or e-mail address, whatever the merchant. */
export function findAccount({ merchants }: World, account: unknown): Employee | undefined {
  const wanted = normalizeAccount(account)
  if (!wanted) return
  for (const { employees } of merchants.values()) {
    const employee = employees.find(({ Mobile, Mail, Tag }) => !Tag && (Mobile === wanted || Mail === wanted))
    if (employee) return employee
  }
}

export function refuseTaken(world: World, account: unknown, owner?: Employee) {
  const taken = findAccount(world, account)
  if (taken && taken !== owner) throw new Refusal('This account exists already.')
}

export function checkPassword(password: unknown) {
  if (typeof password !== 'string' || password.length < 6) {
    throw new Refusal('The password needs at least 6 characters.')
  }
  return password
}

/** Whoever is signed in as this employee has to sign in again, except the holder of `keptToken`. */
export function endSessions({ signIns }: World, { MerchantNO, EmployeeID }: Employee, keptToken?: string) {
  for (const [token, signedIn] of signIns) {
    if (token === keptToken) continue
    if (signedIn.MerchantNO === MerchantNO && signedIn.EmployeeID === EmployeeID) signIns.delete(token)
  }
}
