import { $frame } from '../backend/frame'
import { readJson, writePreference } from '../shell/preferences'
import { currentSession, type Session } from '../backend/session'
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
}

const belongsTo = (owner: Owner, { merchantNO, userID }: Session) =>
  isCode(owner.merchantNO, merchantNO) && isCode(owner.userID, userID)

/** All callers of a page share one read. */
let reading: (Owner & { flags: Promise<Flags> }) | undefined

function startReading({ merchantNO, userID }: Session, now: number) {
  const own = { merchantNO, userID, flags: read() }
  reading = own
  return own

  async function read(): Promise<Flags> {
    try {
      const data = (await $frame.getDataObjectData<Flags>('App_EmpPower')) ?? {}
      const record: StoredFlags = { merchantNO, userID, expiresAt: now + EMP_POWER_TTL_MS, data }
      // Whoever cleared the rights meanwhile wants newer ones.
      if (reading === own) await writePreference(EMP_POWER_PREFS_KEY, JSON.stringify(record))
      return data
    } finally {
      if (reading === own) reading = undefined
    }
  }
}

/** What the signed-in employee may do, kept for 20 minutes. */
export const $empPower = {
  EMP_POWER_PREFS_KEY,
  EMP_POWER_TTL_MS,

  async getEmpPower({ force = false, now = Date.now() }: ReadOptions = {}) {
    const session = currentSession()
    const stored = readJson<StoredFlags>(EMP_POWER_PREFS_KEY)
    if (!force && stored?.data && belongsTo(stored, session) && Number(stored.expiresAt) > now) return stored.data
    const current = reading && belongsTo(reading, session) ? reading : startReading(session, now)
    return current.flags
  },

  async hasPower(name: Right, options?: ReadOptions) {
    return Number((await $empPower.getEmpPower(options))[name]) > 0
  },

  clearEmpPower() {
    reading = undefined
    return writePreference(EMP_POWER_PREFS_KEY, '')
  },
}
