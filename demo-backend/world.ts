import { now } from './clock'
import { copyOf } from './copies'
import type { MerchantData } from './model'
import { seedMerchants } from './seeds'

/** A code that the backend sent by SMS or e-mail, or the answer to a captcha. */
export interface Code {
  LogNO: string
  /** The number or address that it was sent to; "captcha" for a picture. */
  target: string
  code: string
  sentAt: Date
  wrongTries: number
}

export interface FailedSignIn {
  account: string
  sender: string
  /** The app tries a password with Arabic digits in plain digits first. Counted apart, the two are one mistake. */
  isPlain: boolean
  at: Date
}

/** All that the backend knows. A browser with a cookie `demo_world` has a world of its own, so tests don't meet. */
export interface World {
  merchants: Map<string, MerchantData>
  /** Signed-in employees by token, and where they signed in. */
  signIns: Map<string, { MerchantNO: string; EmployeeID: string; sender: string }>
  codes: Code[]
  failedSignIns: FailedSignIn[]
}

declare global {
  var demoWorlds: Map<string, World> | undefined
}

// Outlives a reload of this file: after an edit in the backend, nobody has to sign in again.
const worlds = (globalThis.demoWorlds ??= new Map<string, World>())

function createWorld(): World {
  const seeds = seedMerchants(now())
  const merchants = new Map(Array.from(seeds, ([MerchantNO, data]) => [MerchantNO, copyOf(data)]))
  return { merchants, signIns: new Map(), codes: [], failedSignIns: [] }
}

const nameOf = (cookie = '') => /(?:^|;\s*)demo_world=([^;]*)/.exec(cookie)?.[1] ?? ''

export function worldOf(cookie?: string): World {
  const name = nameOf(cookie)
  const world = worlds.get(name) ?? createWorld()
  worlds.set(name, world)
  return world
}

/** The next request finds the seeded data again. */
export function resetWorld(cookie?: string) {
  worlds.delete(nameOf(cookie))
}
