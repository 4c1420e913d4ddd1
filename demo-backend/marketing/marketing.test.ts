import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

async function signedIn(account: string) {
  const client = new TestClient()
  await client.signIn(account)
  const tasks = await client.rows('MerchantSMSLianLuStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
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
  expect([await balance(), await faults()]).toEqual([1018, []])
  expect((await client.post('SMSLianLuTaskSend', draft)).success).toBe(true)
})

it('keeps the recipients that come back masked', async () => {
  const { client, draft, load } = await signedIn(accounts.beauty.owner)
  const [, { Mobile }] = (await load()).$1
  const masked = `${Mobile.slice(0, 3)}****${Mobile.slice(-4)}`
  await client.post('SMSLianLuTaskModify', { ...draft, UpdateFlag: 'U', Mobile: [masked, '13800000000'] })
  expect((await load()).$1).toEqual([{ Mobile }, { Mobile: '13800000000' }])
})
