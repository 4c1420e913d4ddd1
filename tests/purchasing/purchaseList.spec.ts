/*
 * Drives the purchase list through filtering, merging and deleting drafts, and checks the result
 * against the backend. The records are picked from backend data before the page opens, and two
 * more are posted so that there is a photo purchase and a draft of another supplier. Later steps
 * rely on earlier ones: the merge leaves the draft that is then deleted.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, expect, front, logInAs, open, post, tap, test, toast } from '../support'

test('two drafts of one supplier are merged, and the result is deleted', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const purchases = await ask(page, 'APP_PurchaseStd')
  const drafts = purchases.filter(({ Tag, Status, IsPhotoPurchase }) => !Tag && !Status && !IsPhotoPurchase)
  // findLast takes the last draft that shares its supplier, and the find below takes the first of
  // that supplier. As a second one must exist, kept and merged are never the same record.
  const kept = drafts.findLast((draft) =>
    drafts.some((other) => other !== draft && other.SupplierNO === draft.SupplierNO),
  )
  const merged = drafts.find(({ SupplierNO }) => SupplierNO === kept.SupplierNO)
  const { SupplierNO } = (await ask(page, 'APP_SupplierStd')).find(({ SupplierNO }) => SupplierNO !== kept.SupplierNO)
  const { StockNO, ChargeDay } = kept
  const header = { UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay }
  const photo = await post(page, 'APP_PurchasePhotoModify', header)
  const [{ GoodsID }] = (await askRecord(page, 'APP_PurchaseDos', { PaperNO: kept.PaperNO })).$1
  const line = { GoodsID: [GoodsID], Qty: [1], ReceiveQty: [1], Price: [2] }
  const foreign = await post(page, 'APP_PurchaseModify', { ...header, ...line })
  const sent = purchases.find(({ Status }) => Status === 1)

  const list = await open(page, 'purchase_purchase_in_list')
  const card = ({ PaperNO }: { PaperNO: string }) => list.getByRole('article').filter({ hasText: PaperNO })
  await expect(card(sent)).toContainText('Sent')
  await expect(card(sent).getByRole('button', { name: 'Delete' })).toHaveCount(0)

  await tap(page, 'All statuses')
  await front(page).getByRole('option', { name: 'Completed' }).click()
  await expect(card(kept)).toHaveCount(0)
  await expect(list.getByRole('button', { name: 'Merge drafts' })).toBeDisabled()
  await tap(page, 'Completed')
  await front(page).getByRole('option', { name: 'Draft' }).click()

  await tap(page, 'Merge drafts')
  for (const other of [sent, photo]) await expect(card(other).getByRole('checkbox')).toBeDisabled()
  for (const draft of [kept, foreign]) await card(draft).click()
  await tap(page, 'Merge (2)')
  await expect(toast(page, 'Select drafts from the same supplier')).toBeVisible()
  // This unticks foreign and ticks merged, so the button counts 2 both times, but only the second
  // pair shares a supplier.
  for (const draft of [foreign, merged]) await card(draft).getByRole('checkbox').click()
  await tap(page, 'Merge (2)')
  await expect(page.getByText(`Merge the 2 selected drafts into ${kept.PaperNO}?`)).toBeVisible()
  await answer(page)
  await expect(card(merged)).toHaveCount(0)
  await expect(card(kept).getByRole('definition').nth(1)).toHaveText(String(kept.GoodsQty + merged.GoodsQty))

  await card(kept).getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  await expect(card(kept)).toHaveCount(0)
  // Two purchases were posted, one went in the merge and one was deleted, so the count is back
  // where it began: n + 2 - 1 - 1 = n.
  expect(await ask(page, 'APP_PurchaseStd')).toHaveLength(purchases.length)
})
