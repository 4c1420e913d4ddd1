/*
 * Tests the pages that open as popup frames and report back by events. An opener window lists what
 * it hears, and the popup is told at opening which event to answer with, so the tests can compare
 * the full run of answers and not just the last one. Values also travel the other way, when the
 * opener sends a change event whose name ends in the popup's class id. The add menu is tested
 * apart, by the windows it opens and the request it makes.
 */
import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, openTestWindow, shown, signIn, test, type Page } from '../support'

const OPENER = 'opener'

/** Opens a popup page as a frame over a window that shows what it answers. */
async function openPopup(page: Page, url: string, pageParam: object) {
  await openTestWindow(page, 'below')
  await inPage(
    page,
    'below',
    (shell, pageParam) =>
      shell.windows.openWithBar({ name: 'opener', title: 'opener', url: 'test_window', pageParam, navigationBar: {} }),
    { hears: ['answer'] },
  )
  await expect(shown(page, OPENER).getByRole('heading')).toHaveText(OPENER)
  // The caller's parameters are spread last, so they are added to the class id and event name and
  // would win over them.
  await inPage(
    page,
    OPENER,
    (shell, { url, pageParam }) => shell.frames.open({ name: 'popup', url, pageParam, background: '#fff' }),
    { url, pageParam: { classID: '7', callbackEvent: 'answer', ...pageParam } },
  )
  return shown(page, 'popup')
}

/**
 * Sends from the opener, which is how a popup is fed while it is open.
 */
const send = (page: Page, name: string, extra: object) =>
  inPage(page, OPENER, (shell, { name, extra }) => shell.events.send(name, extra), { name, extra })

/** The answers so far, without the name of the event. */
const answers = async (page: Page) =>
  (await shown(page, OPENER).locator('[data-testid=heard] li').allTextContents())
    .filter((text) => text.startsWith('answer '))
    .map((text) => (JSON.parse(text.slice('answer '.length)) as { value: unknown }).value)

test('the amount popup answers at every change, within its bounds', async ({ page }) => {
  const popup = await openPopup(page, 'cutsom_price_index', { value: '12.5', title: 'Amount', max: 100 })
  const field = popup.getByRole('textbox')
  await expect(popup.getByRole('heading')).toHaveText('Amount')
  await expect(field).toBeFocused()
  await field.fill('120')
  // The Chinese full stop counts as a decimal point, so this is read as 1.5.
  await field.fill('1。5')
  await field.fill('')
  await expect(field).toHaveValue('0')
  // Fed values are held to the bounds as typed ones are: 300 becomes 100.
  await send(page, 'changePrice7', { value: 300, callbackEvent: 'answer' })
  await expect(field).toHaveValue('100')
  // The first answer is the opening value, sent before anything is typed. Then 120 is cut to 100,
  // 1。5 gives 1.5, the empty text gives 0 and the fed 300 gives 100.
  await expect.poll(() => answers(page)).toEqual([12.5, 100, 1.5, 0, 100])
})

test('the text popup answers at every change, also when it is fed anew', async ({ page }) => {
  const popup = await openPopup(page, 'cutsom_textarea_index', { value: 'Two', title: 'Note' })
  await popup.getByRole('textbox').fill('Two!')
  await send(page, 'changeTextarea7', { value: 'Three', callbackEvent: 'answer' })
  await expect(popup.getByRole('textbox')).toHaveValue('Three')
  // The opening value and the fed one are answered as well, not only what was typed.
  await expect.poll(() => answers(page)).toEqual(['Two', 'Two!', 'Three'])
  await popup.getByRole('button', { name: 'Back' }).click()
  // A frame may remain in the page as long as it is hidden, so only visible ones are counted.
  await expect(page.locator('iframe[title=popup]:not(.hidden)')).toHaveCount(0)
})

