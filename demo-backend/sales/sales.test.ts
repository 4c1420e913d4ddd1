/*
 * Sends whole sales to the server's endpoints in the form that tills use, and then looks at the
 * books behind them. The function till signs in and returns both a way to sell and the merchant's
 * live data, so a test can change a setting or a right before it posts. singleSale builds a valid
 * form from the server's own catalogue with the app's checkout functions, and many tests alter
 * just a field or two of it. Where audit is called, an empty list means that the books still agree
 * with each other.
 */
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { addLine, countService } from '@/checkout/order/orderLines'
import { columns, goodsFields, sentLines, serviceFields } from '@/checkout/order/orderPayload'
import { createOrderValue } from '@/checkout/order/orderValue'
import { payFields, payInOne } from '@/checkout/payment/paySplit'
import { applyTip } from '@/checkout/tips/tipRules'
import { calcTotals } from '@/checkout/order/totals'
import { audit } from '../audit'
import { ORDER, ROLE, SALE } from '../model'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { shareSale } from './posted'

const SHOP = { beauty: '13800001001', restaurant: '13800002001', abroad: 'owner@harborlane.example' }

/** Somebody at the till, with a look into the books. */
async function till(account: string) {
  const client = new TestClient()
  const { data: session } = await client.signIn(account)
  // These are the objects that the server itself works on, not a copy: what a test changes here
  // counts for the next request. The brackets reach a member of the client that is not public.
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const { StoreID } = session
  const seller = { userID: session.UserID, userName: session.UserName }
  const employee = books.employees.find(({ EmployeeID }) => EmployeeID === session.UserID)!
  // The form comes after StoreID and may replace it. After a refusal no OrderPaperNO comes back,
  // so order is undefined then in spite of its type.
  const sell = async (name: string, form: object) => {
    const { success, message, data } = await client.post(name, { StoreID, ...form })
    return { success, message, data, order: books.orders.find(({ PaperNO }) => PaperNO === data?.OrderPaperNO)! }
  }
  return { client, books, StoreID, seller, employee, sell }
}

type Till = Awaited<ReturnType<typeof till>>

/** A haircut or the like and two pieces of some goods, with a tip, as the app sends them. */
async function singleSale({ client, seller }: Till) {
  const { data: catalogue } = await client.object('App_V2OutsiderSG')
  // Type 2 is a percentage, so the work commission of this service depends on its price. This is
  // the field of the row; the field of the same name on the catalogue itself is a mode of the
  // merchant.
  const service = catalogue.$1.find((row: Parameters) => row.WorkCommissionType === 2)
  const [goods] = catalogue.$2
  const value = createOrderValue({ OrderDate: new Date(), workCommissionType: catalogue.WorkCommissionType })
  const line = (item: Parameters, desc: string) => ({ desc, price: item.SalePrice, origPrice: item.OrigPrice })
  addLine(value, goods.RowID, { type: 'goods', ...line(goods, goods.GoodsDesc), qty: 2 }, { item: goods, seller })
  const key = countService(value, service.RowID)
  addLine(value, key, { type: 'service', ...line(service, service.ProjectDesc) }, { item: service, seller })
  applyTip(value, 8)
  calcTotals(value)
  calcCommission(value)
  value.EmployeeTipDetails = [{ orderIdx: 2, employeeId: String(seller.userID), tipAmount: 8 }]
  payInOne(value.pay, 'xianjin')
  const lines = sentLines(value)
  // Only the credits of the service line are needed, because the columns below all belong to
  // ServiceEmployee. They are parallel lists, with one entry for each credit.
  const credits = lines.filter(({ line }) => line.type === 'service').flatMap(({ credits }) => credits)
  // A fixed date replaces the current one, so that tests can expect it in the order or post
  // another one on purpose.
  const form = {
    ...{ OrderDate: '2025-05-01 14:30:07', MakeOrder_PaperNO: '', ...payFields(value.pay), TipAmount: value.TipAmount },
    ...{ ...goodsFields(lines), ...serviceFields(lines) },
    ...columns(credits, {
      ServiceEmployeeTipAmount: ({ tipAmount }) => tipAmount,
      ServiceEmployeeSaleCommission: () => 0,
      ServiceEmployeeSaleCommissionType: () => 3,
    }),
  }
  return { form, service, goods }
}

