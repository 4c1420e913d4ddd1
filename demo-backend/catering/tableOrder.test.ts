/*
 * Follows table orders from the first round to payment, with bills that wait, voids, moves, merges
 * and stock in between. The tests start from `seated`, whose order comes to 50: two pieces at 10
 * and one at 30. Requests go through the client, while results are read from the answers and also
 * straight from the demo data behind it. Many tests end with `audit`, where an empty list means
 * that it found nothing to report.
 */
import { expect, it } from 'vitest'
import { addCombo, addDish, type Cart } from '@/catering/cart/cart'
import { addChosenPiece, addRequiredPiece, comboSelectionOf, lacksPieces, startCombo } from '@/catering/cart/combo'
import type { Menu, MenuItem } from '@/catering/cart/menu'
import { selectionOf, startOptions, tapOption } from '@/catering/cart/options'
import { roundForm } from '@/catering/ordering/round'
import { BUY_TYPE } from '@/checkout/items/saleAttrs'
import { isCode } from '@/core/values/codes'
import { accounts } from '../accounts'
import { sum } from '../amounts'
import { audit } from '../audit'
import { defaultBatch, defaultWarehouse, returnToStock } from '../ledger/stock'
import { addRound, totalsOf } from '../ledger/tables'
import { ORDER, TABLE, type Dish } from '../model'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

/** A table whose guests have two lines of stocked goods that differ only by `SKUKV`: 2 for 10 and 1 for 30. */
async function seated() {
  const { restaurant } = accounts
  const client = new TestClient()
  await client.signIn(restaurant.owner)
  // These are the live data that the client's requests work on, so a test can both inspect and
  // prepare them.
  const data = worldOf(`demo_world=${client['world']}`).merchants.get(restaurant.MerchantNO)!
  // The amounts in the tests count on the two lines below being all that is on the order.
  data.requiredItems = []
  const [table, other] = data.tables.filter(({ Tag }) => Tag === TABLE.free)
  const { TableNO } = table!
  const { PaperNO } = (await client.post('APP_UseTable', { TableNO, People: 2 })).data
  // The order that was just opened is the last in the list.
  const tableOrder = data.tableOrders.at(-1)!
  // Takes the goods with the fullest batch, so that there is stock for the lines. `toSorted`
  // leaves the order of the batches alone.
  const RelContentID = data.batches.toSorted((a, b) => b.StockQty - a.StockQty)[0]!.GoodsID
  const dish = (SKUKV: string, Price: number, Number: number): Dish => ({
    ...{ RelContentID, RelContentName: SKUKV, SKU: '', SKUKV, Number, PrintQty: 0 },
    ...{ Price, OrigPrice: Price, SaleSKUPrice: 0, SaleSKUPrice_orig: 0 },
  })
  // Goes straight to the ledger, past the checks on price and stock that a posted round meets. The
  // table order itself serves as the third argument, which says who added the round and when.
  addRound(tableOrder, [dish('small', 10, 2), dish('large', 30, 1)], tableOrder)
  // Fills in the IDs that the various posts ask for, and `form` overrides them, so each test names
  // just what matters to it.
  const post = (name: string, form: object = {}) =>
    client.post(name, { PaperNO, OldPaperNO: PaperNO, TableNO, OldTableNO: TableNO, RelContentID, Idx: 1, ...form })
  // Sends the order's Amount as it is at the moment of the call, before any discount on the whole
  // order. A test that wants an outdated amount passes its own OrderAmount.
  const pay = (form: object) => post('APP_TableAddOrder', { OrderAmount: totalsOf(tableOrder).Amount, ...form })
  // The tags of the sales made for this table order, in the order in which they were created.
  const bills = () => data.orders.filter(({ TablePaperNO }) => TablePaperNO === PaperNO).map(({ Tag }) => Tag)
  return { client, data, table: table!, other: other!, tableOrder, post, pay, bills }
}

