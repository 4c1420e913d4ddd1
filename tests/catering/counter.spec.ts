import type { Menu } from '@/catering/cart/menu'
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  audit,
  cardOwner,
  control,
  currentSession,
  expect,
  front,
  logInAs,
  loseRequest,
  open,
  scanWithGun,
} from '../support'
import { pickMember, post, postsOf, pressBack, shown, tap, tellAcquirer, test, toast, windows } from '../support'
import type { Page } from '../support'
import { expectInFront, field, pick, save } from '../catalogue/steps'
import { cartButton, tapIn, tile } from './menu'
import { ticketsOf } from './tables'

const PAGE = 'order_catering_kuaican_index'
const WALLET = '134567890123456789'

async function openCounter(page: Page, { owner }: { owner: string }) {
  await logInAs(page, owner)
  const { $1: dishes }: Menu = await askRecord(page, 'APP_TradeGoodsDos')
  await open(page, PAGE)
  const screen = front(page)
  await tile(screen, dishes[0]!.GoodsDesc).waitFor()
  const codeOf = (name: string) => String(dishes.find(({ GoodsDesc }) => GoodsDesc === name)!.Barcode)
  return { screen, codeOf, posts: postsOf(page, 'APP_TradeGoodsOrderAdd_v2') }
}

/** Lays `changes` over what the backend answers for this record. */
const changeRecord = (page: Page, name: string, changes: object) =>
  page.route(new RegExp(`/${name}\\b`), async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, ...changes } } })
  })

async function payAsMember(page: Page, member: Record<string, string>) {
  await tap(page, 'Next')
  await tap(page, 'Checkout')
  await tap(page, 'Member')
  await pickMember(page, member)
  await expectInFront(page, PAGE)
  await expect(front(page).getByText(member.UserName!)).toBeVisible()
}

test('a scanned order is paid by code, leaves nothing to the next customer, and is picked up', async ({ page }) => {
  const { screen, codeOf, posts } = await openCounter(page, accounts.restaurant)
  const { storeID: StoreID } = await currentSession(page)
  const waiting = async () => (await askRecord(page, 'APP_PickUpDos', { StoreID })).$1
  for (const { PaperNO } of await waiting()) await post(page, 'APP_OrderCallTake', { PaperNO })

  await scanWithGun(page, WALLET)
  await expect(screen.getByText('Select a product first')).toBeVisible()
  await scanWithGun(page, codeOf('白米饭'))
  await scanWithGun(page, codeOf('白米饭'))
  await expect(screen.getByText('白米饭 ×2 | 2 items')).toBeVisible()
  await scanWithGun(page, codeOf('一人食面套餐'))
  await tapIn(screen, '一人食面套餐', '皮蛋豆腐', 'Select options')
  await tapIn(screen, '葱油拌面', '煎蛋')
  await screen.getByRole('button', { name: '−' }).dblclick() // the second tap doesn't add the last piece again
  await expect(screen.getByRole('button', { name: '−' })).toHaveCount(0)
  await tapIn(screen, '葱油拌面', '煎蛋', 'Add and close')
  await tapIn(screen, '一人食面套餐', 'Add and Close')
  await tap(page, 'Next')
  await screen.getByLabel('Notes').fill('打包')
  await pressBack(page)

  await tellAcquirer(page, 'waiting')
  await scanWithGun(page, WALLET)
  await expect(screen.getByText(/Confirming payment/)).toBeVisible()
  expect(await screen.locator('.van-toast--success').count()).toBe(0)
  await tile(screen, '葱油鸡').click({ force: true })
  await pressBack(page)
  await expect(toast(page, 'Payment in progress. Please wait.')).toBeVisible()
  await expect(screen.locator('.toolbar')).toContainText('3 items')
  await tellAcquirer(page, 'paid')
  await expect(screen.getByText('Payment received')).toBeVisible()
  expect(posts).toEqual([expect.objectContaining({ Amount: 43, QRCode: 43, GoodsQty: [2, 1], Memo: '打包' })])
  await expect.poll(() => ticketsOf(page, /Payment received.*一人食面套餐/)).toHaveLength(1)
  expect(await ticketsOf(page, /^后厨.*一人食面套餐.*打包/)).toHaveLength(1)

  await tile(screen, '白米饭').click()
  await expect(cartButton(screen)).toHaveText(/1 items.*3\.00/)
  await tap(page, 'Next')
  await expect(screen.getByLabel('Notes')).toHaveValue('')

  const [{ SeqOrderNO }] = await waiting()
  const board = await open(page, 'order_catering_calling_pickUp')
  await expect(board.getByRole('heading')).toHaveText(new RegExp(`${SeqOrderNO}`))
  await tap(page, 'Picked up')
  await answer(page)
  await expect(board.getByText('No orders waiting for pickup')).toBeVisible()
  expect(await audit(page)).toEqual([])
})

