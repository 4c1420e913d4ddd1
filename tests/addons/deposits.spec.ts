/*
 * Drives the deposit pages as a user would, from storing goods for a member through collecting
 * them to importing goods into the catalogue. Taps go through the interface, while ask and post
 * prepare data and read back what was stored. Several tests drop a request or only its answer, and
 * then check that nothing is stored twice or offered again. Choosing, collecting and importing all
 * happen in a sheet at the bottom of the front page, which the helpers below find.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, audit, expect, front, logInAs, loseAnswer, loseRequest, open, pickMember, post } from '../support'
import { currentSession, postsOf, tabPage, tap, test, toast, windows, type Page } from '../support'

async function fromMenu(page: Page, name: string) {
  // Retries until exactly one such button is left; with two of them it would be open whose menu is
  // meant.
  await expect(page.getByRole('button', { name: 'More' })).toHaveCount(1)
  await answer(page, 'More')
  await page.getByRole('menuitem', { name }).click()
}

/**
 * The :visible leaves out sheets that are in the DOM but hidden, so this means the open one. A
 * toBeHidden on it also passes when no sheet matches at all.
 */
const sheet = (page: Page) => front(page).locator('.van-popup--bottom:visible')
const tapInSheet = (page: Page, name: string) => sheet(page).getByRole('button', { name, exact: true }).click()

test('a deposit is collected in two goes, and shows in its log and in the report', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner, { locale: 'en-US' })
  const screen = front(page)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })

  await tabPage(page).getByRole('button', { name: 'Deposit items' }).click()
  await expect(screen.getByRole('searchbox')).toBeVisible()
  await fromMenu(page, 'Deposit items')
  await tap(page, 'Save')
  await expect(toast(page, 'Please select a member first')).toBeVisible()
  await screen.getByRole('textbox', { name: 'Member' }).click()
  await pickMember(page, member)

  await tap(page, 'Add')
  await expect(screen.getByRole('checkbox').first()).toBeVisible()
  await tap(page, 'Done')
  await tap(page, 'Modify')
  await expect(screen.getByRole('article').first()).toBeVisible()
  await fromMenu(page, 'Add manually')
  await screen.getByRole('textbox', { name: 'Item name' }).pressSequentially('Rose oil ')
  await screen.getByRole('textbox', { name: 'Spec' }).fill('bottle')
  await tap(page, 'Save')
  await expect(screen.getByRole('article').first()).toContainText('Rose oil')
  await answer(page, 'Back')

  await tap(page, 'Add')
  await screen.getByRole('checkbox').filter({ hasNotText: 'Rose oil' }).first().click()
  // This other item is taken back from 1. The summary further down has to say 1 selected, so it
  // must have dropped out of the choice by then.
  await tapInSheet(page, 'Decrease')
  await screen.getByRole('checkbox', { name: 'Rose oil' }).click()
  // A locator is evaluated anew at each use, so this constant also finds the quantity field of the
  // collecting sheet later on.
  const quantity = sheet(page).getByRole('spinbutton')
  // Emptied first and then typed, so the item has to stay chosen while its field holds no number.
  await quantity.fill('')
  await quantity.pressSequentially('5')
  await expect(sheet(page)).toContainText('1 selected, 5 in total')
  await tap(page, 'Done')
  await fromMenu(page, 'Save')
  await answer(page)

  await screen.getByRole('article').filter({ hasText: member.UserName }).first().click()
  const card = screen.getByRole('article').filter({ hasText: 'Rose oil' })
  // Collecting takes two steps: the button in the sheet, and the question that follows it.
  async function collect() {
    await tapInSheet(page, 'Collect')
    await answer(page)
  }
  await card.getByRole('button', { name: 'Collect' }).click()
  await quantity.click()
  await page.keyboard.type('2') // replaces the 1 that stands there
  // The collection is stored and only its answer is dropped. The page has to find out that 2 of
  // the 5 are gone, say so, and show 5 - 2 = 3 as remaining.
  await loseAnswer(page, 'APP_DepositOrderModify')
  await collect()
  await answer(page, 'OK')
  await expect(toast(page, 'It was saved.')).toBeVisible()
  await expect(sheet(page)).toBeHidden()
  await expect(card).toContainText(/Remaining\s*3\/bottle/)

  await card.getByRole('button', { name: 'Collect' }).click()
  // 50 is more than the 3 that are left. The log below ends with -3, so no more than the rest is
  // taken.
  await quantity.fill('50')
  await collect()
  await expect(card).toContainText('Cleared')
  await expect(card.getByRole('button', { name: 'Collect' })).toHaveCount(0)
  await card.getByRole('button', { name: 'View records' }).click()
  // Oldest first: 5 - 2 - 3 = 0, which agrees with the card being cleared.
  await expect(screen.locator('.quantity')).toHaveText(['+5', '-2', '-3'])

  await open(page, 'deposit_report_index')
  // The total counts what was stored, not what is left, so it stays at 5, and the two collections
  // do not add to the 1 consignment.
  await expect(card).toContainText(/Total stored\s*5\s*Members\s*1\s*Consignments\s*1/)
  await card.click()
  await screen.getByRole('article').filter({ hasText: member.UserName }).click()
  await expect(card).toContainText('Cleared')
  expect(await audit(page)).toEqual([])
})

/** Deposits 9 of an item, and opens the sheet that collects from them. */
async function startCollecting(page: Page) {
  await logInAs(page, accounts.shop.owner)
  const { storeID: StoreID } = await currentSession(page)
  const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const [{ GoodsID }] = await ask(page, 'APP_DepositGoodsStd')
  await post(page, 'APP_DepositOrderBatchAdd', { StoreID, MemberID, GoodsID: [GoodsID], Qtys: [9] })
  // The first order has to be the one just stored, for the tests count down from its 9.
  const [order] = await ask(page, 'APP_DepositMemberOrderStd', { MemberID })

  const screen = await open(page, 'deposit_list_detail_index', { MemberID })
  await screen.getByRole('button', { name: 'Collect' }).first().click()
  return { screen, order }
}

