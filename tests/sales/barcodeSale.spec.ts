import { accounts } from '@/demo-backend/accounts'
import type { ShellTest } from '@/shell/testControls'
import {
  answer,
  ask,
  audit,
  control,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  shown,
  tap,
  tellAcquirer,
  test,
  windows,
  type Page,
  scanWithGun,
} from '../support'
import { expectInFront, field } from '../catalogue/steps'

const beauty = accounts.beauty
const abroad = accounts.shop

/** The codes that customers show. */
const WALLET = '134567890123456789'
const OTHER_WALLET = '281234567890123456'

/** A gun types, and the page that is in front hears it without having been touched. */
const scan = (page: Page, code: string, end = '') => scanWithGun(page, code, end)

/** The next charge reaches the acquirer, but the backend reports a failure. */
const chargeUnnoticed = (page: Page) =>
  page.route(
    '**/reverseScan?*',
    async (route) => {
      await route.fetch()
      await route.fulfill({ json: { success: false, message: 'The acquirer is slow.' } })
    },
    { times: 1 },
  )

/** Opens the till, and answers the goods that can be scanned there. */
async function openTill(page: Page, account: { owner: string }) {
  await logInAs(page, account.owner)
  const goods = (await ask(page, 'APP_V2MGoods', { Tag: 0 })).filter(({ Barcode }) => Barcode)
  await open(page, 'order_quick_goods_add_index')
  await expect(front(page).getByText('No products yet')).toBeVisible()
  return goods
}

test('sells what a scan gun reads, once, with a discount', async ({ page }) => {
  const [first, second] = await openTill(page, abroad)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  const till = front(page)
  const line = (desc: string) => till.getByRole('listitem').filter({ hasText: desc })
  await scan(page, '12345', 'Enter')
  await scan(page, first.Barcode, 'Enter')
  await expect(till.getByText(`${first.GoodsDesc} ×1 | 1 items`)).toBeVisible()
  await scan(page, first.Barcode)
  await expect(till.getByText(`${first.GoodsDesc} ×2 | 2 items`)).toBeVisible()
  await scan(page, second.Barcode, 'Enter')
  await expect(till.getByRole('listitem')).toHaveCount(2)
  await line(second.GoodsDesc).locator('.van-stepper__minus').click()
  await expect(till.getByRole('listitem')).toHaveCount(1)
  const quantity = line(first.GoodsDesc).getByRole('spinbutton')
  await quantity.fill('')
  await quantity.blur()
  await expect(quantity).toHaveValue('2')
  await quantity.fill('١٢') // on an Arabic keyboard
  await expect(quantity).toHaveValue('12')
  await quantity.fill('2')

  await line(first.GoodsDesc).getByRole('button', { name: 'Discount' }).click()
  const discount = till.getByRole('dialog', { name: first.GoodsDesc })
  await control(page, (controls) => controls.back())
  await expect(discount).toBeHidden()
  const type = async (...keys: string[]) => {
    for (const key of keys) await discount.getByRole('button', { name: key, exact: true }).click()
  }
  await line(first.GoodsDesc).getByRole('button', { name: 'Discount' }).click()
  await type('88% of price', 'Confirm')
  await line(first.GoodsDesc).getByRole('button', { name: 'Discount' }).click()
  await type('9', '0')
  await expect(discount.getByRole('status')).toHaveText('90% of the original price')
  await type('Amount off', '1', '.', '5')
  await discount.getByRole('button', { name: 'Confirm' }).click()
  await expect(line(first.GoodsDesc)).toContainText('-$1.50')

  await tap(page, 'Checkout')
  const total = 2 * first.Price - 1.5
  await expect(till.getByLabel('Cash')).toHaveValue(String(total))
  await till.getByLabel('Cash').fill('1')
  await tap(page, 'Confirm payment')
  await expect(till.getByText(`Payment amount must equal ${total}`)).toBeVisible()
  await control(page, (controls) => controls.back())
  await tap(page, 'Checkout')
  await loseAnswer(page, 'APP_TradeGoodsOrderAdd_v2')
  await tap(page, 'Confirm payment')
  await answer(page)
  await answer(page, 'OK')
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(till.getByText('Order created')).toBeVisible()
  await expect(till.getByText('No products yet')).toBeVisible()
  expect(posts[1]).toMatchObject({ Amount: total, XianJin: total, GoodsQty: [2], GoodsTotal: [total] })
  const StoreID = posts[1]!.StoreID as string
  const [visit] = await ask(page, 'App_OrderStd_v3', { StoreID, start: 0, length: 1 })
  expect(
    JSON.parse(visit.GoodsJSON).filter(({ SalePrice }: { SalePrice: number }) => SalePrice === total),
  ).toHaveLength(1)
  expect(await audit(page)).toEqual([])
})

