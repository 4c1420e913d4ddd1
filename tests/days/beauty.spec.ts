/*
 * Walks through two working days of a shop on the screen and checks that every sum shows up where
 * it should. Figures are read before the first sale, and later ones are expected as the old value
 * plus what the steps added, so the tests don't depend on the demo data's totals. The order of the
 * steps is fixed, since each sum builds on the one before. Both tests end with an audit that must
 * come back empty.
 */
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import { acknowledge, bar, edit, line, plus, row, tab } from '../cards/steps'
import {
  answer,
  ask,
  askRecord,
  audit,
  colleague,
  control,
  currentSession,
  expect,
  front,
  logInAs,
  openTab,
} from '../support'
import { pressBack, restart, shown, tabPage, tap, test, today, WORKING_HOURS, type Page } from '../support'
import { amountIn, backHome, figure, money, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

const button = (page: Page, name: string | RegExp) => front(page).getByRole('button', { name })
const field = (page: Page, name: string) => front(page).getByLabel(name, { exact: true })

/** The next appointment of a member who holds no card yet. */
async function nextNewcomer(page: Page) {
  const { storeID: StoreID, timeZoneIana } = await currentSession(page)
  const day = await today(page, timeZoneIana)
  // Leaves out today and looks 13 days ahead. That can cross the end of one month at most, so one
  // click on 'Next month' is enough in `openAppointment`.
  const days = { BegDate: addDays(day, 1), EndDate: addDays(day, 13) }
  for (const reserve of await ask(page, 'APP_ReserveList', { StoreID, ...days })) {
    const { MemberID, EmployeeID, Tag } = reserve
    if (!MemberID || !EmployeeID || Tag !== 0) continue
    const { CardsUsableTotal, Total_PayAmount } = await askRecord(page, 'APP_V2MemberDetail', { MemberID })
    // A total of 0 or none means no card. `spent` keeps what the member had paid so far, as the
    // base for the later checks of the total spend.
    if (!CardsUsableTotal) return { ...reserve, today: day, spent: Total_PayAmount }
  }
  throw new Error('No member without a card has an appointment.')
}

const boardOf = (page: Page) => shown(page, 'worker_role1_reserve_v2_timeline')
const appointment = (page: Page, { UserName }: Record<string, string>) =>
  boardOf(page).getByRole('button', { name: UserName })

async function openAppointment(page: Page, { today, BegDate, UserName }: Record<string, string>) {
  const board = boardOf(page)
  await openEntry(page, 'Reservations')
  // Compares year and month: from '2025-05-30' to '2025-06-02' the board has to turn the page,
  // within May it must not.
  if (BegDate!.slice(0, 7) !== today!.slice(0, 7)) await board.getByRole('button', { name: 'Next month' }).click()
  await board.locator('.day', { hasText: BegDate!.slice(8, 10) }).click()
  await appointment(page, { UserName }).click()
}

test('a guest of the day buys a card, is served by two, pays the rest and stands in every list', async ({ page }) => {
  // Triples the time limit, as the whole day runs in one test.
  test.slow()
  await logInAs(page, accounts.salon.employee)
  // The owner has a screen of their own and reads the revenue before anything is sold; it is
  // compared again after the last payment.
  const owner = await colleague(page, accounts.salon.owner)
  const revenue = await amountIn(figure(owner, 'Store revenue'))
  const work = await amountIn(figure(page, 'Labor performance'))
  const sales = await amountIn(figure(page, 'Sales performance'))

  const reserve = await nextNewcomer(page)
  await openAppointment(page, reserve)
  await tap(page, 'View member details')
  await tap(page, 'Top up prepaid card')
  await row(page, '$200.00').click()
  await tap(page, 'Next')
  // Of the $200.00 card $50 stays owed, so the total spend grows by 150 only, while the balance is
  // there in full.
  await edit(page, 'Willow Card', 'Amount owed', '50')
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await acknowledge(page, 'Top-up completed')
  await expect(button(page, 'Prepaid balance')).toContainText('$210.00')
  await expect(button(page, 'Total spend')).toContainText(money(reserve.spent + 150))

  await tap(page, 'Redeem card')
  await plus(page, 'Hydrating facial')
  await tap(page, 'Next')
  await line(page, 'Hydrating facial').getByRole('button', { name: 'Staff member' }).click()
  await tap(page, 'Add another staff member')
  await row(page, 'Jonas Reed').click()
  await pressBack(page)
  await expect(field(page, 'Cash commission').first()).toHaveValue('7.5')
  await pressBack(page)
  await tap(page, 'Submit')
  await answer(page)
  await acknowledge(page, 'prepaid card was redeemed successfully')
  // The facial takes 99 from the card: 210 less 99 leaves 111.
  await expect(button(page, 'Prepaid balance')).toContainText('$111.00')

  await tap(page, 'One-time purchase')
  await plus(page, 'Express peel')
  await tab(page, 'Products')
  await row(page, 'Night cream').click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await front(page).getByText('Add tip').click()
  await tap(page, '$2.00')
  // The bar includes the tip of 2, but the total spend doesn't: it grows by 108 here, and 150 +
  // 108 gives the 258 below.
  await expect(bar(page)).toContainText('$110.00')
  await field(page, 'Cash').fill('110')
  await tap(page, 'Submit')
  await answer(page)
  await acknowledge(page, 'Single purchase created')
  await expect(button(page, 'Total spend')).toContainText(money(reserve.spent + 258))
  await expect(front(page).getByText('Outstanding balance: $50.00')).toBeVisible()

  // Back through the appointment to the home, and no list on the way is old.
  await pressBack(page)
  await tap(page, 'Complete service')
  await answer(page)
  await expect(appointment(page, reserve)).toContainText('Completed')
  await backHome(page)
  await expect(figure(page, 'Sales performance')).toContainText(money(sales + 198))
  await expect(figure(page, 'Labor performance')).toContainText(money(work + 60))

  await openEntry(page, 'Workbench')
  const arrears = button(page, /Arrears orders$/)
  // The number of open orders before the payment, which must be one less afterwards.
  const owing = await amountIn(arrears)
  await arrears.click()
  await front(page).locator('section', { hasText: reserve.UserName }).getByText('View original order').click()
  await tap(page, 'Pay balance')
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await acknowledge(page, 'Payment received')
  await expect(front(page).getByText('View balance payment history')).toBeVisible()
  await pressBack(page)
  await expect(front(page).getByText(reserve.UserName)).toHaveCount(0)
  await pressBack(page)
  // With 3 orders before, the text must start with 2 and then no further digit, so 21 doesn't
  // pass. With 1 before, 0 turns into an empty string and the text must start without a number.
  await expect(arrears).toHaveText(new RegExp(`^${owing - 1 || ''}\\D`))

  await restart(owner)
  // The 150 paid for the card, the 108 for the purchase without its tip, and the 50 of the
  // balance. The owner's app is restarted first so that it reads the figure again.
  await expect(figure(owner, 'Store revenue')).toContainText(money(revenue + 150 + 108 + 50))
  await owner.context().close()
  expect(await audit(page)).toEqual([])
})

test('a method of payment is renamed while somebody pays, and in the evening the home and the reports agree', async ({
  page,
}) => {
  test.slow()
  await logInAs(page, accounts.beauty.owner)
  const revenue = await amountIn(figure(page, 'Store revenue'))
  /** What the report behind the figure holds. Beside the home's takings, that is tips and what is still to go back. */
  async function readTakings() {
    await figure(page, 'Store revenue').click()
    const total = await amountIn(front(page).locator('.figure', { hasText: 'Total' }))
    await backHome(page)
    return total
  }
  const takings = await readTakings()
  const orderOfZhou = tabPage(page).locator('section', { hasText: 'Zhou Min' })
  // Opens the list before the sale, so the later visits show whether a list that was already
  // loaded takes in the new order.
  await openTab(page, 'Orders')
  await expect(tabPage(page).getByText('Walk-in').first()).toBeVisible()
  await openTab(page, 'Home')

  await openEntry(page, 'Walk-in sale')
  await front(page).getByPlaceholder('Name', { exact: true }).fill('Zhou Min')
  await front(page).getByPlaceholder('Mobile number').fill('13911112222')
  await tap(page, 'Next')
  await plus(page, '玻尿酸补水护理')
  await tap(page, 'Next')
  await tap(page, 'Next')
  await field(page, 'Cash').fill('68')
  await field(page, 'QR payment').fill('150')
  // The three amounts make 268: 68 in cash, 150 by QR and 50 on the method that is about to be
  // renamed.
  await field(page, '刷卡机').fill('50')
  await front(page).getByText('Add payment methods').click()
  await field(page, 'Payment method 1').fill('Card reader')
  // Set up before the tap, so a quick answer isn't missed.
  const saved = page.waitForResponse(/PC_PayDescModify/)
  await tap(page, 'Save')
  await saved
  await expect(button(page, 'Save')).toBeEnabled()
  await pressBack(page)
  // The 50 was typed under the old name and has to stand under the new one.
  await expect(field(page, 'Card reader')).toHaveValue('50')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  // The code is scanned only once the screen asks for it.
  await control(page, (controls) => controls.scan('134567890123456789'))
  await acknowledge(page, 'Payment received')
  await backHome(page)
  await expect(figure(page, 'Store revenue')).toContainText(money(revenue + 268))

  // A refund that is asked for takes the order out of the list, and its refusal brings it back.
  await openTab(page, 'Orders')
  await orderOfZhou.getByRole('button', { name: 'Walk-in' }).click()
  await tap(page, 'Void order')
  await answer(page)
  await acknowledge(page, 'Approve the refund')
  await backHome(page)
  await expect(orderOfZhou).toHaveCount(0)
  await openTab(page, 'Home')
  await openEntry(page, 'Refund review')
  await front(page).getByRole('article').filter({ hasText: 'Zhou Min' }).getByRole('button', { name: 'Reject' }).click()
  await answer(page)
  await expect(front(page).getByText('Zhou Min')).toHaveCount(0)
  await backHome(page)
  await openTab(page, 'Orders')
  await expect(orderOfZhou).toContainText('Card reader')
  await openTab(page, 'Home')

  // The refused refund must leave the sale counted, so the report grows by the full 268. The
  // comparison allows for rounding of decimals.
  expect(await readTakings()).toBeCloseTo(takings + 268)
  expect(await audit(page)).toEqual([])
})
