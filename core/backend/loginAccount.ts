import { httpClient } from './http'

/** By which an account is known and reached. */
export type Channel = 'mobile' | 'mail'

/** Sends a code to the number or address; the number of its log goes back with the request that uses the code. */
export async function sendValidateCode(channel: Channel, target: string, more: object = {}) {
  const url = channel === 'mail' ? '/mail/sendValidateCode' : '/sms/sendValidateCode'
  const { data } = await httpClient<string>({ url, params: { [channel]: target, ...more } })
  return data
}

/** Frees the old number or address for another account. */
export const removeAccountRoute = (Account: string) =>
  httpClient({ url: '/userApi/removeAccountRoute', method: 'POST', data: { Account } })
