/*
 * Tests the window of the splash advertisement with an advertising module supplied by the test.
 * Before the app loads, a script wraps the host's shellOf so that pages find this module, whose
 * showSplashAd keeps the page's callback as reportAd on the top window. The tests then call
 * reportAd to play the events of an advertisement, or check that it was never set.
 */
import type { ShellHost } from '@/shell/types'
import { expect, inPage, signIn, test, type Page } from '../support'

const HOME = 'homeTabs2_index'

type Report = (answer: { event: string }) => void
type Host = Window & ShellHost & { reportAd?: Report }

/** Browsers have no advertising: pages find this module in its place, and the test says what it reports. */
test.beforeEach(async ({ page }) => {
  await page.addInitScript(() => {
    const host = window as Host
    // Init scripts run in frames too; the wrapper belongs on the top window alone.
    if (host.parent !== host) return
    const csjSplashAd = {
      init: (_options: object, done: (answer: object) => void) => done({}),
      showSplashAd: (_options: object, report: Report) => (host.reportAd = report),
    }
    let shellOf: ShellHost['shellOf']
    // The app assigns shellOf after this script has run, which would overwrite a plain value. The
    // setter keeps what is assigned, and the getter returns that shell with just its modules
    // replaced.
    Object.defineProperty(host, 'shellOf', {
      set: (given: ShellHost['shellOf']) => (shellOf = given),
      get: () => (target: Window) => ({ ...shellOf!(target), modules: { get: () => csjSplashAd } }),
    })
  })
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
})

/**
 * A frame marked "gone" no longer counts as an open window.
 */
const adWindow = (page: Page) => page.locator('iframe:not(.gone)[title="splash_ad_index"]')
const openAd = (page: Page, pageParam: object) =>
  inPage(
    page,
    HOME,
    (shell, pageParam) => shell.windows.open({ name: 'splash_ad_index', url: 'splash_ad_index', pageParam }),
    pageParam,
  )

test('the advertisement stays for a tap and goes when it is closed', async ({ page }) => {
  await signIn(page, HOME)
  await openAd(page, { privacyConsentGranted: true })
  // The callback exists once the page has asked for the advertisement; before that there is
  // nothing to report to.
  await page.waitForFunction(() => (window as Host).reportAd)
  await page.evaluate(() => (window as Host).reportAd!({ event: 'click' }))
  await expect(adWindow(page)).toBeVisible()
  await page.evaluate(() => (window as Host).reportAd!({ event: 'close' }))
  await expect(adWindow(page)).toHaveCount(0)
})

test('without consent, or abroad, the window closes before anything is shown', async ({ page }) => {
  // Consent is given here, but nobody has signed in yet. The second attempt is the reverse: signed
  // in, without consent.
  await openAd(page, { privacyConsentGranted: true })
  await expect(adWindow(page)).toHaveCount(0)
  await signIn(page, HOME)
  await openAd(page, {})
  await expect(adWindow(page)).toHaveCount(0)
  expect(await page.evaluate(() => (window as Host).reportAd)).toBeUndefined()
})
