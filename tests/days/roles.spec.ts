/*
 * Checks that rights, stores, logins and languages take effect while windows are open or a sale is
 * under way. The sale is cut into `fillTill`, `goToPayment` and `finishSale`, to be called in that
 * order, so that a test can step in between them: to take a right away, to park the order or to
 * let the login expire. A second phone is used where the owner changes something while the
 * employee works. The walk-in's name, Mr Bell, is what later checks look for among the orders.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  agreeToPolicies,
  answer,
  audit,
  colleague,
  enterAccount,
  expect,
  expireAt,
  front,
  homePage,
  logInAs,
  loginPage,
  openTab,
  restart,
} from '../support'
import { currentSession, switchLanguage, tabPage, tap, test, toast, WORKING_HOURS, type Page } from '../support'
import { backHome, figure, fromWorkbench, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

const { salon, training } = accounts

const head = (page: Page, name: string) => homePage(page).getByRole('button', { name })
const isHome = (page: Page) => expect(homePage(page).getByRole('tablist')).toBeVisible()

/** Fills a walk-in's order and goes on to the payment. */
async function fillTill(page: Page) {
  // Ends on the second step of the sale with one piece added, not yet at the payment. An order
  // that is parked here and resumed later opens on the first step again.
  await openEntry(page, 'Walk-in sale')
  await front(page).getByPlaceholder('Name', { exact: true }).fill('Mr Bell')
  await front(page).getByPlaceholder('Mobile number').fill('4155550111')
  await tap(page, 'Next')
  await front(page).getByRole('button', { name: '+' }).first().click()
}

async function goToPayment(page: Page) {
  await tap(page, 'Next')
  await tap(page, 'Next')
}

async function finishSale(page: Page) {
  await tap(page, 'Submit')
  // There are two dialogs to answer: this one confirms the submission, the later one closes the
  // message of success. The check between them keeps the second answer from going to the first
  // dialog.
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  await answer(page)
}

/** The owner opens the employee's record and ticks or unticks a right. */
async function toggleRight(owner: Page, employee: string, right: string) {
  await openTab(owner, 'Me')
  await tabPage(owner).getByRole('button', { name: 'Data settings' }).click()
  await tap(owner, 'Employees')
  await front(owner).getByText(employee).click()
  // This flips the box whatever its state, so a second call with the same right undoes the first.
  // Callers have to keep count: after an odd number of calls the right is gone, after an even
  // number it is back.
  await front(owner).getByRole('checkbox', { name: right, exact: true }).click()
  await tap(owner, 'Save')
  await answer(owner)
  // The list of employees is in front again once the record has been saved and closed. `backHome`
  // counts the open windows, so it should not start while one is still closing.
  await expect(front(owner).getByRole('tab', { name: 'Active' })).toBeVisible()
  await backHome(owner)
}

test('an employee’s figures lead to his own customers, and he loses a right in the middle of a sale', async ({
  page,
}) => {
  test.slow() // two phones
  await logInAs(page, salon.employee)
  const owner = await colleague(page, salon.owner)
  const visits = figure(page, 'Member / Walk-in')
  await expect(visits).toContainText(/\d+ \/ \d+/)
  // Takes the part after the slash: "12 / 5" gives 5 walk-ins. The check before it waits for both
  // numbers.
  const walkIns = Number((await visits.innerText()).split('/ ').at(-1))
  await visits.click()
  await expect(front(page).getByText(`${walkIns} people`).first()).toBeVisible()
  await backHome(page)

  await fillTill(page)
  await goToPayment(page)
  // The right goes when the payment is already open, so it is the submission that gets refused,
  // not the way into the sale.
  await toggleRight(owner, salon.employee, 'Walk-in purchase')
  await tap(page, 'Submit')
  await answer(page)
  await expect(toast(page, 'You have no right to do this.')).toBeVisible()
  // Gives the right back. The refused sale is still open with its contents, so `finishSale` can
  // submit it without filling it in again.
  await toggleRight(owner, salon.employee, 'Walk-in purchase')
  await finishSale(page)
  await isHome(page)
  // One more than at the start, so the refused attempt has not been counted as a visit.
  await expect(visits).toContainText(`/ ${walkIns + 1}`)
  expect(await audit(page)).toEqual([])

  await toggleRight(owner, salon.employee, 'Walk-in purchase')
  await restart(page)
  // Waits for a button that must be there. Otherwise the missing walk-in button could simply mean
  // that the home has not loaded yet.
  await expect(tabPage(page).getByRole('button', { name: 'Member sale' })).toBeVisible()
  await expect(tabPage(page).getByRole('button', { name: 'Walk-in sale' })).toHaveCount(0)
  await owner.context().close()
})

