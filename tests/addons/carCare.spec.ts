/*
 * Tests the car care pages from start to finish: vehicles, work orders, settlement, payment,
 * handover and service history. The tests work through the visible pages, find records by asking
 * the demo backend, and check which window is in front after a step. Several drop a request or its
 * answer, or let a second phone change the same order, to show that retries neither lose nor
 * repeat anything. Some end with an audit that has to come back empty.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  colleague,
  control,
  currentSession,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  pickMember,
  post,
  postsOf,
  pressBack,
  tabPage,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import { latestWorkOrder, openWorkOrder } from './workOrders'

const EDITOR = 'qmei_construction_modify'

const field = (page: Page, label: string) => front(page).getByLabel(label, { exact: true })
const card = (page: Page, text: string) => front(page).getByRole('button', { name: text }).first()
/**
 * Windows open and close with a delay, so the name of the last one is polled rather than read
 * once.
 */
const expectInFront = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

async function fromMenu(page: Page, name: string) {
  await tap(page, 'More')
  await page.getByRole('menuitem', { name }).click()
}

async function backTo(page: Page, name: string) {
  await pressBack(page)
  await expectInFront(page, name)
}

test('a new car goes from its plate over a work order to the settlement and its history', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  const { userName } = await currentSession(page)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  // Picks an employee other than the signed-in user, so that two different handlers can be
  // checked. The name hides the imported colleague function within this test.
  const colleague = (await ask(page, 'App_V2EmployeeAll')).find(({ UserName }) => UserName !== userName)
  const PLATE = '京B12345'

  await open(page, EDITOR, { UpdateFlag: 'I' })
  await tap(page, 'Save')
  await expect(toast(page, 'Please select a vehicle first')).toBeVisible()
  await field(page, 'Plate Number').click()
  await tap(page, 'Add Vehicle')
  await field(page, 'Customer Name').click()
  await pickMember(page, member)
  await expectInFront(page, 'qmei_car_modify')
  await field(page, 'Plate Number').click()
  // The plate is entered on the page's own keys, one tap per character, and "Done" closes the
  // entry.
  for (const key of [...PLATE, 'Done']) await tap(page, key)
  // The dot is read as a thousands separator: 52.000 is stored as 52000, as the work order shows
  // below.
  await field(page, 'Current Mileage').fill('52.000')
  await tap(page, 'Save')
  await answer(page)
  await card(page, PLATE).click()
  await expect(field(page, 'Latest Mileage')).toHaveValue('52000')
  // A mileage that is typed and then emptied falls back to the known 52000 when the field loses
  // focus.
  await field(page, 'Latest Mileage').fill('7')
  await field(page, 'Latest Mileage').fill('')
  await field(page, 'Latest Mileage').blur()
  await expect(field(page, 'Latest Mileage')).toHaveValue('52000')

  await tap(page, 'Select Item')
  await front(page).getByText('标准洗车').click()
  await front(page).getByRole('tab').last().click()
  // The lists of other tabs can still be in the page, so hidden checkboxes are left out.
  await front(page).getByRole('checkbox').filter({ visible: true }).first().click()
  await tap(page, 'Done')
  // Locators search again at each use. That is why wash still works further down, when the order
  // has been opened anew in another window.
  const [wash, part] = [0, 1].map((index) => front(page).getByRole('article').nth(index))
  await part!.getByLabel('Unit Price').fill('30')
  await wash!.getByLabel('Handler').click()
  await front(page).getByRole('checkbox', { name: colleague.UserName }).click()
  await backTo(page, EDITOR)
  // The signed-in user was the handler already; the colleague is added behind, separated by a
  // comma.
  await expect(wash!.getByLabel('Handler')).toHaveValue(`${userName},${colleague.UserName}`)
  await tap(page, 'Save')
  await answer(page)
  await expectInFront(page, 'root')

  // Neither finishing nor settling loses what was typed since the last save.
  await open(page, 'qmei_construction_list')
  await card(page, PLATE).click()
  // Typed but not saved: "Finish" has to store the notes itself. They turn up in the service
  // history at the end.
  await field(page, 'Notes').fill('Scratch on the door')
  await fromMenu(page, 'Finish')
  await answer(page)
  await front(page)
    .getByRole('tab', { name: /Finished [1-9]/ })
    .click()
  await card(page, PLATE).click()
  // Again without a save. The amount of 100 has to include this second wash along with the part at
  // 30.
  await wash!.getByLabel('Qty').fill('2')
  // Collecting starts before the first submission, so that each settlement sent from here on is
  // counted.
  const settlements = postsOf(page, 'APP_CarOrderSett')
  await tap(page, 'Generate Settlement')
  await expect(field(page, 'Cash')).toHaveValue('100')
  await field(page, 'Cash').fill('60')
  await tap(page, 'Submit')
  // Cash of 60 does not cover the 100; with 40 by QR payment the sum is exact.
  await expect(toast(page, 'Payment amount can only equal: 100')).toBeVisible()
  await field(page, 'QR payment').fill('40')
  // The order is saved before it is settled. Losing that save must stop the settlement, so the
  // second "Submit" can repeat both steps.
  await loseRequest(page, 'APP_CarOrderModify')
  await tap(page, 'Submit')
  await answer(page)
  await expect(toast(page, 'Network error')).toBeVisible()
  await tap(page, 'Submit')
  await answer(page)
  await expectInFront(page, 'qmei_construction_list')
  // Exactly one settlement may have been sent, in spite of the two submissions that passed the
  // amount check.
  expect(settlements).toMatchObject([{ Amount: 100, XianJin: 60, QRCode: 40 }])
  await backTo(page, 'root')

  await tabPage(page).getByRole('button', { name: 'Pending orders' }).click()
  await card(page, member.UserName).click()
  await front(page).getByRole('button', { name: 'Collect payment' }).first().click()
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  // Hands the app a scanned code in place of the camera.
  await control(page, (controls) => controls.scan('134567890123456789'))
  await expect(page.getByRole('alertdialog')).toContainText('Payment received', { timeout: 15_000 })
  await answer(page)

  await open(page, 'qmei_construction_list')
  await front(page).getByRole('tab', { name: 'Settlement Generated' }).click()
  await card(page, PLATE).click()
  await tap(page, 'Handover')
  await answer(page)
  await expectInFront(page, 'qmei_construction_list')

  await open(page, 'qmei_car_list')
  // Small letters and a plate without its first character still find the car.
  await front(page).getByRole('searchbox').fill('b12345')
  await expect(front(page).getByText('Mobile')).toHaveCount(1)
  await card(page, PLATE).click()
  await front(page)
    .getByRole('button', { name: /Service History.*1 time.*100/ })
    .click()
  await expect(front(page).getByText('Scratch on the door')).toBeVisible()
  await card(page, PLATE).click()
  await expect(wash!.getByLabel('Qty')).toHaveValue('2')
  // A finished order opened from the history can be read but not changed, so none of these buttons
  // may exist.
  await expect(front(page).getByRole('button', { name: /More|Save|Delete|Select|Handover/ })).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})

