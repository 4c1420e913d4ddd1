import { expect, it } from 'vitest'
import { TestClient } from '../testClient'

const SHOP = { beauty: '13800001001', beautician: '13800001003', restaurant: '13800002001' }

async function signedIn(account: string) {
  const client = new TestClient()
  const { data } = await client.signIn(account)
  return { client, StoreID: data.StoreID }
}

it('pages the order tab by visit and the counter’s list by order', async () => {
  const { client, StoreID } = await signedIn(SHOP.restaurant)
  const lists = [
    ['App_OrderStd_v3', 'RowID'],
    ['APP_TradGoodsStd', 'PaperNO'],
  ] as const
  for (const [name, key] of lists) {
    const filter = { StoreID, PayTag: 0, DistributionType: -1, length: 10 }
    const keys = async (start: number) =>
      new Set((await client.rows(name, { ...filter, start })).map((row) => row[key]))
    const [first, second] = [await keys(0), await keys(10)]
    expect([first.size, second.size, new Set([...first, ...second]).size]).toEqual([10, 10, 20])
  }
})

it('filters the counter’s list by how an order reaches the customer', async () => {
  const { client, StoreID } = await signedIn(SHOP.restaurant)
  const ways = async (DistributionType: number) => {
    const rows = await client.rows('APP_TradGoodsStd', { StoreID, PayTag: -1, DistributionType })
    return [...new Set(rows.map((row) => row.DistributionType))]
  }
  expect([await ways(1), await ways(2), await ways(100)]).toEqual([[1], [2], [0]])
})

it('shows employees without the right to all orders only their own', async () => {
  const owner = await signedIn(SHOP.beauty)
  const beautician = await signedIn(SHOP.beautician)
  const count = async ({ client, StoreID }: typeof owner) => (await client.rows('App_OrderStd_v3', { StoreID })).length
  const rows = await beautician.client.rows('App_OrderStd_v3', { StoreID: beautician.StoreID })
  expect(rows.every(({ GoodsJSON }) => GoodsJSON.includes('许念'))).toBe(true)
  expect(rows.length).toBeLessThan(await count(owner))
})

// The list of orders and the board of numbers to call each have a button for it.
it.each(['distributionType2_finish', 'APP_OrderCallTake'])('hands a paid order over once, by %s', async (name) => {
  const { client, StoreID } = await signedIn(SHOP.restaurant)
  const find = async () => {
    const rows = await client.rows('APP_TradGoodsStd', { StoreID, PayTag: 0, DistributionType: 2 })
    return rows.find(({ DeliveryTag }) => DeliveryTag !== 20)
  }
  const called = async () =>
    (await client.object('APP_PickUpDos', { StoreID })).data.$1.map((entry: { PaperNO: string }) => entry.PaperNO)
  const { PaperNO } = (await find())!
  expect(await called()).toContain(PaperNO)
  expect(await client.post(name, { PaperNO })).toMatchObject({ success: true })
  expect((await find())?.PaperNO).not.toBe(PaperNO)
  expect(await called()).not.toContain(PaperNO)
})

it('hands over no order that is eaten at the table', async () => {
  const { client, StoreID } = await signedIn(SHOP.restaurant)
  const [atTable] = await client.rows('APP_TradGoodsStd', { StoreID, PayTag: 0, DistributionType: 100 })
  expect(await client.post('distributionType2_finish', { PaperNO: atTable!.PaperNO })).toMatchObject({ success: false })
})

it('prints a receipt that can be read in the print log, with names that are no markup', async () => {
  const { client, StoreID } = await signedIn(SHOP.restaurant)
  const [line] = await client.rows('APP_TradGoodsStd', { StoreID, PayTag: 0, DistributionType: 100 })
  const { PaperNO, RelContentName, OrderSalePrice } = line!
  await client.request('POST', '/cloudPrint/printOrder', { body: { PaperNO, Title: '<i>补打</i>', PrintGoods: 1 } })
  const [entry] = await client.rows('PC_PrintLog', { StoreID, BegDate: '2000-01-01', EndDate: '2999-01-01' })
  expect(entry).toMatchObject({ PrintTypeDesc: '订单打印', TagDesc: '打印成功', PrintDeviceBrandDesc: '芯烨云' })
  for (const text of [PaperNO, RelContentName, `¥${OrderSalePrice.toFixed(2)}`, '&lt;i&gt;补打']) {
    expect(entry!.PrintData).toContain(text)
  }
})