it('books a single sale at the prices and rates of its catalogue', async () => {
  const shop = await till(SHOP.beauty)
  const { form, service, goods } = await singleSale(shop)
  const { order } = await shop.sell('App_V2OSOrderAdd', form)
  expect(order).toMatchObject({ NonMember: 1, TipAmount: 8, CreateDate: '2025-05-01 14:30:07' })
  expect(order.lines).toMatchObject([
    { Idx: 1, RelContentID: goods.GoodsID, Number: 2, SalePrice: 2 * goods.SalePrice },
    {
      Idx: 2,
      RelContentID: service.ProjectID,
      credits: [{ TipAmount: 8, WorkCommission: service.WorkCommission, WorkCommissionType: 2 }],
    },
  ])
  // The catalogue states the commission for one piece, and two were sold.
  expect(order.lines[0]!.credits[0]!.SaleCommission).toBe(2 * goods.SaleCommission)
  expect(audit(shop.books)).toEqual([])
})

it('numbers the sales of a salon anew every day, from the first number that is set', async () => {
  const shop = await till(SHOP.beauty)
  const { form } = await singleSale(shop)
  // The setting is changed after the form was built, which does no harm: the number is given when
  // the sale is booked.
  shop.books.settings.SeqOrderNOStart = '100'
  const numbers: number[] = []
  // The second of May comes twice with another day in between. Each day counts for itself, and the
  // last sale gets 101 although its time is earlier than that of the first: the order of booking
  // decides, not the hour.
  for (const OrderDate of ['2025-05-02 10:00:00', '2025-05-01 14:30:07', '2025-05-02 09:00:00']) {
    numbers.push((await shop.sell('App_V2OSOrderAdd', { ...form, OrderDate })).order.SeqOrderNO)
  }
  expect(numbers).toEqual([100, 100, 101])
})

it('gives each employee of a service his share of the work and his tip', async () => {
  const shop = await till(SHOP.beauty)
  const { form } = await singleSale(shop)
  const colleague = shop.books.employees.find(({ EmployeeID }) => EmployeeID !== shop.seller.userID)!
  // Doubling every ServiceEmployee list keeps them equally long and leaves both entries on the
  // same service line. The ID, the tip and the commission are then replaced, so that the two
  // entries differ where it matters.
  const both = Object.fromEntries(
    Object.entries(form)
      .filter(([name]) => name.startsWith('ServiceEmployee'))
      .map(([name, list]) => [name, [...(list as unknown[]), ...(list as unknown[])]]),
  )
  const ServiceEmployeeID = [shop.seller.userID, colleague.EmployeeID]
  // The shares must not exceed the whole: 5 and 3 make up the tip of 8, and each employee gets
  // half of the commission.
  const { order } = await shop.sell('App_V2OSOrderAdd', {
    ...{ ...form, ...both, ServiceEmployeeID },
    ServiceEmployeeTipAmount: [5, 3],
    ServiceEmployeeWorkCommission: form.ServiceEmployeeWorkCommission.flatMap((whole) => [whole / 2, whole / 2]),
  })
  const [whole] = form.ServiceEmployeeWorkCommission
  expect(order.lines[1]!.credits.map((credit) => [credit.WorkCommission, credit.TipAmount])).toEqual([
    [whole! / 2, 5],
    [whole! / 2, 3],
  ])
})

it('shares equally what a till names as a whole for everybody', () => {
  // Both entries name the same 10, which stands for the whole sale and not for 10 each. Shared by
  // two, that is 5 for each.
  const servers = ['an', 'bo'].map((EmployeeID) => ({ EmployeeID, SaleCommission: 10 }))
  expect(shareSale(servers).map(({ SaleCommission }) => SaleCommission)).toEqual([5, 5])
})

