/*
 * Tests how stock documents are saved, approved and received, and what that does to the books. The
 * tests post through a client but also hold the server's own objects for the same merchant, so
 * they can move stock behind a document's back and see the result in the batch at once. Most of
 * them turn on the order of saving, moving stock and approving. Where stock is booked, the audit
 * usually has the last word.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { audit } from '../audit'
import { findBatch, moveStock } from '../ledger/stock'
import { STOCK_MOVE } from '../model'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { openCountsOf } from './goodsLookup'

/** The owner of a shop, with a batch that no count holds. */
async function stockroom() {
  const client = new TestClient()
  await client.signIn(accounts.shop.owner)
  // These are the live books of this client's world, not a copy, so a change made here is what the
  // next request meets.
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(accounts.shop.MerchantNO)!
  const { StockNO } = books.warehouses[0]!
  // More than 8 pieces leave enough for all that the tests take out.
  const batch = books.batches.find(
    (batch) => batch.StockNO === StockNO && batch.StockQty > 8 && !openCountsOf(books, StockNO, batch).length,
  )!
  const { GoodsID, BatchNO, ProduceDate, ExpireDate } = batch
  const columns = { GoodsID: [GoodsID], BatchNO: [BatchNO], ProduceDate: [ProduceDate], ExpireDate: [ExpireDate] }
  // `more` comes last, so a test can override any default, the UpdateFlag included.
  const save = (kind: string, more: object) =>
    client.post(`APP_Stock${kind}Modify`, { UpdateFlag: 'I', StockNO, Type: 1, Number: [1], ...columns, ...more })
  const reason = { Type: STOCK_MOVE.stockOut, RelPaperNO: '', EmployeeID: '', CreateDate: '2026-01-01 10:00:00' }
  // Changes the stock without a document, as something happening beside the count would.
  const move = (Qty: number) => moveStock(books, StockNO, batch, Qty, reason)
  return { client, books, batch, save, move }
}

it.each([
  { kind: 'Check', field: 'Number', when: 'between the count and its first save', recount: 0, lost: 2 },
  { kind: 'Check', field: 'Number', when: 'before a recount, which finds the same shortage', recount: -1, lost: 2 },
  { kind: 'Adjust', field: 'Qty', when: 'after a target was set', recount: 0, lost: 2 },
  { kind: 'Adjust', field: 'Qty', when: 'after a line without a difference was added', recount: 0, lost: 0 },
])('$kind books only what was found missing, if goods leave $when', async ({ kind, field, recount, lost }) => {
  const { client, books, batch, save, move } = await stockroom()
  // The first case with a book stock of 10: one piece leaves, the count of 8 is saved against 10,
  // another piece leaves. The second save repeats 8 without a BookQty and so keeps the 10.
  // Approval then books -2 on a stock of 8 and leaves 6.
  const book = batch.StockQty
  move(-1)
  const { PaperNO } = (await save(kind, { [field]: [book - lost], BookQty: [book] })).data
  // In the recount case only one piece leaves. The changed quantity is compared with the stock of
  // that moment: 7 against 9 is again 2 short.
  if (!recount) move(-1)
  await save(kind, { UpdateFlag: 'U', PaperNO, [field]: [book - lost + recount], BookQty: [null] })
  const before = batch.StockQty
  await client.post(`APP_Stock${kind}Check`, { PaperNO })

  expect(batch.StockQty).toBe(before - lost)
  const [line] = (await client.object(`APP_Stock${kind}Dos`, { PaperNO })).data.$1
  // Once approved, StockQty on the line is the book stock the document was based on, so the
  // difference is what it has booked.
  expect(line[field] - line.StockQty).toBeCloseTo(-lost)
  expect(audit(books)).toEqual([])
})

// The second case with a book stock of 10: the adjustment books -2, then 2 pieces arrive and the
// stock is 10 again. The quantity looks untouched, so only the log position can tell that the
// shortage is already booked.
it.each([
  { by: 'Check', field: 'Number', moved: -1 },
  { by: 'Adjust', field: 'Qty', moved: 2 }, // back to the stock at which the count began
])('does not book a shortage again that another document ($by) has booked during the count', async (other) => {
  const { client, books, batch, save, move } = await stockroom()
  const book = batch.StockQty
  // Read before the correction, as by someone who starts to count now. All rows of the reply share
  // one BookLogID.
  const [{ BookLogID }] = await client.rows('APP_StockCheckSelectGoodsLikeStd', { StockNO: batch.StockNO })
  const correction = await save(other.by, { [other.field]: [book - 2] })
  await client.post(`APP_Stock${other.by}Check`, correction.data)
  move(other.moved)
  const count = await save('Check', { Number: [book - 2], BookQty: [book], BookLogID: [BookLogID] })
  expect((await client.object('APP_StockCheckDos', count.data)).data.$1).toMatchObject([{ BookQty: book - 2 }])
  await client.post('APP_StockCheckCheck', count.data)

  expect(batch.StockQty).toBe(book - 2 + other.moved)
  expect(audit(books)).toEqual([])
})