it('voids the line that is meant, names it on the ticket, and never lets the bill fall below 0', async () => {
  const { client, data, tableOrder, post, pay } = await seated()
  await post('APP_TableOrderChangeOrderPrice', { Discount: '40.00' })
  // Voiding the 30 leaves an Amount of 20 against a discount of 40, so the amount due has to stop
  // at 0 and not reach -20.
  await post('APP_TableOrderChangeQty', { SKUKV: 'large', Qty: 1 })
  const { PaperNO, rounds } = tableOrder
  // The request carries only the goods ID, which both lines share, so the name "large" on the
  // ticket can't come from it.
  const body = { PaperNO, Idx: 1, GoodsId: rounds[0]!.dishes[0]!.RelContentID, Qty: 1 }
  await client.request('POST', '/cloudPrint/printKitchenByGoodsId_cancel', { body })
  expect(data.printLog[0]!.PrintData).toContain('large × 1')
  expect(totalsOf(tableOrder)).toMatchObject({ Amount: 20, due: 0 })
  // With nothing due, a payment without any money settles the order.
  expect((await pay({})).data.OrderTag).toBe(ORDER.paid)
  expect(audit(data)).toEqual([])
})

it('replaces a preliminary bill, and withdraws it when the order changes', async () => {
  const { data, table, post, pay, bills } = await seated()
  await pay({ QRCode: 50 })
  // The second bill takes the place of the first, so a single unpaid one is left.
  await pay({ QRCode: 50 })
  expect([table.Tag, bills()]).toEqual([TABLE.unpaid, [ORDER.unpaid]])
  // One piece at 10 goes, so a bill over 50 no longer fits. It is cancelled and the table goes
  // back to being in use.
  await post('APP_TableOrderChangeQty', { SKUKV: 'small', Qty: 1 })
  expect([table.Tag, bills()]).toEqual([TABLE.inUse, [ORDER.cancelled]])
  await pay({ QRCode: 40 })
  // 30 and 12 make 42, of which 2 are the tip and 40 pay the order. The waiting bill becomes the
  // paid sale, so the list ends with two entries and not three.
  await pay({ XianJin: 30, Pay1: 12, TipAmount: 2 })
  expect([table.Tag, bills()]).toEqual([TABLE.free, [ORDER.cancelled, ORDER.paid]])
  expect(audit(data)).toEqual([])
})

it('takes the goods once for a bill that was replaced, so that a return of one piece puts back one', async () => {
  const { data, tableOrder, pay } = await seated()
  await pay({ QRCode: 50 })
  const { OrderPaperNO } = (await pay({ XianJin: 50 })).data
  const { EmployeeID, CreateDate } = tableOrder
  // Half of the first line's two pieces is one. Had the goods left the stock once for the bill and
  // again for the payment, more would come back.
  const returned = returnToStock(data, OrderPaperNO, { EmployeeID, CreateDate }, { OrderIdx: 1, share: 1 / 2 })
  expect(returned.map(({ Qty }) => Qty)).toEqual([1])
})

it('lets a new bill use what the waiting one holds of a card, and keeps the waiting one if that is too little', async () => {
  const { client, data, table, pay, bills } = await seated()
  // Picks a member without any card, so the card found after the top-up is the new one.
  const { MemberID } = data.members.find((member) =>
    data.memberCards.every((card) => card.MemberID !== member.MemberID),
  )!
  await client.post('App_V2QuickDebitCardAdd', { StoreID: table.StoreID, MemberID, Amount: 20, xianjin: 20 })
  const card = data.memberCards.find((item) => item.MemberID === MemberID)!
  // The waiting bill holds 15 of the card's 20 and leaves 5 on it.
  await pay({ MemberID, ConsumeAmount: 15, QRCode: 35 })

  // The new bill may use the 5 on the card and the 15 held, 20 together, so 21 is too much. The
  // refusal has to leave the waiting bill and the 5 untouched.
  expect((await pay({ MemberID, ConsumeAmount: 21, XianJin: 29 })).message).toContain('too low')
  expect([table.Tag, bills(), card.Amount]).toEqual([TABLE.unpaid, [ORDER.unpaid], 5])
  // Exactly the 20 available goes through and empties the card.
  await pay({ MemberID, ConsumeAmount: 20, XianJin: 30 })
  expect([table.Tag, bills(), card.Amount, audit(data)]).toEqual([TABLE.free, [ORDER.paid], 0, []])
})

