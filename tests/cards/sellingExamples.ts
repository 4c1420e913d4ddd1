/*
 * Builds example states of the selling screens, keyed by page name. The parameters of a page are
 * looked up in the backend when the example runs, and the sale examples of one page differ only in
 * how many steps they take past the ticked row.
 */
import type { FrameLocator } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import { ask, cardOwner, front, pickMember, type Example, type Examples, type Page } from '../support'

const account = accounts.salon.owner

async function member(page: Page) {
  const [{ MemberID, UserName }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  return { MemberID, UserName }
}

async function heldPackage(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 100 })
  // One of these 100 members must have a LastTimesID, or the destructuring throws.
  const { MemberID, UserName, LastTimesID } = members.find((member) => member.LastTimesID)
  // The value is two ids joined by an underscore: 'A_7' gives PaperNO 'A' and CardID '7'.
  const [PaperNO, CardID] = LastTimesID.split('_')
  return { MemberID, UserName, PaperNO, CardID }
}

/** Ticks the last row, and goes on by so many steps. */
const tickAndGoOn = (steps: number) => async (_screen: FrameLocator, page: Page) => {
  await front(page).getByRole('checkbox').last().click()
  for (let step = 0; step < steps; step++) await front(page).locator('footer .van-button--primary').first().click()
}

/**
 * The index of a name is its number of steps: 'picking' stops after the tick, 'review' goes on
 * once and 'payment' twice.
 */
const saleSteps = (params: Example['params'], names: string[]): Example[] =>
  names.map((name, steps) => ({ name, account, params, act: tickAndGoOn(steps) }))

export const sellingExamples: Examples = {
  order_debitcard_add_index: saleSteps(member, ['picking', 'review', 'payment']),
  order_times_add_index: saleSteps(member, ['picking', 'review', 'payment']),
  order_times_consume_index: saleSteps(heldPackage, ['picking', 'review']),
  order_debitcard_recharge_index: [
    { name: 'no member', account },
    {
      name: 'cards',
      account,
      async act(screen, page) {
        const { member } = await cardOwner(page)
        await screen.getByRole('button').click()
        await pickMember(page, member)
        await screen.locator('section').first().waitFor()
      },
    },
  ],
}
