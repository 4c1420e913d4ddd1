import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

async function firstPet() {
  const client = new TestClient()
  await client.signIn(accounts.pets.owner)
  const [owner, other] = await client.rows('App_V2AllMember', { length: 2 })
  const { PetNO } = (await client.rows('APP_MemberPetStd', { MemberID: owner!.MemberID }))[0]!
  const load = async () => (await client.object('APP_MemberPetDos', { PetNO })).data
  return {
    client,
    PetNO,
    other: other!,
    load,
    change: async (fields: object) =>
      client.post('APP_MemberPetModify', { ...(await load()), ...fields, UpdateFlag: 'U' }),
    isIn: async (query: string, filter = {}) => (await client.rows(query, filter)).some((row) => row.PetNO === PetNO),
  }
}

it.each([
  ['App_PetVaccineStd', 'APP_MemberPetVaccineContact', 'NextVaccineDate'],
  ['App_PetRabiesStd', 'APP_MemberPetRabiesContact', 'NextRabiesVaccineDate'],
  ['App_PetExpellStd', 'APP_MemberPetExpellContact', 'NextInsideExpellingInsectsDate'],
  ['App_PetExpellStd', 'APP_MemberPetExpellContact', 'NextOutExpellingInsectsDate'],
])('%s lists a pet until %s, and again for a new %s or owner', async (query, contact, date) => {
  const { client, PetNO, other, change, isIn } = await firstPet()
  await change({ NextInsideExpellingInsectsDate: '', NextOutExpellingInsectsDate: '', [date]: '2099-01-01' })
  expect(await isIn(query)).toBe(false)
  await change({ [date]: '2020-01-01' })
  expect(await isIn(query)).toBe(true)
  await client.post(contact, { PetNO })
  await change({ Memo: 'Shy' })
  expect(await isIn(query)).toBe(false)
  await change({ [date]: '2021-01-01' })
  expect(await isIn(query)).toBe(true)
  await client.post(contact, { PetNO })
  await change({ MemberID: other.MemberID, PetName: '' }) // refused, so the owner stays
  expect(await isIn(query)).toBe(false)
  await change({ MemberID: other.MemberID })
  expect(await isIn(query)).toBe(true)
})

it('moves a pet to a new owner, and refuses a missing name or a weight that is no number', async () => {
  const { other, change, load, isIn } = await firstPet()
  for (const bad of [{ PetName: ' ' }, { Weight: 'heavy' }]) expect((await change(bad)).success).toBe(false)
  await change({ MemberID: other.MemberID, Weight: '4,5' })
  expect(await isIn('APP_MemberPetStd', { MemberID: other.MemberID })).toBe(true)
  expect(await load()).toMatchObject({ UserName: other.UserName, Weight: 4.5 })
})
