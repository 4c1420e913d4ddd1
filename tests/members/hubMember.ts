import { ask, type Page } from '../support'

/** A regular: several usable cards or packages, money on a card, and the most visits among such members. */
export async function regular(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 100 })
  return members
    .filter(({ DebitCard_Balance, LastTimesID, Mobile }) => DebitCard_Balance > 0 && LastTimesID && Mobile)
    .sort((a, b) => b.Day_Number - a.Day_Number)[0]
}
