import { expect, it } from 'vitest'
import {
  buildRefundPayload,
  buildRefundPayRows,
  buildReturnableGoods,
  normalizeRefundDetail,
  returnedTipAmount,
  validateRefundRequest,
} from '@/sales/refunds/orderRefundRules'
import { refundPayItems, type ReturnRequest } from '@/sales/refunds/returnReviewRules'
import { roundMoney } from '@/core/values/money'
import { accounts } from '../accounts'
import { subtract } from '../amounts'
import { audit } from '../audit'
import { priceOf } from '../ledger/draft'
import { receivePayment, recordSale } from '../ledger/sales'
import { LINE, ORDER, TABLE_ORDER, WORK_ORDER, type MerchantData, type Order, type Payments } from '../model'
import type { Parameters } from '../server'
import { storeTime } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

const SHOP = { beauty: '13800001001', beautician: '13800001003', abroad: 'owner@harborlane.example' }

/** Somebody at the till, with a look into the books. */
async function till(account: string) {
  const client = new TestClient()
  const { data: session } = await client.signIn(account)
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const store = books.stores.find(({ StoreID }) => StoreID === session.StoreID)!
  const by = { StoreID: store.StoreID, EmployeeID: session.UserID, CreateDate: storeTime(store) }
  const period = { StoreID: store.StoreID, BegDate: '2000-01-01', EndDate: '2999-12-31' }
  const requests = (query = {}) => client.rows('PC_TradReturnStd', { ...period, ...query })
  return { client, books, by, requests }
}

type Till = Awaited<ReturnType<typeof till>>

/** Goods of which the store has some, at 10 for a piece, with a tip of 4 for the house. */
function sellThree({ books, by }: Till, payments: Payments) {
  const { StockNO } = books.warehouses.find(({ StoreID, IsDefault }) => StoreID === by.StoreID && IsDefault)!
  const batch = books.batches.find((item) => item.StockNO === StockNO && item.StockQty > 5)!
  const { GoodsID } = batch
  const line = { Type: LINE.goods, RelContentID: GoodsID, RelContentName: 'Soap', Number: 3, SalePrice: 30 }
  const order = recordSale(books, { ...by, lines: [line], payments, TipAmount: 4 })
  const inStock = () => books.batches.reduce((all, item) => all + (item.GoodsID === GoodsID ? item.StockQty : 0), 0)
  return { order, inStock }
}

/** Gives pieces of the only line back for 10 each, as the app would ask for it. */
async function giveBack({ client }: Till, PaperNO: string, pieces: number) {
  const { data } = await client.object('APP_OrderRefundDos', { PaperNO })
  const detail = normalizeRefundDetail(data)
  const [line] = buildReturnableGoods(detail)
  const goodsItems = [{ ...line!, selected: true, returnQty: pieces, returnAmount: 10 * pieces }]
  const returnTipAmount = returnedTipAmount(goodsItems)
  const payItems = buildRefundPayRows(detail)
  payItems[0]!.refundPrice = roundMoney(10 * pieces + returnTipAmount)
  const availableAmount = data.SalePrice - detail.OccupiedAmount + data.TipAmount
  const request = { returnMode: 1, returnTipAmount, goodsItems, payItems }
  expect(validateRefundRequest({ ...request, availableAmount })).toBe('')
  const reply = await client.post('APP_OrderRefundSubmit', buildRefundPayload({ PaperNO, StoreID: '', ...request }))
  return { availableAmount, returnTipAmount, ReturnPaperNO: reply.data?.ReturnPaperNO as string }
}

it('refunds an order piece by piece until nothing is left, tip and stock included', async () => {
  const shop = await till(SHOP.abroad)
  const { order, inStock } = sellThree(shop, { XianJin: 34 })
  const before = inStock()

  const first = await giveBack(shop, order.PaperNO, 1)
  expect(first).toMatchObject({ availableAmount: 34, returnTipAmount: 1.3333 })
  const second = await giveBack(shop, order.PaperNO, 2)
  expect(second).toMatchObject({ availableAmount: 22.67, returnTipAmount: 2.67 })
  const { data: rest } = await shop.client.object('APP_OrderRefundDos', { PaperNO: order.PaperNO })
  expect(rest).toMatchObject({ SalePrice: 30, RefundAmount: 30, TipAmount: 0, $4: [{ XianJin: 34, Amount: 34 }] })

  const [row] = await shop.requests({ Tag: 0 })
  expect(row).toMatchObject({ ReturnPaperNO: second.ReturnPaperNO, RefundAmount: 22.67, RelContentNames: 'Soap' })
  for (const { ReturnPaperNO } of [first, second]) {
    expect(await shop.client.post('PC_V2OrderReturnCheck', { ReturnPaperNO })).toMatchObject({ success: true })
    expect(await shop.client.post('PC_V2OrderReturnCheck', { ReturnPaperNO })).toMatchObject({ success: false })
  }
  expect(inStock()).toBe(before + 3)
  expect(audit(shop.books)).toEqual([])
})

