import { randomUUID } from 'node:crypto'
import { test as base, expect, type BrowserContext } from '@playwright/test'
import { watchFailures } from './failures'

export { expect, type Page } from '@playwright/test'

/** Gives the browser demo data of its own, so that no test meets what another has sold. Returns how to free it. */
export async function enterOwnWorld(context: BrowserContext, baseURL: string) {
  const world = randomUUID()
  await context.addCookies([{ name: 'demo_world', value: world, url: new URL(baseURL).origin }])
  return async () => {
    // A page that is still open would bring the world back with its next request.
    await Promise.all(context.pages().map((page) => page.close()))
    await fetch(new URL('/demo/reset', baseURL), { method: 'POST', headers: { Cookie: `demo_world=${world}` } })
  }
}

interface Fixtures {
  /** Declares a fault that the test provokes. The test fails if it doesn't happen, and on any other fault. */
  expectFailure: (pattern: RegExp) => void
}

export const test = base.extend<Fixtures>({
  context: async ({ context, baseURL }, use) => {
    const freeWorld = await enterOwnWorld(context, baseURL!)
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
