import { expect, it } from 'vitest'
import { TestClient } from '../testClient'

const code = '134567890123456789'

async function unpaidOrder() {
  const client = new TestClient()
  const { data } = await client.signIn('13800002001')
  const [order] = await client.rows('APP_TradGoodsStd', { StoreID: data.StoreID, PayTag: 20, DistributionType: -1 })
  const { PaperNO } = order!
  const call = (name: string, query = {}) =>
    client.request('POST', `/suixingpay/${name}`, { query: { PaperNO, ...query } })
  const tell = (answer: string) => client.request('POST', '/demo/acquirer', { body: { answer } })
  return { client, PaperNO, call, tell }
}

it('collects an order with the customer’s code as soon as the acquirer has the money', async () => {
  const { client, PaperNO, call, tell } = await unpaidOrder()
  const { data } = await client.object('App_V2OrderPay', { PaperNO })
  expect(data).toMatchObject({ RelPaperNO: PaperNO, HasMiniApp: 0 })
  expect(data.QRCode).toBeGreaterThan(0)
  expect(await call('queryTag')).toMatchObject({ paySuccess: false })

  await tell('refused')
  expect(await call('reverseScan', { AuthCode: code })).toMatchObject({ success: false })
  await tell('waiting')
  expect(await call('reverseScan', { AuthCode: '123' })).toMatchObject({ success: false })
  expect(await call('reverseScan', { AuthCode: code })).toMatchObject({ success: true })
  expect(await call('queryTag')).toMatchObject({ paySuccess: false })
  await tell('paid')
  expect(await call('queryTag')).toMatchObject({ paySuccess: true })
  expect(await call('reverseScan', { AuthCode: code })).toMatchObject({ success: false })
})

it('collects an order that the customer scans', async () => {
  const { call } = await unpaidOrder()
  const { data } = await call('getOrderPayQRCode')
  expect(data.url).toMatch(/^https:/)
  expect(await call('queryTag')).toMatchObject({ paySuccess: true })
})
