/*
 * Covers suppliers from both sides: the supplier list, and the products that suppliers are tied
 * to. The first test carries one new supplier through creation, search, assignment to two products
 * and replacement by others, so its steps depend on each other. The second removes a supplier
 * whose save went through unanswered. Both tests compare the final state with what the backend
 * returns, not only with the screen.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, expect, front, logInAs, loseAnswer, loseRequest } from '../support'
import { open, tap, test, type Page } from '../support'

const field = (page: Page, name: string) => front(page).getByRole('textbox', { name, exact: true })
const pick = (page: Page, name: string) => front(page).getByRole('dialog').getByText(name).click()

async function fromMenu(page: Page, name: string) {
  await answer(page, 'More')
  await page.getByRole('menuitem', { name }).click()
}

test('a new supplier becomes the main supplier of products, and gets terms', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const screen = front(page)

  await open(page, 'purchase_supplier_list')
  await expect(screen.getByText('4 in total')).toBeVisible()
  await answer(page, 'Add supplier')
  await field(page, 'Supplier name').fill('  ')
  await tap(page, 'Save')
  await expect(screen.getByText('Enter a supplier name')).toBeVisible()
  // pressSequentially does not clear the field first, so the name is typed onto the rejected
  // blanks, and it ends in a blank itself.
  await field(page, 'Supplier name').pressSequentially('North Mill ')
  await field(page, 'Contact person').fill('Buying desk')
  await field(page, 'Phone').fill('555 0100')
  await expect(screen.getByText('Complete', { exact: true })).toBeVisible()
  await fromMenu(page, 'Save')
  await expect(screen.getByText('5 in total')).toBeVisible()
  await field(page, 'Contact person').fill('desk')
  await tap(page, 'Search')
  await expect(screen.locator('.supplier')).toHaveText([/North Mill.*555 0100/])
  await tap(page, 'Reset')
  await expect(screen.locator('.supplier')).toHaveCount(5)

  const [first, second] = await ask(page, 'APP_SupplierGoodsSelect', { BindStatus: 0 })
  await open(page, 'purchase_supplier_goods_list')
  await expect(screen.getByRole('article').first()).toBeVisible()
  await fromMenu(page, 'Set main supplier')
  await tap(page, 'Not set')
  const goods = (row: { GoodsDesc: string }) => screen.getByRole('checkbox', { name: row.GoodsDesc }).first()
  await goods(first).click()
  await goods(second).click()
  // The wait is set up before the key press, since a response that came earlier would be missed.
  // The count of 2 in the later question shows that the ticks survived.
  const pulled = page.waitForResponse(/APP_SupplierGoodsSelect/)
  await page.keyboard.press('F5') // refreshes like a pull, which must keep the ticks
  await pulled
  await tap(page, 'Select supplier')
  await pick(page, 'North Mill')
  await expect(page.getByText('Set [North Mill] as the main supplier of the selected products (2)?')).toBeVisible()
  await answer(page)
  await expect(screen.getByText('0 selected')).toBeVisible()
  await expect(goods(first)).toHaveCount(0)
  await answer(page, 'Back')

  await field(page, 'Main supplier').fill('north')
  await tap(page, 'Search')
  await expect(screen.getByRole('article')).toHaveCount(2)
  await loseRequest(page, 'APP_SupplierGoodsDos')
  await tap(page, first.GoodsDesc)
  await expect(screen.getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)
  await tap(page, 'Try again')

  const remove = (index: number) => screen.getByRole('button', { name: 'Remove' }).nth(index).click()
  await remove(0)
  await expect(screen.getByText('Keep at least one supplier')).toBeVisible()
  for (const name of ['Pine & Co', 'Harbor Goods']) {
    await screen.getByRole('button', { name: 'Add supplier' }).click()
    await pick(page, name)
  }

  // Removing the main supplier stores the two new ones, so removing one of those has to reach the backend too.
  for (const left of [2, 1]) {
    // From North Mill, Pine & Co and Harbor Goods, index 0 drops North Mill and leaves 2, then
    // index 1 drops Harbor Goods and leaves 1. Pine & Co stays, and is expected to be the main
    // supplier without being chosen as such.
    await remove(left === 2 ? 0 : 1)
    await answer(page)
    await expect(screen.getByRole('checkbox')).toHaveCount(left)
  }
  await field(page, 'Purchase price').fill('0.335')
  await field(page, 'Lead time (days)').fill('3')
  await field(page, 'Tax rate (%)').fill('')
  // Typed key by key, so that the field handles each stroke as it would from a user. The 5.5 is
  // expected to be stored as 5, while the price keeps its three decimals.
  await field(page, 'Tax rate (%)').pressSequentially('5.5')
  await tap(page, 'Save')
  // The list is still filtered by north, which matched 2 products. This one has lost North Mill,
  // so 1 is left.
  await expect(screen.getByRole('article')).toHaveCount(1)
  await expect
    .poll(async () => (await askRecord(page, 'APP_SupplierGoodsDos', { GoodsID: first.GoodsID })).$1)
    .toMatchObject([{ SupplierDesc: 'Pine & Co', IsDefault: 1, PurchasePrice: 0.335, LeadDays: 3, TaxRate: 5 }])
})

test('a supplier that was saved without an answer can still be removed', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const screen = front(page)
  const [{ GoodsID }] = await ask(page, 'APP_SupplierGoodsStd')
  const stored = async () => (await askRecord(page, 'APP_SupplierGoodsDos', { GoodsID })).$1
  const before = await stored()
  await open(page, 'purchase_supplier_goods_detail', { GoodsID })
  await screen.getByRole('button', { name: 'Add supplier' }).click()
  await screen.getByRole('dialog').locator('[aria-pressed=false]').first().click()

  await loseAnswer(page, 'APP_SupplierGoodsSave')
  await tap(page, 'Save')
  // Waits until the backend holds the extra supplier. Removing it earlier could overtake the save,
  // and the page has no answer to tell it that the row is stored.
  await expect.poll(stored).toHaveLength(before.length + 1)
  await screen.getByRole('button', { name: 'Remove' }).last().click()
  await answer(page)
  await expect(screen.getByRole('checkbox')).toHaveCount(before.length)
  expect(await stored()).toEqual(before)
})
