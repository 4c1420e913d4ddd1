import { accounts } from '@/demo-backend/accounts'
import type { ShellHost } from '@/shell/types'
import { control, expect, homePage, inPage, logInAs, openTab, shown, tabPage, test, toast } from '../support'

const { beauty, restaurant } = accounts
const shop = accounts.shop

const ALL = ['Home', 'Orders', 'Analytics', 'Me']
const THREE = ['Home', 'Orders', 'Me']
const STORE = 'Store revenue'
const OWN = 'My performance'

for (const { who, account, tabs, figures, items } of [
  { who: 'the owner of a beauty shop', account: beauty.owner, tabs: ALL, figures: STORE, items: 10 },
  { who: 'the manager of a beauty shop', account: beauty.manager, tabs: ALL, figures: STORE, items: 9 },
  { who: 'an employee of a beauty shop', account: beauty.employee, tabs: THREE, figures: OWN, items: 9 },
  { who: 'the owner of a restaurant', account: restaurant.owner, tabs: THREE, figures: STORE, items: 10 },
  { who: 'the manager of a restaurant', account: restaurant.manager, tabs: THREE, figures: STORE, items: 9 },
  { who: 'an employee of a restaurant', account: restaurant.employee, tabs: THREE, figures: STORE, items: 9 },
  { who: 'the owner of a shop abroad', account: shop.owner, tabs: THREE, figures: STORE, items: 8 },
  { who: 'the manager of a shop abroad', account: shop.manager, tabs: THREE, figures: STORE, items: 7 },
  { who: 'an employee of a shop abroad', account: shop.employee, tabs: THREE, figures: STORE, items: 7 },
]) {
  test(`${who} finds the right tabs`, async ({ page }) => {
    await logInAs(page, account)
    await expect(homePage(page).getByRole('tab')).toHaveText(tabs)
    await expect(tabPage(page).getByText(figures)).toBeVisible()
    await openTab(page, 'Me')
    await expect(tabPage(page).getByText(account, { exact: true })).toBeVisible()
    await expect(tabPage(page).getByRole('list').getByRole('button')).toHaveCount(items)
  })
}

test('an owner looks at the home of the employees, and finds it again after a restart', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const home = homePage(page)
  await home.getByRole('button', { name: 'Employee view' }).click()
  await expect(tabPage(page).getByText(OWN)).toBeVisible()
  await page.reload()
  await expect(tabPage(page).getByText(OWN)).toBeVisible()
  await home.getByRole('button', { name: 'Manager view' }).click()
  await expect(tabPage(page).getByText(STORE)).toBeVisible()
})

test('after a change of the store the home starts anew, in that store', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const home = homePage(page)
  await openTab(page, 'Analytics')
  await home.getByRole('button', { name: 'Customers' }).click()
  await openTab(page, 'Home')
  await expect(home.getByRole('heading')).toHaveText('花间小筑·滨江店')
  await home.getByRole('button', { name: 'Switch store' }).click()
  await shown(page, 'Switch store').getByRole('button', { name: '湖畔店' }).click()
  await expect(home.getByRole('heading')).toHaveText('花间小筑·湖畔店')
  await openTab(page, 'Analytics')
  await expect(home.getByRole('button', { name: 'Business' })).toHaveAttribute('aria-pressed', 'true')
})

test('figures that could not be had are no zeros, and all is there after the next refresh', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const asked = /App_V2HomeRole1Data|AppV2EmployeeStore$/
  await page.route(asked, (route) => route.abort())
  await page.reload()
  const takings = tabPage(page).getByRole('button', { name: STORE })
  const title = homePage(page).getByRole('heading')
  await expect(takings).toHaveText(`${STORE}–`)
  await expect(title).toHaveText('Home')

  await page.unroute(asked)
  await tabPage(page).getByRole('button', { name: 'Try again', exact: true }).click()
  await expect(takings).toHaveText(/¥\d/)
  await expect(tabPage(page).getByText('This could not be loaded.')).toBeHidden()
  await inPage(page, 'homeTabs2_index', (shell) => shell.events.send('reload_home'))
  await expect(title).toHaveText('花间小筑·滨江店')
})

