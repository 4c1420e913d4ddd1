/*
 * Checks that the app copes when the network drops something, mostly through a table of scenes
 * that one loop turns into tests. The loop signs in, prepares the page, arms the loss and hands
 * over to the scene, which sends the request and checks what the user sees. It also waits for the
 * named request to fail, so a scene cannot pass without its loss. The tests after the loop stand
 * alone and deal with lost settings at the sign-in, early and double taps, a phone in another time
 * zone and a leftover message.
 */
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import {
  agreeToPolicies,
  answer,
  ask,
  control,
  currentSession,
  enterAccount,
  expect,
  FIRST_DAY,
  front,
  HOME,
  homePage,
  inPage,
  lastCode,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  openTab,
  post,
  tabPage,
  tap,
  tapTwice,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import { openWorkOrder } from '../addons/workOrders'
import { tile } from '../catering/menu'
import { chooseAction, seatGuests, tableCard, tablesWith, voidOne } from '../catering/tables'

// What is no booking: each scene loses one request or one answer, and has to end well all the same.

const loseEvery = (page: Page, name: string) => page.route(`**/${name}`, (route) => route.abort())

interface Scene {
  /**
   * Falls back to the owner of the salon in the loop below.
   */
  account?: string
  /** Opens the page and fills it in, up to the tap that sends the request. */
  open?: (page: Page) => Promise<unknown>
  /**
   * How to lose, and what. The name is the last part of the request's path; the loop uses it to
   * recognise the failed request, and the function to word the title.
   */
  lost: [lose: (page: Page, name: string) => Promise<unknown>, name: string]
  /** What the user does and sees from then on. */
  then: (page: Page) => Promise<unknown>
}

const field = (page: Page, name: string | RegExp) => front(page).getByRole('textbox', { name })
/**
 * Polled, since the window may close only some time after the tap.
 */
const expectClosed = (page: Page, name: string) => expect.poll(() => windows(page)).not.toContain(name)

async function confirm(page: Page, button: string) {
  await tap(page, button)
  await answer(page)
}

/** The change is shown as it is stored, and one more tap counts as done instead of being refused. */
const secondTryEnds = (button: string, name: string) => async (page: Page) => {
  await confirm(page, button)
  // Keeps the second try from starting before the first has visibly failed.
  await expect(toast(page, 'Network error')).toBeVisible()
  await confirm(page, button)
  await expectClosed(page, name)
}

async function openAppointment(page: Page) {
  const { storeID: StoreID } = await currentSession(page)
  const [{ EmployeeID }] = await ask(page, 'App_ReserveEmployee')
  const day = addDays(FIRST_DAY, 20) // the seeded appointments end two weeks ahead
  const times = { BegDate: `${day} 10:00:00`, EndDate: `${day} 11:00:00` }
  await post(page, 'App_V2Role1OutsiderReserve', { StoreID, EmployeeID, UserName: 'Ms Ames', ...times })
  // No seeded appointment lies on this day, so the first one in the list is the one just made.
  const [reserve] = await ask(page, 'APP_ReserveList', { StoreID, BegDate: day, EndDate: day })
  await open(page, 'worker_role1_reserve_v2_detail', { reserve })
}

async function proveContact(page: Page, url: string) {
  await open(page, url)
  // Only this page gets a new address typed in; for the password the code is requested straight
  // away.
  if (url === 'mine_modify_mobile_index') await field(page, 'New email address').fill('ann@harbor.example')
  await tap(page, 'Send code')
  // The countdown shows that the request has gone through, so the code read next is the new one.
  // The pattern takes 50 to 69, so a countdown from 60 still fits after ten seconds.
  await expect(front(page).getByText(/^[56]\d$/)).toBeVisible()
  await field(page, 'Verification code').fill(await lastCode(page))
}

async function signInAnew(page: Page, account: string, password = DEMO_PASSWORD) {
  // The message about the change has to be answered first. After that comes the whole way of a
  // first sign-in, policies included, which proves that the new credentials are really stored.
  await answer(page)
  await agreeToPolicies(page)
  await enterAccount(page, account, password)
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
}

async function openTable(page: Page) {
  await open(page, 'order_catering_table_detail', await seatGuests(page))
  // The dishes have to be listed before a scene acts on one of them.
  await expect(front(page).getByRole('listitem').first()).toBeVisible()
}

/**
 * Each key becomes part of a test's title, so it says what happens in the scene.
 */
const SCENES: Record<string, Scene> = {
  'an appointment is deleted': {
    open: openAppointment,
    lost: [loseAnswer, 'App_V2MemberReserveDel'],
    then: secondTryEnds('Delete appointment', 'worker_role1_reserve_v2_detail'),
  },
  'an appointment is completed': {
    open: openAppointment,
    lost: [loseAnswer, 'PC_ReserveModifyStatus'],
    then: secondTryEnds('Complete service', 'worker_role1_reserve_v2_detail'),
  },
  'an order is fetched': {
    account: accounts.restaurant.owner,
    async open(page) {
      await openTab(page, 'Orders')
      await tabPage(page).getByRole('button', { name: 'All orders' }).click()
      await tabPage(page).getByRole('menuitem', { name: 'Pickup' }).click()
      // Waits for the list to load, because the count() in the next step reads at once and does
      // not retry.
      await expect(tabPage(page).getByRole('button', { name: 'Confirm pickup' })).not.toHaveCount(0)
    },
    lost: [loseAnswer, 'distributionType2_finish'],
    async then(page) {
      const waiting = tabPage(page).getByRole('button', { name: 'Confirm pickup' })
      // A plain number, read before the tap, whereas the locator is evaluated anew. With 3 orders
      // waiting, it has to find 2 afterwards, although no answer came.
      const count = await waiting.count()
      await waiting.first().click()
      await answer(page)
      await expect(waiting).toHaveCount(count - 1)
    },
  },
  'an employee is hired': {
    async open(page) {
      await open(page, 'data_setting_store_employee_detail', { UpdateFlag: 'I' })
      // Anchored at the start, because a plain "Name" would also match "Display name".
      await field(page, /^Name/).fill('Robin')
      await field(page, /^Display name/).fill('Rob')
      await front(page).locator('[name=Mail]').fill('robin@willowfern.example')
      await tap(page, 'Send code')
      await expect(front(page).getByRole('timer')).toBeVisible()
      await field(page, 'Verification code').fill(await lastCode(page))
      await front(page).locator('[name=Password]').fill(DEMO_PASSWORD)
    },
    lost: [loseAnswer, 'EmployeeModify'],
    async then(page) {
      // One try has to be enough here: the page closes in spite of the lost answer, and the list
      // of employees then holds exactly one Robin.
      await confirm(page, 'Save')
      await expectClosed(page, 'data_setting_store_employee_detail')
      expect(
        (await ask(page, 'APP_V2MEmployee', { Tag: 0 })).filter(({ UserName }) => UserName === 'Robin'),
      ).toHaveLength(1)
    },
  },
  'the e-mail address is changed': {
    account: accounts.shop.employee,
    open: (page) => proveContact(page, 'mine_modify_mobile_index'),
    lost: [loseAnswer, 'APP_V2EmployeeModifyMail'],
    async then(page) {
      await confirm(page, 'Save')
      // The page reports success without having received the answer; the sign-in with the new
      // address shows that it was right.
      await expect(page.getByRole('alertdialog')).toContainText('Done')
      await signInAnew(page, 'ann@harbor.example')
    },
  },
  'the password is changed': {
    account: accounts.shop.employee,
    async open(page) {
      await proveContact(page, 'mine_modify_pwd_index')
      await front(page).getByLabel('New password').fill('fresh1')
      await front(page).getByLabel('Confirm password').fill('fresh1')
    },
    lost: [loseAnswer, 'APP_V2EmployeeModifyPasswordMail'],
    async then(page) {
      await confirm(page, 'Save')
      // Here the page cannot tell whether the change was stored and says only that it may have
      // been. Signing in with the new password settles it.
      await expect(page.getByRole('alertdialog')).toContainText('your password may have been changed')
      await signInAnew(page, accounts.shop.employee, 'fresh1')
    },
  },
  'a campaign is saved and sent': {
    account: accounts.beauty.owner,
    async open(page) {
      const [{ TemplateName }] = (await ask(page, 'LianLuTemplate')).filter(({ Tag }) => Tag === 0)
      await open(page, 'sms_marketing_detail_index')
      await front(page).getByLabel('Send Template').click()
      // Narrowed to the section with this template's heading, since other templates may have a
      // button of the same name.
      const template = front(page).locator('section', { has: front(page).getByRole('heading', { name: TemplateName }) })
      await template.getByRole('button', { name: 'Select Template' }).click()
      await front(page).getByLabel('Mobile Numbers').fill('13800000001')
    },
    lost: [loseAnswer, 'SMSLianLuTaskModify'],
    async then(page) {
      await tap(page, 'Save and Send')
      await expect(toast(page, 'Network error')).toBeVisible()
      // The number is changed between the two tries. The first campaign was stored already, so
      // sending this one would make a second, and the page has to warn before it does.
      await front(page).getByLabel('Mobile Numbers').fill('13800000002')
      await tap(page, 'Save and Send')
      await expect(page.getByRole('alertdialog')).toContainText('This differs from what you submitted before')
    },
  },
  'a deposit is collected, and one more of it': {
    async open(page) {
      const { storeID: StoreID } = await currentSession(page)
      const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
      const [{ GoodsID }] = await ask(page, 'APP_DepositGoodsStd')
      // Starts from a known quantity of 9, from which the checks below count down.
      await post(page, 'APP_DepositOrderBatchAdd', { StoreID, MemberID, GoodsID: [GoodsID], Qtys: [9] })
      await open(page, 'deposit_list_detail_index', { MemberID })
      await front(page).getByRole('button', { name: 'Collect' }).first().click()
    },
    lost: [loseAnswer, 'APP_DepositOrderModify'],
    async then(page) {
      const sheet = front(page).getByRole('dialog')
      const collect = async () => {
        await sheet.getByRole('button', { name: 'Collect' }).click()
        await answer(page)
      }
      await collect()
      await answer(page, 'OK')
      await expect(toast(page, 'It was saved.')).toBeVisible()
      await expect(front(page).getByRole('article').first()).toContainText(/Remaining\s*8/)
      // The second collection has the same content as the first and must still count as a new one,
      // not as a repeat: 9 - 1 = 8, then 8 - 1 = 7.
      await front(page).getByRole('article').first().getByRole('button', { name: 'Collect' }).click()
      await collect()
      await expect(front(page).getByRole('article').first()).toContainText(/Remaining\s*7/)
    },
  },
  'a round is ordered, and its kitchen ticket fails': {
    account: accounts.bistro.owner,
    async open(page) {
      await tile(await open(page, 'order_catering_table_add', await seatGuests(page)), 'Fries').click()
      // This tap does not send the round yet; the button of the same name in the next step does.
      await tap(page, 'Place order')
    },
    lost: [loseRequest, 'printKitchenByIdx'],
    async then(page) {
      await confirm(page, 'Place order')
      // The order went through and only its ticket was lost, so two messages follow each other:
      // the success first, then the doubt about the ticket. The order must not look failed, or the
      // guests' round might be entered again.
      await expect(page.getByRole('alertdialog')).toContainText('Order created')
      await answer(page)
      await expect(page.getByRole('alertdialog')).toContainText('kitchen ticket may not have been printed')
      await answer(page, 'No')
      await expect.poll(() => windows(page)).toEqual(['root'])
    },
  },
  'a dish is voided, and its ticket fails': {
    account: accounts.bistro.owner,
    open: openTable,
    lost: [loseRequest, 'printKitchenByGoodsId_cancel'],
    async then(page) {
      await voidOne(page, 'Bread and butter')
      // The toast tells the staff to pass the news on themselves, since the dish is voided but its
      // ticket did not get out.
      await expect(toast(page, 'The kitchen may not have been told of the canceled dish.')).toBeVisible()
    },
  },
  'guests change their table, and its ticket fails': {
    account: accounts.bistro.owner,
    async open(page) {
      await openTable(page)
      // Stops at the choice of the new table, so that the loss is armed before the move is made.
      await chooseAction(page, 'Move table')
    },
    lost: [loseRequest, 'print_change_table'],
    async then(page) {
      await tableCard(page, (await tablesWith(page, '0'))[0]!.TableDesc).click()
      await answer(page)
      await expect(toast(page, 'The kitchen may not have been told of the new table.')).toBeVisible()
      // The move counts although its ticket was lost, so the page closes as usual.
      await expect.poll(() => windows(page)).toEqual(['root'])
    },
  },
  'the workbench loads for the first time': {
    open: (page) => expect(tabPage(page).getByRole('button', { name: 'Walk-in sale' })).toBeVisible(),
    lost: [loseEvery, 'App_V2EmployeeConfig'],
    async then(page) {
      // Without this entry the reload is like a first visit: there is no stored toolbar to show
      // when the request fails.
      await page.evaluate(() => localStorage.removeItem('toolbar_config'))
      await page.reload()
      await expect(tabPage(page).getByRole('button', { name: 'Try again' })).toBeVisible()
      await expect(tabPage(page).getByRole('button', { name: 'Workbench' })).toHaveCount(0)
      // The loss in this scene has no limit, so it has to be lifted before anything can load.
      // After resume the workbench has to come up by itself, without a tap on "Try again".
      await page.unrouteAll()
      await control(page, (controls) => controls.resume())
      await expect(tabPage(page).getByRole('button', { name: 'Walk-in sale' })).toBeVisible()
    },
  },
  'the employees of the work stations load': {
    async open(page) {
      // Set while preparing, so that the setting is in force when the order page opens.
      await post(page, 'APP_MerchantConfigModify', { Code: ['WorkCommissionType'], Value: [2] })
    },
    lost: [loseRequest, 'App_V2EmployeeWorkStation'],
    async then(page) {
      const [{ MemberID, UserName }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
      // Opened only now and not while preparing, because the page sends the request as it loads,
      // and the loss has to be armed by then.
      await open(page, 'order_outsider_add_index', { MemberID, UserName })
      await expect(toast(page, 'Network error')).toBeVisible()
      await front(page).getByRole('button', { name: '+' }).first().click()
      await expect(front(page).getByRole('dialog').getByRole('listitem').first()).toBeVisible()
      // Going back has to close only the dialog. The order page stays, and an amount of $0.00
      // shows that nothing was added.
      await control(page, (controls) => controls.tapBar('left'))
      await expect(front(page).getByRole('dialog')).toBeHidden()
      await expect(front(page).getByText('Amount due $0.00')).toBeVisible()
    },
  },
  'a member without a document number is opened': {
    async open(page) {
      // Passes the backend's own reply on with just the document number emptied, so that the page
      // has to request a new one. Both spreads are needed to keep the other fields.
      await page.route('**/APP_V2MemberDetail?*', async (route) => {
        const reply = await (await route.fetch()).json()
        await route.fulfill({ json: { ...reply, data: { ...reply.data, PaperNO: '' } } })
      })
    },
    lost: [loseRequest, 'MemberPaperGen'],
    async then(page) {
      const [{ MemberID, UserName }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
      await open(page, 'member_detail_index', { MemberID })
      await expect(toast(page, 'Network error')).toBeVisible()
      await expect(front(page).getByRole('heading', { name: UserName })).toBeVisible()
      // Only the number is missing, so a toast is enough and the member has to be shown all the
      // same.
      await expect(front(page).getByText('This could not be loaded')).toHaveCount(0)
    },
  },
}

// The scene's open is renamed here, because open is also the imported helper that the scenes call.
for (const [name, { account = accounts.salon.owner, open: prepare, lost, then }] of Object.entries(SCENES)) {
  const [lose, request] = lost
  // Goes by the function itself, so loseEvery is titled as a lost request too.
  test(`${lose === loseAnswer ? 'lost answer' : 'lost request'}: ${name}`, async ({ page }) => {
    await logInAs(page, account)
    // Runs before the loss is armed, so that preparing cannot use it up.
    await prepare?.(page)
    // Listens before the scene starts, since an event that fired earlier would be missed. A lost
    // answer has to raise it too, so both kinds look like a failed request to the browser. The
    // slash keeps longer names with the same ending from matching.
    const loss = page.waitForEvent('requestfailed', (failed) => new URL(failed.url()).pathname.endsWith(`/${request}`))
    await lose(page, request)
    await then(page)
    // If the scene never sent the request, this runs into the time limit and the test fails.
    await loss
  })
}

test('the store keeps its own day although its settings were lost at the sign-in', async ({ page }) => {
  await page.goto('./')
  await agreeToPolicies(page)
  // Armed just before the sign-in, so that it hits the first request for the store's settings.
  await loseRequest(page, 'APP_V2MStore')
  await enterAccount(page, accounts.shop.owner)
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
  // Polled, because the time zone can arrive only with a later request, after the home page is
  // already showing.
  await expect.poll(async () => (await currentSession(page)).timeZoneIana).toBe('America/New_York')
})

test('the data tab opens with the section that was tapped before it had started', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await openTab(page, 'Analytics')
  // Tapped without waiting for the tab. The button belongs to the home page and the section to the
  // tab's own page, so the choice has to be kept until that page is ready.
  await homePage(page).getByRole('button', { name: 'Employees' }).click()
  await expect(tabPage(page).getByText('Service stats')).toBeVisible()
})

test('the second half of a double tap on "Confirm" does not reach the page below', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  await openWorkOrder(page)
  await tap(page, 'Generate Settlement')
  await tap(page, 'Submit')
  // The expected value is a tag name: the second tap may land on a plain element, not on a button
  // of the page below. That only the root window is left shows that the first tap did its work.
  expect(await tapTwice(page.getByRole('button', { name: 'Confirm', exact: true }))).toBe('DIV')
  await expect.poll(() => windows(page)).toEqual(['root'])
})

test.describe('on a phone whose date is behind that of the store', () => {
  // Honolulu is ten hours behind UTC, so its date lags for hours after midnight elsewhere. A list
  // that ended with the phone's own day would leave out a campaign dated by the store.
  test.use({ timezoneId: 'Pacific/Honolulu' })

  test('a new campaign is in the list', async ({ page }) => {
    await logInAs(page, accounts.beauty.owner)
    const [{ TemplateID, Content }] = (await ask(page, 'LianLuTemplate')).filter(({ Tag }) => Tag === 0)
    await post(page, 'SMSLianLuTaskModify', { UpdateFlag: 'I', TemplateID, Mobile: ['13800000001'] })
    await open(page, 'sms_marketing_index')
    // The first line is enough to recognise the campaign, and does not depend on how the page
    // shows line breaks.
    await expect(front(page).locator('section').first()).toContainText(Content.split('\n')[0])
    await expect(front(page).locator('section').first()).toContainText('Draft')
    await expect(front(page).locator('section').first()).toContainText(FIRST_DAY)
  })
})

test('what an earlier try has found wrong no longer stands above the next question', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  await openWorkOrder(page)
  await tap(page, 'Generate Settlement')
  // Lasts 100 seconds so that it does not run out on its own during the check; when it goes, the
  // next question has removed it.
  await inPage(page, HOME, ({ ui }) => ui.toast({ msg: 'Found wrong', duration: 100_000, place: 'bottom' }))
  await expect(toast(page, 'Found wrong')).toBeVisible()
  await tap(page, 'Submit')
  // The question has to be open before the toast is looked for, or its absence would prove nothing
  // about the two together.
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await expect(toast(page, 'Found wrong')).toHaveCount(0)
})