it('takes a waiting bill along to another table, and cancels it with the table', async () => {
  const { data, other, post, pay, bills } = await seated()
  await pay({ QRCode: 50 })
  await post('APP_ChangeTable', { TableNO: other.TableNO })
  expect([other.Tag, audit(data)]).toEqual([TABLE.unpaid, []])
  // The default TableNO is still the old table, as on a phone that hasn't heard of the move. The
  // answer names the new one.
  expect((await post('APP_CancelTable')).message).toBe(`This order was moved to table ${other.TableDesc}.`)
  await post('APP_CancelTable', { TableNO: other.TableNO })
  expect([other.Tag, bills(), audit(data)]).toEqual([TABLE.free, [ORDER.cancelled], []])
})

it('remembers what guests have paid while their table is moved and merged, and hands it back with the table', async () => {
  const { client, data, table, other, tableOrder, post, pay } = await seated()
  const received = async (TableNO: string) => (await client.object('APP_TradeTableOrder', { TableNO })).data.Received
  // 20 is received in cash and the other 30 waits for a payment by phone.
  await pay({ XianJin: 20, QRCode: 30 })
  // Another 50 would ignore the 20 already taken, so it is refused with what is still due.
  expect((await pay({ XianJin: 50 })).message).toContain('The amount due is now 30.00')
  // This brings the order from 50 to 40, with the 20 in cash still received.
  await post('APP_TableOrderChangeQty', { SKUKV: 'small', Qty: 1 })
  await post('APP_ChangeTable', { TableNO: other.TableNO })
  expect(await received(other.TableNO)).toMatchObject({ XianJin: 20 })

  const next = (await client.post('APP_UseTable', { TableNO: table.TableNO, People: 2 })).data.PaperNO
  const kept = data.tableOrders.at(-1)!
  // Copies the dishes so that the two orders don't share objects. After the void they come to 40
  // here as well.
  addRound(kept, structuredClone(tableOrder.rounds[0]!.dishes), tableOrder)
  // 5 and 1 are received, and 34 waits, which makes up the 40.
  await client.post('APP_TableAddOrder', { PaperNO: next, OrderAmount: 40, Pay1: 5, XianJin: 1, QRCode: 34 })
  // Merges back into the first table, which now has the second order. Cash adds up to 20 + 1 = 21,
  // and Pay1 stays 5.
  await post('APP_MergeTable', { OldTableNO: other.TableNO })
  expect(await received(table.TableNO)).toMatchObject({ XianJin: 21, Pay1: 5 })
  await client.request('POST', '/cloudPrint/printPreOrder', { body: { PaperNO: next } })
  // The two orders of 40 make 80. With 26 received, 54 is left to pay.
  expect(data.printLog[0]!.PrintData).toMatch(/26\.00.*¥54\.00/)
  expect(audit(data)).toEqual([])

  const leave = (Received?: object) => post('APP_CancelTable', { PaperNO: next, Received })
  // Neither a missing statement nor the right total paid in the wrong way will do: 26 in cash
  // isn't 21 in cash and 5 by Pay1.
  for (const outdated of [undefined, { XianJin: 26 }]) {
    expect((await leave(outdated)).message).toContain('has changed')
  }
  expect(await leave({ XianJin: 21, Pay1: 5 })).toMatchObject({ success: true })
  expect([table.Tag, audit(data)]).toEqual([TABLE.free, []])
})

it('takes no cash for a bill that the guest has paid by phone meanwhile', async () => {
  const { client, pay, bills } = await seated()
  const query = { PaperNO: (await pay({ QRCode: 50 })).data.OrderPaperNO, AuthCode: '130000000000000000' }
  await client.request('POST', '/suixingpay/reverseScan', { query })
  // Cash for the same 50 would charge the guest twice, so it is refused and the payment by phone
  // stays the only sale.
  expect((await pay({ XianJin: 50 })).message).toContain('paid already')
  expect(bills()).toEqual([ORDER.paid])
})