test('a discounted order with a tip is only taken once the payment covers both', async ({ page }) => {
  const { screen, posts } = await openCounter(page, accounts.bistro)
  await tap(page, 'Drinks')
  await screen.getByRole('searchbox').fill('er')
  await expect(screen.locator('.tile')).toHaveText([/Sparkling water/, /Ginger beer/])
  await tile(screen, 'Ginger beer').click()
  await tap(page, 'Next')
  await tap(page, 'Discount')
  await tap(page, '95% of price')
  await tap(page, 'Confirm')
  await expect(screen.getByRole('listitem')).toHaveText(/4\.04.*4\.25/)
  await tap(page, 'Checkout')
  await tap(page, 'Add tip')
  await screen.getByLabel('Tip', { exact: true }).fill('1')
  await tap(page, 'Submit')
  await expect(toast(page, 'Payment amount must equal 5.04')).toBeVisible()
  await screen.getByLabel('Cash').fill('5.04')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(posts).toEqual([expect.objectContaining({ Amount: 5.04, XianJin: 5.04, TipAmount: 1, GoodsTotal: [4.04] })])
  expect(await audit(page)).toEqual([])
})

test('what comes into an emptied cart is not charged to the member before', async ({ page }) => {
  const { screen } = await openCounter(page, accounts.restaurant)
  const { member } = await cardOwner(page)
  await tile(screen, '白米饭').click()
  await tap(page, 'Next')
  await screen.getByLabel('Notes').fill('打包')
  await tap(page, 'Checkout')
  await tap(page, 'Member')
  await pickMember(page, member)
  await expect(cartButton(screen)).toHaveText(/1 items.*0\.00/)
  await cartButton(screen).click()
  await tap(page, 'Decrease')
  await answer(page, 'Yes')

  await tile(screen, '白米饭').click()
  await expect(cartButton(screen)).toHaveText(/1 items.*3\.00/)
  await tap(page, 'Next')
  await expect(screen.getByLabel('Notes')).toHaveValue('')
  await tap(page, 'Checkout')
  await expect(screen.getByText(member.UserName)).toHaveCount(0)
  await expect(screen.getByLabel('Cash')).toHaveValue('3')
})

test("a code pays what the member's card leaves, and after a refused one the rest is paid in cash", async ({
  page,
}) => {
  const { screen, posts } = await openCounter(page, accounts.restaurant)
  const { member, card } = await cardOwner(page)
  await tile(screen, '白米饭').click()
  await payAsMember(page, member)
  await pressBack(page)
  await expect(screen.getByLabel('Notes')).toBeVisible()
  await pressBack(page)
  await expect(tile(screen, '白米饭')).toBeVisible()
  await scanWithGun(page, WALLET)
  await expect(screen.getByText('Nothing is left to pay by code')).toBeVisible()

  await cartButton(screen).click()
  await screen.getByLabel('Quantity').fill('2000')
  await cartButton(screen).click()
  await tellAcquirer(page, 'refused')
  await scanWithGun(page, WALLET)
  await expect(screen.getByText('Could not start payment')).toBeVisible()
  expect(posts).toEqual([
    expect.objectContaining({ Consume: card.Amount.toFixed(2), QRCode: expect.closeTo(6000 - card.Amount) }),
  ])

  await tap(page, 'Next')
  await tap(page, 'Checkout')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  expect(posts[1]).toMatchObject({ Consume: posts[0]!.Consume, XianJin: posts[0]!.QRCode, QRCode: 0 })
  expect((await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID! }))[0]).toMatchObject({ Amount: 0 })
  const { storeID: StoreID } = await currentSession(page)
  const [sold] = await ask(page, 'APP_TradGoodsStd', { StoreID, PayTag: -1, DistributionType: -1 })
  expect([sold.OrderTag, sold.OrderNumber]).toEqual([0, 2000])
  expect(await audit(page)).toEqual([])
})

