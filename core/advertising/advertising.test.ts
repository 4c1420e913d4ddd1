// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeShell } from '../testing/fakes'

const DAY = 86_400_000
/**
 * The fake clock starts here, and `openPage` counts a merchant's age back from it, so ages in days
 * are exact.
 */
const NOW = Date.UTC(2026, 2, 18, 3)

type Module = Partial<Record<'init' | 'showSplash', (options: object, report: (answer: object) => void) => void>>

/** The page of a merchant, loaded anew: the advertising state lives as long as the page. */
async function openPage(module: Module | undefined, { country = 'CN', days = 30 } = {}) {
  // The imports below then evaluate their modules again. A static import at the top would carry
  // one test's state into the next.
  vi.resetModules()
  const createDate = new Date(NOW - days * DAY).toISOString()
  fakeShell({ session: { token: 't', registerCountry: country, createDate } })
  const shell = (window.parent as unknown as { shellOf(): { modules: object; device: object } }).shellOf()
  // Returned to the tests, so that they can tell whether the module was even looked up.
  const get = vi.fn(() => module)
  shell.modules = { get }
  Object.assign(shell.device, { systemType: 'android', hideLaunchView: () => {} })
  const { markPrivacyAgreed } = await import('../shell/privacyConsent')
  markPrivacyAgreed()
  const { $csjSplashAd } = await import('./advertising')
  return { ads: $csjSplashAd, get }
}

/**
 * Reports the close at once, so showing an ad needs no advance of the clock.
 */
const closes = vi.fn((_options: object, report: (answer: object) => void) => report({ event: 'close' }))
const ready: Module = { init: (_options, report) => report({}), showSplash: closes }

beforeEach(() => {
  closes.mockClear()
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.useFakeTimers({ now: NOW })
})
afterEach(() => void vi.useRealTimers())

// At 400 days only the country can be the reason. 29 days is one short of the default 30, with
// which the next test does get an ad.
it.each([
  { country: 'MY', days: 400, reason: 'non_china_merchant' },
  { country: 'CN', days: 29, reason: 'new_user' },
])('shows nothing to a merchant in $country after $days days', async ({ reason, ...merchant }) => {
  const { ads, get } = await openPage(ready, merchant)
  expect(await ads.init()).toMatchObject({ skipped: true, reason })
  await ads.showSplash({ trigger: 'launch' })
  expect(get).not.toHaveBeenCalled()
})

it('leaves three minutes between the ads of a returning app', async () => {
  const { ads } = await openPage(ready)
  expect(await ads.showSplash({ trigger: 'launch', markResumeTime: true })).toEqual({ event: 'close' })
  // After 120 seconds the ad is held back; after 240 it is shown. The attempt in between must not
  // restart the three minutes, or only 120 seconds would have passed the second time.
  vi.advanceTimersByTime(120_000)
  await ads.showSplash({ trigger: 'resume' })
  expect(closes).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(120_000)
  await ads.showSplash({ trigger: 'resume' })
  expect(closes).toHaveBeenCalledTimes(2)
})

it('lets the app go on when the module keeps silent', async () => {
  const { ads } = await openPage({ ...ready, init: () => {} })
  const shown = ads.showSplash()
  // The async variant also lets pending promises run, which the wait inside `showSplash` needs.
  await vi.advanceTimersByTimeAsync(4000)
  const late = { timeout: true, reason: 'init_timeout' }
  expect(await shown).toEqual(late)
  // The clock stands still here, so this resolves only if the timeout is remembered and not waited
  // for again.
  expect(await ads.showSplash()).toEqual(late)
  expect(closes).not.toHaveBeenCalled()
})
