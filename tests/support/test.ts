import { test as base } from '@playwright/test'

export { expect, type Page } from '@playwright/test'

/** Gives every test a demo backend of its own, so that no test meets what another has sold or signed out. */
export const test = base.extend({
  context: async ({ context, baseURL }, use, { testId, retry }) => {
    await context.addCookies([{ name: 'demo_world', value: `${testId}-${retry}-${Date.now()}`, url: baseURL! }])
    await use(context)
  },
})