it('refuses what would spoil the books, and stores nothing of it', async () => {
  const { books, batch, save } = await stockroom()
  // Doubles each key column, which makes two lines for the same batch.
  const twice = Object.fromEntries(
    (['GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate'] as const).map((field) => [
      field,
      [batch[field], batch[field]],
    ]),
  )
  // A deep copy, because saving changes documents in place and a plain reference would change
  // along with them.
  const stored = structuredClone(books.stockDocuments)
  const approved = stored.find(({ kind, Tag }) => kind === 'out' && Tag === 2)!.PaperNO
  // Each entry is a document kind, what differs from a valid form, and the expected message.
  // Posting Tag 0 must not reopen an approved document, and a stock-out's number must not be found
  // among the counts.
  const refusals: Array<[string, object, RegExp]> = [
    ['Check', { Number: [null] }, /quantity/],
    ['Adjust', { Qty: [-1] }, /quantity/],
    ['Out', { Number: [0] }, /quantity/],
    ['Out', { Type: 0 }, /reason/],
    ['Out', { GoodsID: [] }, /at least one/],
    ['Out', { BatchNO: ['unknown'] }, /not in the warehouse/],
    ['Out', { ...twice, Number: [1, 1] }, /twice/],
    ['Out', { UpdateFlag: 'U', PaperNO: approved, Tag: 0 }, /no longer a draft/],
    ['Out', { UpdateFlag: 'D', PaperNO: approved }, /no longer a draft/],
    ['Check', { UpdateFlag: 'D', PaperNO: approved }, /does not exist/],
    ['Trans', { ToStockNO: batch.StockNO }, /two different/],
  ]
  for (const [kind, more, message] of refusals) expect((await save(kind, more)).message).toMatch(message)
  expect(books.stockDocuments).toEqual(stored)
})

it('locks a batch against other documents while it is being counted', async () => {
  const { client, save } = await stockroom()
  // Saved before the count begins, so this draft already holds the batch and may be saved again
  // later, while a new one is refused.
  const earlier = (await save('Out', {})).data
  const count = (await save('Check', {})).data
  expect((await save('Out', {})).message).toMatch(/open stock count/)
  expect((await save('Out', { ...earlier, UpdateFlag: 'U' })).success).toBe(true)
  // Deleting the draft count must free the batch again.
  await client.post('APP_StockCheckModify', { ...count, UpdateFlag: 'D' })
  expect((await save('Out', {})).success).toBe(true)
})

it('lets only the sending store send a transfer, and only the receiving store take it in', async () => {
  const { client, books, batch, save } = await stockroom()
  const [sender] = books.warehouses
  // The receiver has to be in another store, or one employee could act at both ends.
  const receiver = books.warehouses.find(({ StoreID }) => StoreID !== sender!.StoreID)!
  // The receiving warehouse may not have this batch before the transfer arrives.
  const arrived = () => findBatch(books, receiver.StockNO, batch)?.StockQty ?? 0
  const before = arrived()
  const header = (await save('Trans', { ToStockNO: receiver.StockNO, Number: [3] })).data
  const { data: session } = await client.signIn(accounts.shop.employee)
  const clerk = books.employees.find(({ EmployeeID }) => EmployeeID === session.UserID)!
  const postIn = async ({ StoreID }: { StoreID: string }, name: string, form = { PaperNO: header.PaperNO }) => {
    // Moves the signed-in employee to the given store by changing the live record. The emptied
    // StoreIDS leaves no second store that could let the request through.
    Object.assign(clerk, { StoreID, StoreIDS: [] })
    return (await client.post(name, form)).message
  }

  expect(await postIn(receiver, 'APP_StockTransCheck')).toMatch(/do not work/)
  expect(await postIn(sender!, 'APP_StockTransCheck')).toBe('')
  expect(await postIn(sender!, 'APP_StockTransInCheck')).toMatch(/do not work/)
  // `header` carries the sender's StoreID, and the receiving side must be let in all the same.
  expect(await postIn(receiver, 'APP_StockTransInCheck', header)).toBe('')
  expect((await client.object('APP_StockTransDos', { PaperNO: header.PaperNO })).data.Tag).toBe(2)
  expect(arrived()).toBe(before + 3)
  expect(audit(books)).toEqual([])
})

it('takes an expired batch out only while the merchant allows that, or as a loss', async () => {
  const { client, books, batch, save } = await stockroom()
  // Changes the key of the live batch. The prepared columns still hold the old date, which is why
  // takeOut posts the new one.
  batch.ExpireDate = '2001-01-01'
  const takeOut = (Type = 1) => save('Out', { ExpireDate: [batch.ExpireDate], Type })
  expect((await takeOut()).message).toContain('has expired')

  books.settings.StockBatchAllowExpiredOut = '1'
  const { PaperNO } = (await takeOut()).data
  // The draft was saved while this was allowed. Approval has to check again and go by the setting
  // of its own moment.
  books.settings.StockBatchAllowExpiredOut = '0'
  expect((await client.post('APP_StockOutCheck', { PaperNO })).message).toContain('has expired')
  // Type 2 is a loss, which goes through while the setting is off.
  expect((await client.post('APP_StockOutCheck', (await takeOut(2)).data)).success).toBe(true)
  books.settings.StockBatchAllowExpiredOut = '1'
  expect((await client.post('APP_StockOutCheck', { PaperNO })).success).toBe(true)
})
