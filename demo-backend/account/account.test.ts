import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

const { beauty, restaurant } = accounts
const shop = accounts.shop

let client: TestClient
beforeEach(() => {
  client = new TestClient()
})

it.each([
  { account: beauty.owner, role: 1, trade: 'mei', country: 'CN' },
  { account: beauty.manager, role: 2, trade: 'mei', country: 'CN' },
  { account: restaurant.employee, role: 6, trade: 'canyin', country: 'CN' },
  { account: ` ${shop.owner.toUpperCase()} `, role: 1, trade: 'lingshou', country: 'US' },
])('signs in $account', async ({ account, role, trade, country }) => {
  const { success, data } = await client.signIn(account)
  expect(success).toBe(true)
  expect(data).toMatchObject({ RoleID: role, SysVersion: trade, RegisterCountry: country })
  expect(data.StoreID).toBeTruthy()
})

it('lets nobody in with a wrong password, and nobody who has left', async () => {
  expect(await client.signIn(beauty.owner, 'wrong')).toMatchObject({ success: false, tokenTimeout: false })
  await client.signIn(beauty.owner)
  const [former] = await client.rows('APP_V2MEmployee', { Tag: 1 })
  expect((await client.signIn(former!.Mobile)).success).toBe(false)
})

it('refuses an unknown name, a missing token and an expired one', async () => {
  expect(await client.query('App_V2AllMember')).toMatchObject({ success: false, tokenTimeout: true })
  await client.signIn(beauty.owner)
  const unknown = await client.query('App_V2Allmember')
  expect(unknown).toMatchObject({ success: false, tokenTimeout: false })
  expect(unknown.message).toContain('App_V2Allmember')
  await client.request('POST', '/demo/expire')
  expect(await client.object('App_EmpPower')).toMatchObject({ success: false, tokenTimeout: true })
})

it('registers a merchant that can work at once', async () => {
  const captcha = (await client.request('GET', '/apiUtils/getCaptcha')).data
  expect(Buffer.from(captcha.captcha, 'base64').subarray(0, 6).toString()).toBe('GIF89a')
  const answer = { key: captcha.key, captcha: await client.lastCode('captcha') }
  expect((await client.request('POST', '/apiUtils/checkCaptcha', { body: answer })).success).toBe(true)
  expect((await client.request('POST', '/apiUtils/checkCaptcha', { body: answer })).success).toBe(false)

  const { data: countries } = await client.request('GET', '/userApi/registrationCountries')
  const { iana, mssql } = countries.find(({ countryCode }: { countryCode: string }) => countryCode === 'DE')
    .timeZones[0]
  const Mail = 'new@shop.example'
  const sent = await client.request('GET', '/mail/sendValidateCode', { query: { mail: Mail } })
  const registration = {
    Mail,
    MailLogNO: sent.data,
    ValidateCode: await client.lastCode(Mail),
    Password: 'secret1',
    UserName: 'Anna',
    MerchantDesc: 'Anna’s Studio',
    RegType: 1,
    SysVersion: 'mei',
    StoreType: 2,
    RegisterCountry: 'DE',
    TimeZoneIana: iana,
    TimeZoneMssql: mssql,
  }
  const register = (body: object) => client.request('POST', '/userApi/regMerchantMail', { body })
  expect((await register({ ...registration, Mail: 'other@shop.example' })).success).toBe(false)
  expect((await register(registration)).success).toBe(true)
  expect((await client.request('POST', '/userApi/existsMail', { query: { mail: Mail } })).isExists).toBe(true)

  expect((await client.signIn(Mail, 'secret1')).data).toMatchObject({ CurrencySymbol: '€', RoleID: 1 })
  expect(await client.rows('App_V2AllMember')).toEqual([])
  const [category] = await client.rows('APP_V2MCate', { Type: 1 })
  const goods = { UpdateFlag: 'I', GoodsDesc: 'Soap', CateNO: category!.CateNO, Price: '4.5' }
  expect((await client.post('APP_V2MGoodsModify', goods)).data.nGoodsID).toBeTruthy()
  expect(await client.rows('APP_V2MGoods', { Tag: 0 })).toMatchObject([{ GoodsDesc: 'Soap', Price: 4.5 }])

  // The new store has one warehouse, which sales need even though nothing has used it yet.
  const [warehouse] = await client.rows('APP_StockStorageStd')
  const deletion = await client.post('APP_StockStorageModify', { ...warehouse, UpdateFlag: 'D' })
  expect(deletion.message).toMatch(/at least one warehouse/)
})

it('recovers a password with the code sent to the number, and ends the old sessions', async () => {
  const mobile = beauty.employee
  await client.signIn(mobile)
  const smsLog = (await client.request('GET', '/sms/sendValidateCode', { query: { mobile } })).data
  const code = await client.lastCode(mobile)
  const recover = (query: object) => client.request('POST', '/userApi/forgetMerchantApp', { query })
  const form = { smsLog, code, mobile, password: 'another1' }
  expect((await recover({ ...form, mobile: beauty.owner })).success).toBe(false)
  expect((await recover(form)).success).toBe(true)
  expect((await client.object('App_EmpPower')).tokenTimeout).toBe(true)
  expect((await client.signIn(mobile)).success).toBe(false)
  expect((await client.signIn(mobile, 'another1')).success).toBe(true)
})

it('changes the contact only with a code sent to the new one', async () => {
  await client.signIn(beauty.employee)
  const Mobile = '13812345678'
  const SmsLogNO = (await client.request('GET', '/sms/sendValidateCode', { query: { mobile: Mobile } })).data
  const form = { SmsLogNO, ValidateCode: await client.lastCode(Mobile), Mobile }
  expect((await client.post('APP_V2EmployeeModifyMobile', { ...form, Mobile: beauty.owner })).success).toBe(false)
  expect((await client.post('APP_V2EmployeeModifyMobile', form)).success).toBe(true)
  expect((await client.signIn(Mobile)).success).toBe(true)
})

it('ends the other sign-ins when the password is changed', async () => {
  const { Token: other } = (await client.signIn(beauty.owner)).data
  await client.signIn(beauty.owner)
  const SmsLogNO = (await client.request('GET', '/sms/sendValidateCode', { query: { mobile: beauty.owner } })).data
  const ValidateCode = await client.lastCode(beauty.owner)
  await client.post('APP_V2EmployeeModifyPasswordMobile', { SmsLogNO, ValidateCode, Password: 'secret1' })
  expect(await client.object('App_EmpPower')).toMatchObject({ success: true })
  client.token = other
  expect(await client.object('App_EmpPower')).toMatchObject({ tokenTimeout: true })
})
