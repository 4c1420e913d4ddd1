/*
 * Plays whole sales at the counter in a browser and compares what the page shows with what the
 * demo backend has recorded. Most tests follow one path: log in, open a page by its window name,
 * fill the cart, "Next" to the lines, "Next" to the payment, "Submit", then `answer` the dialogs.
 * `visits` and `soldLines` read the result back over the session of the logged-in page, so they
 * work only after `logInAs`. Steps that depend on a request set up their route or wait before the
 * tap that sends it.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, control, expect, front, logInAs, loseAnswer, open, pressBack, tap } from '../support'
import { test, windows, type Page } from '../support'
import { expectInFront, field, save } from '../catalogue/steps'

const beauty = accounts.beauty
const abroad = accounts.shop

/** What the current store has sold, by customer and day; the latest come first. */
async function visits(page: Page) {
  // Without a login there is no session entry: `JSON.parse(null)` gives null, and reading
  // `storeID` from it throws.
  const StoreID = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!).storeID)
  return ask(page, 'App_OrderStd_v3', { StoreID, start: 0, length: 20 })
}

/**
 * `GoodsJSON` is a JSON text with the lines of one visit. Two visits with two lines and one line
 * come out as one flat list of three.
 */
const soldLines = async (page: Page) => (await visits(page)).flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON))

test('sells once to somebody who walks in, also when the first answer is lost', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await open(page, 'order_outsider_add_index')
  const sale = front(page)
  const note = 'An old friend of the house'
  // The name is still empty here, so this tap must be refused with a message instead of leading to
  // the cart.
  await tap(page, 'Next')
  const read = sale.getByRole('alert') // also to those who don't see it
  await expect(read.getByText('Enter a name')).toBeVisible()
  await sale.getByPlaceholder('Name', { exact: true }).fill('Li Lei')
  await sale.getByPlaceholder('Mobile number').fill('13911112222')
  await tap(page, 'Next')
  await answer(page, 'Select customer')
  await expect.poll(() => windows(page)).toContain('cutsom_member_select_plus')
  await pressBack(page)
  // The picker has to be gone before the next press of back, or that press could hit the picker
  // instead of the sale.
  await expect.poll(() => windows(page)).not.toContain('cutsom_member_select_plus')
  await pressBack(page)
  // Going back from the cart must keep what was typed, as the sale goes on with this name.
  await expect(sale.getByPlaceholder('Name', { exact: true })).toHaveValue('Li Lei')
  await tap(page, 'Next')
  // The tap before this one leaves the name step; this one tries to leave the cart while it is
  // empty.
  await tap(page, 'Next')
  await expect(read.getByText('Select an item first')).toBeVisible()
  await sale.getByRole('button', { name: '+' }).first().click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')

  await sale.getByRole('button', { name: 'Surcharge/discount' }).first().click()
  // The first line costs 198, so a surcharge of -10 makes it 188. With the product the payment
  // step then asks for 356, which leaves 168 for the product.
  await sale.getByRole('textbox', { name: 'Surcharge/discount amount' }).fill('-10')
  await control(page, (controls) => controls.back())
  // The discounted line has no note yet, so the page stops here and says so. Once the note is
  // filled in, the same tap goes on to the payment.
  await tap(page, 'Next')
  await expect(page.getByText(/has a discount/)).toBeVisible()
  await sale.getByText('Notes').first().click()
  await sale.getByRole('textbox', { name: 'Notes' }).fill(note)
  await control(page, (controls) => controls.back())
  await tap(page, 'Next')

  await expect(sale.getByLabel('Cash')).toHaveValue('356')
  await sale.getByLabel('Cash').fill('300')
  await tap(page, 'Submit')
  await expect(page.getByText('Payment amount must equal 356')).toBeVisible()
  // 300 in cash alone is refused; 300 + 56 makes the 356 that is due.
  await sale.getByLabel('刷卡机').fill('56')
  await page.route(
    '**/App_V2OSOrderAdd',
    async (route) => {
      // The order does reach the backend and is saved there; only the answer is dropped on its way
      // back. With `times: 1` the second submit gets its answer.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await tap(page, 'Submit')
  await answer(page)
  // The extra dialog tells of the lost answer. Closing it leaves the payment step open, so the
  // same sale can be submitted again.
  await answer(page, 'OK')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])

  const lines = await soldLines(page)
  // An array must match in length too, so a sale saved twice would give two lines with this note
  // and fail here.
  expect(lines.filter(({ Memo }) => Memo === note)).toMatchObject([
    { Number: 1, OrigPrice: 198, Extracharge: -10, SalePrice: 188 },
  ])
})

