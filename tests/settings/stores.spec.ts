import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  askRecord,
  currentSession,
  expect,
  front,
  logInAs,
  open,
  pressBack,
  pull,
  tabPage,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

const STORE = 'data_setting_store_store_detail'
const BRAND = 'data_setting_store_brand_detail'

const field = (page: Page, name: string) => front(page).getByRole('textbox', { name, exact: true })

async function save(page: Page, editor: string) {
  await tap(page, 'Save')
  await answer(page)
  await expect(toast(page, 'Saved')).toBeVisible()
  await expect.poll(() => windows(page)).not.toContain(editor)
}

async function search(page: Page, label: string, text: string) {
  await field(page, label).click()
  await front(page).getByRole('searchbox').fill(text)
  await front(page).getByRole('option').click()
}

test('a store is saved unchanged, then with new settings', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID, storeDesc } = await currentSession(page)
  const stored = () => askRecord(page, 'APP_V2MStore', { StoreID })
  const before = await stored()
  const list = await open(page, 'data_setting_store_store_list')

  await list.getByText(storeDesc).click()
  await expect(front(page).locator('input[type=tel]')).toHaveValue(/555/)
  await save(page, STORE)
  expect(await stored()).toEqual(before)

  await list.getByText(storeDesc).click()
  await field(page, 'Branch name').fill('Uptown')
  await front(page).getByRole('switch', { name: 'Take appointments' }).click()
  await search(page, 'Store time zone', 'asia shang')
  await field(page, 'Day cutoff').click()
  await answer(page, 'Back') // closes the sheet alone
  await expect(front(page).getByRole('dialog')).toHaveCount(0)
  await field(page, 'Day cutoff').click()
  // Wait for the sheet to stand still. A click that is retried scrolls the wheel, and then misses.
  await front(page).getByRole('button', { name: 'Confirm' }).click({ trial: true })
  await front(page).locator('.van-picker-column').first().getByText('05').click()
  await expect(front(page).locator('.van-picker-column__item--selected')).toHaveText(['05', '00'])
  await tap(page, 'Confirm')
  await expect(field(page, 'Day cutoff')).toHaveValue('05:00')
  await save(page, STORE)
  await expect(list.getByText('Uptown')).toBeVisible()
  expect(await stored()).toEqual({
    ...before,
    StoreDesc: 'Uptown',
    IsReserve: 0,
    TimeZoneIana: 'Asia/Shanghai',
    TimeZoneMssql: 'China Standard Time',
    DayCutoff: '05:00:00',
  })
})

test('the brand is saved unchanged, and a new currency shows on the open home', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const before = await askRecord(page, 'APP_V2MMerchant')
  await open(page, BRAND)
  await save(page, BRAND)
  expect(await askRecord(page, 'APP_V2MMerchant')).toEqual(before)

  const symbol = tabPage(page).locator('.price .symbol').first()
  await expect(symbol).toHaveText('$')
  await open(page, BRAND)
  await expect(front(page).locator('[class*=--required]')).toContainText(['Currency symbol'])
  await front(page).locator('[name=CurrencyCode]').click()
  await front(page).getByRole('searchbox').fill('EUR —')
  await front(page).getByRole('option').click()
  await expect(front(page).locator('[name=CurrencySymbol]')).toHaveValue('€')
  await save(page, BRAND)
  await expect(symbol).toHaveText('€')
  expect(await askRecord(page, 'APP_V2MMerchant')).toEqual({ ...before, CurrencySymbol: '€', CurrencyCode: 'EUR' })
})

test('a store is connected to Douyin and to Meituan', async ({ page, context }) => {
  async function authorize() {
    await tap(page, 'Authorize')
    const [outside] = await Promise.all([context.waitForEvent('page'), page.getByRole('link').click()])
    await outside.getByRole('link', { name: 'Connect this store' }).click()
    await expect(outside.getByText('The store is connected.')).toBeVisible()
    await outside.close()
    await pressBack(page)
    await expect.poll(() => windows(page)).not.toContain('douyin_getOAuthUrl')
  }
  await logInAs(page, accounts.beauty.owner)
  const { storeID: StoreID, storeDesc } = await currentSession(page)

  const douyin = await open(page, 'data_setting_store_douyin_meituan_verify_douyin')
  await expect(douyin.getByText('Not connected')).toBeVisible()
  await authorize()
  await expect(async () => {
    await pull(page, 200, 300)
    await expect(douyin.getByText(storeDesc)).toBeVisible({ timeout: 2000 })
  }).toPass()

  await open(page, 'data_setting_store_douyin_meituan_verify_meituan')
  await field(page, 'Meituan store ID').fill('A&B #1')
  await authorize()
  expect(await askRecord(page, 'APP_V2MStore', { StoreID })).toMatchObject({ MeiTuanStoreID: 'A&B #1' })
})

test('a reply without a brand cannot be saved over', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await page.route('**/APP_V2MMerchant*', (route) => route.fulfill({ json: { success: true, data: null } }))
  const screen = await open(page, BRAND)
  await expect(screen.getByRole('button', { name: 'Try again' })).toBeVisible()
})
