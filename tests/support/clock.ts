// Every browser in the tests has a clock of its own, for its pages and its demo data. It begins at a fixed moment and
// goes on from there, so that no check depends on the day and the hour of the run.
import type { BrowserContext, Page } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'

/** A Wednesday: noon in the Chinese stores, and the late morning in those abroad, when China has the same date. */
const NOON_IN_CHINA = '2026-10-14T12:00:00+08:00'
const MORNING_ABROAD = '2026-10-14T10:30:00-04:00'

/**
 * `test.use({ moment: WORKING_HOURS })` keeps to one of these. It suits tests that follow a sale into the day's figures:
 * what is sold after midnight belongs to the day before.
 */
export const WORKING_HOURS = 'working hours'

/** `MOMENT=2027-01-01T00:20:00+08:00` lets all tests begin then that don't pick a moment. */
const { MOMENT = WORKING_HOURS } = process.env

/** The date on which the tests begin. */
export const FIRST_DAY = (MOMENT === WORKING_HOURS ? NOON_IN_CHINA : MOMENT).slice(0, 10)

/** Of the browsers that keep the hours of the store in which somebody signs in: when they began. */
const begun = new WeakMap<BrowserContext, string>()

/**
 * Runs in every document ahead of its own scripts. Playwright's clock builds on this one: install it without a time. Its
 * `setSystemTime` is right only in documents that are open already.
 */
function shiftDate() {
  if (origin === 'null') return // a blank document, or an error page of the browser, has no cookies
  const ahead = Number(/demo_clock=(-?\d+)/.exec(document.cookie)?.[1] ?? 0)
  const RealDate = Date
  const now = () => RealDate.now() + ahead
  window.Date = new Proxy(RealDate, {
    construct: (_, given, target) => Reflect.construct(RealDate, given.length ? given : [now()], target),
    apply: () => new RealDate(now()).toString(),
    get: (_, key) => (key === 'now' ? now : Reflect.get(RealDate, key)),
  })
}

const cookieOf = async (context: BrowserContext, name: string) =>
  (await context.cookies()).find((cookie) => cookie.name === name)

/** Sets the clock, for example to the next morning. Documents that are open keep their time: restart the app. */
export async function setClock(context: BrowserContext, moment: string) {
  const world = await cookieOf(context, 'demo_world')
  await context.addCookies([{ ...world!, name: 'demo_clock', value: String(Date.parse(moment) - Date.now()) }])
}

/** Lets the pages of this browser go by its clock. */
export const followClock = (context: BrowserContext) => context.addInitScript(shiftDate)

export async function startClock(context: BrowserContext, moment = MOMENT) {
  if (moment === WORKING_HOURS) begun.set(context, NOON_IN_CHINA)
  await setClock(context, moment === WORKING_HOURS ? NOON_IN_CHINA : moment)
  await followClock(context)
}

/** Before somebody signs in: makes it working hours in the store, with data made for then. */
export async function openStore(page: Page, account: string) {
  const context = page.context()
  const store = Object.values(accounts).find((people) => Object.values(people).includes(account))
  const moment = store?.owner.includes('@') ? MORNING_ABROAD : NOON_IN_CHINA
  if (!store || !begun.has(context) || begun.get(context) === moment) return
  begun.set(context, moment)
  await page.request.post('/demo/reset')
  await setClock(context, moment)
}

/** What time it is for the pages and the demo data of this browser. */
export async function now(page: Page) {
  const clock = await cookieOf(page.context(), 'demo_clock')
  return new Date(Date.now() + Number(clock!.value))
}

/** The date in a time zone; the phone of the tests is in Shanghai. */
export const today = async (page: Page, timeZone = 'Asia/Shanghai') =>
  (await now(page)).toLocaleDateString('sv', { timeZone })