test('sells to a member at the member’s price and goes on to collect the QR part', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await open(page, 'order_member_consume_select_index')
  const member = front(page).getByRole('article').first()
  // The name is read before the tap moves on to the sale, because it is the only key by which the
  // visit is found at the end.
  const name = (await member.locator('b').textContent())!
  await member.getByRole('button', { name: 'Single Consumption' }).click()
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
  await sale.locator('.van-cell', { hasText: 'Member price' }).getByRole('switch').click()
  await tap(page, 'Next')
  await expect(sale.getByLabel('Cash')).toHaveValue('188.1')
  // The cash field starts with the whole amount. Lowering it to 88.1 leaves exactly 100 for the QR
  // payment: 88.1 + 100 = 188.1.
  await sale.getByLabel('Cash').fill('88.1')
  await sale.getByLabel('QR payment').fill('100')
  await tap(page, 'Submit')
  await answer(page)
  // The QR page takes the place of the sale: the member list stays below it, and the sale's own
  // window is no longer in the stack.
  const left = ['root', 'order_member_consume_select_index', 'order_qrcode_pay_reverseScan']
  await expect.poll(() => windows(page)).toEqual(left)
  // The latest visits come first, so the first one with this name is the sale just made.
  const [visit] = (await visits(page)).filter(({ UserName }) => UserName === name)
  expect(visit).toMatchObject({ OrderTag: 20, QRCodePayAmount: 100 })
})

