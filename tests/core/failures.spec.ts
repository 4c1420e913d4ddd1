import { accounts } from '@/demo-backend/accounts'
import {
  agreeToPolicies,
  enterAccount,
  expect,
  inPage,
  loginPage,
  openTestWindow,
  shown,
  test,
  toast,
} from '../support'
import type { Page } from '../support'

const NOTICE = 'Operation failed'

const inDocument = (page: Page, act: () => unknown) => shown(page, 'faulty').locator('body').evaluate(act)

const faults: Record<string, (page: Page) => Promise<unknown>> = {
  'a timer': (page) =>
    inDocument(page, () =>
      setTimeout(() => {
        throw new TypeError('planted')
      }),
    ),
  'a promise that nobody awaits': (page) => inDocument(page, () => void Promise.reject(new TypeError('planted'))),
  'the listener of an event': (page) =>
    inPage(page, 'faulty', (shell) => {
      shell.events.on('viewappear', () => {
        throw new TypeError('planted')
      })
      shell.events.send('viewappear')
    }),
}

for (const [where, provoke] of Object.entries(faults)) {
  test(`the user gets a notice of an error in ${where}`, async ({ page, expectFailure }) => {
    expectFailure(/planted/)
    await openTestWindow(page, 'faulty')
    await provoke(page)
    await expect(toast(page, NOTICE)).toBeVisible()
  })
}

test('an uncaught error in the shell fails the test that meets it', async ({ page }) => {
  await page.goto('/')
  const thrown = page.waitForEvent('pageerror')
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('planted')
    })
  })
  await thrown
  test.fail()
})

test('a login that cannot be stored says so, and can be tried again', async ({ page, expectFailure }) => {
  expectFailure(/quota/i)
  await page.goto('/')
  await agreeToPolicies(page)
  await page.evaluate(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, text) {
      if (localStorage.getItem('full')) throw new DOMException('The quota is exceeded.', 'QuotaExceededError')
      setItem.call(this, key, text)
    }
    localStorage.setItem('full', 'yes')
  })
  await enterAccount(page, accounts.beauty.owner)
  await expect(toast(page, NOTICE)).toBeVisible()

  await page.evaluate(() => localStorage.removeItem('full'))
  await loginPage(page).getByRole('button', { name: 'Log in', exact: true }).click()
  await expect(page.locator('iframe[title=login]')).toHaveCount(0)
})