it('lets no payment by phone come after the guest has paid in cash', async () => {
  const { client, data, pay } = await seated()
  const tell = (answer: string) => client.request('POST', '/demo/acquirer', { body: { answer } })
  // Keeps the payment by phone undecided while the cash is taken.
  await tell('waiting')
  const query = { PaperNO: (await pay({ QRCode: 50 })).data.OrderPaperNO, AuthCode: '130000000000000000' }
  await client.request('POST', '/suixingpay/reverseScan', { query })
  await pay({ XianJin: 50 })
  // The acquirer reports success only after the order was settled in cash. The sale must still
  // show the 50 in cash.
  await tell('paid')
  expect(data.orders.find(({ PaperNO }) => PaperNO === query.PaperNO)).toMatchObject({ payments: { XianJin: 50 } })
  expect(audit(data)).toEqual([])
})

it('refuses what would book a wrong amount, and leaves the waiting bill alone', async () => {
  const { data, table, other, post, pay } = await seated()
  await pay({ QRCode: 50 })
  // A taken table in the same store, because one in another store would be refused for that reason
  // first.
  const taken = data.tables.find(({ Tag, StoreID }) => Tag === TABLE.inUse && StoreID === table.StoreID)!
  // Holds the orders and tables as text, and the number of sales, so that a refused request that
  // changed one of them shows up at the end.
  const before = JSON.stringify([data.tableOrders, data.tables, data.orders.length])
  // The order comes to 50, so 20 is outdated, 50 twice is too much and a discount of 51 is just
  // over the limit. The last merge has no form of its own, so the table would be merged into
  // itself.
  for (const [name, form, message] of [
    ['APP_TableAddOrder', { OrderAmount: 20, XianJin: 20 }, 'has changed'],
    ['APP_TableAddOrder', { OrderAmount: 50, XianJin: 50, QRCode: 50 }, 'has changed'],
    ['APP_TableOrderChangeQty', { SKUKV: 'large', Qty: 2 }, 'only 1'],
    ['APP_TableOrderChangeQty', { SKUKV: 'large', Qty: -1 }, 'above zero'],
    ['APP_TableOrderChangeQty', { SKUKV: 'other', Qty: 1 }, 'no longer'],
    ['PC_TableOrderChangePrice', { UpdateFlag: 'Price', Price: -1 }, 'between'],
    ['PC_TableOrderChangePrice', { UpdateFlag: 'Number', Price: 1 }, 'not known'],
    ['APP_TableOrderChangeOrderPrice', { Discount: 51 }, 'between'],
    ['APP_UseTable', { People: 2 }, 'taken'],
    ['APP_ChangeTable', { TableNO: taken.TableNO }, 'taken'],
    ['APP_MergeTable', { TableNO: other.TableNO }, 'no order'],
    ['APP_MergeTable', {}, 'no order'],
  ] as const) {
    expect((await post(name, form)).message, name).toContain(message)
  }
  expect(JSON.stringify([data.tableOrders, data.tables, data.orders.length])).toBe(before)
})

