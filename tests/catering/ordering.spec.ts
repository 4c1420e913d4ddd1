/*
 * Plays the waiter's side of a table order, from the menu through the cart and the review to the
 * kitchen ticket. The tests seat guests, open the menu page, fill the cart by tapping tiles and
 * popups, and send the round, while requests or answers are lost on the way. They then compare
 * what the page tells the waiter with the saved order and the printed tickets. Losses and request
 * recorders have to be set up before the tap that sends the request. The amounts include 3.00 for
 * the bread of the two guests.
 */
import type { Menu } from '@/catering/cart/menu'
import { accounts } from '@/demo-backend/accounts'
import { answer, askRecord, audit, control, currentSession, expect, front, logInAs, loseAnswer } from '../support'
import { loseRequest, open, post, postsOf, pressBack, tap, test, toast, windows, type Page } from '../support'
import { cartButton, tapIn, tile } from './menu'
import { chooseAction, orderAt, seatGuests, tablesWith, ticketsOf } from './tables'

const PAGE = 'order_catering_table_add'
/**
 * The post that saves a round; the tests below lose either its request, so that nothing is saved,
 * or just its answer.
 */
const POST = 'APP_TableAddGoods_v2'

/**
 * Logs in, seats two guests and opens the menu for their table. The callback runs after the
 * seating and before the page opens, so a loss that it sets up can hit the first load of the page.
 */
async function openMenu(page: Page, before?: () => Promise<unknown>) {
  await logInAs(page, accounts.bistro.owner)
  const table = await seatGuests(page, 2) // their bread costs 3.00
  await before?.()
  await open(page, PAGE, table)
  return { table, screen: front(page) }
}

/**
 * Sends the round from the review and confirms the question that follows; dialogs about the
 * outcome are left to the caller.
 */
async function placeOrder(page: Page) {
  await tap(page, 'Place order')
  await answer(page)
}

test('a round with options, a variant and a combo reaches the kitchen once, through a lost answer', async ({
  page,
}) => {
  const { table, screen } = await openMenu(page)
  // Three clicks on the tile put three soups in the cart: the tile then ends with the price 8.00
  // and the count 3.
  await tile(screen, 'Tomato soup').click({ clickCount: 3 })
  await expect(tile(screen, 'Tomato soup')).toHaveText(/8\.00\s*3$/)

  await tile(screen, 'House burger').click()
  // The names become regular expressions, so the plus sign is escaped. The first burger goes in
  // with one bacon and the popup stays open; the plus makes it two for the second burger. That
  // gives the 19.50 and the 22 in the sum below, and Baconx1 and Baconx2 on the ticket.
  await tapIn(screen, 'House burger', 'Bacon', 'Add to cart', '\\+', 'Add and close')
  await tile(screen, 'Latte').click()
  // No size is chosen yet, so the popup has to refuse and stay open for the next try.
  await tapIn(screen, 'Latte', 'Add and close')
  await expect(screen.getByText('Select a product first')).toBeVisible()
  await tapIn(screen, 'Latte', 'Large', 'Add and close')

  await tile(screen, 'Burger lunch').click()
  // The combo is refused twice, first for the burger without its options and then for the missing
  // drink, before it is accepted.
  await tapIn(screen, 'Burger lunch', 'Add and Close')
  await expect(toast(page, /for required item \[House burger\]/)).toBeVisible()
  await tapIn(screen, 'Burger lunch', 'Select options')
  await tapIn(screen, 'House burger', 'Cheese', 'Add and close')
  await tapIn(screen, 'Burger lunch', 'Add and Close')
  await expect(toast(page, 'Add 1 items from combo group [Choose a drink]')).toBeVisible()
  await tapIn(screen, 'Burger lunch', 'Pale ale', 'Add and Close')
  // 24 + 19.50 + 22 + 5.75 + 27.50
  await expect(cartButton(screen)).toHaveText(/7 items.*98\.75/)

  await tap(page, 'Place order')
  await expect(screen.getByRole('listitem').filter({ hasText: 'Latte' })).toContainText('Large')
  await screen.getByLabel('Notes').fill('No onions')
  await loseAnswer(page, POST)
  await placeOrder(page)
  await answer(page, 'OK')
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])

  // 98.75 for the cart and 3.00 for the bread: the round whose answer was lost is counted once.
  expect((await orderAt(page, table)).Amount).toBe(101.75)
  await expect
    .poll(() => ticketsOf(page, /No onions/))
    .toEqual([expect.stringMatching(/Tomato soup.*Baconx1.*Baconx2.*Latte Large.*Burger lunch.*Pale ale/)])
  expect(await audit(page)).toEqual([])
})

