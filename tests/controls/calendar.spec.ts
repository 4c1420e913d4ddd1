/*
 * Tests choosing dates in two settings. The first group runs the calendar as a popup window over a
 * report window: options are fed to it, and its answers come back as an event that the report
 * collects in a list. The second group loads the gallery and covers keyboard movement, the quick
 * dates and the time wheels. The clock and the time zone are fixed for the file, and nearly every
 * expected date follows from them.
 */
import type { CalendarOptions } from '@/core/values/dateRanges'
import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, openTestWindow, shown, test, untilTappable, type Page } from '../support'

/**
 * Serves as the name of the window, the title of its iframe and the end of the event name that
 * feeds it, so these have to stay the same.
 */
const ID = 'CalendarClass_7'
const QUICK_TYPES = [1, 20, 21, 30, 31, 50]

// It is a Wednesday in Shanghai, 8 hours ahead of UTC. Another moment or zone would change which
// days are disabled, what the periods cover and the ISO dates answered.
test.use({ timezoneId: 'Asia/Shanghai', moment: '2026-03-18T10:00:00+08:00' })

test.describe('the calendar popup', () => {
  // Passes the options twice, with the opening of the window and as an event, since the tests feed
  // the same popup again after it was hidden. Options of the caller come last and can override the
  // defaults, such as the mode.
  const feed = (page: Page, options: object) =>
    inPage(
      page,
      'report',
      (shell, pageParam) => {
        shell.frames.open({ name: pageParam.classID, url: 'cutsom_calendar_index', pageParam })
        shell.events.send(`changeCalendar${pageParam.classID}`, pageParam)
      },
      { classID: ID, callbackEvent: 'answered', mode: 'during', showQuickType: QUICK_TYPES, ...options },
    )
  const popup = (page: Page) => shown(page, ID)
  const day = (page: Page, name: string) => popup(page).getByRole('button', { name, exact: true })
  const press = (page: Page, name: string) => popup(page).getByRole('button', { name, exact: true }).click()

  const answers = (page: Page) => inPage(page, 'report', () => (window as unknown as { answers: object[] }).answers)

  test.beforeEach(async ({ page }) => {
    await openTestWindow(page, 'report')
    // The listener has to be in place before a popup is fed, or an early answer would be lost. The
    // list hangs on the window of the report so that later calls can read it.
    await inPage(page, 'report', (shell) => {
      const answers: object[] = []
      Object.assign(window, { answers })
      shell.events.on<CalendarOptions>('answered', ({ value }) => {
        // Either field may be undefined. toEqual ignores undefined properties, so a test names
        // only the one it expects.
        answers.push({ quickType: value?.quickType, defaultDate: value?.defaultDate })
      })
    })
  })

  test('answers a period by its code, also when its days were picked one by one', async ({ page }) => {
    await feed(page, { quickType: 30 })
    await expect(popup(page).getByText('2026-03-01 to 2026-03-18')).toBeVisible()
    await expect(day(page, 'This month')).toHaveAttribute('aria-pressed', 'true')
    // Today is the last day to choose from, so the month to date ends on the 18th.
    await expect(day(page, 'Thursday, March 19, 2026')).toBeDisabled()
    await press(page, 'Confirm')
    // Confirming hides the popup but keeps its iframe, and the next feed shows it again.
    await expect(page.locator(`iframe[title=${ID}]`)).toHaveClass(/hidden/)

    await feed(page, { quickType: 30 })
    await press(page, 'February 2026')
    // The end is picked before the start on purpose: the popup has to put the two in order.
    await press(page, 'Saturday, February 28, 2026')
    await press(page, 'Sunday, February 1, 2026')
    await expect(day(page, 'Sunday, February 1, 2026, Start')).toHaveText('1 Start')
    // February 1 to 28 is recognised as the whole of last month, although no quick button was
    // pressed.
    await expect(day(page, 'Last month')).toHaveAttribute('aria-pressed', 'true')
    await press(page, 'Confirm')

    // A code that was fed comes back as it was, the number 30, while one found from the picked
    // days comes back as the string '31'.
    await expect.poll(() => answers(page)).toEqual([{ quickType: 30 }, { quickType: '31' }])
  })

  test('answers dates of its own, and shows those that it is fed later', async ({ page }) => {
    await feed(page, { defaultDate: ['2025-12-30', '2026-01-02'] })
    // The months count from 0, so 11 is December, the month in which the range starts.
    await expect(popup(page).getByLabel('Month')).toHaveValue('11')
    await press(page, 'Confirm')
    // The day changes between two feeds, and March 19, disabled until now, must become available
    // in the same popup.
    await page.clock.setFixedTime('2026-03-19T00:10:00+08:00')
    // 16:00 UTC on March 10 is midnight on March 11 in Shanghai, so the 11th has to be marked.
    await feed(page, { defaultDate: '2026-03-10T16:00:00.000Z', mode: 'single' })
    await expect(day(page, 'Wednesday, March 11, 2026')).toHaveAttribute('aria-pressed', 'true')
    await press(page, 'Thursday, March 19, 2026')
    await press(page, 'Confirm')

    // Days are answered as local midnight in UTC: December 30 at 00:00 in Shanghai is December 29,
    // 16:00 UTC. A range gives a pair, a single day one string.
    await expect
      .poll(() => answers(page))
      .toEqual([
        { defaultDate: ['2025-12-29T16:00:00.000Z', '2026-01-01T16:00:00.000Z'] },
        { defaultDate: '2026-03-18T16:00:00.000Z' },
      ])
  })

  test('closes without an answer by its button, a tap outside, Escape, the back key and a swipe back', async ({
    page,
  }) => {
    for (const close of [
      () => press(page, 'Cancel'),
      () => page.mouse.click(100, 120),
      () => page.keyboard.press('Escape'),
      () => page.evaluate(() => (window as unknown as { shellTest: ShellTest }).shellTest.back()),
      () => page.evaluate(() => (window as unknown as { shellTest: ShellTest }).shellTest.swipeBack()),
    ]) {
      await feed(page, { quickType: 1 })
      await expect(day(page, 'Today')).toBeVisible()
      await close()
      await expect(page.locator(`iframe[title=${ID}]`)).toHaveClass(/hidden/)
      // The next round opens the popup again, so the page must first be ready for taps.
      await untilTappable(page)
    }
    expect(await answers(page)).toEqual([])
    // Going back closes the popup alone; the report below it must survive the back key and the
    // swipe.
    await expect(shown(page, 'report').getByRole('heading')).toBeVisible()
  })
})

