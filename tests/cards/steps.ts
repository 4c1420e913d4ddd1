/*
 * Gives tests short locators and multi-step gestures for the page in front; menu entries and
 * alerts are sought in the whole page instead. The locators match anew at each use, while the
 * functions that act must be awaited in order, since each leaves the screen where the next step
 * starts. Credits are read from the backend without touching the screen.
 */
import { answer, ask, currentSession, expect, front, pressBack, tap, type Page } from '../support'

export const bar = (page: Page) => front(page).locator('footer').first()
export const tab = (page: Page, name: string) => front(page).getByRole('tab', { name, exact: true }).click()
export const row = (page: Page, name: string | RegExp) => front(page).getByRole('checkbox', { name })
export const ticked = (page: Page) => front(page).getByRole('checkbox', { checked: true })
export const line = (page: Page, name: string) => front(page).getByRole('region', { name })

export const plus = (page: Page, service: string) =>
  front(page).locator('.row').filter({ hasText: service }).getByRole('button', { name: '+' }).click()

export async function chooseFromMenu(page: Page, action: string) {
  await answer(page, 'More')
  await page.getByText(action, { exact: true }).click()
}

export async function park(page: Page) {
  await chooseFromMenu(page, 'Park sale')
  await front(page).getByLabel('Service number', { exact: true }).fill('41')
  await tap(page, 'Save')
  await answer(page)
}

/** Types into the editor of a line's field, and goes back. */
export async function edit(page: Page, line: string, field: string, text: string) {
  await front(page).getByRole('region', { name: line }).getByRole('button', { name: field }).click()
  // Keys go to whatever has the focus, so text typed before the editor has it would be lost.
  await expect(front(page).getByRole('dialog').getByRole('textbox')).toBeFocused()
  await page.keyboard.type(text)
  await pressBack(page)
}

export async function acknowledge(page: Page, text: string) {
  await expect(page.getByRole('alertdialog')).toContainText(text)
  await answer(page)
}

/**
 * Goes back through one layer at a time: the Uses field, the dialog, then what lies beneath. The
 * waits in between keep a back press from reaching a layer that is still closing.
 */
export async function setUses(page: Page, editButton: string, uses: string) {
  await tap(page, editButton)
  await front(page).getByText('Uses', { exact: true }).first().click()
  await front(page).getByLabel('Uses', { exact: true }).fill(uses)
  await pressBack(page)
  await expect(front(page).getByLabel('Uses', { exact: true })).toBeHidden()
  await pressBack(page)
  await expect(front(page).getByRole('dialog')).toHaveCount(0)
  await pressBack(page)
}

/**
 * Returns what the signed-in user has earned on each of the member's lines of today, for sale and work together. An
 * order has the chosen minute and the seconds of its submit, so of two orders the later one may come first.
 */
export async function creditsOf(page: Page, MemberID: string) {
  const { token, userID, storeID: StoreID } = await currentSession(page)
  // Throws when the member has no visit in the store's list, so an order must exist first.
  const { ChargeDay } = (await ask(page, 'App_OrderStd_v3', { StoreID })).find((visit) => visit.MemberID === MemberID)
  // This request doesn't go through ask, so it passes the session's token itself.
  const response = await page.request.get('/fastApi/apiGet/dataObject/AppV2MemberOrderDtl', {
    params: { ChargeDay, MemberID, NonMember: 0 },
    headers: { Authorization: token },
  })
  const credits: Array<{ EmployeeID: string; SaleCommission: number; WorkCommission: number }> = (await response.json())
    .data.$3
  // Lines of other employees drop out and the rest keep their order; 3 for the sale and 2 for the
  // work give 5.
  return credits
    .filter(({ EmployeeID }) => EmployeeID === userID)
    .map((credit) => credit.SaleCommission + credit.WorkCommission)
}