test('a double tap on the minus of the last piece leaves the next line in the cart', async ({ page }) => {
  const goods = (await openTill(page, abroad)).slice(0, 3)
  const lines = front(page).getByRole('listitem')
  for (const [index, { Barcode }] of goods.entries()) {
    await scan(page, Barcode, 'Enter')
    await expect(lines).toHaveCount(index + 1)
  }
  await front(page).getByRole('button', { name: 'Decrease' }).first().dblclick()
  await expect(lines).toHaveText(goods.slice(1).map(({ Barcode }) => new RegExp(Barcode)))
})

test('charges a cart to the customer’s code once, however the acquirer answers', async ({ page }) => {
  const [goods] = await openTill(page, beauty)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  const receipts = postsOf(page, 'printOrder')
  const till = front(page)
  await scan(page, WALLET, 'Enter')
  await expect(till.getByText('Add a product first')).toBeVisible()
  await scan(page, goods.Barcode, 'Enter')
  await expect(till.getByRole('listitem')).toHaveCount(1)

  await tellAcquirer(page, 'refused')
  await scan(page, WALLET, 'Enter')
  await expect(till.getByText('Could not start payment')).toBeVisible()

  // The next code is charged, but nobody learns of it.
  await tellAcquirer(page, 'paid')
  await chargeUnnoticed(page)
  await scan(page, OTHER_WALLET, 'Enter')
  await expect(till.getByText('Could not start payment')).toBeVisible()
  // A slip of the hand changes the cart and takes the change back.
  await scan(page, goods.Barcode, 'Enter')
  await expect(till.getByRole('spinbutton')).toHaveValue('2')
  await till.locator('.van-stepper__minus').click()
  await tap(page, 'Checkout')
  await expect(till.getByText('Payment received')).toBeVisible()
  await expect(till.getByText('No products yet')).toBeVisible()
  expect(posts).toHaveLength(1)

  // The next customer takes a moment.
  await tellAcquirer(page, 'waiting')
  await scan(page, goods.Barcode, 'Enter')
  await expect(till.getByRole('listitem')).toHaveCount(1)
  await scan(page, WALLET, 'Enter')
  await expect(till.getByText('Confirming payment (1/30)')).toBeVisible()
  await control(page, (controls) => controls.back())
  await expect(page.getByText('Payment in progress')).toBeVisible()
  await scan(page, goods.Barcode, 'Enter')
  await tellAcquirer(page, 'paid')
  await expect(till.getByText('Payment received')).toBeVisible()
  await expect(till.getByText('No products yet')).toBeVisible()
  expect(posts).toHaveLength(2)
  expect(receipts).toHaveLength(2)
  expect(await audit(page)).toEqual([])
})

test('charges no code at the full price while a discount is being given', async ({ page }) => {
  const [goods] = await openTill(page, beauty)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  await scan(page, goods.Barcode, 'Enter')
  await tap(page, 'Discount')
  await tap(page, '90% of price')
  await scan(page, WALLET, 'Enter')
  await tap(page, 'Confirm')
  const total = goods.Price * 0.9
  await expect(page.getByRole('alertdialog')).toContainText(`Amount due \u2066¥${total.toFixed(2)}`)
  expect(posts).toEqual([])
  await answer(page)
  await expect(front(page).getByText('Payment received')).toBeVisible()
  expect(posts).toMatchObject([{ QRCode: expect.closeTo(total) }])
})

