import type { Employee, Goods, MerchantData, Service, Store } from '../model'
import { addDays, addMinutes } from '../storeTime'
import type { SeedContext } from './context'

/** How far back the books go. */
export const HISTORY_DAYS = 120

/** What happened in the shop, in the order of its time, whoever planned it. What lies after now has not happened. */
export class Timeline {
  private readonly days = new Map<string, { at: string; happen: () => void }[]>()

  constructor(private readonly now: string) {}

  plan(at: string, happen: () => void) {
    if (at > this.now) return
    const day = at.slice(0, 10)
    const events = this.days.get(day) ?? []
    events.push({ at, happen })
    this.days.set(day, events)
  }

  /** One event may plan others, also for the same day. */
  run(from: string) {
    for (let day = from; day <= this.now.slice(0, 10); day = addDays(day, 1)) {
      const events = this.days.get(day)
      let sorted = 0
      while (events?.length) {
        if (events.length !== sorted) events.sort((a, b) => b.at.localeCompare(a.at))
        const next = events.pop()
        sorted = events.length
        next?.happen()
      }
    }
  }
}

/** What all seeds of the business share. */
export interface Scene extends SeedContext {
  data: MerchantData
  timeline: Timeline
  /** Everybody who works in a store. */
  staff: Record<string, Employee[]>
  /** What can be picked as it is: of goods in several forms, one of these. */
  goods: Goods[]
  services: Service[]
}

export function sceneOf(data: MerchantData, context: SeedContext): Scene {
  const { stores, employees, goods, services } = data
  const families = new Set(goods.map(({ MainGoodsID }) => MainGoodsID))
  const isSingle = ({ GoodsType, GoodsID }: Goods) => GoodsType !== 100 && !families.has(GoodsID)
  const staffOf = (StoreID: string) => employees.filter((employee) => employee.StoreID === StoreID && !employee.Tag)
  return {
    ...context,
    data,
    timeline: new Timeline(context.now),
    staff: Object.fromEntries(stores.map(({ StoreID }) => [StoreID, staffOf(StoreID)])),
    goods: goods.filter((item) => !item.SaleTag && item.Price && isSingle(item)),
    services: services.filter(({ SaleTag }) => !SaleTag),
  }
}

/** Customers of one store on an ordinary day. */
const BUSY = { mei: 4, qmei: 6, canyin: 6, fuzhuang: 4, lingshou: 5, pet: 6, jiaopei: 3 }

/** Business has grown: the days of the last weeks were busier than those before. */
export const customersOn = ({ trade, random }: Scene, daysAgo: number) =>
  Math.round((BUSY[trade] + random.int(-1, 2)) * (daysAgo > 40 ? 0.25 : 1))

/** The hours in which a store had customers on a business day; today they end a few minutes ago. */
export function openHours({ ReserveBegTime, ReserveEndTime, DayCutoff }: Store, day: string, { now, today }: Scene) {
  const opening = `${day} ${ReserveBegTime}:00`
  if (day !== today) return { from: opening, until: `${day} ${ReserveEndTime}:00` }
  const dayBegins = `${day} ${DayCutoff}`
  const last = addMinutes(now, -8)
  const until = last > dayBegins ? last : dayBegins
  return { from: opening < addMinutes(until, -90) ? opening : dayBegins, until }
}

/** Some moment in between. */
export function momentIn({ from, until }: { from: string; until: string }, { random }: Scene) {
  const minutes = (Date.parse(`${until}Z`) - Date.parse(`${from}Z`)) / 60_000
  return addMinutes(from, Math.floor(random.next() * minutes))
}
