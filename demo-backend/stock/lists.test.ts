/*
 * Tests the stock queries and the batch changes through a client that posts and reads by name, as
 * the app would. Each test signs in with a client of its own and picks its rows from the demo data
 * by their properties, so that no document number or product is written down here. Totals from
 * different queries are compared with each other rather than with fixed figures. Tests that change
 * stock end with the audit, which must report nothing.
 */
import { describe, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { sum } from '../amounts'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'

/**
 * The first three warehouses are taken by their position in the list. The tests rely on `other`
 * being the default of another store than that of `own`.
 */
async function signedIn(account: string = accounts.shop.owner) {
  const client = new TestClient()
  await client.signIn(account)
  const [own, main, other] = await client.rows('APP_StockStorageSelect')
  return { client, own: own!, main: main!, other: other! }
}

/**
 * Most lists carry their quantity in StockQty. Log rows need 'Qty', the signed change.
 */
const total = (rows: Parameters[], field = 'StockQty') => sum(...rows.map((row) => row[field]))
const audit = async (client: TestClient) => (await client.request('GET', '/demo/audit')).data

describe('warehouses', () => {
  it('keeps one default per store, and deletes only what was never used', async () => {
    const { client, own, other } = await signedIn()
    const modify = (form: object) => client.post('APP_StockStorageModify', { StoreID: own.StoreID, ...form })
    // The blanks around the name must be gone when it is read back, and the store's earlier
    // default must give up its flag.
    await modify({ UpdateFlag: 'I', StockDesc: ' Cellar ', IsDefault: 1 })
    const defaults = (await client.rows('APP_StockStorageSelect')).filter(({ IsDefault }) => IsDefault)
    expect(defaults.filter(({ StoreID }) => StoreID === own.StoreID)).toMatchObject([{ StockDesc: 'Cellar' }])
    // A new default in one store must leave the default of another store alone.
    expect(defaults).toContainEqual(other)

    // The name is taken in this store by now, since the first one was stored without its blanks.
    expect(await modify({ UpdateFlag: 'I', StockDesc: 'Cellar' })).toMatchObject({ success: false })
    expect(await modify({ UpdateFlag: 'D', StockNO: own.StockNO })).toMatchObject({ success: false })
    // The new warehouse is the last of the defaults. Being the default does not keep it from being
    // deleted, as nothing was booked in it.
    await modify({ UpdateFlag: 'D', StockNO: defaults.at(-1)!.StockNO })
    expect(await client.rows('APP_StockStorageStd', { StockDesc: 'Cellar' })).toEqual([])
  })

  it('lets no employee change them', async () => {
    const { client, own } = await signedIn(accounts.shop.employee)
    // Posts the warehouse with the values it already has, so that a refusal cannot come from a bad
    // value.
    expect(await client.post('APP_StockStorageModify', { ...own, UpdateFlag: 'U' })).toMatchObject({ success: false })
  })
})

it('filters documents, and shows a transfer to both of its stores', async () => {
  const { client, own, main, other } = await signedIn()
  const { StoreID } = own
  // Collecting the rest in `more` makes the test fail on a second match as well as on none.
  const [voided, ...more] = await client.rows('APP_StockAdjustStd', { StoreID, Type: 2, Tag: 1 })
  expect([voided!.Tag, more]).toEqual([1, []])
  // The same day serves as first and last day, which finds the document only if the last day is
  // included.
  const day = voided!.CreateDate.slice(0, 10)
  expect(await client.rows('APP_StockAdjustStd', { StoreID, Type: 2, BegDate: day, EndDate: day })).toEqual([voided])
  expect(await client.rows('APP_StockOutStd', { StoreID, StockNO: main.StockNO })).toEqual([])

  const sent = await client.rows('APP_StockTransStd', { StoreID })
  expect(sent.map(({ Tag }) => Tag)).toEqual([0, 1, 2])
  // The receiving store must get the very same rows in the same order, though the documents name
  // its warehouse only as the target.
  expect(await client.rows('APP_StockTransStd', { StoreID: other.StoreID })).toEqual(sent)
  expect(await client.rows('APP_StockTransStd', { StoreID, ToStockNO: main.StockNO })).toEqual([])
})

it('tells the same stock by item, by warehouse, by batch and in the log', async () => {
  const { client, own } = await signedIn()
  const { StoreID } = own
  // Goods and consumables come from separate queries, and only together do they cover the stock
  // that the batches and the log add up to.
  const items = [
    ...(await client.rows('APP_StockInventoryGoodsStd', { StoreID })),
    ...(await client.rows('APP_StockInventoryConsumableStd', { StoreID })),
  ]
  expect(total(items)).toBe(total(await client.rows('APP_StockBatchInfoStd', { StoreID, HasStockQty: 1 })))
  // Log quantities are signed, so adding up all moves since the opening stock must give the
  // present stock.
  expect(total(items)).toBe(total(await client.rows('APP_StockLogStd', { StoreID }), 'Qty'))
  // A product with stock in another store too. Otherwise AllStockQty would equal StockQty, and the
  // comparison below could not tell the two apart.
  const { GoodsID, AllStockQty } = items.find((item) => item.AllStockQty > item.StockQty)!
  expect(total(await client.rows('APP_StockInventoryGoodsStocksStd', { GoodsID, HasStockQty: 1 }))).toBe(AllStockQty)
})

it('asks for no more of a deleted product, and lists it until the last piece is written off', async () => {
  const { client, own } = await signedIn()
  // The product must have stock left, so that its warning ends because of the deletion while there
  // is still something to write off.
  const [{ GoodsID }] = (await client.rows('APP_StockWarningStd', { StoreID: own.StoreID })).filter(
    ({ StockQty }) => StockQty > 0,
  )
  const isListed = async (name: string, query: object = { StoreID: own.StoreID }) =>
    (await client.rows(name, query)).some((row) => row.GoodsID === GoodsID)
  await client.post('MerchantGoodsDel', { GoodsID })
  expect(await isListed('APP_StockWarningStd')).toBe(false)
  expect(await isListed('APP_PurchaseInSelectGoodsStd', { StockNO: own.StockNO })).toBe(false)

  // Stock in any store keeps a deleted product listed, so each warehouse has to be cleared. The
  // check inside the loop runs before the write-off and must hold even for the last warehouse.
  for (const { StockNO } of await client.rows('APP_StockStorageSelect')) {
    const batches = (await client.rows('APP_StockAdjustSelectGoodsLikeStd', { StockNO })).filter(
      (row) => row.GoodsID === GoodsID,
    )
    expect(await isListed('APP_StockInventoryGoodsStd')).toBe(true)
    const fields = ['GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate']
    // Turns rows into columns, because the form takes one array per field: two batches give
    // GoodsID two entries, BatchNO two entries and so on.
    const columns = Object.fromEntries(fields.map((field) => [field, batches.map((batch) => batch[field])]))
    // Qty is the stock that an adjustment aims at, not the change, so 0 writes off whatever is
    // there.
    const form = { UpdateFlag: 'I', StockNO, ...columns, Qty: batches.map(() => 0) }
    await client.post('APP_StockAdjustCheck', (await client.post('APP_StockAdjustModify', form)).data)
  }
  expect(await isListed('APP_StockInventoryGoodsStd')).toBe(false)
  expect(await audit(client)).toEqual([])
})

describe('changing a batch', () => {
  // Posts each key field twice, as Old and as New. A field that `to` leaves out keeps its value:
  // with only BatchNO '77' given, both dates are posted unchanged.
  const change = (client: TestClient, batch: Parameters, to: Parameters) =>
    client.post('APP_StockBatchInfoModify', {
      ...batch,
      ...Object.fromEntries(
        ['BatchNO', 'ProduceDate', 'ExpireDate'].flatMap((field) => [
          [`Old${field}`, batch[field]],
          [`New${field}`, to[field] ?? batch[field]],
        ]),
      ),
    })

  it('moves its stock once, and keeps the log of the default batch apart', async () => {
    const { client, main } = await signedIn()
    const batch = (await client.rows('APP_StockBatchInfoStd', { StockNO: main.StockNO })).find((row) => !row.BatchNO)!
    const where = { StockNO: main.StockNO, GoodsID: batch.GoodsID }
    expect(await change(client, batch, { BatchNO: '77' })).toMatchObject({ success: true })
    // Posts the old key again. The first change has emptied it, so there is nothing left to move.
    expect(await change(client, batch, { BatchNO: '78' })).toMatchObject({ success: false })

    const moved = { StockQty: batch.StockQty }
    expect(await client.rows('APP_StockBatchInfoStd', where)).toMatchObject([{ ...moved, BatchNO: '77' }])
    expect(await client.rows('APP_StockBatchModifyLogStd', where)).toMatchObject([{ ...moved, NewBatchNO: '77' }])
    // Without ExactBatch the empty BatchNO filters nothing, and the log adds up to the whole
    // stock. With it, only entries without a batch number count, where the move away cancels what
    // came in before.
    expect(total(await client.rows('APP_StockLogStd', { ...where, BatchNO: '' }), 'Qty')).toBe(batch.StockQty)
    expect(total(await client.rows('APP_StockLogStd', { ...where, BatchNO: '', ExactBatch: 1 }), 'Qty')).toBe(0)
    expect(await audit(client)).toEqual([])
  })

  it('keeps the books right for every batch, empty or joined to another, and refuses those in drafts', async () => {
    const { client, own } = await signedIn()
    const batches = () => client.rows('APP_StockBatchInfoStd', { StockNO: own.StockNO, HasStockQty: -1 })
    const before = await batches()
    // One key for all, so batches of the same product end up joined.
    const same = { BatchNO: '1', ProduceDate: '2026-01-01', ExpireDate: '2036-01-01' }
    const refusals = []
    // One after the other, since each change may create the batch that the next one joins. A
    // successful change has an empty message.
    for (const batch of before) refusals.push((await change(client, batch, same)).message)

    // Without a single refusal the loop below would check nothing.
    expect(refusals.filter(Boolean)).not.toEqual([])
    for (const message of refusals.filter(Boolean)) expect(message).toMatch(/in the draft/)
    const after = await batches()
    // Fewer batches show that some were joined, and the equal total that no stock was lost on the
    // way.
    expect(after.length).toBeLessThan(before.length)
    expect(total(after)).toBe(total(before))
    expect(await audit(client)).toEqual([])
  })

  // A day that February does not have, a date in another format, and an expiry one day before the
  // production.
  it.each([
    { ProduceDate: '2026-02-30', ExpireDate: '2027-01-01' },
    { ProduceDate: '2026-01-01', ExpireDate: '202612' },
    { ProduceDate: '2026-03-02', ExpireDate: '2026-03-01' },
  ])('refuses the dates $ProduceDate and $ExpireDate', async (dates) => {
    const { client, main } = await signedIn()
    const [batch] = await client.rows('APP_StockBatchInfoStd', { StockNO: main.StockNO })
    expect((await change(client, batch!, dates)).message).toMatch(/date/)
  })
})

it('warns of every batch that expires, however early the alert is to come', async () => {
  const { client, own } = await signedIn()
  const warnings = () => client.rows('APP_StockExpireWarningStd', { StoreID: own.StoreID })
  const usual = await warnings()
  // JavaScript dates end 100 million days after 1970, so a date this many days ahead cannot be
  // represented.
  await client.post('APP_MerchantConfigModify', { Code: ['StockBatchNearExpireDays'], Value: ['999999999999'] })
  // The longer notice may add warnings, but only after the usual ones, which must stay as they
  // were.
  expect((await warnings()).slice(0, usual.length)).toEqual(usual)
})
