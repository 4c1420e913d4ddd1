import { beforeEach, expect, it } from 'vitest'
import { buildLoginAccount } from '@/core/region/loginAccountRules'
import { accounts } from '../accounts'
import { today } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { countries, zonesOf } from './countries'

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

const world = () => worldOf(`demo_world=${client['world']}`)
const sendCode = async (mobile: string) =>
  (await client.request('GET', '/sms/sendValidateCode', { query: { mobile } })).data as string
const recover = (query: object) => client.request('POST', '/userApi/forgetMerchantApp', { query })

/** Proves the number. The password is "secret1". */
async function prove(Mobile: string) {
  const SmsLogNO = await sendCode(Mobile)
  return { Mobile, SmsLogNO, ValidateCode: world().codes.at(-1)!.code, Password: 'secret1' }
}

async function register({ Mobile, ...store }: { Mobile: string; RegisterCountry: string; SysVersion: string }) {
  const { iana: TimeZoneIana, mssql: TimeZoneMssql } = zonesOf(countries[store.RegisterCountry]!)[0]!
  const body = { ...store, ...(await prove(Mobile)), MerchantDesc: 'Shop', TimeZoneIana, TimeZoneMssql }
  return client.request('POST', '/userApi/regMerchant', { body })
}

it('pays the owner and the first employee of a new salon for their first services', async () => {
  const Mobile = '13900001234'
  await register({ Mobile, RegisterCountry: 'CN', SysVersion: 'mei' })
  const { UserID, StoreID, MerchantNO } = (await client.signIn(Mobile, 'secret1')).data
  const { data: defaults } = await client.object('APP_V2MEmployee', { UpdateFlag: 'I' })
  const someone = { ...defaults, ...(await prove('13900005678')), UserName: 'Bo', RoleID: 3, Tag: 0, StoreID }
  const { EmployeeID } = (await client.post('EmployeeModify', { ...someone, UpdateFlag: 'I' })).data

  const [category] = await client.rows('APP_V2MCate', { Type: 2 })
  const facial = { UpdateFlag: 'I', ProjectDesc: 'Facial', CateNO: category!.CateNO, Price: 200 }
  const { nProjectID } = (await client.post('APP_V2MServiceModify', facial)).data
  const lines = { ServiceOrderIdx: [1, 2], ServiceID: [nProjectID, nProjectID], ServiceQty: [1, 1] }
  const credits = { ServiceEmployeeOrderIdx: [1, 2], ServiceEmployeeID: [UserID, EmployeeID] }
  const sale = { StoreID, ...lines, ...credits, ServiceTotal: [200, 200], XianJin: 400 }
  expect(await client.post('App_V2OSOrderAdd', sale)).toMatchObject({ success: true })

  const Month = today(world().merchants.get(MerchantNO)!.stores[0]!).slice(0, 7)
  const pay = await client.rows('APP_EmployeeBonus', { StoreID, Month })
  expect(pay.map(({ UserName, TotalAmount }) => [UserName, TotalAmount])).toEqual([
    ['', 20],
    ['Bo', 20],
  ])
})

it.each([
  ['CN', '139 0000 1234', '+86 139 0000 1234'],
  ['IN', '9123456789', '+91 91234 56789'],
  ['BR', '55991234567', '(55) 99123-4567'],
  ['GB', '+44 7911 123456', '07911 123456'],
  ['DE', '01511 2345678', '4915112345678'],
  ['US', '(212) 555-0123', '12125550123'],
  ['JP', '090-1234-5678', '+81 90 1234 5678'],
  ['FR', '06 12 34 56 78', '612345678'],
  ['VN', '0912 345 678', '84912345678'],
  ['PH', '0917 123 4567', '639171234567'],
])('in %s, whoever registers with %s also signs in with %s, and recovers the password', async (code, typed, again) => {
  const accountOf = (text: string) => buildLoginAccount(code, countries[code]!.callingCode, text)
  const Mobile = accountOf(typed)
  expect(await register({ Mobile, RegisterCountry: code, SysVersion: 'lingshou' })).toMatchObject({ success: true })
  for (const text of [typed, again]) expect((await client.signIn(accountOf(text), 'secret1')).success).toBe(true)

  const smsLog = await sendCode(accountOf(again))
  const form = { smsLog, code: world().codes.at(-1)!.code, password: 'another1', mobile: accountOf(again) }
  expect(await recover(form)).toMatchObject({ success: true })
  expect((await client.signIn(Mobile, 'another1')).success).toBe(true)
})

it('refuses a new mobile number that is none', async () => {
  await client.signIn(beauty.employee)
  const { message } = await client.post('APP_V2EmployeeModifyMobile', { Mobile: '139 0000 999x' })
  expect(message).toMatch(/no valid mobile number/)
})

it('ends a code after a few wrong tries and some minutes, and sends only so many', async () => {
  const mobile = beauty.owner
  const form = { mobile, password: 'another1' }
  const smsLog = await sendCode(mobile)
  const { code } = world().codes.at(-1)!
  for (let tries = 0; tries < 5; tries++) {
    expect((await recover({ ...form, smsLog, code: 'x' })).message).toMatch(/is wrong/)
  }
  expect((await recover({ ...form, smsLog, code })).message).toMatch(/has expired/)

  const late = await sendCode(mobile)
  const sent = world().codes.at(-1)!
  sent.sentAt = new Date(0)
  expect((await recover({ ...form, smsLog: late, code: sent.code })).message).toMatch(/has expired/)

  const answers = await Promise.all(Array.from({ length: 12 }, () => sendCode(mobile)))
  expect(answers.filter(Boolean).length).toBeLessThan(10)
  expect(await sendCode(beauty.employee)).toBeTruthy()
})

it('stops the guessing of a password for some minutes, and forgives a few mistakes', async () => {
  const fail = async (password = 'wrong') => (await client.signIn(beauty.owner, password)).message as string
  // As the app sends what was typed on an Arabic keyboard.
  for (let tries = 0; tries < 9; tries++) for (const password of ['123456', '١٢٣٤٥٦']) await fail(password)
  expect((await client.signIn(beauty.owner)).success).toBe(true)

  for (let tries = 0; tries < 10; tries++) expect(await fail()).toMatch(/password is wrong/)
  expect((await client.signIn(beauty.owner)).message).toMatch(/try again in a few minutes/)
  expect((await client.signIn(beauty.employee)).success).toBe(true)
  for (const failed of world().failedSignIns) failed.at = new Date(0)
  expect((await client.signIn(beauty.owner)).success).toBe(true)
})

it.each([
  { guesses: 10, places: 1, wasHere: false, isIn: true },
  { guesses: 50, places: 50, wasHere: false, isIn: false },
  { guesses: 50, places: 50, wasHere: true, isIn: true },
])(
  'after $guesses wrong passwords from $places other places, an owner who has signed in here before ($wasHere) gets in: $isIn',
  async ({ guesses, places, wasHere, isIn }) => {
    if (wasHere) await client.signIn(beauty.owner)
    await client.signIn(beauty.owner, 'wrong')
    const [failed] = world().failedSignIns
    world().failedSignIns = Array.from({ length: guesses }, (_, guess) => ({ ...failed!, sender: `${guess % places}` }))
    expect((await client.signIn(beauty.owner)).success).toBe(isIn)
  },
)
