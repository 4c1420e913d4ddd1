import { accounts } from '@/demo-backend/accounts'
import { ask, currentSession, type Examples, type Page } from '../support'

const account = accounts.salon.owner

const store = async (page: Page) => ({ StoreID: (await currentSession(page)).storeID })
const employee = async (page: Page) => ({
  UpdateFlag: 'U',
  EmployeeID: (await ask(page, 'APP_V2MEmployee', { Tag: 0 })).at(-1).EmployeeID,
})

export const staffExamples = {
  data_setting_store_brand_detail: { account },
  data_setting_store_douyin_meituan_verify_douyin: { account: accounts.beauty.owner },
  data_setting_store_douyin_meituan_verify_meituan: { account: accounts.beauty.owner },
  data_setting_store_employee_detail: [
    { name: 'new', account, params: { UpdateFlag: 'I' } },
    { name: 'stored', account, params: employee },
    { name: 'locked', account: accounts.beauty.employee, params: employee },
  ],
  data_setting_store_employee_list: { account },
  data_setting_store_employee_workStation_setting: { account, params: { WorkStationType: 1 } },
  data_setting_store_store_detail: { account, params: store },
  data_setting_store_store_list: { account },
} satisfies Examples