test('a commission is shared equally, edited within its total, and shared again when a handler leaves', async ({
  page,
}) => {
  // The 90 of saleCommission is the total to be shared, not the price of 120. With an arrear of 0
  // the popup leaves out its Arrears row.
  const line = { value: {}, desc: 'Haircut', price: 120, arrear: 0, saleCommission: 90 }
  const popup = await openPopup(page, 'cutsom_employee_commission_index', line)
  await signIn(page, OPENER)
  const shares = popup.getByLabel('Sales performance')
  const addHandlers = popup.getByRole('button', { name: 'Add another handler' })
  // The employee picker is a frame of the page and not of the popup, so it is looked up from the
  // page.
  const employees = page.locator('iframe[title^=EmployeeSelect_]:not(.hidden)').contentFrame()
  // Reduces each answer to its list of shares. They arrive as numbers or as strings, so they are
  // converted before comparing.
  const sharesAnswered = async () =>
    (await answers(page)).map((handlers) =>
      Object.values(handlers as Record<string, { saleCommission: number | string }>).map((share) =>
        Number(share.saleCommission),
      ),
    )
  await expect(popup.getByText('Arrears')).toHaveCount(0)

  await addHandlers.click()
  for (const index of [0, 1, 2]) await employees.getByRole('checkbox').nth(index).click()
  await employees.getByRole('button', { name: 'Back' }).click()
  await expect(shares).toHaveCount(3)
  // Each tick shares the total anew: 90 for one, 90 / 2 = 45 for two, 90 / 3 = 30 for three.
  await expect.poll(sharesAnswered).toEqual([[90], [45, 45], [30, 30, 30]])

  const warning = popup.getByText('Total performance cannot exceed 90')
  // 50 + 30 + 30 = 110 is more than 90, and the warning appears at all three shares.
  await shares.first().fill('50')
  await expect(warning).toHaveCount(3)
  // Back must not close the popup while the total is exceeded; the next line still edits a share
  // in it.
  await popup.getByRole('button', { name: 'Back' }).click()
  // 50 + 30 + 10 = 90 is within the total again.
  await shares.last().fill('10')
  await expect(warning).toHaveCount(0)

  // Looking at the picker without changing the selection must keep the edited shares, so the 50
  // may not fall back to 30.
  await addHandlers.click()
  await expect(employees.getByRole('checkbox', { checked: true })).toHaveCount(3)
  await employees.getByRole('button', { name: 'Back' }).click()
  await expect(shares.first()).toHaveValue('50')

  await popup.getByRole('button', { name: 'Delete' }).last().click()
  // The question is asked by the page outside the popup frame.
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(shares).toHaveCount(2)
  // The first three answers came from the ticks. The shares adding up to 110 were never answered,
  // and after the deletion the edits are dropped for 90 / 2 = 45 each.
  await expect
    .poll(async () => (await sharesAnswered()).slice(3))
    .toEqual([
      [50, 30, 10],
      [45, 45],
    ])
  await popup.getByRole('button', { name: 'Back' }).click()
  await expect(page.locator('iframe[title=popup]')).toHaveCount(0)
})

test('the add menu opens pages and redeems a scanned order, and is gone when one comes back', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['camera'])
  const codes: unknown[] = []
  // Answers the verification in place of the backend and keeps each request body, so that a
  // repeated request would show up as well.
  await page.route('**/APP_V2OrderVerification', (route) => {
    codes.push(route.request().postDataJSON())
    return route.fulfill({ json: { success: true } })
  })
  await openTestWindow(page, OPENER)
  await signIn(page, OPENER)
  const shellTest = await page.evaluateHandle(() => (window as never as { shellTest: ShellTest }).shellTest)
  const frontWindow = () => shellTest.evaluate((controls) => controls.windows().at(-1)?.name)
  const menu = shown(page, 'cutsom_addMenu_index')
  const openMenu = () =>
    inPage(page, OPENER, (shell) =>
      shell.frames.open({ name: 'cutsom_addMenu_index', url: 'cutsom_addMenu_index', background: '#fff' }),
    )

  const pages = [
    { action: 'Add member', name: 'member_add_index' },
    { action: 'Walk-in sale', name: 'order_outsider_add_index' },
    { action: 'Members', name: 'order_member_consume_select_index' },
  ]
  // On coming back the opener must be in front with no menu over it, which is also what lets the
  // next round open the menu afresh.
  for (const { action, name } of pages) {
    await openMenu()
    await menu.getByRole('button', { name: action }).click()
    await expect.poll(frontWindow).toBe(name)
    await shellTest.evaluate((controls) => controls.back())
    await expect.poll(frontWindow).toBe(OPENER)
    await expect(page.locator('iframe[title=cutsom_addMenu_index]:not(.hidden)')).toHaveCount(0)
  }

  await openMenu()
  await menu.getByRole('button', { name: 'Scan to verify' }).click()
  await expect(page.getByRole('dialog', { name: 'Scan' })).toBeVisible()
  // Hands over a code as if the camera had read it, once the scan dialog is up.
  await shellTest.evaluate((controls) => controls.scan('8800'))
  await expect.poll(frontWindow).toBe('mine_order_verification_index')
  // Comparing the whole list proves that one scan sends one request.
  expect(codes).toEqual([{ VerificationCode: '8800', SubmitNO: expect.any(String) }])
})
