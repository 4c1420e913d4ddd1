import { expect, type Locator, type Page } from '@playwright/test'
import type { ShellTest } from '@/shell/testControls'
import { HOME, inPage, shown } from './inPage'

/**
 * The page that the user sees. The first one: right after a tap, this is still the page that was tapped, and that may have
 * frames of its own.
 */
export const front = (page: Page) => page.frameLocator('iframe.sheet.front').first()
export const homePage = (page: Page) => shown(page, HOME)

/** The page of the home's tab that is in front. */
export const tabPage = (page: Page) => page.frameLocator('iframe:not(.gone, .covered, .hidden)[title^=frame]')
export const openTab = (page: Page, name: string) => homePage(page).getByRole('tab', { name, exact: true }).click()

/** Taps a button of the page in front. */
export const tap = (page: Page, name: string) => front(page).getByRole('button', { name, exact: true }).click()

/** Taps a button of the shell: in a dialog or in the navigation bar. A window that leaves is still there for a moment. */
export const answer = (page: Page, name = 'Confirm') =>
  page.getByRole('button', { name, exact: true }).and(page.locator(':not(.gone *, .covered *)')).click()

/** Taps until the shell asks. A page ignores taps while it is busy, also with loading anew after a lost answer. */
export const tapUntilAsked = (page: Page, button: Locator) =>
  expect(async () => {
    if (!(await page.getByRole('alertdialog').isVisible())) await button.click({ timeout: 2000 })
    await expect(page.getByRole('alertdialog')).toBeVisible({ timeout: 2000 })
  }).toPass()

/** A line of text that the shell shows for a moment. */
export const toast = (page: Page, text: string | RegExp) => page.getByText(text)

/** Uses what a phone has and a browser has not. `act` runs in the browser, so it can't see the test's variables. */
export const control = <Result>(page: Page, act: (controls: ShellTest) => Result): Promise<Result> =>
  page.evaluate(`(${act})(window.shellTest)`)

export const pressBack = (page: Page) => control(page, (controls) => controls.back())

/** What a closing window uncovers takes no taps at first. A gesture or a press of the mouse would be lost. */
export const untilTappable = (page: Page) => expect(page.locator('.tap-guard')).toHaveCount(0)

/** Taps the middle of something. Returns what the second half of a double tap meets there: `IFRAME` stands for any page. */
export const tapTwice = (target: Locator) =>
  target.evaluate(async (element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    const [clientX, clientY] = [left + width / 2, top + height / 2]
    const frame = window.frameElement?.getBoundingClientRect() ?? { left: 0, top: 0 }
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, view: window, clientX, clientY }))
    await new Promise((resolve) => setTimeout(resolve)) // what the tap opens or closes is drawn, and guarded for a moment
    return window.top!.document.elementFromPoint(frame.left + clientX, frame.top + clientY)?.tagName
  })

/** The names of the open windows, from the bottom up, once the one in front takes taps. */
export async function windows(page: Page) {
  await untilTappable(page)
  return control(page, (controls) => controls.windows().map(({ name }) => name))
}

/** Opens a page over the home, in a window that has the page's name as its name and title. Returns the page. */
export async function open(page: Page, url: string, pageParam: object = {}) {
  const options = { name: url, title: url, url, pageParam, navigationBar: {} }
  await inPage(page, HOME, (shell, options) => shell.windows.openWithBar(options), options)
  return shown(page, url)
}

/** Types like a scan gun. The keys go in one burst: waiting for each would split the code on a busy machine. */
export async function scanWithGun(page: Page, code: string, end = 'Enter') {
  await Promise.all([...code].map((key) => page.keyboard.press(key)))
  if (end) await page.keyboard.press(end)
}

/** One finger pulls from here downwards. */
export async function pull(page: Page, y: number, distance: number) {
  await untilTappable(page)
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Array<{ x: number; y: number }>) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  const moveTo = (step: number) => touch('touchMove', { x: 200, y: y + (distance * step) / 8 })
  // The first move follows at once: on a busy machine, a finger that waits for its touch would make it a long press.
  await Promise.all([touch('touchStart', { x: 200, y }), moveTo(1)])
  for (let step = 2; step <= 8; step++) await moveTo(step)
  await touch('touchEnd')
  await session.detach()
}