test.describe('in the gallery', () => {
  test.beforeEach(({ page }) => page.goto('/control_gallery.html?only=calendar'))

  test('the arrow keys lead from day to day, and no further than the last one', async ({ page }) => {
    const focused = page.locator(':focus')
    await page.getByRole('button', { name: 'Friday, March 20, 2026' }).focus()
    for (const key of ['ArrowDown', 'ArrowDown', 'ArrowRight']) await page.keyboard.press(key)
    // From March 20, two weeks down is April 3, and one day right is April 4. Another week would
    // pass the last day, so the focus then stays.
    await expect(focused).toHaveAccessibleName('Saturday, April 4, 2026')
    await page.keyboard.press('ArrowDown')
    await expect(focused).toHaveAccessibleName('Saturday, April 4, 2026')
    await page.keyboard.press('Enter')
    await expect(focused).toHaveAttribute('aria-pressed', 'true')
  })

  test('quick dates: periods, single steps and a range of one’s own', async ({ page }) => {
    const control = page.locator('.quick-dates').last()
    const press = (name: string) => control.getByRole('button', { name, exact: true }).click()
    // Checks the range and the mark together. The mark is matched as a single element, so two
    // pressed buttons would fail as well.
    const shows = async (range: string, marked: string) => {
      await expect(control.locator('p')).toHaveText(range)
      await expect(control.locator('.strip [aria-pressed=true]')).toHaveText(marked)
    }
    await shows('2026-03-01 ~ 2026-03-18', 'This month')
    await press('Previous day')
    // A step from a range starts at its first day: the day before March 1 is February 28.
    await shows('2026-02-28', 'Custom')
    await press('Yesterday')
    await shows('2026-03-17', 'Yesterday')
    await press('Next day')
    // Stepping onto a day with a name of its own marks that name, and the step after it stops at
    // today.
    await shows('2026-03-18', 'Today')
    await press('Next day')
    await shows('2026-03-18', 'Today')

    await press('Custom')
    const sheet = page.getByRole('dialog', { name: 'Select date' })
    await sheet.getByRole('button', { name: 'February 2026' }).click()
    await sheet.getByRole('button', { name: 'Sunday, February 1, 2026' }).click()
    await sheet.getByRole('button', { name: 'Saturday, February 28, 2026' }).click()
    await sheet.getByRole('button', { name: 'Cancel' }).click()
    // Cancel drops the picked days, so range and mark are as before.
    await shows('2026-03-18', 'Today')
    await press('Custom')
    await sheet.getByRole('button', { name: 'Monday, March 2, 2026' }).click()
    // One picked day is enough to confirm, and it is shown as a single date, not as a range.
    await sheet.getByRole('button', { name: 'Confirm' }).click()
    await shows('2026-03-02', 'Custom')
    await press('Last month')
    await shows('2026-02-01 ~ 2026-02-28', 'Last month')
  })

  test('the time wheels write on Confirm alone', async ({ page }) => {
    const field = page.getByLabel('Date and time')
    const wheels = page.getByRole('dialog', { name: 'Select appointment time' })
    await field.click()
    await wheels.getByRole('button', { name: '20 d' }).click()
    await wheels.getByRole('button', { name: 'Cancel' }).click()
    await expect(wheels).toBeHidden()
    await expect(field).toHaveValue('')

    await field.click()
    await wheels.getByRole('button', { name: 'Confirm' }).click()
    // The wheels start at the current time again; the 20th picked before Cancel has left no trace.
    await expect(field).toHaveValue('2026-03-18 10:00')

    await field.click()
    await wheels.getByRole('button', { name: '10 hr' }).focus()
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Tab')
    await page.keyboard.press('ArrowDown')
    await wheels.getByRole('button', { name: 'Confirm' }).click()
    // One step on the hour wheel gives 11. Tab moves on to the minutes, where one step leads from
    // 00 to 30.
    await expect(field).toHaveValue('2026-03-18 11:30')
  })
})