it.each([{ XianJin: 0 }, { XianJin: 10 }])(
  'shows what is paid in cash for the acquirer apart from $XianJin in cash that are still to be paid',
  async ({ XianJin }) => {
    const shop = await till(SHOP.beauty)
    const { client, books, by } = shop
    const { MemberID } = books.memberCards.find(({ Amount }) => Amount > 30)!
    const line = { Type: LINE.goods, RelContentID: books.goods[0]!.GoodsID, RelContentName: 'Soap', SalePrice: 40 }
    const payments = { XianJin, DebitCard: 30 - XianJin, QRCode: 10 }
    const order = recordSale(books, { ...by, MemberID, lines: [line], payments })
    receivePayment(books, order, 'WECHAT')
    const { ReturnPaperNO } = (await client.post('App_V2MemberOrderReturn', { PaperNO: order.PaperNO })).data
    const shares = async () => {
      const [request] = await shop.requests()
      return refundPayItems(request as ReturnRequest, new Map(), String)
        .filter(({ key }) => key !== 'DebitCard')
        .map(({ key, amount, isDone }) => [key, amount, isDone])
    }

    await client.post('PC_V2OrderReturnDebitCardCheck', { ReturnPaperNO })
    await client.post('PC_V2OrderReturnCheck', { ReturnPaperNO, QRCodeInCash: 1 })
    if (XianJin) {
      expect(await shares()).toEqual([
        ['XianJin', 10, false],
        ['QRCode', 10, true],
      ])
      await client.post('PC_V2OrderReturnCheck', { ReturnPaperNO })
    }
    expect(await shares()).toEqual([['XianJin', XianJin + 10, true]])
    expect(audit(books)).toEqual([])
  },
)

it('refuses more than is left, and a tip that was never given', async () => {
  const shop = await till(SHOP.abroad)
  const { PaperNO } = sellThree(shop, { XianJin: 34 }).order
  const ask = (form: Parameters) => shop.client.post('APP_OrderRefundSubmit', { PaperNO, ReturnMode: 0, ...form })
  for (const form of [{ XianJin: 34.01 }, { XianJin: -1 }, { XianJin: 20, ReturnTipAmount: 5 }, { Pay1: 1 }, {}]) {
    expect(await ask(form), JSON.stringify(form)).toMatchObject({ success: false })
  }
  expect(await ask({ XianJin: 34, ReturnTipAmount: 4 })).toMatchObject({ success: true })
})

it('lets only those review refunds who may', async () => {
  const owner = await till(SHOP.beauty)
  const { PaperNO } = sellThree(owner, { XianJin: 34 }).order
  const { ReturnPaperNO } = await giveBack(owner, PaperNO, 1)
  const [{ EmployeeID }] = [owner.books.employees.find(({ Mobile }) => Mobile === SHOP.beautician)!]
  Object.assign(
    owner.books.employees.find((employee) => employee.EmployeeID === EmployeeID)!,
    { ReturnOrder: 0 },
  )
  await owner.client.signIn(SHOP.beautician)
  for (const name of ['PC_V2OrderReturnCheck', 'App_V2MemberOrderReturnAmountDel']) {
    expect(await owner.client.post(name, { ReturnPaperNO })).toMatchObject({ success: false })
  }
  await owner.client.signIn(SHOP.beauty)
  expect(await owner.client.post('App_V2MemberOrderReturnAmountDel', { ReturnPaperNO })).toMatchObject({
    success: true,
  })
  expect(await owner.requests({ Tag: 1 })).toContainEqual(expect.objectContaining({ ReturnPaperNO }))
})

it('takes a repayment of arrears, and knows a voucher only once', async () => {
  const { client, books, by } = await till(SHOP.beauty)
  const order = books.orders.find(({ lines }) => lines.some(({ Arrears }) => Arrears))!
  const { Idx } = order.lines.find(({ Arrears }) => Arrears)!
  const { PaperNO } = order
  const info = async () => (await client.object('App_V2ArrearPayInfo', { PaperNO, Idx })).data
  const { ArrearPaperNO, Amount, SurplusArrears } = await info()
  const form = { Amount: 1, XianJin: 1, QRCode: 0, ArrearPaperNO, PaperNO }
  const { data } = await client.post('App_V2ArrearsPay', form)
  expect(await info()).toMatchObject({ Amount: Amount + 1, SurplusArrears: SurplusArrears - 1 })
  const [latest] = await client.rows('App_V2ArrearPayLog', { PaperNO, Idx })
  expect(latest).toMatchObject({ PayPaperNO: data.OrderPaperNO, Amount: 1, Tag: 0 })

  const body = { StoreID: by.StoreID, Code: '100200300400' }
  const verify = (platform: string) => client.request('POST', `/${platform}/verify`, { body })
  const { data: voucher } = await verify('douyin')
  expect(await verify('meituan')).toMatchObject({ success: false })
  const [verified] = await client.rows('APP_VerifyCertStd', { StoreID: by.StoreID, Type: 1, start: 0, length: 10 })
  expect(verified).toMatchObject({ Code: body.Code, PayAmount: voucher.payAmount, TypeDesc: '抖音' })
})

