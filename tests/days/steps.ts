import type { Locator } from '@playwright/test'
import { expect, pressBack, tabPage, tap, windows, type Page } from '../support'

/** An entry of the home. Its badge is a part of its name: "3 Arrears orders". */
export const entry = (page: Page, name: string) =>
  tabPage(page).getByRole('button', { name: new RegExp(`^(\\d+ )?${name}$`) })

export const openEntry = (page: Page, name: string) => entry(page, name).click()

/** A figure of the home, or the button that names their range. */
export const figure = (page: Page, label: string) =>
  tabPage(page).locator('.figure, button').filter({ hasText: label }).first()

/** The first number in the element. A figure of the home shows zero until it has loaded. */
export async function amountIn(element: Locator) {
  await expect(element).toContainText(/\d/)
  await expect(element.locator('xpath=ancestor-or-self::*[@aria-busy="true"]')).toHaveCount(0)
  return Number(/-?\d[\d,]*(\.\d+)?/.exec(await element.innerText())![0].replaceAll(',', ''))
}

/** An amount as English pages write it, without the currency. */
export const money = (amount: number) => amount.toLocaleString('en-US', { minimumFractionDigits: 2 })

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