test('the sheet shows what is left after somebody collected on another phone', async ({ page }) => {
  const { screen, order } = await startCollecting(page)
  await screen.getByRole('spinbutton').fill('6')
  // Another phone takes 5 of the 9 while this page still believes in all of them. Its 6 no longer
  // fits into the 4 that are left, so the sheet has to stay open and show the new number.
  await post(page, 'APP_DepositOrderModify', { ...order, Qtys: 5 })
  await tapInSheet(page, 'Collect')
  await answer(page)
  await expect(sheet(page)).toContainText(/Remaining quantity\s*4/)
})

test('what was collected is not offered again when the list fails to reload', async ({ page }) => {
  const { screen } = await startCollecting(page)
  await screen.getByRole('spinbutton').fill('9')
  // The collection itself gets through; what fails is the reload of the list after it.
  await loseRequest(page, 'APP_DepositMemberOrderStd')
  await tapInSheet(page, 'Collect')
  await answer(page)
  await expect(sheet(page)).toBeHidden()
  // No card may remain, since an old one would still offer the 9 that are gone.
  await expect(screen.getByRole('article')).toHaveCount(0)
  await tap(page, 'Try again')
  await expect(screen.getByRole('article').first()).toContainText('Cleared')
})

test('a deposit whose answer was lost is stored once', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const count = async () => (await ask(page, 'APP_DepositMemberOrderStd', { MemberID: member.MemberID })).length
  // The member may have orders already, so the result is compared with this count and not with a
  // fixed number.
  const before = await count()
  const screen = await open(page, 'deposit_list_add_index')
  await screen.getByRole('textbox', { name: 'Member' }).click()
  await pickMember(page, member)
  await tap(page, 'Add')
  await screen.getByRole('checkbox').first().click()
  await tap(page, 'Done')

  // The first save is stored without the page learning of it. The second sends the same deposit
  // again, and has to close the page and leave just one order more than before.
  await loseAnswer(page, 'APP_DepositOrderBatchAdd')
  await tap(page, 'Save')
  await answer(page)
  await answer(page, 'OK')
  await tap(page, 'Save')
  await answer(page)
  await expect.poll(() => windows(page)).toHaveLength(1)
  expect(await count()).toBe(before + 1)
})

test('a running import keeps its sheet open, and the catalogue then lists all of it', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const [, second] = await ask(page, 'APP_DepositImportGoodsStd')
  const screen = await open(page, 'deposit_goods_index')
  // Has to be set up before the import starts. The array fills as requests go out, which is why
  // its length can be polled.
  const posts = postsOf(page, 'APP_DepositGoodsModify')
  await expect(screen.getByRole('article').first()).toBeVisible()
  await fromMenu(page, 'Import from products')
  for (const index of [0, 1]) await screen.getByRole('checkbox').nth(index).click()

  // A gate that the test opens by hand. The empty function only stands in until the promise is
  // created, whose executor runs at once and puts resolve in its place.
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/APP_DepositGoodsModify', async (route) => {
    // Only the second item's request waits at the gate, so the import is still under way when
    // Close is tapped.
    if (route.request().postData()?.includes(second.GoodsID)) await released
    await route.continue()
  })
  await tap(page, 'Import')
  await expect.poll(() => posts.length).toBe(2)
  // This tap must not cut the import short: the toast still has to count both items.
  await tapInSheet(page, 'Close')
  release()
  await expect(toast(page, 'Imported 2 items')).toBeVisible()
  await expect(screen.getByRole('article').first()).toContainText(second.GoodsDesc)
})

test('an import keeps its ticks through a search, and goes on where it failed', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const [first, second] = await ask(page, 'APP_DepositImportGoodsStd')
  const screen = await open(page, 'deposit_goods_index')
  const posts = postsOf(page, 'APP_DepositGoodsModify')
  await expect(screen.getByRole('article').first()).toBeVisible()
  await fromMenu(page, 'Import from products')
  await screen.getByRole('checkbox', { name: first.GoodsDesc }).first().click()
  await tapInSheet(page, 'All categories')
  await screen.getByRole('menuitem', { name: second.CateDesc }).click()
  await sheet(page).getByRole('searchbox').fill(second.GoodsDesc)
  await tapInSheet(page, 'Search')
  // Waiting for a single row makes sure that the search has taken effect before the only checkbox
  // is clicked. The first item is out of sight now, yet its tick has to count in the "2 items
  // selected" below.
  await expect(screen.getByRole('checkbox')).toHaveCount(1)
  await screen.getByRole('checkbox').click()

  await loseRequest(page, 'APP_DepositGoodsModify')
  // Playwright asks the route added last first. This one lets a single post through and is then
  // used up, so the first item is imported and the loss set up before it hits the second.
  await page.route('**/APP_DepositGoodsModify', (route) => route.continue(), { times: 1 })
  await tap(page, 'Import')
  await expect.poll(() => posts.length).toBe(2)
  await expect(screen.getByText('2 items selected')).toBeVisible()
  await tap(page, 'Import')
  await expect(toast(page, 'Imported 2 items')).toBeVisible()
  // The first item was sent once and the second twice, so the retry did not begin again from the
  // start.
  expect(posts.map(({ GoodsID }) => GoodsID)).toEqual([first.GoodsID, second.GoodsID, second.GoodsID])
  await expect(screen.getByRole('article').first()).toContainText(second.GoodsDesc)
})
