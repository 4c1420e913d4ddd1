import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it('writes only the settings that are listed, and knows the default of every other', async () => {
  const client = new TestClient()
  await client.signIn(accounts.beauty.owner)
  const settings = async () =>
    Object.fromEntries((await client.rows('App_V2Config')).map(({ Code, Value }) => [Code, Value]))

  await client.post('APP_MerchantConfigModify', { Code: ['ServiceTag'], Value: ['安静☷赶时间'], ServiceTag: '' })
  const before = await settings()
  expect(before).toMatchObject({ ServiceTag: '安静☷赶时间', StockBatchNearExpireDays: '30', SysVersion: 'mei' })
  await client.post('APP_MerchantConfigModify', { Code: ['StockBatchNearExpireDays'], Value: [45], ServiceTag: '' })
  expect(await settings()).toEqual({ ...before, StockBatchNearExpireDays: '45' })

  const Code = ['StockBatchNearExpireDays', 'OrderReturnDay', 'BirthCount', 'ServiceTag']
  await client.post('APP_MerchantConfigModify', { Code, Value: ['', '', 0, ''], ServiceTag: '' })
  expect(await settings()).toEqual({ ...before, OrderReturnDay: '30', BirthCount: '0', ServiceTag: '' })
})

it('refuses a time zone that it does not know', async () => {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(accounts.beauty.owner)).data
  const moveTo = (TimeZoneIana: string) => client.post('APP_V2MStoreModify', { StoreID, TimeZoneIana })
  expect(await moveTo('Europe/Atlantis')).toMatchObject({ success: false })
  expect(await moveTo('Europe/Berlin')).toMatchObject({ success: true })
  expect((await client.object('APP_V2MStore', { StoreID })).data.TimeZoneIana).toBe('Europe/Berlin')
})