it('sells once what arrives twice', async () => {
  const shop = await till(SHOP.beauty)
  const { form } = await singleSale(shop)
  const count = () => shop.books.orders.length
  // SubmitNO marks one attempt to sell. A form that is sent again under the same number is a
  // repetition, whatever else it contains.
  const send = (more: object) => shop.sell('App_V2OSOrderAdd', { ...form, SubmitNO: 'A', ...more })
  const first = await send({})
  const booked = count()
  // An exact repetition is answered like the first time, so a till that missed the answer can
  // simply send again.
  expect((await send({})).data).toEqual(first.data)
  // The first change moves the same money from cash to another way of paying, the second one
  // alters the date. Neither form equals the booked one, so both are refused, and the answer names
  // the order that exists already.
  for (const change of [{ XianJin: 0, Pay1: form.XianJin }, { OrderDate: '2025-04-30 09:00:00' }]) {
    const data = { RecordedAlready: true, PaperNO: first.order.PaperNO, QRCodeOpen: false }
    expect(await send(change)).toMatchObject({ success: false, data })
  }
  expect(count()).toBe(booked)
  // The next customer buys the same.
  await send({ SubmitNO: 'B' })
  // The same content under a new SubmitNO is a sale of its own.
  expect(count()).toBe(booked + 1)
})

it('keeps an order that was parked until it is sold, once', async () => {
  const shop = await till(SHOP.beauty)
  const { client, StoreID, books } = shop
  const [member] = books.members
  const parked = {
    UpdateFlag: 'I',
    StoreID,
    ServicePaperNO: '100',
    JSON: '%7B%7D',
    MemberID: member!.MemberID,
    Type: 1,
  }
  const list = () => client.rows('APP_MakeOrderStd', { StoreID, Tag: 0 })
  const { data } = await client.post('PC_MakeOrderModify', parked)
  // Parking the same order again must not add a second one. The list below has exactly one row,
  // which also shows that the update with the PaperNO changed that row instead of adding another.
  await client.post('PC_MakeOrderModify', parked)
  await client.post('PC_MakeOrderModify', { ...parked, ...data, UpdateFlag: 'U', ServicePaperNO: '101' })
  expect(await list()).toMatchObject([{ ...data, ServicePaperNO: '101', UserName: member!.UserName, CardID: '' }])

  const { form } = await singleSale(shop)
  // MakeOrder_PaperNO ties the sale to the parked order, which leaves the list once it is sold.
  const resumed = { ...form, MakeOrder_PaperNO: data.PaperNO }
  const { order } = await shop.sell('App_V2OSOrderAdd', resumed)
  expect(await list()).toEqual([])
  // Another time makes this a different form, yet the parked order can be sold only once. The
  // message names the sale that used it up.
  const again = await shop.sell('App_V2OSOrderAdd', { ...resumed, OrderDate: '2025-05-01 14:31:00' })
  expect(again).toMatchObject({ success: false, message: expect.stringContaining(order.PaperNO) })

  // A parked order needs no member, and it can also be dropped without a sale.
  const other = await client.post('PC_MakeOrderModify', { ...parked, MemberID: null })
  await client.post('APP_MakeOrderModify', { PaperNO: other.data.PaperNO, UpdateFlag: 'D' })
  expect(await list()).toEqual([])
})

