import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it('offers a dish only by the order methods that it has', async () => {
  const client = new TestClient()
  await client.signIn(accounts.bistro.owner)
  const menu = async (DistributionType: number): Promise<string[]> =>
    (await client.object('APP_TradeGoodsDos', { DistributionType })).data.$1.map(
      (dish: { GoodsID: string }) => dish.GoodsID,
    )
  const [first, second] = await menu(3)
  const flags = { DistributionType1: [1, 1], DistributionType2: [1, 1], DistributionType4: [1, 1] }
  const changes = { GoodsID: [first, second], DistributionType3: [0, 1], DistributionType5: [1, 0], ...flags }
  expect(await client.post('APP_GoodsDistributionModify', changes)).toMatchObject({ success: true })
  expect((await menu(3)).slice(0, 2)).not.toContain(first)
  expect(await menu(3)).toContain(second)
  expect(await menu(5)).toContain(first)
  expect(await menu(5)).not.toContain(second)
})
