/*
 * Drives the car-care requests through a signed-in test client, from saving a work order to
 * settlement, refund and handover. Each test calls `workshop` for its own client and a fresh
 * order, then posts changes and reads the outcome back through other requests. Only the stock test
 * also reaches into the server's data, to set up exact quantities. All but the receipts test end
 * by expecting an empty audit.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { moveStock } from '../ledger/stock'
import { STOCK_MOVE } from '../model'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

/** A car-care shop with a new work order over 3.29. */
async function workshop() {
  const client = new TestClient()
  await client.signIn(accounts.carCare.owner)
  const [store] = await client.rows('APP_V2MStore')
  const [car, otherCar] = await client.rows('App_CarListAll')
  const [service] = await client.rows('APP_V2MService')
  const [employee] = await client.rows('App_V2EmployeeAll')
  // 9.99 times 0.33 is 3.2967, which the order shows as 3.29 and not as 3.30. The mileage is sent
  // as text on purpose, since it has to come back as a number.
  const form = {
    StoreID: store!.StoreID,
    CarID: car!.CarID,
    KM: '123456',
    ProjectID: [service!.ProjectID],
    Project_Price: [9.99],
    Project_Qty: [0.33],
    Project_EmployeeID: [employee!.EmployeeID],
    Project_EmployeeProjectID: [service!.ProjectID],
  }
  await client.post('APP_CarOrderModify', { ...form, UpdateFlag: 'I' })
  // The list runs from newest to oldest, so its first row in progress is the order just posted.
  const { PaperNO } = (await client.object('App_CarOrderList', { Tag: 0 })).data.$1[0]
  return {
    client,
    form,
    car: car!,
    otherCar: otherCar!,
    // `fields` comes last, so a test can put another `PaperNO` in place of the work order's, as
    // the refund below does.
    post: (name: string, fields: object) => client.post(name, { PaperNO, StoreID: form.StoreID, ...fields }),
    state: async () => (await client.object('App_CarOrder', { PaperNO })).data.Tag,
    vehicle: async () => (await client.object('App_CarInfo', { CarID: form.CarID })).data,
    audit: async () => (await client.request('GET', '/demo/audit')).data,
  }
}

const CASH = { Amount: 3.29, XianJin: 3.29 }

it('settles once, for the stored amount only, and then takes no more changes', async () => {
  const { post, form, state, vehicle, audit } = await workshop()
  const before = await vehicle()
  expect(before).toMatchObject({ KM: 123456, InStore: 1 })
  const refusalOf = async (name: string, fields: object) => (await post(name, fields)).message

  // Four refusals in a row: a wrong total, payments of 3 against 3.29, a handover without a sale,
  // and a settled state asked for by hand. None of them may move the order out of state 0.
  expect(await refusalOf('APP_CarOrderSett', { Amount: 5, XianJin: 5 })).toContain('now comes to 3.29')
  expect(await refusalOf('APP_CarOrderSett', { Amount: 3.29, XianJin: 3 })).toContain('must add up')
  expect(await refusalOf('APP_CarOrderChangeTag', { Tag: 4 })).toContain('Settle')
  expect(await refusalOf('APP_CarOrderChangeTag', { Tag: 3 })).toContain('this state')
  expect(await state()).toBe(0)

  await post('APP_CarOrderSett', CASH)
  // Changing, deleting, finishing and paying again all pass through the same check for a settled
  // order, hence the one message.
  for (const [name, fields] of [
    ['APP_CarOrderSett', CASH],
    ['APP_CarOrderModify', { ...form, UpdateFlag: 'U' }],
    ['APP_CarOrderModify', { UpdateFlag: 'D' }],
    ['APP_CarOrderChangeTag', { Tag: 2 }],
  ] as const) {
    expect(await refusalOf(name, fields)).toContain('settled already')
  }
  // The car's totals are those of its history, which begins with the handover.
  expect((await vehicle()).TotalCount).toBe(before.TotalCount)
  await post('APP_CarOrderChangeTag', { Tag: 4 })
  const { TotalCount, TotalAmount } = await vehicle()
  expect([TotalCount, TotalAmount]).toEqual([before.TotalCount + 1, before.TotalAmount + 3.29])
  expect(await audit()).toEqual([])
})

it('keeps the car while the QR part is open, and settles anew after a void', async () => {
  const { post, state, audit } = await workshop()
  // 1 in cash and 2.29 by QR make up the 3.29. The order counts as settled, yet the handover has
  // to wait for the QR part.
  const { data } = await post('APP_CarOrderSett', { Amount: 3.29, XianJin: 1, QRCode: 2.29 })
  expect((await post('APP_CarOrderChangeTag', { Tag: 4 })).message).toContain('QR payment is still open')

  // What was paid in cash goes back first.
  const { data: refund } = await post('App_V2MemberOrderReturn', { PaperNO: data.OrderPaperNO })
  // Asking for the refund is not enough: the order stays settled until the return is checked. Then
  // it reads as finished and can be settled once more.
  expect(await state()).toBe(3)
  await post('PC_V2OrderReturnCheck', refund)
  expect(await state()).toBe(2)
  await post('APP_CarOrderSett', CASH)
  await post('APP_CarOrderChangeTag', { Tag: 4 })
  expect(await state()).toBe(4)
  expect(await audit()).toEqual([])
})

