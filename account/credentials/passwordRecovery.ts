import { httpClient } from '@/core/backend/http'

export const existsAccount = async (mobile: string) => {
  const { isExists } = await httpClient<unknown, { isExists: boolean }>({
    url: '/userApi/existsMerchantApp',
    method: 'POST',
    params: { mobile },
  })
  return isExists
}

/** The backend takes these in the address, which therefore must stand in no log. */
export const resetPassword = (params: { smsLog: string; code: string; password: string; mobile: string }) =>
  httpClient({ url: '/userApi/forgetMerchantApp', method: 'POST', params })
