import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  audit,
  colleague,
  expect,
  front,
  logInAs,
  loseAnswer,
  open,
  post,
  postsOf,
  tap,
  tellAcquirer,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import {
  chooseAction,
  clearTables,
  orderAt,
  seatGuests,
  tableCard,
  tablesWith,
  takeOff,
  ticketsOf,
  voidOne,
} from './tables'

const MAP = 'order_catering_table_index'
const DETAIL = 'order_catering_table_detail'

const expectDue = (page: Page, amount: string) => expect(front(page).getByText(`${amount}Amount due`)).toBeVisible()
const pick = (page: Page, dish: string) => front(page).getByRole('button', { name: dish }).click()

async function placeOrder(page: Page) {
  await tap(page, 'Place order')
  await expect(front(page).getByText('Order total:')).toBeVisible()
  await tap(page, 'Place order')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  await expect.poll(() => windows(page)).not.toContain('order_catering_table_add')
}

async function confirmPayment(page: Page) {
  await tap(page, 'Confirm payment')
  await answer(page)
}

test('an evening at a table, from seating the guests to a split payment with a tip', async ({ page }) => {
  test.slow()
  await logInAs(page, accounts.bistro.employee)
  await clearTables(page)
  const maple = (await tablesWith(page, '0')).find(({ TableDesc }) => TableDesc === 'Maple')!
  await post(page, 'APP_UseTable', { TableNO: maple.TableNO, People: 4 })
  await open(page, MAP)
  await tableCard(page, 'Birch').click()
  await page.getByRole('alertdialog').getByRole('textbox').fill('2')
  await answer(page)
  for (const dish of ['Tomato soup', 'Tomato soup', 'Roast chicken']) await pick(page, dish)
  await placeOrder(page)

  await tableCard(page, 'Birch').click()
  await expectDue(page, '$42.00')
  await tap(page, 'Add items')
  await pick(page, 'Garden salad')
  await pick(page, 'Blue cheese')
  await front(page).getByRole('dialog').getByRole('button').last().click()
  await placeOrder(page)
  await expectDue(page, '$52.50')

  await voidOne(page, 'Tomato soup')
  await expectDue(page, '$44.50')
  await chooseAction(page, 'Expedite')
  await front(page).getByRole('listitem').filter({ hasText: 'Roast chicken' }).getByRole('button').click()
  await answer(page)

  // The salad costs 9.50 and its dressing 1.00.
  await chooseAction(page, 'Item discount')
  const salad = front(page).getByRole('listitem').filter({ hasText: 'Garden salad' })
  await salad.getByRole('button').click()
  // The answer to the first of the two posts is lost, and then the second post. Until then, the salad costs 11.00.
  const lost = new Set(['Price', 'SaleSKUPrice'])
  await page.route('**/PC_TableOrderChangePrice', async (route) => {
    const { UpdateFlag } = route.request().postDataJSON()
    if (!lost.delete(UpdateFlag)) return route.fallback()
    if (UpdateFlag === 'Price') await route.fetch()
    await route.abort()
  })
  await takeOff(page, '.5')
  for (const _ of ['Price', 'SaleSKUPrice']) {
    await expect(page.getByRole('alertdialog')).toContainText('only partly saved')
    await answer(page, 'Try again')
  }
  await expect(salad).toContainText('$10.00$10.50')
  await chooseAction(page, 'Order discount')
  await takeOff(page, '4')
  await expectDue(page, '$40.00')

  // Abroad, the pay panel puts everything into cash. The preliminary bill must not book that.
  await tap(page, 'Settle bill')
  await expect(front(page).getByLabel('Cash')).toHaveValue('40')
  await chooseAction(page, 'Print preliminary bill')
  await answer(page)
  await expect.poll(() => ticketsOf(page, /Birch.*To pay/)).toHaveLength(1)
  await tap(page, 'Move table')
  await tableCard(page, 'Cedar').click()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root', MAP])
  await expect(tableCard(page, 'Birch')).toContainText('Available')
  await expect(tableCard(page, 'Cedar')).toContainText('Awaiting customer payment')

  await tableCard(page, 'Cedar').click()
  await expectDue(page, '$40.00')
  await chooseAction(page, 'Merge tables')
  await tableCard(page, 'Maple').click()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root', MAP])
  await expect(tableCard(page, 'Maple')).toContainText('6 / 10 guests')

  await tableCard(page, 'Maple').click()
  await expectDue(page, '$46.00')
  await tap(page, 'Settle bill')
  await tap(page, 'Add tip')
  await tap(page, '10.00%')
  await expect(front(page).getByLabel('Cash')).toHaveValue('50.6')
  await front(page).getByLabel('Cash').fill('20')
  await front(page).getByLabel('Card terminal').fill('30.6')
  const bills = postsOf(page, 'APP_TableAddOrder')
  await confirmPayment(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  await expect(tableCard(page, 'Maple')).toContainText('Available')

  expect(bills).toMatchObject([{ Amount: 50.6, XianJin: 20, Pay1: 30.6, QRCode: 0, TipAmount: 4.6, OrderAmount: 50 }])
  await expect
    .poll(() => ticketsOf(page, /Birch|Cedar|Maple/))
    .toEqual([
      'Kitchen printer: Birch | New dishes | Tomato soup × 2 | Roast chicken × 1',
      'Kitchen printer: Birch | New dishes | Garden salad × 1 (Blue cheese)',
      'Kitchen printer: Birch | Cancelled | Tomato soup × 1',
      'Kitchen printer: Birch | Please hurry | Roast chicken × 1',
      expect.stringMatching(/^Till printer: .* Birch .* Discount: 4\.00 \| To pay: \$40\.00$/),
      'Kitchen printer: Table change | Birch → Cedar',
      expect.stringMatching(/^Till printer: .* Table Maple .* Total: \$46\.00 \| Tip: \$4\.60 .*\$20\.00 .*\$30\.60/),
    ])
  expect(await audit(page)).toEqual([])
})

test('two phones on one table see each other’s rounds, and only one of them is paid', async ({ page }) => {
  test.slow()
  await logInAs(page, accounts.bistro.employee)
  const other = await colleague(page, accounts.bistro.manager)
  const table = await seatGuests(page)
  for (const phone of [page, other]) await open(phone, DETAIL, table)

  async function orderOnOther(dish: string) {
    await tap(other, 'Add items')
    await pick(other, dish)
    await placeOrder(other)
  }

  await expectDue(page, '$6.00')
  await orderOnOther('Cheesecake')
  await expect(front(page).getByText('Cheesecake')).toBeVisible({ timeout: 15_000 })

  // A round that comes while the cashier is in the pay panel, after the preliminary bill.
  await tap(page, 'Settle bill')
  await post(page, 'APP_TableAddOrder', { PaperNO: table.PaperNO, OrderAmount: 15, QRCode: 15 })
  await orderOnOther('Roast chicken')
  await confirmPayment(page)
  await expect(toast(page, 'The amount due is now 38.00')).toBeVisible()
  await expect(front(page).getByLabel('Cash')).toHaveValue('38')

  await tap(other, 'Settle bill')
  await confirmPayment(other)
  await expect(other.getByRole('alertdialog')).toContainText('Order created')
  const next = await seatGuests(other)
  expect(next.TableNO).toBe(table.TableNO)

  await confirmPayment(page)
  await expect(toast(page, 'paid already')).toBeVisible()
  await expect(front(page).getByText('This order is no longer open here.')).toBeVisible()
  expect(await orderAt(page, table)).toMatchObject({ PaperNO: next.PaperNO, Amount: 6 })
  expect(await audit(page)).toEqual([])
  await other.context().close()
})

test('a colleague charges only what is left when the guest has paid a part and the rest never came by phone', async ({
  page,
}) => {
  test.slow()
  await logInAs(page, accounts.restaurant.owner)
  const table = await seatGuests(page)
  const due = Number((await orderAt(page, table)).Amount)
  await open(page, DETAIL, table)
  await tap(page, 'Settle bill')
  await front(page).getByLabel('Cash').fill('5')
  await front(page)
    .getByLabel('Scan to pay')
    .fill(String(due - 5))
  await tellAcquirer(page, 'waiting')
  await confirmPayment(page)
  await expect.poll(() => windows(page)).not.toContain(DETAIL)

  const other = await colleague(page, accounts.restaurant.manager)
  await open(other, DETAIL, table)
  await expectDue(other, `¥${(due - 5).toFixed(2)}`)
  await tap(other, 'Settle bill')
  await front(other).getByRole('button', { name: 'Refund' }).dblclick()
  await expectDue(other, `¥${due.toFixed(2)}`)
  await tap(other, 'Cancel')
  await front(other).getByLabel('Scan to pay').fill('0')
  await front(other)
    .getByLabel('Cash')
    .fill(String(due - 5))
  const bills = postsOf(other, 'APP_TableAddOrder')
  await loseAnswer(other, 'APP_TableAddOrder')
  await confirmPayment(other)
  await answer(other, 'OK')
  await confirmPayment(other)
  await expect(other.getByRole('alertdialog')).toContainText('Order created')
  expect(bills).toMatchObject([{ XianJin: due, QRCode: 0, Received: { XianJin: 5 } }, bills[0]])
  expect(await audit(page)).toEqual([])
  await other.context().close()
})

test('guests who leave after everything was voided get back what they have paid', async ({ page }) => {
  await logInAs(page, accounts.restaurant.owner)
  const table = await seatGuests(page, 1)
  const { $1, Amount } = await orderAt(page, table)
  const bill = { PaperNO: table.PaperNO, OrderAmount: Amount, XianJin: 5, QRCode: Number(Amount) - 5 }
  await post(page, 'APP_TableAddOrder', bill)
  const [last, ...others] = $1
  for (const line of others) await post(page, 'APP_TableOrderChangeQty', { ...line, Qty: line.Number })
  await open(page, DETAIL, table)
  await voidOne(page, last!.RelContentDesc)
  await expect(page.getByRole('alertdialog')).toContainText(/cancel the table order.*Refund .¥5\.00/s)
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect((await tablesWith(page, '0')).map(({ TableNO }) => TableNO)).toContain(table.TableNO)
  expect(await audit(page)).toEqual([])
})

test('a refund that is not all cash names each way of payment with its amount', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  const table = await seatGuests(page)
  const { PaperNO } = table
  await post(page, 'APP_TableAddOrder', { PaperNO, OrderAmount: 6, XianJin: 1, Pay1: 4, QRCode: 1 })
  await open(page, DETAIL, table)
  const ways = /Refund.*5\.00.*Cash.*1\.00.*Card terminal.*4\.00/s
  await tap(page, 'Settle bill')
  await tap(page, 'Refund')
  await expect(front(page).locator('main')).toHaveText(ways)
  await expect(front(page).locator('footer')).toHaveText(ways)
  await tap(page, 'Confirm payment')
  await expect(page.getByRole('alertdialog')).toHaveText(ways)
  await answer(page, 'Cancel')

  await chooseAction(page, 'Cancel order')
  await expect(page.getByRole('alertdialog')).toHaveText(ways)
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(await audit(page)).toEqual([])
})