test('takes what a gun types into a quantity for a scan', async ({ page }) => {
  const [first] = await openTill(page, abroad)
  const till = front(page)
  const Barcode = '012345678905' // its first digit alone would remove the line
  const { CateNO } = first
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'I', GoodsDesc: 'Tote bag', CateNO, Price: 9, Barcode })
  await scan(page, first.Barcode, 'Enter')
  const quantity = till.getByRole('listitem').filter({ hasText: first.GoodsDesc }).getByRole('spinbutton')
  await quantity.click()
  await page.keyboard.press('3')
  await page.waitForTimeout(300)
  await scan(page, Barcode, 'Enter')
  await expect(till.getByRole('listitem')).toHaveText([new RegExp(first.GoodsDesc), /Tote bag/])
  await expect(quantity).toHaveValue('3')
  await quantity.click()
  await scan(page, Barcode)
  await expect(till.getByText('Tote bag ×2 | 5 items')).toBeVisible()
  await expect(quantity).toHaveValue('3')

  await page.keyboard.press('1')
  await page.keyboard.press('2')
  await tap(page, 'Checkout')
  await expect(till.getByLabel('Cash')).toHaveValue(String(12 * first.Price + 18))
})

test('asks once more before it takes cash for a cart whose code payment was left open', async ({ page }) => {
  const [goods] = await openTill(page, beauty)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  const till = front(page)
  await scan(page, goods.Barcode, 'Enter')
  await expect(till.getByRole('listitem')).toHaveCount(1)
  await tellAcquirer(page, 'waiting')
  await chargeUnnoticed(page)
  await scan(page, WALLET, 'Enter')
  await expect(till.getByText('Could not start payment')).toBeVisible()
  await tap(page, 'Checkout')
  await tap(page, 'Confirm payment')
  await tellAcquirer(page, 'paid')
  await answer(page)
  await expect(till.getByText('Payment received')).toBeVisible()
  await expect(till.getByText('No products yet')).toBeVisible()
  expect(posts).toHaveLength(1)
})

test('takes cash after a declined code, and leaves no second order open', async ({ page }) => {
  const [goods] = await openTill(page, beauty)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  await scan(page, goods.Barcode, 'Enter')
  await expect(front(page).getByRole('listitem')).toHaveCount(1)
  await tellAcquirer(page, 'refused')
  await scan(page, WALLET, 'Enter')
  await expect(front(page).getByText('Could not start payment')).toBeVisible()
  await tap(page, 'Checkout')
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(front(page).getByText('Order created')).toBeVisible()
  const { StoreID, UnpaidPaperNO } = posts[1] as Record<string, string>
  expect(UnpaidPaperNO).toBeTruthy()
  const visits = await ask(page, 'App_OrderStd_v3', { StoreID: StoreID! })
  expect(visits.filter(({ GoodsJSON }) => GoodsJSON.includes(UnpaidPaperNO))).toEqual([])
  expect(await audit(page)).toEqual([])
})

test('takes every code for goods where customers do not pay by phone, and has new goods made', async ({ page }) => {
  const [goods] = await openTill(page, abroad)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  await front(page).getByRole('button', { name: 'Scan to add' }).click()
  const overlay = shown(page, 'custom_scanner_overlay_index')
  await expect(overlay.getByRole('main')).toBeVisible()
  const see = (code: string) =>
    page.evaluate((code) => (window as unknown as { shellTest: ShellTest }).shellTest.scan(code), code)
  await see(goods.Barcode)
  await expect(overlay.getByText(`${goods.GoodsDesc} ×1 | 1 items`)).toBeVisible()
  await see(WALLET)
  const editor = 'data_setting_goods_goods_detail_canyin'
  await expect.poll(() => windows(page)).toEqual(['root', 'order_quick_goods_add_index', editor])
  expect(posts).toEqual([])
})

const TILL = 'order_quick_goods_add_index'
const NEW_CODE = '4006381330001'