it('tops a card up, and takes an amount for some service from it', async () => {
  const { client, books, seller, sell } = await till(SHOP.beauty)
  // A member without cards is needed, because the lists below must hold nothing but the cards that
  // this test sells.
  const MemberID = books.members.find(
    (one) => !books.memberCards.some((card) => card.MemberID === one.MemberID),
  )!.MemberID
  const topUp = { MemberID, Amount: 300, ProjectDiscount: '80', GoodsDiscount: 100, xianjin: 100, qrcode: 200 }
  const { data, order } = await sell('App_V2QuickDebitCardAdd', topUp)
  const cards = () => client.rows('PC_TradeMemberDebitCard', { MemberID })
  // 200 of the 300 are still to be paid by phone. Until then the member has no card at all, not
  // even one with the 100 paid in cash.
  expect(await cards()).toEqual([])
  const paper = { query: { PaperNO: order.PaperNO, AuthCode: '134567890123456789' } }
  await client.request('POST', '/suixingpay/reverseScan', paper)
  await client.request('POST', '/suixingpay/queryTag', paper)
  // The ID joins the card and its tier with an underscore. The split works because the quick
  // card's own ID contains none.
  const [CardID, CardIdx] = data.LastDebitCardID.split('_')
  expect(await cards()).toMatchObject([{ CardID, Amount: 300, ProjectDiscount: 80, GoodsDiscount: 100 }])

  // The cash is Amount less QRCode, here 25. With 300 from the card that makes 325, and without
  // the tip of 5 the service cost 320, which is 80 per cent of 400.
  const sale = {
    ...{ MemberID, CardID, CardIdx, OrderDate: '2025-05-01 14:30:07' },
    ...{ ServiceTotal: '400', ConsumeAmount: 300, XianJin: 20, Amount: 25, TipAmount: 5, QRCode: 0 },
    ...{ ServiceEmployeeID: [seller.userID], ServiceEmployeeWorkCommission: ['400'], ServiceEmployeeTipAmount: [5] },
  }
  // The work is credited with 400 although only 320 was paid, since the card's discount is not
  // taken from the employee.
  const { order: served } = await sell('APP_V3QuickOrderAdd', sale)
  expect(served.lines).toMatchObject([
    { SalePrice: 320, OrigPrice: 400, Discount: 80, CardAmount: 300, credits: [{ WorkCommission: 400, TipAmount: 5 }] },
  ])
  expect(await cards()).toMatchObject([{ Amount: 0 }])

  // Other discounts, another balance.
  await sell('App_V2QuickDebitCardAdd', { MemberID, Amount: 50, ProjectDiscount: '', GoodsDiscount: 0, xianjin: 50 })
  // An empty discount and one of 0 both count as 100. That differs from the 80 of the first tier,
  // so the money goes to a second balance and the used one stays at 0.
  expect(await cards()).toMatchObject([{ Amount: 0 }, { Amount: 50, ProjectDiscount: 100 }])
  expect(audit(books)).toEqual([])
})

// Each row names an endpoint, the change that spoils its valid form, and a part of the expected
// message. The quick order with 999 shows that a higher ServiceTotal does not raise the limit for
// credits: without a card the limit follows from the 198 that were paid.
it.each([
  ['App_V2OSOrderAdd', { ServiceEmployeeWorkCommission: [9999] }, 'More is credited'],
  ['App_V2OSOrderAdd', { ServiceEmployeeTipAmount: [-8] }, 'below zero'],
  ['App_V2OSOrderAdd', { OrderDate: '2026-13-45 10:00:00' }, 'This date does not exist.'],
  ['App_V2OSOrderAdd', { OrderDate: '2025-05-01 10:00:99' }, 'This date does not exist.'],
  ['App_V2OSOrderAdd', { ServiceTotal: ['Infinity'] }, 'Please enter a number.'],
  ['APP_V3QuickOrderAdd', { ServiceTotal: 999, ServiceEmployeeWorkCommission: [999] }, 'More is credited'],
  ['APP_V3QuickOrderAdd', { XianJin: 'Infinity', Amount: 'Infinity' }, 'Please enter a number.'],
  ['APP_V3QuickOrderAdd', { OrderDate: '2026-13-45' }, 'This date does not exist.'],
  ['APP_V3QuickOrderAdd', { OrderDate: ['2026-13-45 10:00:00'] }, 'This date does not exist.'],
  ['App_V2QuickDebitCardAdd', { ProjectDiscount: -50 }, 'between 0 and 100'],
  ['App_V2QuickDebitCardAdd', { GoodsDiscount: '100.5' }, 'between 0 and 100'],
])('books no %s with %j', async (name, change, reason) => {
  const shop = await till(SHOP.beauty)
  // Without these changes the seller might be allowed to alter commissions, and the rows about too
  // much credit would not be refused.
  Object.assign(shop.employee, { RoleID: ROLE.technician, IsSysMan: 0, ModifyCommission: 0 })
  const { userID } = shop.seller
  const forms: Record<string, object> = {
    App_V2OSOrderAdd: (await singleSale(shop)).form,
    APP_V3QuickOrderAdd: {
      ...{ ServiceTotal: 198, Amount: 198, XianJin: 198, OrderDate: '2025-05-01 14:30:07' },
      ...{ ServiceEmployeeID: [userID], ServiceEmployeeWorkCommission: [198], ServiceEmployeeTipAmount: [0] },
    },
    App_V2QuickDebitCardAdd: { MemberID: shop.books.members[0]!.MemberID, Amount: 50, xianjin: 50 },
  }
  // The count is taken before the faulty form is posted, to show that a refusal leaves no order
  // behind.
  const booked = shop.books.orders.length
  expect((await shop.sell(name, { ...forms[name], ...change })).message).toMatch(reason)
  expect(shop.books.orders).toHaveLength(booked)
  // The unchanged form must pass. This proves that the change alone caused the refusal, and that
  // the refused attempt does not block the next one.
  expect((await shop.sell(name, forms[name]!)).success).toBe(true)
})

