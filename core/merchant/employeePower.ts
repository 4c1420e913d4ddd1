import { httpClient } from '../backend/http'
import { readJson, writePreference } from '../shell/preferences'
import { currentSession, type Session } from '../backend/session'
import { logFailure } from '../ui/failures'
import { isCode, type Code } from '../values/codes'
import type { Right } from './roles'

const EMP_POWER_PREFS_KEY = 'emp_power'
const EMP_POWER_TTL_MS = 20 * 60 * 1000

type Flags = Partial<Record<Right, unknown>>

interface Owner {
  merchantNO: Code
  userID: Code
}

interface StoredFlags extends Owner {
  expiresAt: number
  data: Flags
}

interface ReadOptions {
  /** Asks the backend although the stored rights are still good. */
  force?: boolean
  now?: number
  /** Shows the user no failure. */
  quiet?: boolean
}

const belongsTo = (owner: Owner, { merchantNO, userID }: Session) =>
  isCode(owner.merchantNO, merchantNO) && isCode(owner.userID, userID)

/** All callers of a page share one read. */
let reading: (Owner & { flags: Promise<Flags> }) | undefined

function startReading({ merchantNO, userID }: Session, now: number, quiet: boolean) {
  const own = { merchantNO, userID, flags: read() }
  reading = own
  return own

  async function read(): Promise<Flags> {
    try {
      const url = '/fastApi/apiGet/dataObject/App_EmpPower'
      const data = (await httpClient<Flags | null>({ url, quiet })).data ?? {}
      const record: StoredFlags = { merchantNO, userID, expiresAt: now + EMP_POWER_TTL_MS, data }
      // Whoever cleared the rights meanwhile wants newer ones.
      if (reading === own) await writePreference(EMP_POWER_PREFS_KEY, JSON.stringify(record))
      return data
    } finally {
      if (reading === own) reading = undefined
    }
  }
}

function readStored(session: Session) {
  const stored = readJson<StoredFlags>(EMP_POWER_PREFS_KEY)
  return stored?.data && belongsTo(stored, session) ? stored : undefined
}

/** What the signed-in employee may do, kept for 20 minutes. */
export const $empPower = {
  EMP_POWER_PREFS_KEY,
  EMP_POWER_TTL_MS,

  async getEmpPower({ force = false, now = Date.now(), quiet = false }: ReadOptions = {}) {
    const session = currentSession()
    const stored = readStored(session)
    if (!force && stored && Number(stored.expiresAt) > now) return stored.data
    const current = reading && belongsTo(reading, session) ? reading : startReading(session, now, quiet)
    return current.flags
  },

  /** The rights as they were last read, however long ago. The home reads them at each of its starts. */
  lastKnown: () => readStored(currentSession())?.data,

  /** Looks in the background whether the stored rights still hold. Returns whether any has changed. */
  async followRights() {
    const stored = $empPower.lastKnown()
    const rights = await $empPower.getEmpPower({ force: true, quiet: true }).catch(logFailure)
    return !!stored && !!rights && JSON.stringify(rights) !== JSON.stringify(stored)
  },

  async hasPower(name: Right, options?: ReadOptions) {
    return Number((await $empPower.getEmpPower(options))[name]) > 0
  },

  clearEmpPower() {
    reading = undefined
    return writePreference(EMP_POWER_PREFS_KEY, '')
  },
}
