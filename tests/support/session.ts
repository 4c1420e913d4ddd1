import { randomUUID } from 'node:crypto'
import { expect, type Page } from '@playwright/test'
import type { Session } from '@/core/backend/session'
import { sessionOf } from '@/core/backend/sessionRecord'
import { DEMO_PASSWORD } from '@/demo-backend/accounts'
import { homePage } from './screens'

interface SignInOptions {
  /** The app's language, such as `zh-CN`. English by default. */
  locale?: string
}

/** Signs in at the backend. The next document that loads finds the session stored, as after an earlier login. */
export async function storeSession(page: Page, account: string, { locale }: SignInOptions = {}) {
  const data = { mobile: account, password: DEMO_PASSWORD }
  const reply = await (await page.request.post('/userApi/loginMerchantApp', { data })).json()
  if (!reply.success) throw new Error(`${account} cannot sign in: ${reply.message}`)
  const preferences = {
    session: JSON.stringify(sessionOf(reply.data)),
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
