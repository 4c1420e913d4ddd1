import { expect, type Page } from '@playwright/test'
import type { ShellTest } from '@/shell/testControls'
import { ask } from './askBackend'
import { inPage } from './inPage'

/** The page that the user sees. */
export const front = (page: Page) => page.frameLocator('iframe.sheet.front')
export const tap = (page: Page, name: string) => front(page).getByRole('button', { name, exact: true }).click()
export const answer = (page: Page, name = 'Confirm') => page.getByRole('button', { name, exact: true }).click()

export const control = <Result>(page: Page, act: (controls: ShellTest) => Result): Promise<Result> =>
  page.evaluate(`(${act})(window.shellTest)`)
export const windows = (page: Page) => control(page, (controls) => controls.windows().map(({ name }) => name))

/** Opens a page over the home. */
export async function open(page: Page, url: string, pageParam = {}) {
  const options = { name: url, title: url, url, pageParam, navigationBar: {} }
  await inPage(page, 'homeTabs2_index', (shell, options) => shell.windows.openWithBar(options), options)
  await expect.poll(() => windows(page)).toContain(url)
}

/** The posts of this name from now on, as they are sent. */
export function postsOf(page: Page, name: string) {
  const posts: Array<Record<string, unknown>> = []
  page.on('request', (request) => request.url().endsWith(`/${name}`) && posts.push(request.postDataJSON()))
  return posts
}

/** Lets the backend take the next post of this name, and loses its answer. */
export const loseAnswer = (page: Page, name: string) =>
  page.route(
    (url) => url.pathname.endsWith(`/${name}`),
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

/** What does not add up in the books of the merchant. */
export async function audit(page: Page) {
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!).token)
  return (await (await page.request.get('/demo/audit', { headers: { Authorization: token } })).json()).data
}

/** A member with just one stored-value card, which holds something. */
export async function cardOwner(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 20 })
  const owners = await Promise.all(
    members.map(async (member) => {
      const cards = await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })
      return { member, card: cards[0], isOnly: cards.length === 1 && cards[0].Amount > 0 }
    }),
  )
  return owners.find(({ isOnly }) => isOnly)!
}

/** Takes a member in the picker that has opened. */
export async function pickMember(page: Page, { UserName, Mobile2, MemberNO }: Record<string, string>) {
  await front(page).getByRole('searchbox').fill(UserName!)
  const text = [UserName, Mobile2, MemberNO].filter(Boolean).join(' - ')
  await front(page).locator('.member').filter({ hasText: text }).click()
}
