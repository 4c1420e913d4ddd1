/*
 * Checks the purchasing endpoints through a signed-in test client, and calls two ledger functions
 * and the price proposal directly. Most photo tests start with readPurchase, which picks one photo
 * purchase and returns functions bound to its number, so that a test can load, save and receive
 * the same paper again and again. What one request changes, the next one sees, so the order of the
 * steps within a test matters. Three of the tests end by asking the demo's audit for faults and
 * expect an empty list.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { at, exampleShop } from '../exampleShop'
import { mergeLines, purchaseAmount } from '../ledger/purchases'
import { defaultBatch, deliver } from '../ledger/stock'
import { STOCK_MOVE } from '../model'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'
import { proposedPrice } from './purchaseGoods'

/** The seeded purchase whose photos have been read, as this user sees it. */
async function readPurchase(client: TestClient, account = accounts.shop.owner) {
  // The functions returned below share this client, so they act for whoever signed in last, not
  // for the account given here.
  await client.signIn(account)
  // AIStatus is 1 while the photos are being read, 2 after a failure and 0 after success, so a
  // falsy value picks a note that is ready.
  const { PaperNO } = (await client.rows('APP_PurchaseStd')).find((row) => row.IsPhotoPurchase && !row.AIStatus)!
  const load = async () => (await client.object('APP_PurchasePhotoDos', { PaperNO })).data
  const paper = await load()
  const rows: Parameters[] = JSON.parse(paper.AIResult).items
  return {
    paper,
    rows,
    load,
    // Posts the paper as it was first loaded, including the prices that this user was shown, which
    // may be zeros.
    save: () => client.post('APP_PurchasePhotoModify', { ...paper, UpdateFlag: 'U' }),
    stockIn: (posted: object[]) =>
      client.post('APP_PurchasePhotoStockIn', { PaperNO, StockInRows: JSON.stringify(posted) }),
  }
}

/**
 * An empty list means that the audit found nothing wrong with the books after the test's changes.
 */
const faultsOf = async (client: TestClient) => (await client.request('GET', '/demo/audit')).data

it('merges equal batches and keeps their total', () => {
  const line = (Qty: number, Price: number, BatchNO = '') => ({
    ...defaultBatch('G1'),
    BatchNO,
    Qty,
    ReceiveQty: Qty,
    Price,
    Memo: '',
  })
  // The two lines without a batch number merge: 4000 × 1 + 2000 × 0.5 = 5000 for 6000 pieces, a
  // price of 5/6. Batch B stays a line of its own.
  const merged = mergeLines([line(4000, 1), line(5, 9, 'B'), line(2000, 0.5)])
  expect(merged).toEqual([line(6000, 5 / 6), line(5, 9, 'B')])
  // 6000 × 5/6 + 5 × 9 = 5045, so the unrounded price brings back the exact total.
  expect(purchaseAmount(merged)).toBe(5045)
  // Each line comes to 1.675. Rounding the lines to cents before adding them would give 3.34 or
  // 3.36 instead of 3.35.
  expect(purchaseAmount([line(5, 0.335, 'A'), line(5, 0.335, 'B')])).toBe(3.35)
})

it('proposes what was last paid for a product, not the nothing of a free piece', () => {
  const { data } = exampleShop()
  const free = { Type: STOCK_MOVE.purchase, RelPaperNO: 'P1', EmployeeID: 'an', CreateDate: at('12:00') }
  // The free piece is delivered last, so a proposal that simply took the latest delivery would be
  // 0.
  deliver(data, 'H1', defaultBatch('soap'), 1, free, 0)
  expect(proposedPrice(data, 'soap')).toBe(4)
})

it('withholds prices from a user without the right, and keeps them when that user saves and receives', async () => {
  const client = new TestClient()
  // The owner reads first, so that the true prices are at hand for the comparison at the end.
  const owner = await readPurchase(client)
  const [terms] = await client.rows('APP_SupplierGoodsStd', { IsDefault: 1 })
  const { GoodsID, SupplierNO, PurchasePrice } = terms!

  const { paper, rows, save, stockIn } = await readPurchase(client, accounts.shop.employee)
  expect(paper.ViewCostPrice).toBe('0')
  const replies = [
    paper,
    await client.query('APP_PurchaseStd'),
    await client.object('APP_SupplierGoodsDos', { GoodsID }),
  ]
  // Finds a price or total whose value is anything but a plain 0: 0.4 is caught because a dot
  // follows its zero. The optional backslash also covers the JSON text nested in AIResult, where
  // the quotes are escaped.
  expect(JSON.stringify(replies)).not.toMatch(/"(Price|PurchasePrice|TotalAmount|price|total)\\?":(?!0[,}])/)

  // Posts the 0 that the employee was shown as the price, together with a real change of LeadDays.
  // Only the second may reach the stored terms.
  const form = { GoodsID, SupplierNO: [SupplierNO], IsDefault: [1], PurchasePrice: [0], LeadDays: [9] }
  expect(await client.post('APP_SupplierGoodsSave', form)).toMatchObject({ success: true })
  expect(await save()).toMatchObject({ success: true })
  // A row without a goodsID would create a product, which this employee may not do. With
  // receiveQty 0 the same row is accepted.
  expect((await stockIn(rows)).message).toMatch(/may add products/)
  expect(await stockIn(rows.map((row) => (row.goodsID ? row : { ...row, receiveQty: 0 })))).toMatchObject({
    success: true,
  })

  await client.signIn(accounts.shop.owner)
  expect((await client.rows('APP_SupplierGoodsStd', { IsDefault: 1 }))[0]).toMatchObject({ PurchasePrice, LeadDays: 9 })
  // Array lengths are compared too, so the row received with 0 must still have its line, with the
  // price from the note.
  expect((await owner.load()).$1).toMatchObject(owner.rows.map(({ price }) => ({ Price: price })))
  expect(await faultsOf(client)).toEqual([])
})