test('a voucher scanned at the wrong line still pays for the right one, and a card never pays for it', async ({
  page,
}) => {
  await logInAs(page, beauty.owner)
  const [{ MemberID, UserName, Mobile }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  // With a member given, the page starts at the cart and skips the step that asks for a name.
  await open(page, 'order_outsider_add_index', { MemberID, UserName, Mobile })
  const sale = front(page)
  for (const index of [0, 1]) await sale.getByRole('button', { name: '+' }).nth(index).click()
  await tap(page, 'Next')
  const [wrong, right] = [0, 1].map((index) => sale.getByRole('region').nth(index))
  const price = (line: typeof wrong) => line!.locator('.van-cell.price')
  // Scans the same code each time, so a second call tries to use one voucher on another line.
  const scanAt = async (line: typeof wrong) => {
    await line!.getByRole('button', { name: 'Scan to redeem' }).click()
    await answer(page, 'Douyin')
    await control(page, (controls) => controls.scan('300400500605'))
  }
  const usual = await price(wrong).textContent()
  await scanAt(wrong)
  // Waits until the voucher has changed the price. Read any earlier, `paid` could still hold the
  // usual price.
  await expect(price(wrong)).not.toHaveText(usual!)
  const paid = (await price(wrong).textContent())!
  await scanAt(right)
  await expect(price(right)).toHaveText(paid)
  // The voucher has moved rather than been used twice: the second line now has the voucher's price
  // and the first is back at its usual one.
  await expect(price(wrong)).toHaveText(usual!)
  await right!.getByRole('button', { name: 'Scan to redeem' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('already has a voucher')
  await answer(page)

  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 50 })
  const holder = members.find((member) => member.DebitCard_Balance > 0)
  // The wait starts before the taps that change the member, because a request sent earlier would
  // be missed.
  const ofHolder = page.waitForRequest((request) => request.url().includes(`OutsiderSG?MemberID=${holder.MemberID}`))
  await control(page, (controls) => controls.back())
  await control(page, (controls) => controls.tapBar('right'))
  await front(page).getByText(holder.UserName).first().click()
  await ofHolder
  // A count of 0 holds at once, even before the change of member has begun, hence the wait for the
  // request above. Without a voucher in the cart, the choice of a card does appear, as the test of
  // parked sales shows.
  await expect(sale.getByText('Select a prepaid card')).toHaveCount(0)

  const [card] = await ask(page, 'APP_MemberDebitCard', { MemberID: holder.MemberID })
  const { CardID, CardIdx } = card
  await open(page, 'order_debitcard_consume_index', { MemberID: holder.MemberID, CardID, CardIdx })
  await front(page).getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
  // On the page of a card the refusal comes straight after this tap, before a platform is chosen
  // or a code is scanned.
  await front(page).getByRole('button', { name: 'Scan to redeem' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('the prepaid card would pay for it again')
})

test('parks a sale, goes on with it for the same member, and hands it to the page of a card', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [first, second] = await ask(page, 'App_V2AllMember', { start: 0, length: 2 })
  const { MemberID, UserName, Mobile } = first
  await open(page, 'order_outsider_add_index', { MemberID, UserName, Mobile })
  const sale = front(page)
  await tap(page, 'Park order')
  await expect(sale.getByText('Select an item first')).toBeVisible()
  await sale.getByRole('button', { name: '+' }).first().click()
  // The second tap on the same service raises its quantity to 2. After resuming, that shows as "2"
  // in the cart and as two separate service lines.
  await sale.getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Park order')
  await expect(sale.getByLabel('Service number', { exact: true })).toBeVisible()
  // While the form for the service number is open, the right bar button closes it. Further down,
  // with no form open, the same button leads to the choice of another member.
  await control(page, (controls) => controls.tapBar('right'))
  await expect(sale.getByLabel('Service number', { exact: true })).toBeHidden()
  await tap(page, 'Park order')
  await sale.getByLabel('Service number', { exact: true }).fill('77')
  await tap(page, 'Save')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])

  await open(page, 'order_makeOrder_index')
  const request = page.waitForRequest('**/App_V2OutsiderSG*')
  await tap(page, 'Resume')
  expect((await request).url()).toContain(`MemberID=${MemberID}`)
  // The window that `sale` was made for has been closed since. A locator is looked up anew at each
  // use, so it now finds the resumed sale.
  await expect(sale.locator('output')).toHaveText('2')
  await tap(page, 'Next')
  await expect(sale.getByText('Service name')).toHaveCount(2)
  await control(page, (controls) => controls.back())
  await expect(sale.locator('output')).toBeVisible()
  await control(page, (controls) => controls.back())
  await expect(page.getByText('You selected 2 items. Close anyway?')).toBeVisible()
  // Cancelling keeps the cart, which the change of member below still needs.
  await answer(page, 'Cancel')

  await control(page, (controls) => controls.tapBar('right'))
  await front(page).getByText(second.UserName).click()
  await expect(sale.getByText('Select a prepaid card')).toBeVisible()
  await sale.locator('.van-action-sheet__item').first().click()
  // The card's page replaces the sale, while the list of parked orders stays open beneath it.
  await expect.poll(() => windows(page)).toEqual(['root', 'order_makeOrder_index', 'order_debitcard_consume_index'])
})

test('goes on with a parked sale only once the store’s terms are there', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [{ MemberID, UserName, Mobile }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const line = { type: 'service', desc: 'Cut', qty: 1, price: 50, memo: '' }
  const employee = { service_1_1: { 1: { name: 'An' } } }
  // The line and its staff are joined by their shared key, `service_1_1`, so both records must use
  // the same one.
  const JSONData = { data: { service_1_1: line }, employee, commission: {}, data_pay: {}, data_service_qty: {} }
  // Only the first request for the terms fails; the one sent by "Try again" gets through.
  await page.route('**/App_V2OutsiderSG*', (route) => route.abort(), { times: 1 })
  await open(page, 'order_outsider_add_index', { MakeOrder: { MemberID, UserName, Mobile, JSONData } })
  const sale = front(page)
  const retry = sale.getByRole('button', { name: 'Try again' })
  await expect(retry).toBeVisible()
  // The parked line is already in the cart, yet "Next" must not go on while the terms are missing.
  await tap(page, 'Next')
  await expect(retry).toBeVisible()
  await retry.click()
  await expect(sale.getByRole('button', { name: '+' }).first()).toBeVisible()
  await tap(page, 'Next')
  await expect(sale.getByText('Service name')).toBeVisible()
})

