/*
 * Sets up example runs of the table settings pages and of one calling page, keyed by name: the
 * account that signs in, the parameters to open with and, for some, an action to carry out once
 * the page is there. Parameters that depend on the store are async functions of the Playwright
 * page, so they are worked out from the session and the table records of that moment.
 */
import { accounts } from '@/demo-backend/accounts'
import { askRecord, currentSession, type Examples, type Page } from '../support'

const account = accounts.bistro.owner

const store = async (page: Page) => ({ StoreID: (await currentSession(page)).storeID })
/**
 * Returns both result sets: the rows of $1 carry a CateNO and those of $2 are tables. The entries
 * below take the first row, so the store needs at least one of each.
 */
const tables = async (page: Page) => askRecord(page, 'PC_TableDos', { ...(await store(page)), Tag: '0' })

export const tableSettingsExamples = {
  data_setting_table_open_table_setting_index: [
    { name: 'items', account, params: store },
    {
      name: 'picker',
      account,
      params: store,
      async act(screen) {
        await screen.locator('.link-button').click()
        // A trial click waits until the checkbox could be clicked but doesn't click it, so the
        // picker proves to be ready and its choice stays as it was.
        await screen.getByRole('checkbox').first().click({ trial: true })
      },
    },
  ],
  data_setting_table_open_table_setting_storelist: { account },
  data_setting_table_table_manager_cate: {
    account,
    params: async (page) => ({ UpdateFlag: 'U', CateNO: (await tables(page)).$1[0].CateNO }),
  },
  data_setting_table_table_manager_detail: [
    {
      name: 'table',
      account,
      // The record is spread first, so that UpdateFlag and CanYin_ServeType0 win over fields of
      // the same name in it.
      params: async (page) => ({ ...(await tables(page)).$2[0], UpdateFlag: 'U', CanYin_ServeType0: 1 }),
    },
    { name: 'batch', account, params: async (page) => ({ ...(await store(page)), UpdateFlag: 'I', Mode: 'batch' }) },
  ],
  data_setting_table_table_manager_list: { account, params: store },
  data_setting_table_table_manager_storelist: { account },
  data_setting_table_table_manager_table_pic: {
    account: accounts.restaurant.owner,
    params: store,
    act: (screen) => screen.locator('article img').first().waitFor(),
  },
  data_setting_table_table_manager_table_pic_unified: {
    account,
    params: store,
    act: (screen) => screen.locator('article img').first().waitFor(),
  },
  order_catering_calling_pickUp: { account },
} satisfies Examples
