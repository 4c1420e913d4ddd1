import { reactive, shallowRef } from 'vue'
import { $bagde, type BadgeCounts } from '@/core/workbench/badge'
import { isChinaMerchant } from '@/core/region/merchantBrandRules'
import { $session, type Session } from '@/core/backend/session'
import { getShell } from '@/core/shell/shell'
import { useSubmit } from '@/core/composables/useSubmit'

/** What both mine tabs know of the user. The page exposes `updateBadge`. */
export function useMine() {
  const sessionObject = shallowRef<Session>()
  const mineBadge = reactive({ CommissionModifyCount: 0, ArrearCount: 0 })

  $session.getSession().then(
    (session) => (sessionObject.value = session),
    (error: unknown) => console.info('The mine tab waits for a sign-in:', error),
  )
  $bagde.addEventFrame4()
  getShell()?.device.setStatusBar('light')

  const { submit: logOut, submitting: loggingOut } = useSubmit({
    ask: () => ({}),
    post: () => $session.clearSession(),
  })

  return {
    sessionObject,
    isMainland: () => isChinaMerchant(sessionObject.value?.registerCountry),
    appVersion: getShell()?.device.appVersion ?? '',
    mineBadge,
    updateBadge({ CommissionModifyCount, ArrearCount }: BadgeCounts = {}) {
      mineBadge.CommissionModifyCount = Number(CommissionModifyCount) || 0
      mineBadge.ArrearCount = Number(ArrearCount) || 0
    },
    logOut,
    loggingOut,
  }
}
