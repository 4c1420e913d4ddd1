import type { Page } from '@playwright/test'
import { ask } from './backend'
import { front } from './screens'

/** A member with just one stored-value card, which holds something. */
export async function cardOwner(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 20 })
  const owners = await Promise.all(
    members.map(async (member) => {
      const cards = await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })
      return { member, card: cards[0], isOnly: cards.length === 1 && cards[0].Amount > 0 }
    }),
  )
  return owners.find(({ isOnly }) => isOnly)!
}

/** Takes a member in the picker that has opened. */
export async function pickMember(page: Page, { UserName, Mobile2, MemberNO }: Record<string, string>) {
  await front(page).getByRole('searchbox').fill(UserName!)
  const text = [Mobile2, MemberNO].filter(Boolean).join(' - ')
  await front(page).locator('.member').filter({ hasText: UserName }).filter({ hasText: text }).click()
}
