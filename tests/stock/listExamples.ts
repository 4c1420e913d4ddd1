/*
 * Lists the stock pages to show as examples, with the account, the parameters and the taps each
 * one needs. A page with two states gets an array of examples, built by `withTap`.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Example, type Examples } from '../support'

const account = accounts.shop.owner

/** A list as it opens, and after a tap on the first button of this name. */
const withTap = (name: RegExp): Example[] => [
  { name: 'list', account },
  {
    name: 'opened',
    account,
    async act(screen) {
      await screen.getByRole('button', { name }).first().click()
      // The example is ready only when the dialog is there. Its name must contain `warehouse` in
      // lower case.
      await screen.getByRole('dialog', { name: /warehouse/ }).waitFor()
    },
  },
]

export const listExamples = {
  stock_adjust_list: { account },
  stock_check_list: { account },
  stock_out_list: { account },
  stock_trans_list: withTap(/All receiving warehouses/),
  stock_storage_list: { account },
  stock_storage_detail: {
    account,
    // The number is looked up when the example runs, so it always belongs to a warehouse that
    // exists.
    params: async (page) => ({ UpdateFlag: 'U', StockNO: (await ask(page, 'APP_StockStorageStd'))[0].StockNO }),
  },
  stock_inventory_goods_list: withTap(/By warehouse/),
  stock_inventory_consumable_list: {},
  stock_inventory_batch_list: { account },
  stock_inventory_batch_edit: {
    account,
    // The whole first batch found becomes the parameters of the editor.
    params: async (page) => (await ask(page, 'APP_StockBatchInfoStd', { BatchNO: 'B' }))[0],
    act: (screen) => screen.getByRole('textbox').last().click(),
  },
  stock_inventory_batch_log_list: { account },
  stock_log_list: { account },
  stock_inventory_warning_list: { account },
  stock_inventory_expire_warning_list: { account, act: (screen) => screen.locator('[aria-expanded]').first().click() },
} satisfies Examples