test('sells a parked order to its member at the member price of that day', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [{ MemberID, UserName, Mobile }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const [{ RowID }] = (await askRecord(page, 'App_V2OutsiderSG', { MemberID })).$1
  // Lines and staff are kept under the row with a suffix, quantities under the bare row: for row
  // 12 that is `12_1` and `12`.
  const key = `${RowID}_1`
  const line = {
    type: 'service',
    desc: 'Cut',
    qty: 1,
    memo: '',
    price: 57,
    gradePrice: 57,
    isGrade: true,
    price_copy: 60,
  }
  const employee = { [key]: { 1: { name: 'An' } } }
  const JSONData = { data: { [key]: line }, employee, commission: {}, data_pay: {}, data_service_qty: { [RowID]: 1 } }
  await open(page, 'order_outsider_add_index', { MakeOrder: { MemberID, UserName, Mobile, JSONData } })
  // The wait is needed because "Next" does not go on before the store's terms have arrived.
  await expect(front(page).getByRole('button', { name: '+' }).first()).toBeVisible()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await expect(front(page).getByLabel('Cash')).toHaveValue('57')
})

test('starts again when the price of what is in the cart has changed', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const [{ GoodsDesc }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  const [{ MemberID, UserName, Mobile }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  await open(page, 'order_outsider_add_index', { MemberID, UserName, Mobile })
  const goods = front(page).getByRole('checkbox', { name: GoodsDesc })
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await goods.click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  // Leaves a sale that the page cannot tell was saved, which is what the warning further down is
  // about.
  await loseAnswer(page, 'App_V2OSOrderAdd')
  await tap(page, 'Submit')
  await answer(page)
  await answer(page, 'OK')
  await pressBack(page)
  // One press leads from the payment to the lines, the second from there to the cart.
  await pressBack(page)
  await tap(page, 'Add')
  await front(page).locator('.product .name').getByText(GoodsDesc, { exact: true }).click()
  await field(page, 'Sale price').fill('91.5')
  await save(page)
  await expectInFront(page, 'data_setting_goods_goods_list')
  await pressBack(page)

  // The number of the sale is lost with its cart, so only the cashier can tell whether it was saved.
  await expect(page.getByRole('alertdialog')).toContainText('never confirmed what was submitted')
  await answer(page, 'OK')
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await expect(goods).toContainText('$91.50')
  // The old cart is dropped, not repriced: the product shows its new price but has to be picked
  // again.
  await expect(goods).not.toBeChecked()
  await goods.click()
  await tap(page, 'Next')
  await expect(front(page).getByRole('region', { name: GoodsDesc })).toContainText('$91.50')
})

test('takes a tip in cash where there are no QR payments', async ({ page }) => {
  await logInAs(page, abroad.owner)
  await open(page, 'order_outsider_add_index')
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).nth(1).click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await expect(sale.getByLabel('QR payment')).toHaveCount(0)
  await sale.getByText('Add tip').click()
  await tap(page, '$2.00')
  await tap(page, 'Submit')
  // The tip counts towards the amount due: 8 for the service and 2 for the tip make 10.
  await expect(page.getByText('Payment amount must equal 10')).toBeVisible()
  await sale.getByLabel('Cash').fill('10')
  const seller = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!).userName)
  const share = sale.getByLabel(seller, { exact: true })
  // One dollar of a two-dollar tip is left without a taker, so the sale is refused until the
  // shares add up to 2.
  await share.fill('1')
  await tap(page, 'Submit')
  await expect(sale.getByText('The staff amounts must add up to the tip')).toBeVisible()
  await share.fill('2')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  const [visit] = await visits(page)
  expect(visit).toMatchObject({ TipAmount: 2 })
})

test('takes the tip off once no service is left in the cart', async ({ page }) => {
  await logInAs(page, abroad.owner)
  await open(page, 'order_outsider_add_index')
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await sale.getByText('Add tip').click()
  await tap(page, '$2.00')
  await expect(sale.getByText('Change tip ($2.00)')).toBeVisible()

  await pressBack(page)
  await pressBack(page)
  // Removes the only service. The button's name is a real minus sign, so a typed hyphen would not
  // find it.
  await sale.getByRole('button', { name: '−' }).click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await expect(sale.getByText('Add tip')).toBeVisible()
  // The cash field is left alone, so this passes only if the amount filled in has followed the new
  // cart and no longer includes the tip.
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
})
