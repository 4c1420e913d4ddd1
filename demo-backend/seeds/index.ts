import type { MerchantData } from '../model'
import { Random } from '../random'
import { businessDay, storeTime } from '../storeTime'
import { seedBusiness } from './business'
import { seedCatalogue } from './catalogue'
import type { SeedContext } from './context'
import { seedMembers } from './members'
import { openMerchant, profiles, type Profile } from './merchants'
import { seedSettings } from './settings'

const todayOf = (profile: Profile, at: Date) => businessDay(storeTime(profile.zone, at), { DayCutoff: '04:00:00' })

/** What signing in needs, and what no later seed changes. */
const STAFF: PropertyKey[] = ['merchant', 'stores', 'employees', 'settings']

/** A merchant whose staff is there at once, and whose business is made up when it is first asked for. */
export function seedMerchant(profile: Profile, at: Date): MerchantData {
  const isChina = profile.country === 'CN'
  const context: SeedContext = {
    random: new Random(profile.MerchantNO),
    trade: profile.trade,
    text: (chinese, english) => (isChina ? chinese : english),
    now: storeTime(profile.zone, at),
    today: todayOf(profile, at),
  }
  const data = openMerchant(profile, context.today)
  let isComplete = false
  function complete() {
    if (isComplete) return
    isComplete = true
    seedCatalogue(data, context)
    seedMembers(data, context)
    seedSettings(data, context)
    seedBusiness(data, context)
  }
  return new Proxy(data, {
    get(_, table: keyof MerchantData) {
      if (!STAFF.includes(table)) complete()
      return data[table]
    },
  })
}

const MINUTE = 60_000
/** More than the moments at which tests that run side by side begin. */
const MOST_KEPT = 6
const seedsByMinute = new Map<number, Map<string, MerchantData>>()

/** The demo merchants as they are at this minute, since all their dates are relative to it. */
export function seedMerchants(at: Date) {
  const minute = Math.floor(at.getTime() / MINUTE) * MINUTE
  const made = seedsByMinute.get(minute)
  if (made) return made
  const seeds = new Map(
    profiles.map((profile) => [profile.MerchantNO, seedMerchant(profile, new Date(minute))] as const),
  )
  seedsByMinute.set(minute, seeds)
  const [oldest] = seedsByMinute.keys()
  if (seedsByMinute.size > MOST_KEPT) seedsByMinute.delete(oldest!)
  return seeds
}
