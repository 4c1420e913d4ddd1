/*
 * Asks the backend whether an account is taken and whether its code is right, and registers the
 * merchant. The channel decides the address of each request and, through contactField and
 * codeProof, the names of the fields for the account and its code. The account is passed in beside
 * the form, ready to send, and is not worked out here.
 */
import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { RegistrationForm } from './registrationAccountRules'
import { codeProof, contactField } from '../parts/codeProof'
import type { Channel } from '@/core/backend/loginAccount'

/** Whether somebody signs in with this account already. */
export const isTaken = async (channel: Channel, account: string) =>
  (await (channel === 'mail' ? $frame.existsMail(account) : $frame.existsMobile(account))).isExists

/** Whether the code is the one that was sent to the account. */
export async function isCodeRight(channel: Channel, account: string, form: RegistrationForm) {
  const { data } = await httpClient<boolean>({
    url: channel === 'mail' ? '/mail/validateCode' : '/sms/validateCode',
    method: 'POST',
    data: {
      ...contactField(channel, account),
      ...codeProof(channel, form.logNO, form.code),
      RegisterCountry: form.RegisterCountry,
    },
  })
  return data
}

/**
 * Only builds the request, so its content can be checked without sending it. The form's mobile,
 * localMobile and mail are not read: the account has to be what registrationAccount made of them,
 * the same one that the code was checked for.
 */
export function buildRegistrationRequest(channel: Channel, account: string, form: RegistrationForm) {
  return {
    url: channel === 'mail' ? '/userApi/regMerchantMail' : '/userApi/regMerchant',
    data: {
      ...contactField(channel, account),
      Password: form.password,
      ...codeProof(channel, form.logNO, form.code),
      UserName: form.UserName,
      MerchantDesc: form.MerchantDesc,
      RegType: 1,
      SysVersion: form.SysVersion,
      StoreType: form.StoreType,
      RegisterCountry: form.RegisterCountry,
      TimeZoneIana: form.TimeZoneIana,
      TimeZoneMssql: form.TimeZoneMssql,
    },
  }
}

export const registerMerchant = (channel: Channel, account: string, form: RegistrationForm) =>
  httpClient({ method: 'POST', ...buildRegistrationRequest(channel, account, form) })
