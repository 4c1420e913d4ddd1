/*
 * Tests two store pages that are opened as windows over a signed-in till: the switcher, which
 * shows takings and changes the current store, and a list that leads to a page for each store.
 * Both are checked by what they ask the backend, what they show, and what they leave behind in the
 * shell. The clock is set to a moment in working hours for all tests here.
 */
import { expect, inPage, openTestWindow, shown, signIn, test, today, WORKING_HOURS, type Page } from '../support'

test.use({ moment: WORKING_HOURS })

const TILL = 'till'

const openWindow = (page: Page, url: string) =>
  inPage(
    page,
    TILL,
    (shell, url) =>
      shell.windows.openWithBar({
        name: url,
        title: url,
        url,
        navigationBar: { leftButtons: [{ text: 'Back' }], rightButtons: [{ text: ' This month ' }] },
      }),
    url,
  )

test.beforeEach(async ({ page }) => {
  await openTestWindow(page, TILL)
  await signIn(page, TILL)
})

test('the store switcher shows the takings of a period, and makes a store the current one', async ({ page }) => {
  const name = 'cutsom_changeStore_index'
  const switcher = shown(page, name)
  const stores = switcher.getByRole('article')
  // The wait is set up before the window opens, since the request may leave as soon as the page
  // loads.
  const asked = page.waitForRequest(/AppV2StoreListStd/)
  await openWindow(page, name)
  // The first seven characters of today are the year and month, so 2024-05-17 would give
  // 2024-05-01.
  expect(new URL((await asked).url()).searchParams.get('beginDate')).toBe(`${(await today(page)).slice(0, 7)}-01`)
  await expect(stores).toHaveCount(2)
  await expect(stores.first()).toContainText(/This month.*Top up.\d/)

  await page.getByRole('button', { name: 'This month' }).click()
  const calendar = page.frameLocator('iframe[title^=CalendarClass_]')
  await calendar.getByRole('button', { name: 'Last month' }).click()
  await calendar.getByRole('button', { name: 'Confirm' }).click()
  // The button in the navigation bar takes the name of the chosen period, as the cards do below.
  await expect(page.getByRole('button', { name: 'Last month' })).toBeVisible()
  await expect(stores.first()).toContainText('Last month')

  // Registered before the tap, and it copies the session at the moment of the event: the new store
  // must already be saved when the event goes out.
  await inPage(page, TILL, (shell) =>
    shell.events.on('init_root_frameGroup', () => Object.assign(window, { switched: shell.prefs.get('session') })),
  )
  await stores.last().click()
  await expect(page.locator(`iframe[title=${name}]`)).toHaveCount(0)
  const session = await inPage(page, TILL, () => (window as unknown as { switched: string }).switched)
  expect(JSON.parse(session)).toMatchObject({ storeID: 'S1000015', timeZoneIana: 'Asia/Shanghai' })

  // Opened again, the switcher marks the new store, and that one alone.
  await openWindow(page, name)
  await expect(stores.filter({ hasText: 'Current store' })).toHaveText([/湖畔店/])
})

test('a list per store leads to the page of the store, and follows changes of the stores', async ({ page }) => {
  await openWindow(page, 'test_store_list')
  const stores = shown(page, 'test_store_list').getByRole('button')
  await expect(stores).toHaveCount(2)
  await expect(stores.first()).toContainText('010-80000101')
  await expect(stores.first()).toContainText('1 printers')

  // The list has already loaded, so this waits for a second request, caused by the event.
  const again = page.waitForRequest(/APP_V2MStore/)
  await inPage(page, TILL, (shell) => shell.events.send('reload_m_storelist'))
  await again

  await stores.last().click()
  const settings = 'Printers of 花间小筑·湖畔店'
  await expect(shown(page, settings).getByRole('heading')).toBeVisible()
  // The comparison is exact: the page is handed these two fields and nothing else of the store.
  expect(await inPage(page, settings, (shell) => shell.page.pageParam)).toEqual({
    StoreID: 'S1000015',
    StoreDesc: '花间小筑·湖畔店',
  })
})
