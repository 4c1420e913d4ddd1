import { expect, logInAs, pressBack, tabPage, tap, windows, type Page } from '../support'

/** An entry of the home. Its badge is a part of its name: "3 Arrears orders". */
export const entry = (page: Page, name: string) =>
  tabPage(page).getByRole('button', { name: new RegExp(`^(\\d+ )?${name}$`) })

export const openEntry = (page: Page, name: string) => entry(page, name).click()

/** Opens an entry that is not on the home, from the page with all of them. */
export async function fromWorkbench(page: Page, name: string) {
  await openEntry(page, 'Workbench')
  await tap(page, name)
}

/** Goes back from window to window, as the user does, until the home is in front. */
export async function backHome(page: Page) {
  for (let { length } = await windows(page); length > 1; length--) {
    await pressBack(page)
    await expect.poll(async () => (await windows(page)).length).toBeLessThan(length)
  }
}

/** Another phone of the same merchant: it has a storage of its own, and the same demo data. Close its context at the end. */
export async function colleague(page: Page, account: string) {
  const cookies = await page.context().cookies()
  const context = await page.context().browser()!.newContext({ storageState: { cookies, origins: [] } })
  const phone = await context.newPage()
  await logInAs(phone, account)
  return phone
}