const readOf =
  (name: string, query: (order: Order, books: MerchantData) => object, field: string) =>
  async ({ client, books }: Till, order: Order) =>
    (await client.object(name, query(order, books))).data[field]

const workOrderOf = ({ PaperNO }: Order, { workOrders }: MerchantData) =>
  workOrders.find((order) => order.OrderPaperNO === PaperNO && order.Tag === WORK_ORDER.handedOver)
const checkOf = ({ PaperNO }: Order, { commissionChecks }: MerchantData) =>
  commissionChecks.find((check) => check.RelPaperNO === PaperNO)

it.each([
  {
    where: 'the table history',
    shop: accounts.restaurant,
    isThere: (order: Order) => order.TablePaperNO,
    read: readOf('PC_TableOrderDtlDos', ({ TablePaperNO: PaperNO }) => ({ PaperNO }), 'Tag'),
    after: () => TABLE_ORDER.cancelled,
  },
  {
    where: 'the total of a vehicle',
    shop: accounts.carCare,
    isThere: workOrderOf,
    read: readOf('App_CarInfo', (order, books) => ({ CarID: workOrderOf(order, books)!.CarID }), 'TotalAmount'),
    after: (before: number, order: Order) => subtract(before, priceOf(order)),
  },
  {
    where: 'a commission check that waits for an answer',
    shop: accounts.beauty,
    isThere: checkOf,
    read: readOf('App_V2CommissionCheck', (order, books) => ({ PaperNO: checkOf(order, books)!.PaperNO }), 'IsCheck'),
    after: () => 1,
  },
])('lets $where know of a void', async ({ shop, isThere, read, after }) => {
  const desk = await till(shop.owner)
  const { client, books, by } = desk
  const order = books.orders.findLast((item) => item.Tag === ORDER.paid && isThere(item, books))!
  for (const answer of checkOf(order, books)?.answers ?? [])
    Object.assign(answer, { EmployeeID: by.EmployeeID, Tag: 0 })
  const before = await read(desk, order)
  books.settings.OrderReturnDay = '999'
  expect(await client.post('App_V2MemberOrderReturn', { PaperNO: order.PaperNO })).toMatchObject({ success: true })
  expect(after(before, order)).not.toBe(before)
  expect(await read(desk, order)).toBe(after(before, order))
})

it('takes an order off the pick-up board once it is refunded', async () => {
  const shop = await till(SHOP.abroad)
  const { client, by } = shop
  const { order } = sellThree(shop, { XianJin: 34 })
  order.SeqOrderNO = 7
  const called = async () => {
    const { $1 } = (await client.object('APP_PickUpDos', { StoreID: by.StoreID })).data
    return $1.some(({ PaperNO }: Order) => PaperNO === order.PaperNO)
  }
  expect(await called()).toBe(true)
  const { ReturnPaperNO } = await giveBack(shop, order.PaperNO, 3)
  expect(await called()).toBe(true)
  await client.post('PC_V2OrderReturnCheck', { ReturnPaperNO })
  expect(await called()).toBe(false)
})

it('shows in every list what was paid, then or later, less what went back', async () => {
  const shop = await till(SHOP.abroad)
  const { client, books, by } = shop
  const { MemberID } = books.members.find(
    (member) => !books.orders.some((order) => order.MemberID === member.MemberID),
  )!
  const soap = { Type: LINE.goods, RelContentID: books.goods[0]!.GoodsID, RelContentName: 'Soap' }
  const lines = [{ ...soap, SalePrice: 30, Arrears: 5 }]
  const { PaperNO, ChargeDay } = recordSale(books, { ...by, MemberID, lines, payments: { XianJin: 25 } })
  const shown = async () => [
    (await client.object('AppV2MemberOrderDtl', { MemberID, ChargeDay })).data.$1[0].CashAmount,
    (await client.object('App_MemberOrderList_v3', { MemberID })).data.$1[0].CashAmount,
    (await client.rows('App_OrderStd_v3', by)).find((visit) => visit.MemberID === MemberID)!.CashAmount,
    (await client.rows('APP_TradGoodsStd', by)).find((row) => row.PaperNO === PaperNO)!.CashAmount,
  ]
  await client.post('App_V2ArrearsPay', { PaperNO, ArrearPaperNO: `${PaperNO}-1`, XianJin: 5 })
  expect(await shown()).toEqual([30, 30, 30, 30])
  for (const [XianJin, left] of [
    [10, 20],
    [15, 5],
  ]) {
    const { ReturnPaperNO } = (await client.post('APP_OrderRefundSubmit', { PaperNO, XianJin })).data
    expect(await shown()).not.toContain(left)
    await client.post('PC_V2OrderReturnCheck', { ReturnPaperNO })
    expect(await shown()).toEqual([left, left, left, left])
  }
})
