/*
 * Answers the registration pages: the list of countries with their zones, and the registration
 * itself by mobile number or by mail. `register` returns one handler for each kind of account. It
 * checks all input first, then spends the verification code, and only then builds the merchant and
 * puts it into the world, so a refusal leaves no half-made merchant behind.
 */
import type { Trade } from '../model'
import { newID } from '../numbers'
import { answerOpenPath, Envelope, Refusal, type OpenRequest } from '../server'
import { storeTime } from '../storeTime'
import { checkPassword, newAccount, refuseTaken } from './accounts'
import { LOG, spendCode } from './codes'
import { countries, zonesOf } from './countries'
import { newMerchant } from './newMerchant'
import { hashPassword } from './passwords'

const trades: Trade[] = ['mei', 'qmei', 'canyin', 'fuzhuang', 'lingshou', 'pet', 'jiaopei']

answerOpenPath('GET', '/userApi/registrationCountries', ({ headers }) => {
  // Takes the first language of the header: "de-AT,de;q=0.9" gives "de-AT". A missing header or
  // "*" gives "en".
  const [locale = 'en'] = /^[a-z]{2,3}(-[a-z\d]+)*/i.exec(headers['accept-language'] ?? '') ?? []
  const names = new Intl.DisplayNames([locale], { type: 'region' })
  const data = Object.entries(countries).map(([countryCode, country]) => ({
    countryCode,
    countryName: names.of(countryCode),
    callingCode: country.callingCode,
    smsRegistrationEnabled: true,
    timeZones: zonesOf(country),
  }))
  return new Envelope({ data, detectedCountryCode: 'CN' })
})

/** Makes a merchant that can sell at once: a store with its warehouse, and the owner's account. */
function register(account: 'Mobile' | 'Mail') {
  return ({ body, world }: OpenRequest) => {
    const contact = newAccount(account, body[account])
    const MerchantDesc = String(body.MerchantDesc ?? '').trim()
    const country = countries[body.RegisterCountry]
    // The zone must belong to the chosen country; Europe/Berlin with FR finds nothing and is
    // refused below.
    const zone = country && zonesOf(country).find(({ iana }) => iana === body.TimeZoneIana)
    if (!MerchantDesc || !zone || !trades.includes(body.SysVersion)) {
      throw new Refusal('The registration is not complete.')
    }
    checkPassword(body.Password)
    refuseTaken(world, contact)
    // Last of the checks, because a code counts once: after a refusal above, the same code can
    // still be used.
    spendCode(world, body[LOG[account]], body.ValidateCode, contact)

    // One above the highest number in use, so 10009 is followed by 10010. The keys must be
    // numeric, since a single other key would turn the result into NaN.
    const MerchantNO = String(Math.max(...Array.from(world.merchants.keys(), Number)) + 1)
    const data = newMerchant({
      MerchantNO,
      MerchantDesc,
      SysVersion: body.SysVersion,
      RegisterCountry: body.RegisterCountry,
      TimeZoneIana: zone.iana,
      TimeZoneMssql: zone.mssql,
      UserName: String(body.UserName ?? ''),
      Mobile: '',
      Mail: '',
      [account]: contact,
      PasswordHash: hashPassword(body.Password),
      CreateDate: storeTime({ TimeZoneIana: zone.iana }),
    })
    const { StoreID, StoreDesc } = data.stores[0]!
    // Reuses the name and number of the store that `newMerchant` has just made.
    data.warehouses.push({ StockNO: newID(data, 'H'), StockDesc: StoreDesc, Address: '', IsDefault: 1, StoreID })
    world.merchants.set(MerchantNO, data)
  }
}

answerOpenPath('POST', '/userApi/regMerchant', register('Mobile'))
answerOpenPath('POST', '/userApi/regMerchantMail', register('Mail'))