test('a round that was lost is not taken for the same dishes on a colleague’s phone', async ({ page }) => {
  const { table, screen } = await openMenu(page)
  const { storeID: StoreID } = await currentSession(page)
  const { $1: dishes }: Menu = await askRecord(page, 'APP_TradeGoodsDos', { StoreID })
  const { GoodsID } = dishes.find(({ GoodsDesc }) => GoodsDesc === 'Fries')!
  // The lists run in parallel, with one entry for each line; here that is one portion of fries at
  // 5.00.
  const fries = { RelContentID: [GoodsID], RelContentType: [1], Amount: [5], Number: [1], Price: [5] }
  // Saves the same dish past the page, so the table already holds fries when the page looks for
  // its own lost round.
  await post(page, POST, { ...table, ...fries, SaleSKUPrice: [0], SKU: [''], SKUKV: [''] })

  await tile(screen, 'Fries').click()
  await tap(page, 'Place order')
  await loseRequest(page, POST)
  await placeOrder(page)
  await answer(page, 'OK')
  await expect(page.getByRole('alertdialog')).toContainText('This round was not found')
  await answer(page)
  await placeOrder(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  // 3 for the bread, 5 for the colleague's fries and 5 for the round that was sent again. Had the
  // page taken the colleague's fries for its own, this would be 8.
  expect((await orderAt(page, table)).Amount).toBe(13)
  // The direct post prints nothing, so the one ticket belongs to the round of the page.
  await expect.poll(() => ticketsOf(page, /Fries/)).toHaveLength(1)
})

test('a round that is changed after a lost answer tells the waiter that the kitchen has no ticket', async ({
  page,
}) => {
  const { table, screen } = await openMenu(page)
  await tile(screen, 'Fries').click()
  await tap(page, 'Place order')
  // With this request lost as well, the page cannot find the round although it was saved, and
  // reports it as not found.
  await loseRequest(page, 'APP_TradeTableOrder')
  await loseAnswer(page, POST)
  await placeOrder(page)
  await answer(page, 'OK')
  await expect(page.getByRole('alertdialog')).toContainText('This round was not found')
  await answer(page)
  // The changed note makes the round differ from the one already saved, so sending it leads to an
  // extra question.
  await screen.getByLabel('Notes').fill('No salt')
  await placeOrder(page)
  await answer(page, 'Submit anyway')
  await answer(page, 'OK')
  await expect(page.getByRole('alertdialog')).toContainText('The kitchen ticket of the saved round was not printed')
  // 3 for the bread and 5 for one portion of fries: the second sending has not added the dish
  // again.
  expect((await orderAt(page, table)).Amount).toBe(8)
})

test('a lost kitchen ticket is printed again as a whole, and then one of two burgers is hurried', async ({ page }) => {
  const { table, screen } = await openMenu(page)
  for (const extra of ['Bacon', 'Cheese']) {
    await tile(screen, 'House burger').click()
    await tapIn(screen, 'House burger', extra, 'Add and close')
  }
  await tap(page, 'Place order')
  await loseRequest(page, 'printKitchenByIdx')
  await placeOrder(page)
  await answer(page)
  const again = page.getByRole('alertdialog').filter({ hasText: 'Print it again?' })
  // The first print never arrived. This one does, but its answer is lost, so the page asks once
  // more and the next ticket is marked as a reprint.
  await loseAnswer(page, 'printKitchenByIdx')
  // Double clicks check that an impatient waiter gets one ticket for each question; the list of
  // exactly three tickets below would show a surplus one.
  await again.getByRole('button', { name: 'Yes' }).dblclick()
  await again.getByRole('button', { name: 'Yes' }).dblclick()
  await expect.poll(() => windows(page)).toEqual(['root'])

  await open(page, 'order_catering_table_detail', table)
  await chooseAction(page, 'Expedite')
  // Both lines are house burgers, so the line is picked by its extra.
  await front(page).getByRole('listitem').filter({ hasText: 'Cheese' }).getByRole('button').click()
  await answer(page)
  await expect
    .poll(() => ticketsOf(page, new RegExp(`${table.TableDesc} .*burger`)))
    .toEqual([
      expect.stringMatching(/New dishes \| House burger.*Bacon.*House burger.*Cheese/),
      expect.stringMatching(/New dishes \| Reprint \| House burger.*Bacon.*House burger.*Cheese/),
      expect.stringMatching(/Please hurry \| House burger × 1 \(Cheese.*\)$/),
    ])
})

test('the cart asks before it removes a line, and the page before it drops the cart', async ({ page }) => {
  const { screen } = await openMenu(page, () => loseRequest(page, 'APP_TradeGoodsDos'))
  // After the failed load this must be the one button in the main part, since a click on several
  // matches would throw.
  await screen.getByRole('main').getByRole('button').click() // tries the failed load again
  await tile(screen, 'Fries').click()
  await tap(page, 'Place order')
  // Going back closes the review first; the left button of the bar then tries to leave the page
  // itself.
  await pressBack(page)
  await control(page, (controls) => controls.tapBar('left'))
  await expect(page.getByRole('alertdialog')).toContainText('You selected 1 items. Close anyway?')
  await answer(page, 'Cancel')

  await tap(page, 'Place order')
  await cartButton(screen).click()
  // The quantity is 1, so a decrease would remove the line, and the page asks. After No it still
  // shows 1; after Yes the tile ends with its price and no count.
  await tap(page, 'Decrease')
  await answer(page, 'No')
  await expect(screen.getByLabel('Quantity')).toHaveValue('1')
  await tap(page, 'Decrease')
  await answer(page, 'Yes')
  await expect(tile(screen, 'Fries')).toHaveText(/5\.00$/)
  await tap(page, 'Place order')
  await expect(screen.getByText('Select a product first')).toBeVisible()
})

test('a table that was moved or cancelled meanwhile takes no round, and the cart stays', async ({ page }) => {
  const { table, screen } = await openMenu(page)
  // Recording starts before the first attempt, so the empty list at the end covers both refused
  // rounds.
  const prints = postsOf(page, 'printKitchenByIdx')
  await tile(screen, 'Fries').click()
  await tap(page, 'Place order')

  const other = (await tablesWith(page, '0'))[0]!
  await post(page, 'APP_ChangeTable', { PaperNO: table.PaperNO, OldTableNO: table.TableNO, TableNO: other.TableNO })
  await placeOrder(page)
  await expect(toast(page, `This order was moved to table ${other.TableDesc}.`)).toBeVisible()
  // The moved order still has just the 3.00 for bread, so the fries were not added at the new
  // table either.
  expect((await orderAt(page, other)).Amount).toBe(3)

  await post(page, 'APP_CancelTable', { PaperNO: table.PaperNO, TableNO: other.TableNO })
  await placeOrder(page)
  await expect(toast(page, 'This table order was cancelled.')).toBeVisible()
  await expect(screen.getByRole('listitem')).toHaveText([/Fries/])
  expect(prints).toEqual([])
})
