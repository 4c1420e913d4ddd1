/*
 * Maps settings screens to the account, parameters or action each is shown with, as one example or
 * a named list.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Examples, type Page } from '../support'

const account = accounts.restaurant.owner

/**
 * Looks the store up when the example runs, so no identifier is fixed here; the account must have
 * at least one store.
 */
async function firstStore(page: Page) {
  const [{ StoreID, StoreDesc }] = await ask(page, 'APP_V2MStore')
  return { StoreID, StoreDesc }
}

export const configurationExamples = {
  data_setting_index: [
    { name: 'salon', account: accounts.salon.owner },
    { name: 'restaurant', account },
  ],
  data_setting_systemConfig_index: { account: accounts.salon.owner },
  data_setting_payType_index: {},
  data_setting_backup_index: { act: (screen) => screen.getByRole('switch').click() },
  data_setting_catering_fee_storelist: {},
  data_setting_catering_fee_detail: { account, params: firstStore },
  data_setting_distribution_maiyatian_storelist: { account },
  data_setting_distribution_maiyatian_detail: { account, params: firstStore },
} satisfies Examples
