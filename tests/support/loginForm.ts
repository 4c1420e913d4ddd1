import { expect, type Page } from '@playwright/test'
import { DEMO_PASSWORD } from '@/demo-backend/accounts'
import type { Code } from '@/demo-backend/world'
import { shown } from './inPage'

export const loginPage = (page: Page) => shown(page, 'login')

export async function agreeToPolicies(page: Page) {
  const login = loginPage(page)
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: 'Agree', exact: true }).click()
  await expect(login.getByRole('checkbox')).toBeChecked()
}

/** Fills the login page in and taps the button; an account with "@" goes by mail. */
export async function enterAccount(page: Page, account: string, password = DEMO_PASSWORD) {
  const login = loginPage(page)
  const byMail = account.includes('@')
  await login.getByRole('button', { name: byMail ? 'Email login' : 'Mobile login' }).click()
  await login.getByPlaceholder(byMail ? 'Enter email address' : 'Enter mobile number').fill(account)
  await login.getByPlaceholder('Enter password').fill(password)
  await login.getByRole('button', { name: 'Log in', exact: true }).click()
}

/** The newest of the wanted codes. It may still be on its way. */
async function newestCode(page: Page, isWanted: (code: Code) => boolean) {
  let newest: Code | undefined
  await expect(async () => {
    const codes: Code[] = (await (await page.request.get('/demo/codes')).json()).data
    newest = codes.findLast(isWanted)
    expect(newest).toBeDefined()
  }).toPass({ timeout: 15_000 })
  return newest!.code
}

/** The code that was sent last to a number or address, as a developer finds it. A picture may be newer. */
export const lastCode = (page: Page) => newestCode(page, ({ target }) => target !== 'captcha')

/** What the newest picture says. */
export const pictureCode = (page: Page) => newestCode(page, ({ target }) => target === 'captcha')
