import { randomUUID } from 'node:crypto'
import { test as base, expect, type BrowserContext } from '@playwright/test'
import { startClock } from './clock'
import { watchFailures } from './failures'

export { expect, type Page } from '@playwright/test'

/**
 * Gives the browser demo data and a clock of its own, so that no test meets what another has sold. Returns how to free
 * the data.
 */
export async function enterOwnWorld(context: BrowserContext, baseURL: string, moment?: string) {
  const world = randomUUID()
  await context.addCookies([{ name: 'demo_world', value: world, url: new URL(baseURL).origin }])
  await startClock(context, moment)
  return async () => {
    // A page that is still open would bring the world back with its next request. Closing it breaks off the requests
    // that a route is still answering, which is no fault.
    await Promise.all(
      context.pages().map(async (page) => {
        await page.unrouteAll({ behavior: 'ignoreErrors' })
        await page.close()
      }),
    )
    await fetch(new URL('/demo/reset', baseURL), { method: 'POST', headers: { Cookie: `demo_world=${world}` } })
  }
}

/**
 * Keeps one route for the whole test, so that each later one works at once. Chromium tells open pages of the first route a
 * moment late. On a busy machine, what a page sends until then passes by the route, and by all who listen for requests.
 */
export const prepareRoutes = (context: BrowserContext) =>
  context.route('**/never-requested', (route) => route.continue())

interface Fixtures {
  /** When the test begins, such as "2027-01-01T00:20:00+08:00". By default, in working hours on a weekday. */
  moment: string | undefined
  /** Declares a fault that the test provokes. The test fails if it doesn't happen, and on any other fault. */
  expectFailure: (pattern: RegExp) => void
}

export const test = base.extend<Fixtures>({
  moment: [undefined, { option: true }],

  context: async ({ context, baseURL, moment }, use) => {
    const freeWorld = await enterOwnWorld(context, baseURL!, moment)
    await prepareRoutes(context)
    await use(context)
    await freeWorld()
  },

  expectFailure: [
    async ({ context }, use) => {
      const failures = watchFailures(context)
      const patterns: RegExp[] = []
      await use((pattern) => void patterns.push(pattern))
      const unexpected = failures.filter((failure) => !patterns.some((pattern) => pattern.test(failure)))
      expect(unexpected, 'errors in the pages').toEqual([])
      const missing = patterns.filter((pattern) => !failures.some((failure) => pattern.test(failure)))
      expect(missing, 'expected errors that did not happen').toEqual([])
    },
    { auto: true },
  ],
})
