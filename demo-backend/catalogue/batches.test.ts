/*
 * Checks that batch changes of the catalogue are all or nothing and that deletions can be sent
 * again. One test compares the whole goods list before and after a series of refused posts; the
 * other repeats single and batch deletions for goods and for services.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it('changes nothing when it refuses a batch', async () => {
  const client = new TestClient()
  await client.signIn(accounts.salon.owner)
  const listGoods = () => client.rows('APP_V2MGoods', { Tag: 0 })
  const before = await listGoods()
  const GoodsID = before.slice(0, 2).map((goods) => goods.GoodsID)
  const [serviceCategory] = await client.rows('APP_V2MCate', { Type: 2 })

  // Some forms are bad only at the end: an unknown id follows two good ones, and the negative
  // price belongs to the second product. A batch that wrote as it went would already have changed
  // the first.
  const refusals: Array<[string, object, RegExp]> = [
    ['APP_GoodsBatchDelete', { GoodsID: [...GoodsID, 'gone'] }, /not in the catalogue/],
    ['APP_GoodsBatchDelete', { GoodsID: [] }, /Nothing is selected/],
    ['APP_GoodsPriceBatchModify', { GoodsID, OrigPrice: [1, 1], Price: [1, -1] }, /below 0/],
    ['APP_GoodsBatchIdx', { GoodsID, OrderIdx: [99] }, /missing/],
    ['APP_GoodsCateBatchModify', { GoodsID, CateNO: serviceCategory!.CateNO }, /something else/],
    ['APP_GoodsSpecBatchModify', { GoodsID, Spec: 0, SpecType: 'box' }, /quantity/],
    ['APP_GoodsExpireManageModify', { GoodsID, ExpireManageTag: 1, ShelfLifeDays: 0 }, /shelf life/],
  ]
  for (const [name, form, message] of refusals) {
    expect((await client.post(name, form)).message, name).toMatch(message)
  }
  expect(await listGoods()).toEqual(before)
})

it.each([
  { list: 'APP_V2MGoods', key: 'GoodsID', one: 'MerchantGoodsDel', many: 'APP_GoodsBatchDelete' },
  { list: 'APP_V2MService', key: 'ProjectID', one: 'MerchantProjectDel', many: 'APP_ServiceBatchDelete' },
])('$many and $one can be repeated after a lost answer', async ({ list, key, one, many }) => {
  const client = new TestClient()
  await client.signIn(accounts.salon.owner)
  const listIDs = async () => (await client.rows(list, { Tag: 0 })).map((row) => row[key])
  const [first, second, ...others] = await listIDs()

  await client.post(one, { [key]: first })
  expect((await client.post(one, { [key]: first })).success).toBe(true)
  // The first id is deleted already and the second isn't yet: a batch must accept this mix and
  // finish the rest.
  expect((await client.post(many, { [key]: [first, second] })).success).toBe(true)
  expect(await listIDs()).toEqual(others)
})
