import { randomUUID } from 'node:crypto'
import { expect, type Page } from '@playwright/test'
import type { Session } from '@/core/backend/session'
import { sessionOf } from '@/core/backend/sessionRecord'
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import { HOME, inPage } from './inPage'
import { followClock, openStore } from './clock'
import { homePage } from './screens'
import { prepareRoutes } from './test'

interface SignInOptions {
  /** The app's language, such as `zh-CN`. English by default. */
  locale?: string
}

async function newSession(page: Page, account: string) {
  const data = { mobile: account, password: DEMO_PASSWORD }
  const reply = await (await page.request.post('/userApi/loginMerchantApp', { data })).json()
  if (!reply.success) throw new Error(`${account} cannot sign in: ${reply.message}`)
  return JSON.stringify(sessionOf(reply.data))
}

/** Signs in while the app runs, through the page with this title, without starting the home. */
export async function signIn(page: Page, title: string, account = accounts.beauty.owner) {
  await inPage(page, title, (shell, session) => shell.prefs.set('session', session), await newSession(page, account))
}

/** Signs in at the backend. The next document that loads finds the session stored, as after an earlier login. */
export async function storeSession(page: Page, account: string, { locale }: SignInOptions = {}) {
  await openStore(page, account)
  const preferences = {
    session: await newSession(page, account),
    ...(locale && { app_locale: locale, app_locale_mode: 'manual' }),
  }
  await page.addInitScript(
    ({ preferences, mark }) => {
      // Only once, so that a test can sign out or change the store and then restart the app.
      if (window !== top || !location.host || sessionStorage.getItem(mark)) return
      sessionStorage.setItem(mark, 'stored')
      for (const cache of ['toolbar_config', 'emp_power', 'employee_config', 'tessarel_temp_prefs']) {
        localStorage.removeItem(cache)
      }
      for (const [key, text] of Object.entries(preferences)) localStorage.setItem(key, text)
    },
    { preferences, mark: randomUUID() },
  )
}

/** Starts the app signed in as a demo account, and waits for the home. */
export async function logInAs(page: Page, account: string, options?: SignInOptions) {
  await storeSession(page, account, options)
  await page.goto('./')
  await waitForHome(page)
}

/** Another phone of the same merchant: it has a storage of its own, and the same demo data. Close its context at the end. */
export async function colleague(page: Page, account: string) {
  const cookies = await page.context().cookies()
  const context = await page
    .context()
    .browser()!
    .newContext({ storageState: { cookies, origins: [] } })
  await Promise.all([followClock(context), prepareRoutes(context)])
  const phone = await context.newPage()
  await logInAs(phone, account)
  return phone
}

/** Changes the language of the running app, as the language switcher does. */
export async function switchLanguage(page: Page, locale: string) {
  await inPage(
    page,
    HOME,
    async (shell, locale) => {
      await Promise.all([shell.prefs.set('app_locale', locale), shell.prefs.set('app_locale_mode', 'manual')])
      shell.events.send('appLanguageChanged', { locale, mode: 'manual' })
    },
    locale,
  )
  await expect(page.frameLocator(`iframe[title=${HOME}]`).first().locator('html')).toHaveAttribute('lang', locale)
}

/** Starts the app again with what it has stored. */
export async function restart(page: Page) {
  await page.reload()
  await waitForHome(page)
}

async function waitForHome(page: Page) {
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
  await expect(page.locator('.launch')).toHaveCount(0)
}

export const currentSession = (page: Page) => page.evaluate((): Session => JSON.parse(localStorage.getItem('session')!))