it('refuses bad rows as a whole, creates one product for each size, and receives only once', async () => {
  const client = new TestClient()
  const { paper, rows, load, save, stockIn } = await readPurchase(client)
  const countGoods = async () => (await client.rows('APP_V2MGoods')).length
  const before = await countGoods()
  // Both rows share a name and a number and differ only in spec, so matching by goodsNO alone
  // would create one product instead of two.
  const sizes = ['M', 'L'].map((spec) => ({ goodsName: 'Apron', goodsNO: 'AP-1', spec, qty: 2, price: 5 }))

  for (const fault of [{ qty: 0 }, { receiveQty: -1 }, { expireDate: '2027-02-30' }, { goodsID: 'G0' }]) {
    // The faulty row comes last. If rows were booked one by one, the two aprons before it would
    // already exist, and the count below would show them.
    expect(await stockIn([...sizes, { ...rows[0], ...fault }])).toMatchObject({ success: false })
  }
  expect(await countGoods()).toBe(before)

  expect(await stockIn(sizes)).toMatchObject({ success: true })
  expect(await load()).toMatchObject({ Tag: 2, $1: [{ GoodsDesc: 'Apron M' }, { GoodsDesc: 'Apron L' }] })
  const remove = () => client.post('APP_PurchaseModify', { UpdateFlag: 'D', PaperNO: paper.PaperNO })
  // Once the delivery is received, a second receipt, an edit and a deletion all meet the same
  // refusal.
  for (const change of [() => stockIn(sizes), save, remove])
    expect((await change()).message).toMatch(/no longer a draft/)
  expect(await faultsOf(client)).toEqual([])
})

it('receives a delivery of a product that was deleted after its note was read', async () => {
  const client = new TestClient()
  const { rows, load, stockIn } = await readPurchase(client)
  // The rows were read before this, so they still name the product that is now deleted.
  await client.post('MerchantGoodsDel', { GoodsID: rows[0]!.goodsID })
  expect(await stockIn(rows)).toMatchObject({ success: true })
  const { Tag, $1: lines } = await load()
  expect([Tag, lines[0]]).toMatchObject([2, { GoodsID: rows[0]!.goodsID, ReceiveQty: 12 }])
  expect(await faultsOf(client)).toEqual([])
})

it('finds a supplier by any field for a picker, and by all fields for the list', async () => {
  const client = new TestClient()
  await client.signIn(accounts.shop.owner)
  const find = async (SupplierDesc: string, UserName: string, Mobile: string) =>
    (await client.rows('APP_SupplierStd', { SupplierDesc, UserName, Mobile })).map((row) => row.SupplierDesc)
  // The same word in all three filters is a picker's keyword, so one matching field is enough.
  expect(await find('Marcus', 'Marcus', 'Marcus')).toEqual(['Green Field Supply'])
  // Different filters must all match, and no supplier has both this name and this contact. Empty
  // filters, as in the next search, exclude nobody.
  expect(await find('Bayside', 'Marcus', '')).toEqual([])
  expect(await find('', '', '5550182')).toEqual(['Pine & Co'])

  // Any supplier named on a purchase will do here, because a purchase alone blocks the deletion.
  const [{ SupplierNO }] = (await client.query('APP_PurchaseStd')).data.StdQuery
  expect((await client.post('APP_SupplierModify', { UpdateFlag: 'D', SupplierNO })).message).toMatch(
    /cannot be deleted/,
  )
})

it('deletes a supplier whose only product is deleted', async () => {
  const client = new TestClient()
  await client.signIn(accounts.shop.owner)
  const modify = (form: object) => client.post('APP_SupplierModify', form)
  await modify({ UpdateFlag: 'I', SupplierDesc: 'North Mill' })
  const [{ SupplierNO }] = await client.rows('APP_SupplierStd', { SupplierDesc: 'North Mill' })
  const [{ GoodsID }] = await client.rows('APP_SupplierGoodsSelect')
  // Assigning the product creates the supplier's terms for it, and these make the first deletion
  // fail.
  await client.post('APP_SupplierGoodsBatch', { GoodsID: [GoodsID], SupplierNO: [SupplierNO] })
  expect(await modify({ UpdateFlag: 'D', SupplierNO })).toMatchObject({ success: false })
  await client.post('MerchantGoodsDel', { GoodsID })
  // The request that was refused above now succeeds, since the terms of a deleted product no
  // longer count.
  expect(await modify({ UpdateFlag: 'D', SupplierNO })).toMatchObject({ success: true })
})