it('holds a cart to a commission lowered meanwhile, unless its seller may change commissions', async () => {
  const shop = await till(SHOP.beauty)
  const { form, service } = await singleSale(shop)
  // The form above still carries the old commission, as a cart does that was filled before the
  // catalogue changed.
  shop.books.services.find(({ ProjectID }) => ProjectID === service.ProjectID)!.WorkCommission = 0
  Object.assign(shop.employee, { RoleID: ROLE.technician, IsSysMan: 0, ModifyCommission: 0 })
  expect((await shop.sell('App_V2OSOrderAdd', form)).message).toMatch('start the sale again')
  // A form built anew reads the lowered commission from the catalogue and passes without any
  // special right.
  expect((await shop.sell('App_V2OSOrderAdd', (await singleSale(shop)).form)).success).toBe(true)
  // With this right the outdated form is accepted as it is.
  shop.employee.ModifyCommission = 1
  expect((await shop.sell('App_V2OSOrderAdd', form)).success).toBe(true)
})

it('makes a package of what was picked', async () => {
  const shop = await till(SHOP.beauty)
  const { books, seller } = shop
  // Only the two catalogue rows are used here; the form of the single sale is not sent.
  const { service, goods } = await singleSale(shop)
  const { MemberID } = books.members[0]!
  const { data, order } = await shop.sell('APP_V2MemberAddPackageGoods', {
    ...{ MemberID, CreateDate: '2025-05-01 14:30:07', Amount: 320, XianJin: 320, QRCode: 0 },
    ...{
      ServiceID: [service.ProjectID],
      ServiceQty: [3],
      ServiceTotal: [300],
      ServiceMemo: [''],
      ServiceOrderIdx: [1],
    },
    ...{ ServiceEmployeeID: [seller.userID], ServiceEmployeeOrderIdx: [1] },
    ...{ ServiceEmployeeSaleCommission: [0], ServiceEmployeeSaleCommissionType: [3] },
    ...{ GoodsID: [goods.GoodsID], GoodsQty: [2], GoodsTotal: [20], GoodsMemo: ['red'], GoodsOrderIdx: [2] },
    ...{ GoodsEmployeeID: [seller.userID], GoodsEmployeeOrderIdx: [2] },
    ...{ GoodsEmployeeSaleCommission: [2], GoodsEmployeeSaleCommissionType: [3] },
  })
  // 300 and 20 make one line of 320. The empty memo is dropped, and the credits of 0 and 2 for the
  // same employee and type are merged into one.
  expect(order.lines).toMatchObject([{ SalePrice: 320, Memo: 'red', credits: [{ SaleCommission: 2 }] }])
  expect(books.memberPackages.at(-1)).toMatchObject({ PaperNO: order.PaperNO, MemberID, CardID: data.TimesID })
  // 300 paid for 3 uses makes 100 for each. That is stored as the base for the work commission,
  // because this service earns a percentage.
  expect(books.packageContents.filter(({ PaperNO }) => PaperNO === order.PaperNO)).toMatchObject([
    { ContentID: service.ProjectID, Number: 3, Used: 0, LEWorkCommission: 100 },
    { ContentID: goods.GoodsID, Number: 2, Used: 0 },
  ])
  expect(audit(books)).toEqual([])
})

