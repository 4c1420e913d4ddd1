import { buildLoginAccount } from '@/core/region/loginAccountRules'
import { isChinaMerchant, normalizeCode } from '@/core/region/regionRules'
import type { RegistrationCountry } from '@/core/backend/registrationCountryLoader'
import { findCallingCountry } from '../parts/callingCodes'
import type { Channel } from '@/core/backend/loginAccount'
import { normalizeMail } from '@/core/values/mail'

export const emptyRegistration = () => ({
  RegisterCountry: '',
  TimeZoneIana: '',
  TimeZoneMssql: '',
  MerchantDesc: '',
  SysVersion: '',
  /** Their codes begin at 1. */
  StoreType: 0,
  UserName: '',
  /** In mainland China, where numbers have no calling code. */
  mobile: '',
  /** Abroad; the calling code comes before it. */
  localMobile: '',
  mail: '',
  code: '',
  /** Of the code that was sent last. */
  logNO: '',
  password: '',
  password2: '',
})

/** Whose calling code stands before the number. */
export type CallingCountry = Pick<RegistrationCountry, 'countryCode' | 'callingCode'>

export type RegistrationForm = ReturnType<typeof emptyRegistration>

/** The form's field for the account, and what stands in it while it is empty. */
export function resolveRegistrationAccountField(country: string, channel: Channel) {
  if (channel === 'mail') return { key: 'mail', placeholderKey: 'registerMail.mailPlaceholder' } as const
  return isChinaMerchant(country)
    ? ({ key: 'mobile', placeholderKey: 'auth.mobile' } as const)
    : ({ key: 'localMobile', placeholderKey: 'registrationChannel.mobilePlaceholder' } as const)
}

/** The country itself where it gets text messages; otherwise none, and the user has to choose. */
export const resolveDefaultCallingCountry = (countries: RegistrationCountry[], country: string) =>
  normalizeCode(findCallingCountry(countries, normalizeCode(country))?.countryCode)

/** A merchant in mainland China registers a number without calling code, so no other code can be chosen. */
export const selectableCallingCountries = (countries: RegistrationCountry[], country: string) =>
  isChinaMerchant(country) ? countries.filter(({ countryCode }) => isChinaMerchant(countryCode)) : countries

/** The number or address that gets the code, and signs in afterwards. */
export function registrationAccount(form: RegistrationForm, channel: Channel, calling?: CallingCountry) {
  if (channel === 'mail') return normalizeMail(form.mail)
  const { key } = resolveRegistrationAccountField(form.RegisterCountry, channel)
  return buildLoginAccount(calling?.countryCode, calling?.callingCode, form[key])
}