test('puts every piece into the cart that is scanned while a new product is being entered', async ({ page }) => {
  const [first, second] = await openTill(page, abroad)
  const till = front(page)
  await scan(page, NEW_CODE, 'Enter')
  // Some of them reach the till, and some the editor while it is still opening.
  for (let piece = 1; piece <= 12; piece++) await scan(page, first.Barcode, 'Enter')
  for (const name of ['Product name', 'Regular price', 'Sale price']) {
    const filled = await field(page, name).inputValue()
    await field(page, name).click()
    await scan(page, second.Barcode, 'Enter')
    await expect(field(page, name)).toHaveValue(filled)
  }
  await field(page, 'Product name').fill('Candle')
  await field(page, 'Product name').press('End')
  await page.keyboard.type(' 200 g', { delay: 80 })
  await field(page, 'Sale price').fill('1')
  await page.keyboard.down('0')
  await page.waitForTimeout(300)
  for (let time = 1; time <= 7; time++) await page.keyboard.down('0') // a held key, which is no code
  await page.keyboard.up('0')
  await expect(field(page, 'Sale price')).toHaveValue('100000000')
  await field(page, 'Sale price').fill('32')
  await tap(page, 'Save')
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await scan(page, NEW_CODE, 'Enter')
  await scan(page, '4006381330018', 'Enter')
  await answer(page)
  await scan(page, second.Barcode, 'Enter')

  // The other unknown code has had to wait for its turn. Twice scanned and left once, it is not asked about again.
  await expect(field(page, 'Barcode')).toHaveValue('4006381330018')
  expect(await windows(page)).toHaveLength(3)
  await scan(page, '4006381330018', 'Enter')
  await control(page, (controls) => controls.back())
  await expectInFront(page, TILL)
  const line = (desc: string) => till.getByRole('listitem').filter({ hasText: desc }).getByRole('spinbutton')
  await expect(line(first.Barcode)).toHaveValue('12')
  await expect(line(second.Barcode)).toHaveValue('4')
  await expect(line('Candle 200 g')).toHaveValue('2')
  await expect(till.getByText('32.00').first()).toBeVisible()
  await expect.poll(() => windows(page)).toEqual(['root', TILL])
})

test('tells codes apart that a gun without Enter types while the form of a new product loads', async ({ page }) => {
  const [first, second] = await openTill(page, abroad)
  let load = () => {}
  const isHeld = new Promise<void>((resolve) => (load = resolve))
  await page.route(/goods_detail_canyin-.*\.js/, (route) => isHeld.then(() => route.continue()))
  await scan(page, NEW_CODE)
  await expect.poll(() => windows(page)).toHaveLength(3)
  await scan(page, first.Barcode)
  await page.waitForTimeout(300)
  await scan(page, second.Barcode)
  await page.waitForTimeout(300)
  // One more comes in the very moment in which the form is ready.
  const typed = page.evaluate(async (code) => {
    const body = () => document.querySelector<HTMLIFrameElement>('iframe.sheet.front')!.contentDocument!.body
    while (!body().querySelector('#app > *')) await new Promise(requestAnimationFrame)
    const { KeyboardEvent } = body().ownerDocument.defaultView!
    for (const key of code) body().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  }, second.Barcode)
  load()
  await typed
  await expect(field(page, 'Barcode')).toHaveValue(NEW_CODE)
  await control(page, (controls) => controls.back())
  await expectInFront(page, TILL)
  const lines = front(page).getByRole('listitem')
  await expect(lines).toHaveText([new RegExp(first.Barcode), new RegExp(second.Barcode)])
  await expect(lines.last().getByRole('spinbutton')).toHaveValue('2')
})

test('asks before it charges a code that was scanned while a new product was being entered', async ({ page }) => {
  const [goods] = await openTill(page, beauty)
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  await scan(page, goods.Barcode, 'Enter')
  await scan(page, NEW_CODE, 'Enter')
  await expect(field(page, 'Product name')).not.toHaveValue('')
  await scan(page, WALLET, 'Enter')
  await field(page, 'Sale price').fill('5')
  await tap(page, 'Save')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText(`Amount due \u2066¥${(goods.Price + 5).toFixed(2)}`)
  expect(posts).toEqual([])
})

test('a code that is scanned into a field for codes takes the place of the one there, and saves nothing', async ({
  page,
}) => {
  await openTill(page, abroad)
  await scan(page, NEW_CODE, 'Enter')
  await field(page, 'Barcode').click()
  await scan(page, '4006381330018', 'Enter')
  await expect(field(page, 'Barcode')).toHaveValue('4006381330018')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await control(page, (controls) => controls.back())
  await expectInFront(page, TILL)
  await expect(front(page).getByRole('listitem')).toHaveCount(0)
})

