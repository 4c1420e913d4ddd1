import { accounts } from '@/demo-backend/accounts'
import {
  agreeToPolicies,
  control,
  enterAccount,
  expect,
  homePage,
  HOME,
  inPage,
  logInAs,
  loginPage,
  shown,
  switchLanguage,
  tabPage,
  test,
} from '../support'

test.describe('in German', () => {
  test.use({ locale: 'de-DE' })

  test('the app says that it could not be loaded, and loads at the next try', async ({ page, expectFailure }) => {
    const logIn = loginPage(page).getByRole('button', { name: 'Anmelden', exact: true })
    const failure = page.getByText('Diese Seite konnte nicht geladen werden.')

    await page.route(/\/app\/index-.*\.js$/, (route) => route.abort(), { times: 1 })
    await page.goto('./')
    await expect(failure).toBeVisible()
    await page.getByRole('link', { name: 'Erneut versuchen' }).click()
    await expect(logIn).toBeVisible({ timeout: 60_000 }) // a whole start

    expectFailure(/Failed to load the language de-DE/)
    await page.route(/\/app\/de-DE-/, (route) => route.abort())
    await page.reload()
    await expect(failure).toBeVisible()
    await expect(page.getByRole('button', { name: 'Zurück' })).toHaveCount(0)
    await page.unroute(/\/app\/de-DE-/)
    await page.getByRole('button', { name: 'Erneut versuchen' }).click()
    await expect(logIn).toBeVisible({ timeout: 60_000 }) // a whole start
  })
})

test.describe('in a browser that is too old', () => {
  test.use({ locale: 'de-DE' })

  test('the app says so in place of the sign-in', async ({ page }) => {
    await page.addInitScript(() => delete (AbortSignal as Partial<typeof AbortSignal>).timeout)
    await page.goto('./')
    await expect(page.getByText('Dieser Browser ist zu alt für die App.')).toBeVisible()
    await expect(page.locator('iframe')).toHaveCount(0)
  })
})

test('an app that is long in coming would say so in the language that the user chose', async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.setItem('app_locale_mode', 'manual')
    localStorage.setItem('app_locale', 'ar-SA')
  })
  let load = () => {}
  const isHeld = new Promise<void>((resolve) => (load = resolve))
  await page.route(/\/app\/index-.*\.js$/, async (route) => {
    await isHeld
    await route.continue()
  })
  await page.goto('./', { waitUntil: 'commit' })
  const notice = page.locator('.failure').first()
  await expect(notice).toHaveAttribute('lang', 'ar-SA')
  await expect(notice).toBeHidden()
  load()
  await expect(loginPage(page).locator('html')).toHaveAttribute('dir', 'rtl')
})

test('texts that could not be loaded come on the return to the app', async ({ page, expectFailure }) => {
  expectFailure(/Failed to load the language de-DE/)
  await logInAs(page, accounts.salon.owner)
  await page.route(/\/app\/de-DE-/, (route) => route.abort())
  await switchLanguage(page, 'de-DE')
  const orders = homePage(page).getByRole('tab').nth(1)
  await expect(orders).toHaveText('Orders')
  await page.unroute(/\/app\/de-DE-/)
  await control(page, (controls) => controls.resume())
  await expect(orders).not.toHaveText('Orders')
})

test('a window has its way back at once, and a sign that its page is on the way', async ({ page }) => {
  await page.goto('./')
  await expect(page.locator('.launch')).toHaveCount(0)
  let load = () => {}
  const isHeld = new Promise<void>((resolve) => (load = resolve))
  await page.route(/test_window|toolbar-return/, async (route) => {
    await isHeld
    await route.continue()
  })
  await inPage(page, HOME, (shell) => {
    const leftButtons = [{ iconPath: 'widget://assets/images/toolbar/toolbar-return.png' }]
    shell.windows.openWithBar({ name: 'order', title: 'order', url: 'test_window', navigationBar: { leftButtons } })
  })
  await expect(page.locator('.coming')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Back' }).locator('i')).toHaveCSS('mask-image', /^url\("data:/)
  load()
  await expect(shown(page, 'order').getByRole('heading')).toHaveText('order')
  await expect(page.locator('.coming')).toHaveCount(0)
})

const storages = {
  full: () => {
    Storage.prototype.setItem = () => {
      throw new DOMException('The storage is full.', 'QuotaExceededError')
    }
  },
  refused: () => {
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('The storage is refused.', 'SecurityError')
      },
    })
  },
}
for (const [state, spoil] of Object.entries(storages)) {
  test(`somebody signs in and works while the storage is ${state}`, async ({ page }) => {
    await page.addInitScript(spoil)
    await page.goto('./')
    await agreeToPolicies(page)
    await enterAccount(page, accounts.salon.owner)
    await expect(tabPage(page).getByRole('button', { name: 'Walk-in sale' })).toBeVisible()
  })
}

test('the buttons of a page stay above a keyboard that covers the app', async ({ page }) => {
  await page.goto('./')
  const logIn = loginPage(page).getByRole('button', { name: 'Log in', exact: true })
  const bottom = async () => {
    const { y, height } = (await logIn.boundingBox())!
    return y + height
  }
  expect(await bottom()).toBeGreaterThan(800)
  const openKeyboard = (height: number) =>
    page.evaluate((height) => {
      Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
      visualViewport!.dispatchEvent(new Event('resize'))
    }, height)
  await openKeyboard(500)
  await expect.poll(bottom).toBeLessThanOrEqual(500)
  await openKeyboard(844)
  await expect.poll(bottom).toBeGreaterThan(800)
})
