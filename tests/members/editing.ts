import { expect } from '@playwright/test'
import { addDays } from '@/demo-backend/storeTime'
import { answer, ask, currentSession, front, post, tap, today, type Page } from '../support'

export const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })

export async function saveAndConfirm(page: Page) {
  await tap(page, 'Save')
  await answer(page)
}

/** Picks a day of the month that the open calendar shows. */
export async function pickDay(page: Page, day: string) {
  const calendar = front(page).getByRole('dialog', { name: 'Select date' })
  await calendar.locator(`[data-day="${day}"]`).click()
  await calendar.getByRole('button', { name: 'Confirm' }).click()
  await expect(calendar).toBeHidden()
}

/** Adds a member at the backend, and returns the parameters of the member's pages. */
export async function newMember(page: Page, fields: object = {}) {
  const { storeID: StoreID } = await currentSession(page)
  const { MemberID, UserName } = await post(page, 'App_V2MemberAdd', { UserName: 'Mary Ann Lee', StoreID, ...fields })
  return { MemberID, UserName }
}

export const membersNamed = (page: Page, Keyword: string) => ask(page, 'App_V2AllMember', { Keyword })

/** Returns the service log of one of the latest visits. */
export async function recentServiceLog(page: Page) {
  const since = addDays(await today(page), -4)
  for (const { MemberID } of await ask(page, 'App_V2AllMember', { start: 0, length: 40 })) {
    const [log] = await ask(page, 'App_V2MemberServiceLog', { MemberID })
    if (log?.ChargeDay > since) return log
  }
  throw new Error('The demo data has no recent service log.')
}
