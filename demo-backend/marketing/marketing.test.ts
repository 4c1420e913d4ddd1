/*
 * Tests campaigns and message credit through the same requests that the app makes, with a
 * signed-in test client. `signedIn` picks a draft and returns helpers that read the task, the
 * balance and the audit afresh on each call, so a test can compare the state before and after. The
 * cases cover billing once, topping up once, and resolving masked numbers.
 */
import { expect, it } from 'vitest'
import { maskNumber } from '../access'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

async function signedIn(account: string) {
  const client = new TestClient()
  await client.signIn(account)
  const tasks = await client.rows('MerchantSMSLianLuStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
  // Relies on the account having a task with Tag 0, a draft; without one the destructuring throws.
  const { PaperNO, TemplateID } = tasks.find(({ Tag }) => Tag === 0)!
  return {
    client,
    draft: { PaperNO, TemplateID },
    load: async () => (await client.object('SMSLianLuTaskDos', { PaperNO })).data,
    balance: async () => (await client.object('APP_SMSLog')).data.Balance,
    deliver: () => client.request('GET', '/lianlu_sms/send_task'),
    faults: async () => (await client.request('GET', '/demo/audit')).data,
  }
}

it.each([
  { answer: 'done', Tag: 1, billed: 25 },
  { answer: 'refused', Tag: 2, billed: 0 },
  { answer: 'waiting', Tag: 3, billed: 0 },
])('takes a task once, and bills $billed when the provider is $answer', async ({ answer, Tag, billed }) => {
  const { client, draft, load, balance, deliver, faults } = await signedIn(accounts.beauty.owner)
  const before = await balance()
  await client.request('POST', '/demo/marketing', { body: { answer } })
  expect((await client.post('SMSLianLuTaskSend', draft)).success).toBe(true)
  // Two deliveries at once must bill the task a single time, and the send after them must fail
  // because the task is no longer a draft.
  await Promise.all([deliver(), deliver()])
  expect((await client.post('SMSLianLuTaskSend', draft)).success).toBe(false)
  for (const UpdateFlag of ['U', 'D']) {
    expect((await client.post('SMSLianLuTaskModify', { ...draft, UpdateFlag, Mobile: ['1'] })).success).toBe(false)
  }
  expect([(await load()).Tag, await balance(), await faults()]).toEqual([Tag, before - billed, []])
})

it('refuses a task beyond the balance, and credits a top-up once', async () => {
  const { client, draft, balance, faults } = await signedIn(accounts.restaurant.owner)
  expect((await client.post('SMSLianLuTaskSend', draft)).success).toBe(false)
  const { data } = await client.request('POST', '/renewal_m/getPayUrl_sms', { body: { Type: 2 } })
  const status = () => client.object('renewal_status', { PaperNO: data.respData.ordNo })
  await Promise.all([status(), status()])
  // The package of Type 2 holds 1000 messages, so 1018 means that 18 were there before and that
  // two status requests credited it once.
  expect([await balance(), await faults()]).toEqual([1018, []])
  expect((await client.post('SMSLianLuTaskSend', draft)).success).toBe(true)
  await client.request('POST', '/renewal_m/getPayUrl_sms', { body: { Type: 3 } })
  // 1018 and the 2500 of Type 3 make 3518. The task sent just before is still undelivered, so it
  // has not lowered the balance.
  expect([await balance(), await faults()]).toEqual([3518, []]) // although nobody has asked for its status
})

it('sends to the numbers behind masked ones, and to nothing else that is no number', async () => {
  const { client, draft, load } = await signedIn(accounts.beauty.owner)
  const save = (...Mobile: string[]) => client.post('SMSLianLuTaskModify', { ...draft, UpdateFlag: 'U', Mobile })
  const [, { Mobile }] = (await load()).$1
  const member = (await client.rows('App_V2AllMember')).find((row) => row.Mobile)!
  // One masked number comes from the task and one from a member; the third is written out and must
  // be stored with its spaces and hyphens.
  await save(maskNumber(Mobile), maskNumber(member.Mobile), '+1 207-555-0117')
  const stored = [{ Mobile }, { Mobile: member.Mobile }, { Mobile: '+1 207-555-0117' }]
  expect((await load()).$1).toEqual(stored)
  await save('13900002222')
  // The task holds this number once. The first mask uses it up, and the second finds it again as
  // the only candidate.
  await save('139****2222', '139****2222')
  expect((await load()).$1).toEqual([{ Mobile: '13900002222' }, { Mobile: '13900002222' }])
  // Plain text, a mask that fits no known number, and two numbers in one string. Each is refused
  // by name, and the two recipients saved before must remain.
  for (const wrong of ['hello', '000****0000', '12075550117, 12075550109']) {
    expect((await save('13800000000', wrong)).message).toContain(wrong)
  }
  expect((await load()).$1).toHaveLength(2)
})
