// Taps whatever the home, the workbench, the "Me" tab and the settings offer, as everybody who can sign in. The entries
// are read from the screen, so a new one needs no line here. `ALL=1` lets everybody tap every entry.
import { accounts } from '@/demo-backend/accounts'
import type { ShellTest } from '@/shell/testControls'
import { control, expect, front, homePage, logInAs, pressBack, tabPage, test, windows, type Page } from '../support'
import { rawTexts, watchRequests } from '../support/inspection'

const ROLES = ['owner', 'manager', 'employee'] as const

/** Leads to more entries, which are tapped instead. */
const MENU = /^(Workbench|Data settings)$/

/** Entries that rightly open no page: they ask something in place, lead out of the app, or leave it to the phone. */
const NO_PAGE =
  /^(This month|Today|Scan to redeem|Find member by plate|Redeem by plate|Language|Mini Program|User manual|Desktop version|Contact support|Version|Log out|Refresh)$/

/** What a page says before it closes again, because its user lacks a right. */
const REFUSALS = ['You may not cancel or refund orders. Ask an administrator for this permission.']

/**
 * The three people of a merchant share its entries, to keep this quick: each is tapped by one of them, and over the
 * merchants by every role. The settings, which only owners have, are all tapped.
 */
const isTurn = (entry: string, merchant: number, role: number) =>
  !!process.env.ALL || [...entry].reduce((sum, letter) => sum + letter.charCodeAt(0), merchant + role) % 3 === 0

/** What has opened above so many windows, once its page runs or the shell tells why there is none. */
async function opened(page: Page, depth: number) {
  const found = await page.waitForFunction((depth) => {
    const { shellTest } = window as unknown as { shellTest: ShellTest }
    const { title } = shellTest.windows()[depth] ?? {}
    const notice = document.querySelector<HTMLElement>('.notice.sheet:not(.covered)')?.innerText
    const sheets = document.querySelectorAll<HTMLIFrameElement>('iframe.sheet:not(.covered, .gone, .hidden)')
    const runs = [...sheets].some((sheet) => sheet.contentDocument?.querySelector('#app[data-v-app]'))
    return title !== undefined && (notice || runs) ? { title, notice } : undefined
  }, depth)
  return (await found.jsonValue())!
}

async function rawTextsInFront(page: Page) {
  const sheets = await page.locator('iframe.sheet:not(.covered, .gone, .hidden)').elementHandles()
  const frames = await Promise.all(sheets.map((sheet) => sheet.contentFrame()))
  return (await Promise.all(frames.map((frame) => (frame ? rawTexts(frame) : [])))).flat()
}

for (const [merchant, people] of Object.entries(accounts)) {
  for (const [role, who] of ROLES.entries()) {
    test(`${merchant}: the entries of the ${who} open their pages`, async ({ page }) => {
      const requests = watchRequests(page.context())
      const settle = () => expect.poll(() => requests.isQuietFor(50), { intervals: [25] }).toBe(true)
      const expectNoFault = async () =>
        expect([...requests.faults.splice(0), ...(await rawTextsInFront(page))]).toEqual([])
      const tapped = new Set<string>()

      async function tapAll(buttons: ReturnType<Page['locator']>, ownersOnly = false) {
        await settle()
        const before = await windows(page)
        const names = await buttons.evaluateAll((elements: HTMLElement[]) =>
          elements.map((element) => element.ariaLabel ?? element.innerText),
        )
        for (const [index, name] of names.entries()) {
          // Without the counter before it, and the figure or value behind it.
          const entry = name.replace(/^\d+\+?\s/, '').split(/\n|:| [\d.,]+$/)[0]!
          if (tapped.has(entry) || MENU.test(entry) || NO_PAGE.test(entry)) continue
          tapped.add(entry)
          if (!ownersOnly && !isTurn(entry, Object.keys(accounts).indexOf(merchant), role)) continue
          await test.step(entry, async () => {
            await buttons.nth(index).click()
            const { title, notice } = await opened(page, before.length)
            expect(notice).toBeUndefined()
            expect(title).toMatch(/\S/)
            await settle()
            await expectNoFault()

            const refusal = await control(page, (controls) => controls.dialog()?.msg)
            if (refusal) {
              expect(REFUSALS).toContain(refusal)
              await page.getByRole('button', { name: 'Got it' }).click()
            } else await pressBack(page)
            await expect.poll(() => windows(page), { intervals: [20] }).toEqual(before)
          })
        }
      }

      await page.emulateMedia({ reducedMotion: 'reduce' })
      await logInAs(page, people[who])
      for (const tab of await homePage(page).getByRole('tab').all()) {
        await tab.click()
        await settle()
        await expectNoFault()
        if ((await tab.innerText()) === 'Orders') continue // what stands there are records
        await tapAll(tabPage(page).getByRole('button'))
        const menu = tabPage(page).getByRole('button', { name: MENU })
        if (!(await menu.count())) continue
        const isSettings = (await menu.innerText()) === 'Data settings'
        await menu.click()
        await tapAll(front(page).getByRole('button'), isSettings)
        await pressBack(page)
      }
    })
  }
}
