import { accounts } from '@/demo-backend/accounts'
import { ask, type Example, type Examples, type Page } from '../support'

/** The seeded card of the highest tier that has money on it. The higher tiers come with gifts. */
async function bestCard(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 40 })
  const cards = await Promise.all(
    members.map(async ({ MemberID, UserName }) =>
      (await ask(page, 'APP_MemberDebitCard', { MemberID })).map((card) => ({ ...card, UserName })),
    ),
  )
  const { MemberID, UserName, CardID, CardIdx } = cards
    .flat()
    .filter(({ Amount }) => Amount > 200)
    .sort((one, other) => other.CardIdx - one.CardIdx)[0]
  return { MemberID, UserName, CardID, CardIdx }
}

const card = { account: accounts.salon.owner, params: bestCard }

/** Picks the first service with this control and goes on to the review. */
const review =
  (control: string): Example['act'] =>
  async (screen) => {
    await screen.locator(control).first().click()
    await screen.locator('footer .van-button--primary').click()
  }

export const consumptionExamples = {
  order_debitcard_consume_index: [
    card,
    { ...card, name: 'gifts', act: (screen) => screen.getByRole('tab').first().click() },
    { ...card, name: 'review', act: review('.stepper .plus') },
  ],
  order_debitcard_consume_v2_index: [card, { ...card, name: 'review', act: review('[role=checkbox]') }],
} satisfies Examples
