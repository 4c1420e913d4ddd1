import { translate } from '@/core/language/language'
import { $session, type LoginAccount } from '@/core/backend/session'
import { $toast } from '@/core/ui/toast'

/** Signs in and stores the session; false for an account without a store, after telling the user. */
export async function signIn(account: LoginAccount) {
  const { data } = await $session.login(account)
  const started = await $session.startSession(data)
  if (!started) $toast.text(translate('authExtra.login.noStore'), { duration: 5000 })
  return started
}