test('a code that the camera reads and the menu lacks becomes a new dish in the cart', async ({ page }) => {
  const { screen } = await openCounter(page, accounts.bistro)
  await answer(page, 'Scan')
  await expect(shown(page, 'custom_scanner_overlay_index').getByRole('main')).toBeVisible()
  await control(page, (controls) => controls.scan('4006381330001'))
  await expect(page.getByRole('alertdialog')).toContainText('No product found for code 4006381330001')
  await answer(page, 'Add product')
  await expect(field(page, 'Product name')).not.toHaveValue('')
  await field(page, 'Product name').fill('Mint water')
  await field(page, 'Category').click()
  await pick(page, 'Drinks')
  await field(page, 'Sale price').fill('2.5')
  await save(page)
  await expect(tile(screen, 'Mint water')).toHaveText(/2\.50\s*1$/)
})

test('the code of a dish that the menu lacks makes no second product of it', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  const { $1: dishes }: Menu = await askRecord(page, 'APP_TradeGoodsDos')
  const { GoodsID, Barcode } = dishes.find(({ GoodsDesc }) => GoodsDesc === 'Tomato soup')!
  const others = { DistributionType1: [1], DistributionType2: [1], DistributionType4: [1], DistributionType5: [1] }
  const offerAtCounter = (DistributionType3: number) =>
    post(page, 'APP_GoodsDistributionModify', { GoodsID: [GoodsID], DistributionType3: [DistributionType3], ...others })

  await offerAtCounter(0)
  await open(page, PAGE)
  const screen = front(page)
  await expect(tile(screen, 'House burger')).toBeVisible()
  await scanWithGun(page, String(Barcode))
  await expect(page.getByRole('alertdialog')).toContainText("is not on this store's menu")
  await scanWithGun(page, String(dishes.find(({ GoodsDesc }) => GoodsDesc === 'Ginger beer')!.Barcode))
  await expect(cartButton(screen)).toContainText('1 items')
  await answer(page)

  await offerAtCounter(1) // on a colleague's phone
  await scanWithGun(page, String(Barcode))
  await expect(tile(screen, 'Tomato soup')).toHaveText(/8\.00\s*1$/)
})

test('dishes that are scanned in quick succession all reach the order', async ({ page }) => {
  const { screen, codeOf } = await openCounter(page, accounts.bistro)
  const newCode = '4006381330001'
  const { $1: dishes }: Menu = await askRecord(page, 'APP_TradeGoodsDos')
  const { CateNO } = dishes.find(({ GoodsDesc }) => GoodsDesc === 'Ginger beer')!
  const newDish = { GoodsDesc: 'Mint water', CateNO, Price: 2.5, Barcode: newCode }
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'I', ...newDish }) // on a colleague's phone

  for (const dish of ['House burger', 'Garden salad']) await scanWithGun(page, codeOf(dish))
  for (const dish of ['House burger', 'Garden salad']) await tapIn(screen, dish, 'Add and close')

  let answerLookUp = () => {}
  const isAnswered = new Promise<void>((resolve) => (answerLookUp = resolve))
  await page.route(/\/APP_GoodsByBarcode\b/, (route) => isAnswered.then(() => route.continue()))
  await scanWithGun(page, newCode)
  await scanWithGun(page, codeOf('Ginger beer'))
  await expect(cartButton(screen)).toContainText('3 items')
  await tap(page, 'Next')
  await expect(toast(page, `Still looking up the product with the code ${newCode}`)).toBeVisible()
  answerLookUp()
  await expect(screen.getByRole('listitem')).toHaveText([/House burger/, /Garden salad/, /Ginger beer/, /Mint water/])
})

