import { httpClient } from '@/core/backend/http'

/** By which an account is known and reached. */
export type Channel = 'mobile' | 'mail'

/** Sends a code to the number or address; the number of its log goes back with the request that uses the code. */
export async function sendValidateCode(channel: Channel, target: string, more: object = {}) {
  const url = channel === 'mail' ? '/mail/sendValidateCode' : '/sms/sendValidateCode'
  const { data } = await httpClient<string>({ url, params: { [channel]: target, ...more } })
  return data
}

export async function getCaptcha() {
  const { data } = await httpClient<{ key: string; captcha: string }>({ url: '/apiUtils/getCaptcha' })
  return { captcha_key: data.key, codeUrl: `data:image/gif;base64,${data.captcha}` }
}

/** Rejects when the text is not the one in the picture. */
export const checkCaptcha = (key: string, captcha: string) =>
  httpClient({ url: '/apiUtils/checkCaptcha', method: 'POST', data: { key, captcha } })
