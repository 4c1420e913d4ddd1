import { reactive, shallowRef } from 'vue'
import { $bagde } from '@/core/workbench/badge'
import { isChinaMerchant } from '@/core/region/merchantBrandRules'
import { currentSession, $session } from '@/core/backend/session'
import { getShell } from '@/core/shell/shell'
import { useSubmit } from '@/core/composables/useSubmit'

/** What both mine tabs know of the user. */
export function useMine() {
  const sessionObject = shallowRef(currentSession())
  const mineBadge = reactive({ CommissionModifyCount: 0, ArrearCount: 0 })

  $bagde.addEventFrame4(({ CommissionModifyCount, ArrearCount } = {}) => {
    mineBadge.CommissionModifyCount = Number(CommissionModifyCount) || 0
    mineBadge.ArrearCount = Number(ArrearCount) || 0
  })
  getShell()?.device.setStatusBar('light')

  const { submit: logOut, submitting: loggingOut } = useSubmit({
    ask: () => ({ danger: true }),
    post: () => $session.clearSession(),
  })

  return {
    sessionObject,
    isMainland: () => isChinaMerchant(sessionObject.value.registerCountry),
    appVersion: getShell()?.device.appVersion ?? '',
    mineBadge,
    logOut,
    loggingOut,
  }
}
