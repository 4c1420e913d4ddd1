import { buildLoginAccount } from '../region/loginAccountRules'
import { isValidMail, normalizeMail } from '../values/mail'
import { httpClient } from './http'

/** By which an account is known and reached. */
export type Channel = 'mobile' | 'mail'

/** The contact as the login form will send it. Only staff in mainland China are known by a number. */
export const normalizeContact = (channel: Channel, contact: string) =>
  channel === 'mail' ? normalizeMail(contact) : buildLoginAccount('CN', '86', contact)

export const isValidContact = (channel: Channel, contact: string) =>
  channel === 'mail' ? isValidMail(contact) : /^\d+$/.test(normalizeContact(channel, contact))

/** Sends a code to the number or address; the number of its log goes back with the request that uses the code. */
export async function sendValidateCode(channel: Channel, target: string, more: object = {}) {
  const url = channel === 'mail' ? '/mail/sendValidateCode' : '/sms/sendValidateCode'
  const { data } = await httpClient<string>({ url, params: { [channel]: target, ...more } })
  return data
}

/** Frees the old number or address for another account. */
export const removeAccountRoute = (Account: string) =>
  httpClient({ url: '/userApi/removeAccountRoute', method: 'POST', data: { Account } })