test('a photo finds the car; an item created from its work order is listed once; the order is deleted', async ({
  page,
}) => {
  await logInAs(page, accounts.carCare.owner)
  const PaperNO = await latestWorkOrder(page, 0)
  await open(page, 'qmei_construction_list')
  // The first request for the order is lost, so the page has to offer another try.
  await loseRequest(page, 'App_CarOrder')
  await card(page, PaperNO).click()
  await tap(page, 'Try again')

  await field(page, 'VIN').click()
  // An empty canvas is enough as a photo. It has to be in place before the scan asks the camera
  // for a picture.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await tap(page, 'Scan automatically')
  await answer(page, 'Camera')
  await expect(front(page).getByText('Mobile')).toHaveCount(1)
  // The recognised plate ends up in the search box; it is read from there to compare it with the
  // order.
  const plate = await front(page).getByRole('searchbox').inputValue()
  await card(page, plate).click()
  await expect(field(page, 'Plate Number')).toHaveValue(plate)

  await tap(page, 'Add Item')
  await front(page).getByRole('textbox').first().fill('Polish')
  await front(page).getByLabel('Sale price').fill('80')
  await tap(page, 'Save')
  await answer(page)
  await answer(page, 'Cancel')
  const polish = front(page).getByRole('article', { name: 'Polish' })
  await expect(polish.getByLabel('Unit Price')).toHaveValue('80')
  await tap(page, 'Select Item')
  await front(page).getByRole('searchbox').fill('Polish')
  // The click needs exactly one match, so it fails if the new item is listed twice or is not
  // ticked. It also unticks the item, which takes it off the order.
  await front(page).getByRole('checkbox', { name: 'Polish', checked: true }).click()
  await backTo(page, EDITOR)
  await expect(polish).toHaveCount(0)

  await fromMenu(page, 'Delete')
  await answer(page)
  await expectInFront(page, 'qmei_construction_list')
  await expect(card(page, PaperNO)).toHaveCount(0)
})

test('an edit that is taken back after a lost answer is not what gets settled', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  await openWorkOrder(page)
  const quantity = field(page, 'Qty').first()
  const before = await quantity.inputValue()
  await quantity.fill('7')
  // The backend stores the quantity 7, but the page sees an error and cannot know that.
  await loseAnswer(page, 'APP_CarOrderModify')
  await tap(page, 'Save')
  await answer(page)
  await expect(toast(page, 'Network error')).toBeVisible()

  // The field now equals what was first loaded, while the backend holds 7. The page must send the
  // old quantity again and not take the order for unchanged.
  await quantity.fill(before)
  await tap(page, 'Generate Settlement')
  await tap(page, 'Submit')
  await answer(page)
  await expectInFront(page, 'root')
  expect(await audit(page)).toEqual([])
})

