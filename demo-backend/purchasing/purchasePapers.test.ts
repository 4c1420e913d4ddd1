/*
 * Drives purchases through the server's own requests, from draft to receipt, as the owner and as
 * an employee who sees no prices. Each test begins with `ordering`, which signs in the owner and
 * builds a valid form that the test then changes by spreading other values over it. The helpers it
 * returns share one client, so they answer for whoever signed in last.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

/** Signs the owner in, with the form of a new order for ten of a product that is tracked by batch and expiry. */
async function ordering() {
  const client = new TestClient()
  await client.signIn(accounts.shop.owner)
  const drafts = await client.rows('APP_PurchaseStd')
  // Warehouse, supplier and day are borrowed from a listed purchase, so the form refers to records
  // that exist.
  const { StockNO, SupplierNO, ChargeDay } = drafts.find(({ Tag }) => Tag === 0)!
  // Kept as a function so that a test can ask again as another user and compare the price shown.
  const findGoods = async () =>
    (await client.rows('APP_PurchaseInSelectGoodsStd', { StockNO })).find(
      (row) => row.ExpireManageTag && !row.HasStockCheck,
    )!
  const { GoodsID, Price } = await findGoods()
  // Each field is an array with one entry for each row.
  const line = { GoodsID: [GoodsID], Qty: [10], ReceiveQty: [10], Price: [1.2345] }
  return {
    client,
    GoodsID,
    findGoods,
    proposed: Price,
    form: { UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay, ...line },
    load: async (PaperNO: string) => (await client.object('APP_PurchaseDos', { PaperNO })).data,
    // Compares with the number of purchases at the start, so it holds whatever else the list
    // contains.
    hasNoNewPurchase: async () => (await client.rows('APP_PurchaseStd')).length === drafts.length,
  }
}

it('keeps what was ordered, and its price, through a receipt in two batches by a user who sees no prices', async () => {
  const { client, GoodsID, form, load } = await ordering()
  const { PaperNO } = (await client.post('APP_PurchaseModify', form)).data
  // The quantities 10 and 1 and the prices of 0 differ from the order on purpose: the stored lines
  // must still come out as 10 and 0 at 1.2345.
  const delivery = {
    ...{ ...form, PaperNO, UpdateFlag: 'U', Status: 1, GoodsID: [GoodsID, GoodsID], Qty: [10, 1], Price: [0, 0] },
    ...{ ReceiveQty: [0, 4], BatchNO: ['1', '2'], ExpireDate: ['', '2099-01-01'] },
  }
  const isTaken = async (name: string, body: object) => (await client.post(name, body)).success
  // The purchase is still a draft here, so there is no order to receive.
  expect(await isTaken('APP_PurchaseReceive', delivery)).toBe(false)
  expect(await isTaken('APP_PurchaseSend', { PaperNO })).toBe(true)
  // This form has no `Status`, so it is taken as a change to a draft, which a sent order no longer
  // is.
  expect(await isTaken('APP_PurchaseModify', { ...form, PaperNO, UpdateFlag: 'U' })).toBe(false)

  await client.signIn(accounts.shop.employee)
  expect(await load(PaperNO)).toMatchObject({ ViewCostPrice: '0', $1: [{ Price: 0 }] })
  expect(await isTaken('APP_PurchaseModify', delivery)).toBe(true)
  // Batch 1 has no expiry date. Receiving 1 piece of it is refused, while the next call receives 0
  // of it and passes.
  expect(await isTaken('APP_PurchaseReceive', { ...delivery, ReceiveQty: [1, 4] })).toBe(false)
  expect(await isTaken('APP_PurchaseReceive', delivery)).toBe(true)
  // After the receipt the order no longer waits for a delivery, so neither a second receipt nor a
  // change may succeed.
  for (const name of ['APP_PurchaseReceive', 'APP_PurchaseModify']) expect(await isTaken(name, delivery)).toBe(false)

  await client.signIn(accounts.shop.owner)
  expect((await load(PaperNO)).$1).toMatchObject([
    { Qty: 10, ReceiveQty: 0, Price: 1.2345 },
    { Qty: 0, ReceiveQty: 4, Price: 1.2345 },
  ])
  expect((await client.request('GET', '/demo/audit')).data).toEqual([])
})

it('deletes a draft again that another phone has deleted, and never a sent order', async () => {
  const { client, form, hasNoNewPurchase } = await ordering()
  const { PaperNO } = (await client.post('APP_PurchaseModify', form)).data
  const remove = async () => (await client.post('APP_PurchaseModify', { UpdateFlag: 'D', PaperNO })).success
  // The calls run from left to right, so the second delete meets a draft that is already gone.
  expect([await remove(), await remove(), await hasNoNewPurchase()]).toEqual([true, true, true])
  // Looks for an order that is sent but not yet received: `Tag` 0 with a `Status` other than 0.
  const sent = (await client.rows('APP_PurchaseStd')).find(({ Tag, Status }) => !Tag && Status)!
  expect(await client.post('APP_PurchaseModify', { UpdateFlag: 'D', PaperNO: sent.PaperNO })).toMatchObject({
    success: false,
  })
})

it('books the direct purchase of a user who sees no prices at the proposed price', async () => {
  const { client, form, proposed, findGoods, load } = await ordering()
  await client.signIn(accounts.shop.employee)
  expect((await findGoods()).Price).toBe(0)
  const { data } = await client.post('APP_PurchaseDirectStockIn', { ...form, Price: [0], ExpireDate: ['2099-01-01'] })
  await client.signIn(accounts.shop.owner)
  // Without this check the test would also pass if the proposed price were 0, the same as the
  // posted one.
  expect(proposed).toBeGreaterThan(0)
  expect(await load(data.PaperNO)).toMatchObject({ Tag: 2, $1: [{ Price: proposed }] })
})

it.each([
  [{ ExpireDate: [''] }, 'expiry date is missing'],
  [{ ExpireDate: ['2099-02-30'] }, 'date is not valid'],
  [{ Qty: [0] }, 'quantity is not valid'],
  [{ ReceiveQty: [-1] }, 'received quantity is not valid'],
  [{ Price: [null] }, 'price is not valid'],
  [{ GoodsID: [] }, 'at least one product'],
])('refuses a direct purchase with %j and leaves no draft', async (change, reason) => {
  const { client, form, hasNoNewPurchase } = await ordering()
  // The change is spread last, so it replaces the valid value of its field, including the expiry
  // date.
  const { message } = await client.post('APP_PurchaseDirectStockIn', { ...form, ExpireDate: ['2099-01-01'], ...change })
  expect(message).toContain(reason)
  expect(await hasNoNewPurchase()).toBe(true)
})
