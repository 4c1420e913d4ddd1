import type { Employee } from '../model'
import { Refusal } from '../server'
import type { World } from '../world'

/** As accounts are kept and compared: e-mail addresses in lower case. */
export const normalizeAccount = (account: unknown) =>
  String(account ?? '')
    .trim()
    .toLowerCase()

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