test('dishes go on into the cart while the counter asks about an unknown code', async ({ page }) => {
  const { screen, codeOf } = await openCounter(page, accounts.bistro)
  await scanWithGun(page, '4006381330001')
  await expect(page.getByRole('alertdialog')).toContainText('No product found for code 4006381330001')
  await scanWithGun(page, codeOf('Ginger beer'))
  await scanWithGun(page, codeOf('Fries'))
  await expect(cartButton(screen)).toContainText('2 items')
  await answer(page, 'Cancel')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('dishes that are scanned while a new one is being entered reach the order afterwards', async ({ page }) => {
  const { screen, codeOf } = await openCounter(page, accounts.bistro)
  await scanWithGun(page, '4006381330001')
  await answer(page, 'Add product')
  for (let dish = 1; dish <= 8; dish++) await scanWithGun(page, codeOf('Ginger beer'))
  await field(page, 'Sale price').click()
  await scanWithGun(page, codeOf('House burger')) // has options, which must not take the focus
  await page.waitForTimeout(300)
  await page.keyboard.press('7')
  await expect(field(page, 'Sale price')).toHaveValue('7')
  await field(page, 'Product name').fill('Mint water')
  await field(page, 'Category').click()
  await pick(page, 'Drinks')
  await save(page)
  await tapIn(screen, 'House burger', 'Add and close')
  await expect(tile(screen, 'Mint water')).toHaveText(/7\.00\s*1$/)
  await expect(cartButton(screen)).toContainText('10 items')
})

test('asks about a dish whose look-up has failed, and goes on with the next ones', async ({ page }) => {
  const { screen, codeOf } = await openCounter(page, accounts.bistro)
  const { $1: dishes }: Menu = await askRecord(page, 'APP_TradeGoodsDos')
  const { CateNO } = dishes.find(({ GoodsDesc }) => GoodsDesc === 'Ginger beer')!
  const Barcode = '4006381330001'
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'I', GoodsDesc: 'Mint water', CateNO, Price: 2.5, Barcode })
  await loseRequest(page, 'APP_GoodsByBarcode')
  await scanWithGun(page, Barcode)
  await expect(page.getByRole('alertdialog')).toContainText(`Could not look up the product${Barcode}`)
  await scanWithGun(page, codeOf('Ginger beer'))
  await expect(cartButton(screen)).toContainText('1 items')
  await answer(page, 'Try again')
  await expect(tile(screen, 'Mint water')).toHaveText(/2\.50\s*1$/)
})

test('a payment code that comes while options are open is charged only after the cashier has agreed', async ({
  page,
}) => {
  const { screen, codeOf, posts } = await openCounter(page, accounts.restaurant)
  await tile(screen, '白米饭').click()
  await scanWithGun(page, codeOf('葱油拌面'))
  await expect(screen.getByRole('dialog', { name: '葱油拌面' })).toBeVisible()
  await scanWithGun(page, WALLET)
  await tapIn(screen, '葱油拌面', 'Add and close')
  await expect(page.getByRole('alertdialog')).toContainText(/Collect payment.*Amount due .¥\d+\.00/s)
  expect(posts).toEqual([])
  await answer(page)
  await expect(screen.getByText('Payment received')).toBeVisible()
  expect(posts).toEqual([expect.objectContaining({ GoodsQty: [1, 1] })])
})

test('a code that is scanned after the menu presses no button', async ({ page }) => {
  await changeRecord(page, 'APP_TradeGoodsDos', { $2: null, $4: null, $5: null, $6: null })
  const { screen, posts } = await openCounter(page, accounts.restaurant)
  await tile(screen, '白米饭').click()
  await tap(page, 'Next')
  await tap(page, 'Checkout') // keeps the focus, and now reads "Submit"
  await expect(screen.getByLabel('Cash')).toBeVisible()
  await scanWithGun(page, WALLET)
  await expect(screen.getByText('Return to the product order before scanning')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect(posts).toEqual([])
})

test('without an acquirer, a new total never lands in the locked QR field', async ({ page }) => {
  await changeRecord(page, 'APP_TradeGoodsDos', { DefaultPayType: 1 })
  await changeRecord(page, 'PC_MerchantInfo', { LaKaLaMerchantNO: '' })
  const { screen } = await openCounter(page, accounts.restaurant)
  await tile(screen, '白米饭').click()
  await tap(page, 'Next')
  await tap(page, 'Checkout')
  const qrField = screen.locator('input:disabled')
  await expect(qrField).toHaveValue('0')
  await cartButton(screen).click()
  await tap(page, 'Increase')
  await expect(cartButton(screen)).toContainText('6.00')
  await expect(qrField).toHaveValue('0')
})
