import { expect, type Page } from '@playwright/test'
import type { Shell, ShellHost } from '@/shell/types'

export const HOME = 'homeTabs2_index'

export const shown = (page: Page, title: string) =>
  page.frameLocator(`iframe:not(.gone, .covered, .hidden)[title="${title}"]`)

/** Runs something in the document of the page with this title, with the shell as that page sees it. */
export async function inPage<Result, Given = undefined>(
  page: Page,
  title: string,
  act: (shell: Shell, given: Given) => Result,
  given?: Given,
) {
  // The last one: after a restart of the app, the old home stays for half a second.
  const element = await page.locator(`iframe.sheet:not(.gone, .hidden)[title="${title}"]`).last().elementHandle()
  const frame = (await element!.contentFrame())!
  const shell = await frame.evaluateHandle(() => (window.parent as ShellHost).shellOf!(window)!)
  return shell.evaluate(act as (shell: Shell, given: unknown) => Result, given)
}

/** Starts the app and opens a test window over the home page. */
export async function openTestWindow(page: Page, name: string) {
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
  await inPage(
    page,
    HOME,
    (shell, name) => shell.windows.openWithBar({ name, title: name, url: 'test_window', navigationBar: {} }),
    name,
  )
  await expect(shown(page, name).getByRole('heading')).toHaveText(name)
}
