import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

async function owner() {
  const client = new TestClient()
  await client.signIn(accounts.pets.owner)
  return { client, books: worldOf(`demo_world=${client['world']}`).merchants.get(accounts.pets.MerchantNO)! }
}

it('never returns the code of the backup mailbox, and keeps it when the placeholder comes back', async () => {
  const { client, books } = await owner()
  await client.post('PC_SaveExportConfig', { ExportMail: 'a@shop.example', ExportMailCode: 'secret' })
  const { data: read } = await client.object('PC_SaveExportConfig')
  expect(JSON.stringify(read)).not.toContain('secret')
  await client.post('PC_SaveExportConfig', { ...read, ExportMail: 'b@shop.example' })
  expect(books.backup).toEqual({ ExportMail: 'b@shop.example', ExportMailCode: 'secret' })

  await client.signIn(accounts.pets.manager)
  expect((await client.post('PC_SaveExportConfig', { ...read, ExportMail: 'c@shop.example' })).success).toBe(false)
})

it('binds a store when it is authorized, and never returns the token', async () => {
  const { client, books } = await owner()
  const { StoreID } = books.stores[0]!
  const bindings = () => client.rows('PC_Distribution', { StoreID, Type: 2 })
  const { data: address } = await client.request('GET', '/myt/getOAuthUrl', { query: { StoreID, category: 'qita' } })
  expect(address).not.toContain(client.token)
  expect(await bindings()).toEqual([])

  await fetch(address, { method: 'POST' })
  expect(await bindings()).toHaveLength(1)
  expect(JSON.stringify(await bindings())).not.toContain(books.deliveryBindings[0]!.Token)
  expect(await client.rows('APP_V2MStore')).toMatchObject([{ HasDistribution: 1 }])

  // The address works only once.
  await client.request('GET', '/myt/un_oauth', { query: { StoreID } })
  await fetch(address, { method: 'POST' })
  expect(await bindings()).toEqual([])
})