it('keeps plates and vehicles the same, wherever they are changed', async () => {
  const { client, form, car, otherCar, vehicle, audit } = await workshop()
  const added = await client.post('App_V2MemberAdd', { StoreID: form.StoreID, UserName: 'Zoe', PlateNum: '京B00001' })
  const { MemberID } = added.data
  expect(await client.rows('App_CarListAll', { MemberID })).toMatchObject([{ PlateNum: '京B00001' }])

  // The form that was open when Zoe was added with her plate completes that car, but only once.
  const addCar = () =>
    client.post('APP_MemberCarModify', { MemberID, PlateNum: '京B00001', VIN: 'V1', UpdateFlag: 'I' })
  expect((await addCar()).success).toBe(true)
  // The first call gave the car a VIN, so it no longer counts as bare. The second is therefore
  // taken as a new vehicle and meets its own plate.
  expect((await addCar()).message).toContain('Another vehicle')
  expect(await client.rows('App_CarListAll', { MemberID })).toMatchObject([{ VIN: 'V1' }])

  // Sends the whole record back with just the given fields replaced.
  const edit = (fields: object) => client.post('APP_MemberCarModify', { ...car, UpdateFlag: 'U', ...fields })
  expect((await edit({ PlateNum: otherCar.PlateNum })).message).toContain('Another vehicle')
  // `Number` accepts this text, so only the upper bound on the mileage stops it.
  expect((await edit({ KM: 'Infinity' })).message).toContain('mileage')
  await edit({ MemberID })
  expect(await client.rows('APP_CarInfo', { PlateNum: car.PlateNum })).toMatchObject([{ MemberID }])

  const setPlates = (Value: string[]) => client.post('APP_V2MemberPlatenumModify', { MemberID, Value })
  // Zoe now owns the car with the work order. This list drops its plate and adds none, so the
  // vehicle would have to go, which its order forbids.
  expect((await setPlates(['京B00001'])).message).toContain('has work orders')
  await setPlates(['京B00001', '京B00002'])
  // With one plate dropped and one added, the same vehicle takes the new plate and keeps its VIN.
  expect(await vehicle()).toMatchObject({ PlateNum: '京B00002', VIN: car.VIN })
  expect(await audit()).toEqual([])
})

it('shows a settlement in the receipts report, by payment method', async () => {
  const { client, form, post } = await workshop()
  await post('APP_CarOrderSett', { Amount: 3.29, XianJin: 3, Pay1: 0.29 })
  const receipts = await client.rows('APP_Receive', { StoreID: form.StoreID, BegDate: '2000', EndDate: '3000' })
  // Exactly one row may match, so the two payment methods share a receipt and do not make one
  // each.
  expect(receipts.filter(({ AmountMoney }) => AmountMoney === '3.29')).toMatchObject([
    { XianJinMoney: '3.00', Pay1Money: '0.29' },
  ])
})

it('refuses parts that are short when a work order is saved, where the merchant wants that, but never at the bill', async () => {
  const { client, form, post, audit } = await workshop()
  const data = worldOf(`demo_world=${client['world']}`).merchants.get(accounts.carCare.MerchantNO)!
  data.settings.StockEnoughOut = '0'
  const { StockNO } = data.warehouses.find((item) => item.StoreID === form.StoreID && item.IsDefault)!
  // Keeps only the order from `workshop`, so that no other order has a claim on the parts counted
  // below.
  data.workOrders = data.workOrders.slice(-1)
  const { GoodsID } = data.goods[0]!
  const batches = data.batches.filter((item) => item.GoodsID === GoodsID && item.StockNO === StockNO)
  const move = (batch: (typeof batches)[number], Qty: number) =>
    moveStock(data, StockNO, batch, Qty, {
      ...{ Type: STOCK_MOVE.stockOut, RelPaperNO: '', EmployeeID: '', CreateDate: '2026-01-01 10:00:00' },
    })
  // Brings the first batch to 5 and the others to 0 by moving the difference: a batch of 8 moves
  // by -3.
  batches.forEach((batch, index) => move(batch, (index ? 0 : 5) - batch.StockQty))

  // `fields` replaces the whole default, so a call that passes it must name its own `UpdateFlag`.
  const save = (Qty: number, fields: object = { UpdateFlag: 'U' }) =>
    post('APP_CarOrderModify', {
      ...{ ...form, GoodsID: [GoodsID], Goods_Price: [1], Goods_Qty: [Qty] },
      ...{ Goods_EmployeeID: form.Project_EmployeeID, Goods_EmployeeGoodsID: [GoodsID] },
      ...fields,
    })
  expect((await save(6)).message).toContain('only 5 in stock')
  expect((await save(4)).success).toBe(true)
  // 4 of the 5 are promised to the first order, which leaves 1 for a second order or for the
  // counter.
  expect((await save(2, { UpdateFlag: 'I' })).message).toContain('only 1 in stock')
  const atCounter = { GoodsID: [GoodsID], GoodsQty: [2], GoodsTotal: [0], GoodsOrderIdx: [1], XianJin: 0 }
  expect((await post('App_V2OSOrderAdd', atCounter)).message).toContain('only 1 in stock')

  // Two of the five have broken. The car has its four filters all the same.
  move(batches[0]!, -2)
  // Stock is down to 3, but the order already had 4, so saving 4 again passes. Asking for 5 is
  // more than before and is measured against the 3.
  expect((await save(4, { UpdateFlag: 'U', Memo: 'Done' })).success).toBe(true)
  expect((await save(5)).message).toContain('only 3 in stock')
  // Four parts at 1 and the service at 3.29 make 7.29. The bill goes through although only 3 parts
  // are in stock.
  expect(await post('APP_CarOrderSett', { Amount: 7.29, XianJin: 7.29 })).toMatchObject({ success: true })
  expect(await audit()).toEqual([])
})
