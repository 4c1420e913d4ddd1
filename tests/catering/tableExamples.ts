/*
 * Describes the states in which the table pages are shown: the table list, moving and merging, the
 * order with its side menu, and the discounts. The parameters are looked up in the running backend
 * when an example starts, mostly from the first table under tag 1. The acts find buttons by their
 * place and not by their text, so a changed order of buttons changes what they tap.
 */
import { accounts } from '@/demo-backend/accounts'
import { control, type Example, type Examples, type Page } from '../support'
import { orderAt, tablesWith } from './tables'

const account = accounts.bistro.owner

/**
 * Throws when no table is listed under tag 1, because the first entry is taken for granted.
 */
async function seated(page: Page) {
  const { TableNO, PaperNO } = (await tablesWith(page, '1'))[0]!
  return { TableNO, PaperNO }
}

/**
 * Fixes the tag now and looks up the table later, when the example has a page: tag 0 shows the
 * move and tag 1 the merge.
 */
const moving = (TableTag: string) => async (page: Page) => ({ ...(await seated(page)), TableTag })

/** Opens the side menu and taps its entries by place, which holds in every language. */
const inMenu =
  (entry?: number, tapsLine = false): Example['act'] =>
  async (screen, page) => {
    // The order has to be on the screen before its menu is opened.
    await screen.getByRole('listitem').first().waitFor()
    await control(page, (controls) => controls.tapBar('right'))
    // Compared with undefined because 0 is a valid place. Places count from 0, so 4 taps the fifth
    // button and 6 the seventh.
    if (entry !== undefined) await screen.getByRole('dialog').getByRole('button').nth(entry).click()
    if (tapsLine) await screen.getByRole('listitem').first().getByRole('button').click()
    await page.waitForTimeout(400) // the popup slides in
  }

/**
 * Taps the second button of the footer, which leads to the payment.
 */
const settle: Example['act'] = (screen) => screen.locator('footer').getByRole('button').nth(1).click()

export const tableExamples = {
  order_catering_changTable_index: [
    { name: 'move', account, params: moving('0') },
    { name: 'merge', account, params: moving('1') },
  ],
  order_catering_table_detail: [
    { account, params: seated },
    { name: 'menu', account, params: seated, act: inMenu() },
    { name: 'discount', account, params: seated, act: inMenu(4, true) },
    { name: 'void', account, params: seated, act: inMenu(6, true) },
    { name: 'payment', account, params: seated, act: settle },
    { name: 'closed', account, params: async (page) => ({ TableNO: (await tablesWith(page, '0'))[0]!.TableNO }) },
    { name: 'payment in China', account: accounts.restaurant.owner, params: seated, act: settle },
  ],
  order_catering_table_goods_discount: {
    account,
    async params(page) {
      const table = await seated(page)
      // Takes the last line of the order, whose fields together with the table tell the page which
      // dish is meant; an order without lines would throw.
      const { Idx, RelContentID, SKU } = (await orderAt(page, table)).$1.at(-1)!
      return { ...table, Idx, RelContentID, SKU }
    },
  },
  order_catering_table_index: [{ account }, { name: 'China', account: accounts.restaurant.owner }],
  order_catering_table_order_detail: [
    { account, params: seated },
    { name: 'without number', account },
  ],
  order_catering_table_order_discount: { account, params: seated },
  order_catering_table_order_list: { account },
} satisfies Examples
