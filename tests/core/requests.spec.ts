/*
 * Checks from a small test page how the app takes requests that fail: an expired sign-in, a
 * backend out of reach and an answer that isn't JSON. The hook signs in and opens that page on top
 * of the home before each test.
 */
import { expect, inPage, shown, signIn, test, type Page } from '../support'

const HOME = 'homeTabs2_index'
const QUERY = '**/fastApi/apiGet/query/**'

const requests = (page: Page) => shown(page, 'requests')
const outcomes = (page: Page) => requests(page).getByTestId('outcomes')

test.beforeEach(async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
  await signIn(page, HOME)
  await inPage(page, HOME, (shell) => shell.windows.open({ name: 'requests', title: 'requests', url: 'test_requests' }))
})

test('an expired sign-in ends once, however many requests meet it', async ({ page }) => {
  await page.evaluate(() => {
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, value) {
      // Each time the session is emptied another 'ended' is added, so ending twice would read
      // 'endedended' and fail the check below.
      if (key === 'session' && !value) document.body.dataset.ends = `${document.body.dataset.ends ?? ''}ended`
      setItem.call(this, key, value)
    }
  })
  const replies: string[] = []
  page.on('response', (response) => response.url().includes('AppV2EmployeeStore') && replies.push(response.url()))
  // The sign-in expires on the server only, so the page still sends its five requests.
  await page.request.post('/demo/expire')

  await requests(page).getByRole('button', { name: 'Ask five times' }).click()

  await expect(page.locator('iframe[title="login"]')).toHaveCount(1)
  await expect(page.locator('iframe[title="requests"]')).toHaveCount(0)
  // Shows that all five were answered, so the single end isn't due to requests that never went
  // out.
  expect(replies).toHaveLength(5)
  await expect(page.locator('body')).toHaveAttribute('data-ends', 'ended')
  await expect(page.getByText('Please sign in again.')).toHaveCount(0)
})

for (const { fault, message, answer } of [
  {
    fault: 'cannot be reached',
    message: /network/i,
    answer: (page: Page) => page.route(QUERY, (route) => route.abort()),
  },
  {
    fault: 'answers with a web page',
    message: /try again/i,
    answer: (page: Page) =>
      page.route(QUERY, (route) => route.fulfill({ contentType: 'text/html', body: '<h1>Hi</h1>' })),
  },
]) {
  test(`a backend that ${fault} gives a clear message and leaves the screen usable`, async ({ page }) => {
    await answer(page)
    await requests(page).getByRole('button', { name: 'Ask once' }).click()
    await expect(page.getByRole('status').filter({ hasText: message })).toBeVisible()
    await expect(outcomes(page)).toHaveText('rejected')

    // With the fault gone the same button must work without a reload.
    await page.unroute(QUERY)
    await requests(page).getByRole('button', { name: 'Ask once' }).click()
    await expect(outcomes(page)).toHaveText('fulfilled')
  })
}
