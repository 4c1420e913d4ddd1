import type { MerchantData } from './model'
import { seedMerchants } from './seeds'

/** All that the backend knows. A browser with a cookie `demo_world` has a world of its own, so tests don't meet. */
export interface World {
  merchants: Map<string, MerchantData>
  /** Signed-in employees by token. */
  signIns: Map<string, { MerchantNO: string; EmployeeID: string }>
}

const worlds = new Map<string, World>()

const createWorld = (): World => ({ merchants: seedMerchants(new Date()), signIns: new Map() })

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