it('sells scanned goods, with fractions of a cent after a discount', async () => {
  const { client, books, seller, sell } = await till(SHOP.abroad)
  const item = books.goods.find(({ Barcode, SaleTag }) => Barcode && !SaleTag)!
  const [found] = await client.rows('APP_GoodsByBarcode', { Barcode: item.Barcode })
  // Goods may lie in several batches, so the stock is the sum of them all.
  const stock = () =>
    books.batches.filter(({ GoodsID }) => GoodsID === item.GoodsID).reduce((n, b) => n + b.StockQty, 0)
  const before = stock()
  // Here the goods are named by the RowID of the catalogue, which has a prefix before the GoodsID.
  // Both lines sell the same goods, 3 pieces each.
  const { data, order } = await sell('APP_TradeGoodsOrderAdd_v2', {
    ...{ Amount: 52.7472, XianJin: 52.7472, QRCode: 0, Consume: 0, Balance: 0, Memo: '' },
    ...{ GoodsID: [found!.RowID, found!.RowID], GoodsQty: [3, 3], GoodsTotal: [26.3736, 26.3736] },
    ...{ GoodsOrigPrice: [29.97, 29.97], GoodsOrderIdx: [1, 2], GoodsMemo: ['', ''] },
    ...{ GoodsEmployeeID: [seller.userID, seller.userID], GoodsEmployeeOrderIdx: [1, 2] },
    ...{ GoodsEmployeeSaleCommission: [1, 1], GoodsEmployeeSaleCommissionType: [3, ''] },
  })
  expect(data).toEqual({ OrderPaperNO: order.PaperNO, OrderTag: 0 })
  expect(order.payments).toEqual({ XianJin: 52.75 })
  // The two amounts add up to 52.7472, which is 52.75. Rounded separately they would give 26.37
  // twice and miss a cent, so the second line takes it.
  expect(order.lines.map(({ SalePrice }) => SalePrice)).toEqual([26.37, 26.38])
  expect(stock()).toBe(before - 6)
  expect(audit(books)).toEqual([])
})

it('lets a new order take the place of one that waits for a phone, with its goods and its part of the card', async () => {
  const { client, books, sell } = await till(SHOP.beauty)
  const { GoodsID } = books.goods.find(({ Barcode, SaleTag }) => Barcode && !SaleTag)!
  // The member must have exactly one card, with money on it, because state looks up the card by
  // the member alone.
  const { MemberID, Amount: balance } = books.memberCards.find(
    ({ MemberID, Amount }) => Amount && books.memberCards.filter((card) => card.MemberID === MemberID).length === 1,
  )!
  // The goods cost 10 more than the card holds, so each order below needs a second way of paying.
  const form = { ...{ MemberID, GoodsID: [GoodsID], GoodsQty: [1], GoodsOrderIdx: [1] }, GoodsTotal: [balance + 10] }
  const post = (payments: object, UnpaidPaperNO?: string) =>
    sell('APP_TradeGoodsOrderAdd_v2', { ...form, ...payments, UnpaidPaperNO })
  // Three things are watched together: the state of the order, the stock of the goods and the
  // balance of the card.
  const state = (PaperNO: string) => [
    books.orders.find((order) => order.PaperNO === PaperNO)!.Tag,
    books.batches.filter((batch) => batch.GoodsID === GoodsID).reduce((sum, { StockQty }) => sum + StockQty, 0),
    books.memberCards.find((card) => card.MemberID === MemberID)!.Amount,
  ]

  // The order still waits for 10 by phone, but it has already taken its goods and emptied the
  // card. The stock is read after that, so it is one piece lower than at the start.
  const { PaperNO } = (await post({ Consume: balance, QRCode: 10 })).order
  const [, stock] = state(PaperNO)
  // The payments still add up to the price; only the card is asked for 1 more than it ever held.
  // The refusal must leave the waiting order as it was, with its goods and its money.
  expect((await post({ Consume: balance + 1, XianJin: 9 }, PaperNO)).message).toContain('too low')
  expect(state(PaperNO)).toEqual([ORDER.unpaid, stock, 0])
  // The replaced order gives back its piece and its card money, and the new one takes both at
  // once. The stock and the balance therefore look the same, while the first order is cancelled.
  const byCode = (await post({ Consume: balance, QRCode: 10 }, PaperNO)).order.PaperNO
  expect([...state(PaperNO), ...state(byCode)]).toEqual([ORDER.cancelled, stock, 0, ORDER.unpaid, stock, 0])

  await client.request('POST', '/suixingpay/getOrderPayQRCode', { query: { PaperNO: byCode } })
  // Once the phone has paid, the order cannot be replaced any more, and it stays paid with nothing
  // booked twice.
  expect((await post({ Consume: balance, XianJin: 10 }, byCode)).message).toContain('paid by phone')
  expect([...state(byCode), audit(books)]).toEqual([ORDER.paid, stock, 0, []])
})

