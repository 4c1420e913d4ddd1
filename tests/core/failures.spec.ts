/*
 * Plants errors where no code catches them and expects the same notice for the user each time. The
 * last test checks the harness itself: an uncaught error in the shell has to fail a test.
 */
import { expect, inPage, openTestWindow, shown, test, toast } from '../support'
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
  // Waits from before the throw, so the event can't be missed.
  const thrown = page.waitForEvent('pageerror')
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('planted')
    })
  })
  await thrown
  // Turns the result round: this test passes only if the planted error makes it fail.
  test.fail()
})
