/*
 * Lists sample states of the printing windows, keyed by window name, for the most part with the
 * bistro's owner. Windows that belong to a store get its ID from the current session through
 * `store`, and `onTab` builds the variants that differ in the tab they show.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, currentSession, type Example, type Examples, type Page } from '../support'

const account = accounts.bistro.owner

const store = async (page: Page) => ({ StoreID: (await currentSession(page)).storeID })

/**
 * `index` counts from zero, so the footer example with 4 clicks the fifth tab.
 */
const onTab = (name: string, index: number): Example => ({
  name,
  account,
  act: (screen) => screen.getByRole('tab').nth(index).click(),
})

export const printingExamples = {
  data_setting_print_canyin_goods: [
    { name: 'printers', account, params: store },
    { name: 'goods', account, params: store, act: (screen) => screen.locator('.van-cell').first().click() },
  ],
  data_setting_print_canyin_goods_label: { account, params: store },
  data_setting_print_canyin_goods_label_storelist: { account },
  data_setting_print_canyin_goods_storelist: { account },
  data_setting_print_cloudPrint_index: { account, params: store },
  data_setting_print_cloudPrint_modify: [
    { name: 'new', account },
    {
      name: 'label printer',
      account,
      // Asks for the store's printers and takes the first whose PrintType is 3, so no device
      // number is fixed here. If there is none, PrintDeviceNO is undefined.
      async params(page) {
        const printers = await ask(page, 'PC_PrintDeviceStd', await store(page))
        return { UpdateFlag: 'U', PrintDeviceNO: printers.find(({ PrintType }) => PrintType === 3)?.PrintDeviceNO }
      },
    },
  ],
  data_setting_print_cloudPrint_printLog: { account: accounts.restaurant.owner },
  data_setting_print_cloudPrint_storelist: {},
  data_setting_print_index: { account },
  data_setting_print_print_help: { account },
  data_setting_print_template_index: { account },
  data_setting_print_template_kitchen: [onTab('mode', 0), onTab('heading', 1)],
  data_setting_print_template_receipt: [onTab('heading', 0), onTab('footer', 4)],
} satisfies Examples