it('takes a combo at the counter, under a number to be called', async () => {
  const { books, sell } = await till(SHOP.restaurant)
  const combo = books.goods.find(({ GoodsType }) => GoodsType === 100)!
  const [must, chosen] = books.comboItems.filter(({ ComboGoodsID }) => ComboGoodsID === combo.GoodsID)
  // The parts are sent in lists of their own under a prefix. MainOrderIdx 1 points to the combo's
  // GoodsOrderIdx, and the parts cost 0 because the combo carries the price.
  const part = (prefix: string, GoodsID: string) => ({
    ...{ [`${prefix}MainOrderIdx`]: [1], [`${prefix}GoodsID`]: [GoodsID], [`${prefix}GoodsQty`]: [1] },
    ...{ [`${prefix}GoodsTotal`]: [0], [`${prefix}GoodsSKU`]: ['hot'], [`${prefix}GoodsSKUKV`]: [''] },
  })
  // 38 for the combo and a tip of 2 make the 40 to be paid. The usual price of 40 less the 38
  // gives the GoodsDiscount of 2.
  const form = {
    ...{ Amount: 40, XianJin: 0, QRCode: 40, TipAmount: 2, Consume: '0.00', MemberID: '', Memo: 'no onions' },
    ...{ GoodsID: [combo.GoodsID], GoodsQty: [1], GoodsTotal: [38], GoodsOrigPrice: [40], GoodsOrderIdx: [1] },
    ...{ GoodsMemo: [], GoodsSKU: [''], GoodsSKUKV: [0] },
    ...{ ...part('ComboMust', must!.GoodsID), ...part('ComboChoose', chosen!.GoodsID) },
    ComboChooseGoodsGroupDesc: ['Drink'],
  }
  // The forms are equal but have no SubmitNO, so they count as two sales. The second is posted
  // only after the first was answered, which makes their numbers follow each other.
  const [first, second] = [await sell('APP_TradeGoodsOrderAdd_v2', form), await sell('APP_TradeGoodsOrderAdd_v2', form)]
  expect(first).toMatchObject({ data: { OrderTag: 20 }, order: { GoodsDiscount: 2, Memo: 'no onions' } })
  expect(first.order.lines[0]!.combo).toMatchObject([{ GroupDesc: '', SKU: 'hot' }, { GroupDesc: 'Drink' }])
  expect(second.order.SeqOrderNO).toBe(first.order.SeqOrderNO + 1)

  // Only the chosen part goes off sale, not the combo itself. That is enough to refuse the whole
  // order.
  books.goods.find(({ GoodsID }) => GoodsID === chosen!.GoodsID)!.SaleTag = SALE.off
  const { success, message } = await sell('APP_TradeGoodsOrderAdd_v2', form)
  expect([success, message]).toEqual([false, expect.stringContaining('not on sale any more')])
  expect(audit(books)).toEqual([])
})

// Each fault replaces one field of a form that is otherwise valid. The tips of 9, for example,
// exceed the 8 that the customer gave.
it.each<[string, Parameters]>([
  ['less money than it costs', { XianJin: 1 }],
  ['a quantity below zero', { GoodsQty: [-2] }],
  ['more tips shared out than given', { ServiceEmployeeTipAmount: [9] }],
  ['goods that never were', { GoodsID: ['nothing'] }],
])('refuses %s', async (_, fault) => {
  const shop = await till(SHOP.beauty)
  const { form } = await singleSale(shop)
  expect(await shop.sell('App_V2OSOrderAdd', { ...form, ...fault })).toMatchObject({ success: false })
})
