/*
 * Describes the states in which the counter and table ordering pages are shown. An example can
 * name an account, a function that finds the page's parameters, and an act that taps the opened
 * page into the wanted state. The acts share one way to fill the cart and differ in the toolbar
 * buttons tapped afterwards.
 */
import type { FrameLocator } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import type { Example, Examples, Page } from '../support'
import { cartButton, mainButton, tile } from './menu'
import { tablesWith } from './tables'

const account = accounts.bistro.owner

/**
 * Takes the first table listed under tag 1 and passes on just the three fields the page needs;
 * without such a table this throws.
 */
async function params(page: Page) {
  const { TableNO, TableDesc, PaperNO } = (await tablesWith(page, '1'))[0]!
  return { TableNO, TableDesc, PaperNO }
}

/** Opens the popup of a dish, and taps some of its choices. */
async function choose(screen: FrameLocator, dish: string, ...choices: string[]) {
  await tile(screen, dish).click()
  const popup = screen.getByRole('dialog', { name: dish })
  for (const name of choices) await popup.getByRole('button', { name }).click()
  // The last button is handed back untapped, so an example can stop at the open popup while
  // withCart taps it to go on.
  return popup.getByRole('button').last()
}

const chooseDinner = (screen: FrameLocator) =>
  choose(screen, 'Dinner for two', 'Pork dumplings', 'Fries', 'Greens of the day')

/** Fills the cart, and then taps these buttons of the toolbar. */
const withCart =
  (...buttons: Array<typeof mainButton>): Example['act'] =>
  async (screen, page) => {
    // The double click adds two soups.
    await tile(screen, 'Tomato soup').dblclick()
    await (await choose(screen, 'House burger', 'Cheese', 'Bacon')).click()
    await (await chooseDinner(screen)).click()
    // The taps go in order: one on the main button leads to the review, and a second one from
    // there to the payment.
    for (const button of buttons) await button(screen).click()
    await page.waitForTimeout(400) // a popup slides in or out
  }

export const orderingExamples = {
  order_catering_kuaican_index: [
    { name: 'menu', account: accounts.restaurant.owner },
    { name: 'review', account, act: withCart(mainButton) },
    { name: 'payment', account, act: withCart(mainButton, mainButton) },
  ],
  order_catering_table_add: [
    { name: 'menu', account, params, act: withCart() },
    { name: 'options', account, params, act: (screen) => choose(screen, 'House burger', 'Bacon') },
    { name: 'combo', account, params, act: chooseDinner },
    { name: 'cart', account, params, act: withCart(cartButton) },
    { name: 'review', account, params, act: withCart(mainButton) },
  ],
} satisfies Examples