test('a parked order waits in its own store while the owner looks after the other one', async ({ page }) => {
  await logInAs(page, salon.owner)
  const [elm, riverside] = ['Willow & Fern – Elm Street', 'Willow & Fern – Riverside']
  const revenue = await figure(page, 'Store revenue').innerText()
  await fillTill(page)
  await tap(page, 'Park order')
  await front(page).getByLabel('Service number', { exact: true }).fill('7')
  await tap(page, 'Save')
  await answer(page)

  async function switchTo(store: string) {
    await head(page, 'Switch store').click()
    await front(page).getByRole('button', { name: store }).click()
    await expect(homePage(page).getByRole('heading', { name: store })).toBeVisible()
  }
  await switchTo(riverside)
  // A figure shows zero until it has loaded, and zero would already differ from the other store's
  // revenue. Asking for a digit from 1 to 9 first makes the comparison below one between loaded
  // figures.
  await expect(figure(page, 'Store revenue')).toContainText(/[1-9]/)
  await expect(figure(page, 'Store revenue')).not.toHaveText(revenue)
  await fromWorkbench(page, 'Parked orders')
  await expect(front(page).getByText('No parked orders')).toBeVisible()
  await backHome(page)

  await switchTo(elm)
  await fromWorkbench(page, 'Parked orders')
  await tap(page, 'Resume')
  await expect(front(page).getByPlaceholder('Name', { exact: true })).toHaveValue('Mr Bell')
  // The resumed order starts with the customer's data, so it needs the step that `fillTill` took
  // before the order was parked.
  await tap(page, 'Next')
  await goToPayment(page)
  await finishSale(page)
  await backHome(page)
  await openTab(page, 'Orders')
  // Exactly one order for this customer: parking and resuming must not leave a second one beside
  // the paid sale.
  await expect(tabPage(page).locator('section').filter({ hasText: 'Mr Bell' })).toHaveCount(1)
  expect(await audit(page)).toEqual([])
})

test('a login that ends in the middle of a sale leaves nothing to the next person on the phone', async ({ page }) => {
  await logInAs(page, salon.owner)
  // The employee view and the range "Last month" are choices of this person. They are made here so
  // that the test can see them gone after the next login.
  await head(page, 'Employee view').click()
  await figure(page, 'This month').click()
  const calendar = page.frameLocator('iframe[title^=CalendarClass_]')
  await calendar.getByRole('button', { name: 'Last month' }).click()
  await calendar.getByRole('button', { name: 'Confirm' }).click()
  await expect(figure(page, 'Last month')).toBeVisible()
  await fillTill(page)
  await goToPayment(page)
  // The login runs out at the very request that saves the order, so the app cannot notice it any
  // earlier in the sale.
  await expireAt(page, 'App_V2OSOrderAdd')
  await tap(page, 'Submit')
  await answer(page)

  await expect(loginPage(page).getByText('If a sale was open, check whether it was saved.')).toBeVisible()
  await agreeToPolicies(page)
  await enterAccount(page, training.manager)
  await expect(tabPage(page).getByText('Store revenue')).toBeVisible()
  // The range is back at its default. Had the first person's choice survived, this button would
  // read "Last month".
  await expect(figure(page, 'This month')).toBeVisible()
  await expect(homePage(page).getByRole('heading', { name: 'Home' })).toBeVisible()
  await openTab(page, 'Me')
  await expect(tabPage(page).getByText(training.manager)).toBeVisible()
  expect((await currentSession(page)).merchantNO).toBe(training.MerchantNO)

  await logInAs(page, salon.owner)
  await openTab(page, 'Orders')
  await expect(
    tabPage(page)
      .locator('section', { has: page.locator('header') })
      .first(),
  ).toBeVisible()
  // The wait for the first order above shows that the list has loaded, so the customer's absence
  // means that the interrupted sale was not saved.
  await expect(tabPage(page).getByText('Mr Bell')).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})

test('all open windows follow the language, from right to left too', async ({ page }) => {
  await logInAs(page, training.owner)
  await fromWorkbench(page, 'Member report')
  await front(page).getByText('Walk-in customers', { exact: true }).click()
  // These are the titles of the frames, which keep their English wording after the switch and so
  // can be used to find them in either language.
  const open = ['homeTabs2_index', 'frame0', 'Workbench', 'Member report', 'Walk-in customers']
  const backButton = page.locator('header button:visible').first()
  for (const [locale, isMirrored] of [
    ['zh-CN', false],
    ['ar-SA', true],
  ] as const) {
    await switchLanguage(page, locale)
    for (const title of open) {
      const screen = page.frameLocator(`iframe[title="${title}"]`)
      await expect(screen.locator('html')).toHaveAttribute('dir', isMirrored ? 'rtl' : 'ltr')
      // Four lowercase Latin letters in a row count as text left in English: "Member" would fail,
      // while short units or codes in capitals pass.
      await expect(screen.locator('#app')).not.toContainText(/[a-z]{4}/)
    }
    // The back button stands on the left in Chinese and has to move to the right in Arabic. It is
    // polled, since the layout may follow a moment after the language.
    await expect.poll(async () => (await backButton.boundingBox())!.x > 195).toBe(isMirrored)
  }
  await backHome(page)
  await expect(homePage(page).getByRole('tab')).toHaveText([/^[^a-z]+$/i, /^[^a-z]+$/i, /^[^a-z]+$/i, /^[^a-z]+$/i])
})
