/*
 * Tests which dishes the menu offers, by signing in to a demo account, changing goods through the
 * same posts that the app uses and reading the menu again. The last test also runs the menu
 * through the cart's own `startCombo`, to see that the answer holds what that code needs.
 */
import { expect, it } from 'vitest'
import { startCombo } from '@/catering/cart/combo'
import type { Menu, MenuItem } from '@/catering/cart/menu'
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
  // The arrays run parallel to GoodsID. The first dish loses method 3 and keeps 5, the second the
  // other way round, and the remaining methods stay on for both.
  const flags = { DistributionType1: [1, 1], DistributionType2: [1, 1], DistributionType4: [1, 1] }
  const changes = { GoodsID: [first, second], DistributionType3: [0, 1], DistributionType5: [1, 0], ...flags }
  expect(await client.post('APP_GoodsDistributionModify', changes)).toMatchObject({ success: true })
  expect((await menu(3)).slice(0, 2)).not.toContain(first)
  expect(await menu(3)).toContain(second)
  expect(await menu(5)).toContain(first)
  expect(await menu(5)).not.toContain(second)
})

it('offers a dish with variants only while one of them is on sale', async () => {
  const client = new TestClient()
  await client.signIn(accounts.restaurant.owner)
  const menu = async (): Promise<MenuItem[]> => (await client.object('APP_TradeGoodsDos')).data.$1
  const { MainGoodsID } = (await menu()).find((dish) => dish.MainGoodsID)!
  const variants = (await menu()).filter((dish) => dish.MainGoodsID === MainGoodsID)
  const isOffered: boolean[] = []
  for (const { GoodsID } of variants) {
    await client.post('APP_V2MGoodsModify', { UpdateFlag: 'ChangeTag', GoodsID, Tag: 1 })
    // Looks for the main dish, not the variant that was just changed.
    isOffered.push((await menu()).some((dish) => dish.GoodsID === MainGoodsID))
  }
  // One entry for each variant, so this also shows that there are two: the dish outlasts the first
  // and goes with the second.
  expect(isOffered).toEqual([true, false])
})

it('offers the options of a dish that is left only in combos', async () => {
  const client = new TestClient()
  await client.signIn(accounts.restaurant.owner)
  const menu = async (): Promise<Menu> => (await client.object('APP_TradeGoodsDos', { DistributionType: 3 })).data
  // Collects the dishes with options from each combo, required ones first and then those of its
  // groups. Dishes without options add nothing.
  const dishesWithOptions = (menu: Menu) =>
    menu.$1.flatMap((combo) => {
      const { required, groups } = startCombo(menu, combo)
      return [...required, ...groups.flatMap(({ data }) => data)].flatMap(({ attrGoods }) => attrGoods ?? [])
    })
  const before = dishesWithOptions(await menu())
  const { GoodsID } = before[0]!
  const others = { DistributionType1: [1], DistributionType2: [1], DistributionType4: [1], DistributionType5: [1] }
  // The dish stays on sale and only loses method 3, so it leaves the menu itself while combos may
  // still contain it.
  await client.post('APP_GoodsDistributionModify', { GoodsID: [GoodsID], DistributionType3: [0], ...others })
  const after = await menu()
  expect(after.$1.some((dish) => dish.GoodsID === GoodsID)).toBe(false)
  // The options have to be the same as before, although the dish has left `$1`.
  expect(dishesWithOptions(after)).toEqual(before)
})