test('keeps what is typed for a new product, also with the barcode of another one', async ({ page }) => {
  const [goods] = await openTill(page, abroad)
  await scan(page, NEW_CODE, 'Enter')
  await expect(field(page, 'Product name')).not.toHaveValue('')
  await field(page, 'Product name').fill('')
  await scan(page, 'Candle') // by quick fingers
  await field(page, 'Sale price').fill('32')
  await field(page, 'Barcode').click()
  await scan(page, '4006381330018', 'Enter')
  await scan(page, goods.Barcode, 'Enter')
  await expect(field(page, 'Barcode')).toHaveValue(goods.Barcode)
  await tap(page, 'Save')
  await answer(page)
  await expect(page.getByText(`${goods.GoodsDesc} has this barcode already.`)).toBeVisible()
  await field(page, 'Barcode').fill(NEW_CODE)
  await tap(page, 'Save')
  await answer(page)
  await expect(front(page).getByRole('listitem')).toHaveText(/Candle.*32\.00/)
})

test('sells the product that another till has made a moment before', async ({ page }) => {
  const [{ CateNO }] = await openTill(page, abroad)
  await scan(page, NEW_CODE, 'Enter')
  await expect(field(page, 'Product name')).not.toHaveValue('')
  const Barcode = NEW_CODE
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'I', GoodsDesc: 'Tote bag', CateNO, Price: 9, Barcode })
  await field(page, 'Sale price').fill('12')
  await tap(page, 'Save')
  await answer(page)
  await expect(page.getByText('Tote bag has this barcode already.')).toBeVisible()
  await expect(front(page).getByRole('listitem')).toHaveText(/Tote bag.*9\.00/)
  expect((await ask(page, 'APP_GoodsByBarcode', { Barcode })).map(({ GoodsDesc }) => GoodsDesc)).toEqual(['Tote bag'])
})

test('asks about a piece whose look-up has failed, while the next ones are scanned', async ({ page }) => {
  const [first, second] = await openTill(page, abroad)
  await loseRequest(page, 'APP_GoodsByBarcode')
  await scan(page, first.Barcode, 'Enter')
  await expect(page.getByRole('alertdialog')).toContainText(`Could not look up the product${first.Barcode}`)
  await scan(page, second.Barcode, 'Enter')
  await scan(page, second.Barcode, 'Enter')
  await answer(page, 'Try again')
  await expect(front(page).getByRole('listitem')).toHaveText([new RegExp(first.Barcode), new RegExp(second.Barcode)])
  await expect(front(page).getByRole('spinbutton').last()).toHaveValue('2')
})

test('takes the payment for a cart that another screen has filled', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [{ GoodsID, GoodsDesc, Price }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  const line = { cartKey: `goods_${GoodsID}`, GoodsDesc, SalePrice: Price, qty: 2, discount: { type: 1, value: 50 } }
  const posts = postsOf(page, 'APP_TradeGoodsOrderAdd_v2')
  const pay = 'order_quick_goods_add_pay_index'
  await open(page, pay)
  await tap(page, 'Confirm payment')
  await expect(front(page).getByText('Add a product first')).toBeVisible()
  await control(page, (controls) => controls.back())

  await open(page, pay, { orderData: { cartList: [line], totalAmount: Price, totalCount: 2, defaultPayType: 1 } })
  await expect(front(page).getByLabel('QR payment')).toHaveValue(String(Price))
  await front(page).getByLabel('QR payment').fill('0')
  await tap(page, 'Confirm payment')
  await expect(front(page).getByText(`Payment amount must equal ${Price}`)).toBeVisible()
  await front(page).getByLabel('刷卡机').fill('')
  await front(page).getByLabel('刷卡机').blur()
  await expect(front(page).locator('.van-field__error-message')).toBeVisible()
  await front(page).getByLabel('刷卡机').fill(String(Price))
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(page.getByText('Order created')).toBeVisible()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(posts).toMatchObject([{ Amount: Price, XianJin: 0, QRCode: 0, GoodsTotal: [Price] }])
  expect(await audit(page)).toEqual([])
})