it('refuses a round or a counter order that is short of stock, where the merchant wants that, but never the bill', async () => {
  const { client, data, table, tableOrder, post, pay } = await seated()
  data.settings.StockEnoughOut = '0'
  const { RelContentID } = tableOrder.rounds[0]!.dishes[0]!
  const item = data.goods.find(({ GoodsID }) => GoodsID === RelContentID)!
  // With the price fixed at 10, the amounts of `order` below match the catalogue and pass the
  // check on sums.
  Object.assign(item, { SaleTag: 0, Price: 10 })
  const { StockNO } = defaultWarehouse(data, table.StoreID)!
  data.batches = data.batches.filter((batch) => batch.GoodsID !== RelContentID)
  // A single batch of 5 replaces whatever there was, so the stock is known exactly.
  data.batches.push({ ...defaultBatch(RelContentID), StockNO, StockQty: 5, CostPrice: 1 })
  const order = (Number: number) =>
    post('APP_TableAddGoods_v2', {
      ...{ RelContentID: [RelContentID], RelContentType: [1], Number: [Number], Amount: [10 * Number] },
      ...{ Price: [10], SaleSKUPrice: [0], SKU: [''], SKUKV: [''] },
    })

  expect((await order(3)).message).toContain('only 2 in stock') // the guests have ordered 3 already
  const sale = {
    StoreID: table.StoreID,
    GoodsID: [RelContentID],
    GoodsQty: [3],
    GoodsTotal: [30],
    GoodsOrderIdx: [1],
    XianJin: 30,
  }
  // A sale at the counter is held to the same 2, since the other 3 are promised to the table.
  expect((await client.post('APP_TradeGoodsOrderAdd_v2', sale)).message).toContain('only 2 in stock')
  expect(await order(2)).toMatchObject({ success: true })
  data.batches.at(-1)!.StockQty = 4 // one has broken
  // 5 pieces are ordered and 4 are left, but the guests have been served, so the bill of 50 + 20
  // goes through.
  expect((await pay({ XianJin: 70 })).data.OrderTag).toBe(ORDER.paid)
})

it('shows no discount for what the menu offers, and the whole one for a dish that is ordered too cheaply', async () => {
  const { client, tableOrder, table } = await seated()
  const menu: Menu = (await client.object('APP_TradeGoodsDos')).data
  const cart: Cart = { data: {} }
  const optionsOf = (item: MenuItem) => {
    const draft = startOptions(item)
    // Single choices keep what `startOptions` gave them. In the other groups the second option is
    // tapped, so that surcharges come into play.
    for (const group of draft.groups)
      if (!isCode(group.buyType, BUY_TYPE.single)) tapOption(draft, group, group.item![1]!)
    return selectionOf(draft)
  }
  for (const item of menu.$1.filter(({ GoodsType }) => !isCode(GoodsType, 100))) addDish(cart, item, optionsOf(item))
  for (const item of menu.$1.filter(({ GoodsType }) => isCode(GoodsType, 100))) {
    const draft = startCombo(menu, item)
    for (const dish of draft.required) {
      // A required dish can call for several pieces, so they are added until none is lacking.
      while (lacksPieces(draft, dish)) addRequiredPiece(draft, dish, optionsOf(dish.attrGoods!))
    }
    for (const group of draft.groups) {
      // Takes the last dishes of the group, as many as its number asks for.
      for (const dish of group.data.slice(-group.number)) {
        addChosenPiece(draft, group, dish, dish.attrGoods && optionsOf(dish.attrGoods))
      }
    }
    addCombo(cart, comboSelectionOf(draft))
  }
  // Drops the round from `seated`, so the full-price order becomes round 1 and the cheap one round
  // 2.
  tableOrder.rounds = []
  const form = roundForm(cart, { TableNO: table.TableNO, PaperNO: tableOrder.PaperNO })
  expect(await client.post('APP_TableAddGoods_v2', form)).toMatchObject({ success: true })
  expect(totalsOf(tableOrder).GoodsDiscount).toBe(0)

  // The same dishes at 0.01 each and without surcharges. Amount is worked out to match, or the
  // round would be refused before any discount could show.
  const cheap = {
    ...form,
    Price: form.Price.map(() => 0.01),
    SaleSKUPrice: form.Price.map(() => 0),
    Amount: form.Number.map((count) => count * 0.01),
  }
  await client.post('APP_TableAddGoods_v2', cheap)
  const { Amount, GoodsDiscount } = totalsOf({ ...tableOrder, rounds: tableOrder.rounds.slice(1) })
  // What the cheap round costs and what it shows as discount must add up to the full-price round:
  // a dish of 30 ordered at 0.01 has to show 29.99 off.
  expect(sum(Amount, GoodsDiscount)).toBe(totalsOf({ ...tableOrder, rounds: tableOrder.rounds.slice(0, 1) }).Amount)
})
