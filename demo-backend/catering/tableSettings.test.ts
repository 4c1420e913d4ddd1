import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'

async function restaurant(account = accounts.bistro.owner) {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(account)).data
  const tables = async (Tag = '0,1,2,5,20'): Promise<Parameters[]> =>
    (await client.object('PC_TableDos', { StoreID, Tag })).data.$2
  return { client, StoreID, tables }
}

it.each([
  { Tag: '1', owner: accounts.bistro.owner },
  { Tag: '20', owner: accounts.restaurant.owner },
])('neither deletes nor frees a table in state $Tag', async ({ Tag, owner }) => {
  const { client, tables } = await restaurant(owner)
  const before = await tables(Tag)
  const { TableNO } = before[0]!
  expect(await client.post('PC_TableModify', { TableNO, UpdateFlag: 'D' })).toMatchObject({ success: false })
  await client.post('PC_TableModify', { TableNO, UpdateFlag: 'R' })
  expect(await tables(Tag)).toEqual(before)
})

it.each<[string, Parameters, RegExp]>([
  ['a name that is taken', { TableDesc: ['N1', 'A1'] }, /A1 already/],
  ['a name twice', { TableDesc: ['N1', 'N1'] }, /N1 already/],
  ['no names', { TableDesc: [] }, /at least one/],
  ['an area that the store does not have', { CateNO: 'elsewhere' }, /no such area/],
])('refuses a whole batch with %s', async (_, fault, message) => {
  const { client, StoreID, tables } = await restaurant()
  const before = await tables()
  const form = { StoreID, CateNO: before[0]!.CateNO, ServeType: 1, TablePeople: 2, TableDesc: ['N1'], ...fault }
  expect((await client.post('PC_TableBatchAdd', form)).message).toMatch(message)
  expect(await tables()).toEqual(before)
})

it('restores a table whose area is gone, unless its name has been taken', async () => {
  const { client, StoreID, tables } = await restaurant()
  const terrace = (await tables()).filter(({ CateDesc }) => CateDesc === 'Terrace')
  for (const { TableNO } of terrace) await client.post('PC_TableModify', { TableNO, UpdateFlag: 'D' })
  await client.post('GoodsCateDel', { CateNO: terrace[0]!.CateNO })
  const [free] = await tables('0')
  await client.post('PC_TableModify', { ...free, StoreID, UpdateFlag: 'U', TableDesc: 'C1' })

  for (const { TableNO } of terrace) await client.post('PC_TableModify', { TableNO, UpdateFlag: 'R' })
  expect((await tables()).filter(({ CateNO }) => !CateNO)).toMatchObject([
    { TableDesc: 'C1', Tag: 2 },
    { TableDesc: 'C2', Tag: 0 },
    { TableDesc: 'C3', Tag: 0 },
  ])
})

it('leaves the settings to managers', async () => {
  const { client, StoreID } = await restaurant(accounts.bistro.employee)
  for (const name of ['PC_TableModify', 'PC_TableBatchAdd', 'PC_ChangeTableServeType', 'PC_TableGoodsModify']) {
    expect((await client.post(name, { StoreID })).message).toMatch(/managers/)
  }
})

it('refuses to change the tables of a store that is not known', async () => {
  const { client } = await restaurant()
  expect((await client.post('PC_ChangeTableServeType', { StoreID: 'gone', ServeType: 0 })).message).toMatch(/not known/)
})
