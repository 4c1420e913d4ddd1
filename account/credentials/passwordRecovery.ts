import { httpClient, isUnanswered } from '@/core/backend/http'
import { translate } from '@/core/language/language'
import { alert } from '@/core/ui/dialogs'
import { $toast } from '@/core/ui/toast'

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

/** After a lost answer nobody can tell which password counts. The user is told so, and finds out by signing in. */
export async function leaveIfUnsure(failure: unknown, leave: () => unknown): Promise<never> {
  if (isUnanswered(failure)) {
    $toast.endText()
    await alert({ title: translate('booking.unknownTitle'), msg: translate('booking.passwordUnknown') })
    await leave()
  }
  throw failure
}
