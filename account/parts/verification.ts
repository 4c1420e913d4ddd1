import { httpClient } from '@/core/backend/http'

export async function getCaptcha() {
  const { data } = await httpClient<{ key: string; captcha: string }>({ url: '/apiUtils/getCaptcha' })
  return { captcha_key: data.key, codeUrl: `data:image/gif;base64,${data.captcha}` }
}

/** Rejects when the text is not the one in the picture. */
export const checkCaptcha = (key: string, captcha: string) =>
  httpClient({ url: '/apiUtils/checkCaptcha', method: 'POST', data: { key, captcha } })