test('figures stay where they are when the phone is picked up before its network is back', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await expect(tabPage(page).getByRole('button', { name: STORE })).toHaveText(/¥\d/)
  await page.route(/App_V2HomeRole1Data/, (route) => route.abort())
  await control(page, (controls) => controls.resume())
  await expect(toast(page, 'Network error')).toBeVisible()
  await expect(tabPage(page).getByText('This could not be loaded.')).toHaveCount(0)
})

type Report = (event: { action: number; result: object }) => void
type Host = Window & ShellHost & { tellOfNotice?: Report }

test('a tapped notice waits for the home, even one without its store list, then brings its tab to the front', async ({
  page,
}) => {
  await page.route(/AppV2EmployeeStore$/, (route) => route.abort())
  // A browser has no push module; pages find this one in a phone's place.
  await page.addInitScript(() => {
    const host = window as Host
    if (host.parent !== host) return
    const tsrMobPush = {
      submitPolicyGrantResult: (_options: object, done: () => void) => done(),
      getRegistrationID: (_options: object, done: (answer: object) => void) => done({ regId: 'phone-1' }),
      addpushReceiver(_options: object, report: Report) {
        report({ action: 2, result: { clickScript: '{"action":"switchTab","href":"homeTabs2_mine_index"}' } })
      },
    }
    let shellOf: ShellHost['shellOf']
    Object.defineProperty(host, 'shellOf', {
      set: (given: ShellHost['shellOf']) => (shellOf = given),
      get: () => (target: Window) => {
        const shell = shellOf!(target)
        const device = Object.create(shell!.device, { systemType: { value: 'android' } })
        return {
          ...shell,
          device,
          modules: { get: (name: string) => (name === 'tsrMobPush' ? tsrMobPush : undefined) },
        }
      },
    })
  })
  const registered = page.waitForRequest('**/push/device/register')
  await logInAs(page, beauty.employee)
  expect((await registered).postDataJSON()).toMatchObject({ platform: 2, registrationId: 'phone-1', locale: 'en-US' })
  await expect(homePage(page).getByRole('tab', { name: 'Me', exact: true })).toHaveAttribute('aria-selected', 'true')
})

test('the code for spending notices is saved as a picture', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await openTab(page, 'Me')
  await tabPage(page).getByRole('button', { name: 'Spending notices' }).click()
  const code = shown(page, 'Spending notices')
  const picture = code.getByAltText('Spending notices')
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(200)
  const download = page.waitForEvent('download')
  await code.getByRole('button', { name: 'Save to album' }).click()
  expect((await download).suggestedFilename()).toMatch(/^\w{32}\.jpg$/)
  await expect(page.getByText('Saved successfully')).toBeVisible()
})

test('the older home asks before something is added in another store than the own one', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await inPage(page, 'homeTabs2_index', (shell) => {
    const session = JSON.parse(shell.prefs.get('session')!)
    void shell.prefs.set('session', JSON.stringify({ ...session, storeID: 'S1000015', storeDesc: '湖畔店' }))
    shell.windows.open({ name: 'older', url: 'homeTabs_index' })
  })
  const older = shown(page, 'homeTabs_index')
  await expect(older.getByRole('heading')).toHaveText('湖畔店')
  const add = older.getByRole('tab', { name: 'Add' })
  await add.click()
  await expect(page.getByText('You are currently at [湖畔店] store, continue?')).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.locator('iframe[title=cutsom_addMenu_index]')).toHaveCount(0)
  await add.click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.locator('iframe[title=cutsom_addMenu_index]')).toBeVisible()
  await expect(add).toHaveAttribute('aria-selected', 'false')
})

for (const [trade, { owner }] of Object.entries({ beauty, restaurant })) {
  test(`a pull brings the ${trade} workbench that failed to load`, async ({ page }) => {
    await page.route('**/App_V2EmployeeConfig*', (route) => route.abort())
    await logInAs(page, owner)
    const retry = tabPage(page).getByRole('button', { name: 'Try again' }).first()
    await expect(retry).toBeVisible()
    await page.unroute('**/App_V2EmployeeConfig*')
    await retry.press('F5')
    await expect(tabPage(page).locator('.tile').nth(2)).toBeVisible()
  })
}
