// Opens every page of the app with its examples from `tests/<domain>/examples.ts`. `-g member_` picks some of them.
// SHOTS=folder saves a screenshot of each; LOCALE=ar-SA and WIDTH=390 choose the language and the width (320).
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { test as base } from '@playwright/test'
import { globSync } from 'tinyglobby'
import { findPages } from '@/build/findPages'
import { accounts } from '@/demo-backend/accounts'
import { control, enterOwnWorld, expect, front, HOME, inPage, logInAs, open, tellAcquirer, windows } from './support'
import { switchLanguage, type Examples, type Page } from './support'
import { watchFailures } from './support/failures'
import { faultsInFront, watchRequests } from './support/inspection'
import { ignoredTaps, recordClickHandlers } from './support/taps'

const { SHOTS, LOCALE = 'en-US', WIDTH = '320' } = process.env
const viewport = { width: Number(WIDTH), height: Number(WIDTH) < 360 ? 568 : 844 }

const root = join(import.meta.dirname, '..')
const pages = findPages(root, { withTestPages: false })
const examples: Examples = {}
for (const file of globSync('tests/*/examples.ts', { cwd: root, absolute: true, ignore: 'tests/support' })) {
  Object.assign(examples, (await import(pathToFileURL(file).href)).default)
}

/** One running app that shows one example after the other: starting it takes longer than checking a page. */
function runningApp(page: Page) {
  const failures = watchFailures(page.context())
  const requests = watchRequests(page.context())
  let home: { account: string; layout: string } | undefined

  const layout = async () => JSON.stringify(await control(page, (controls) => controls.windows()))

  async function settle() {
    const since = Date.now()
    const isQuiet = () => Date.now() - since >= 150 && requests.isQuietFor(150)
    await expect.poll(isQuiet, { intervals: [30], message: 'the requests come to an end' }).toBe(true)
  }

  /** Starts the app again only for another account, or if the last page has left something behind. */
  async function goHome(account: string) {
    const hasOneHome = (await page.locator(`iframe[title=${HOME}]`).count()) === 1
    if (home?.account === account && hasOneHome) {
      await inPage(page, HOME, (shell) => shell.windows.backTo('root'))
      const overlays = page.locator(
        '[role=dialog], [role=alertdialog], [role=menu], [role=alert], [role=status]:not(:empty)',
      )
      if ((await layout()) === home.layout && !(await overlays.count())) return
    }
    await logInAs(page, account, { locale: LOCALE })
    await tellAcquirer(page, 'waiting') // or the first page that shows a payment code would settle the order
    await settle()
    home = { account, layout: await layout() }
  }

  return { page, goHome, settle, takeFaults: () => [...failures.splice(0), ...requests.faults.splice(0)] }
}

const test = base.extend<object, { app: ReturnType<typeof runningApp> }>({
  app: [
    async ({ browser }, use, { project }) => {
      const { baseURL, hasTouch, locale, timezoneId } = project.use
      const options = { baseURL, hasTouch, locale, timezoneId, viewport, reducedMotion: 'reduce' } as const
      const context = await browser.newContext(options)
      const freeWorld = await enterOwnWorld(context, baseURL!)
      await context.addInitScript(recordClickHandlers)
      await use(runningApp(await context.newPage()))
      await freeWorld()
      await context.close()
    },
    { scope: 'worker' },
  ],
})

test('every page has an example, and every example a page', () => {
  const withExample = Object.keys(examples).filter((name) => [examples[name]].flat().length)
  expect(withExample.sort(), 'the pages in tests/<domain>/examples.ts').toEqual([...pages.keys()].sort())
})

// Sorted by account, so that a worker seldom has to sign in again.
const cases = [...pages]
  .flatMap(([url, file]) =>
    [examples[url] ?? []].flat().map((example) => ({ url, file, account: accounts.beauty.owner, ...example })),
  )
  .sort((one, other) => one.account.localeCompare(other.account))

for (const { url, file, name, account, params, act, closesItself } of cases) {
  const title = name ? `${url} ${name}` : url

  test(`${file.split('/')[0]}/ ${title}`, async ({ app }) => {
    const { page } = app
    await app.goHome(account)
    const pageParam = typeof params === 'function' ? await params(page) : params
    if (closesItself) {
      await inPage(page, HOME, (shell, given) => shell.windows.open(given), { name: url, url, pageParam })
      await expect.poll(() => windows(page)).toEqual(['root'])
      return expect(app.takeFaults()).toEqual([])
    }
    await open(page, url, pageParam)
    const sheet = page.locator('iframe.sheet.front').first()
    const started = sheet.contentFrame().locator('#app[data-v-app]')
    await expect.soft(started, 'the page starts').toBeAttached()
    await app.settle()
    if (act) {
      // The steps find their buttons by the English names.
      if (LOCALE !== 'en-US') await switchLanguage(page, 'en-US')
      await act(front(page), page)
      if (LOCALE !== 'en-US') await switchLanguage(page, LOCALE)
      await app.settle()
    }
    if (SHOTS) {
      const path = join(SHOTS, `${title.replace(/\W+/g, '_')}.${LOCALE}.${WIDTH}.png`)
      await page.screenshot({ path, animations: 'disabled' })
    }

    // On a busy machine a placeholder may still be fading, and then has too little contrast. Real faults stay.
    await expect.poll(() => faultsInFront(page), { intervals: [1000], timeout: 30_000 }).toEqual([])
    // A row that has just moved may have been missed, so it gets a second chance.
    await expect.poll(() => ignoredTaps(page), { intervals: [1000] }).toEqual([])
    expect(app.takeFaults()).toEqual([])
    expect(await control(page, (controls) => controls.windows().length), 'the page stays open').toBeGreaterThan(1)
  })
}
