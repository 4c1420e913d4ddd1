import type { Page } from '@playwright/test'

/** The rows that a query answers to the user who is signed in. */
export async function ask(page: Page, query: string, params: Record<string, string | number> = {}) {
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!).token)
  const reply = await page.request.get(`/fastApi/apiGet/query/${query}`, { params, headers: { Authorization: token } })
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each query has rows of its own
  return (await reply.json()).data.StdQuery as any[]
}