test('a second save after a failed step keeps what a colleague has stored in between', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  await openWorkOrder(page)
  const saves = postsOf(page, 'APP_CarOrderModify')
  await field(page, 'Latest Mileage').fill('88000')
  // "Finish" first saves the order and then changes its tag. Only the second step fails, so the
  // save has already been stored.
  await loseRequest(page, 'APP_CarOrderChangeTag')
  await fromMenu(page, 'Finish')
  await answer(page)
  await expect(toast(page, 'Network error')).toBeVisible()

  // Plays the colleague: the body of the first save goes out again with a different Memo.
  await post(page, 'APP_CarOrderModify', { ...saves[0], Memo: 'Customer waits' })
  await field(page, 'Latest Mileage').fill('88100')
  await tap(page, 'Save')
  await answer(page)
  await expectInFront(page, 'root')
  // The last save has to join the user's new mileage with the colleague's Memo; sending the old
  // form whole would erase the Memo.
  expect(saves.at(-1)).toMatchObject({ KM: 88100, Memo: 'Customer waits' })
})

test('a work order is settled as its user has seen it, and what another phone settles shows as settled', async ({
  page,
}) => {
  await logInAs(page, accounts.carCare.owner)
  await open(page, 'qmei_construction_list')
  const PaperNO = await latestWorkOrder(page, 0)
  await card(page, PaperNO).click()
  // A second page with its own sign-in acts as the other phone. It changes the order while the
  // first page still shows the earlier state.
  const other = await colleague(page, accounts.carCare.manager)
  await openWorkOrder(other)
  await field(other, 'Notes').fill('Brakes too')
  await field(other, 'Qty').first().fill('4')
  await tap(other, 'Save')
  await answer(other)
  await expectInFront(other, 'root')

  // An emptied mileage stays what it was, which is no change of a colleague.
  await field(page, 'Latest Mileage').fill('')
  await tap(page, 'Generate Settlement')
  await tap(page, 'Submit')
  await answer(page)
  // The first submission is refused, because the user has not seen the new quantity and notes.
  // Confirming the message loads them into the form.
  await expect(page.getByRole('alertdialog')).toContainText('changed elsewhere')
  await answer(page)
  await expect(field(page, 'Notes')).toHaveValue('Brakes too')
  await expect(field(page, 'Qty').first()).toHaveValue('4')
  // Refuses a single settlement; later ones reach the backend again. The settlement stays open
  // afterwards, and its "Submit" is used again below.
  await page.route(/APP_CarOrderSett/, (route) => route.fulfill({ json: { success: false, message: 'Not today.' } }), {
    times: 1,
  })
  await tap(page, 'Generate Settlement')
  await tap(page, 'Submit')
  await answer(page)
  await expect(toast(page, 'Not today.')).toBeVisible()

  await openWorkOrder(other)
  await tap(other, 'Generate Settlement')
  await tap(other, 'Submit')
  await answer(other)
  await expectInFront(other, 'root')
  // This settlement was opened before the other phone settled the order. It must not settle a
  // second time; the page switches to the settled state, where handover is the next step.
  await tap(page, 'Submit')
  await answer(page)
  await expect(toast(page, 'settled already')).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Handover' })).toBeVisible()
  await expect(front(page).getByRole('button', { name: /Generate Settlement|More|Save/ })).toHaveCount(0)
  await backTo(page, 'qmei_construction_list')
  await expect(card(page, PaperNO)).toHaveCount(0)
  expect(await audit(page)).toEqual([])
  // The second phone has a browser context of its own, which is closed here.
  await other.context().close()
})

test("a vehicle added from a member's details shows there", async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  const StoreID = (await currentSession(page)).storeID
  const { MemberID } = await post(page, 'App_V2MemberAdd', { StoreID, UserName: 'Zoe' })
  await open(page, 'member_detail_index', { MemberID })
  await front(page).getByRole('tab').nth(1).click()
  await front(page).getByRole('button', { name: /plate/i }).click()
  await tap(page, 'Add Vehicle')
  // The member's name comes along from the details, so no customer has to be picked.
  await expect(field(page, 'Customer Name')).toHaveValue('Zoe')
  await field(page, 'Plate Number').click()
  for (const key of [...'京B12345', 'Done']) await tap(page, key)
  await tap(page, 'Save')
  await answer(page)
  await expect(card(page, '京B12345')).toBeVisible()
  // The details were open all the while and have to show the new car without being opened again.
  await backTo(page, 'member_detail_index')
  await expect(front(page).getByRole('button', { name: /京B12345/ })).toBeVisible()
})
