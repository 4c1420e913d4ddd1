import { ref } from 'vue'
import { currentSession } from '@/core/backend/session'
import { $empPower } from '@/core/merchant/employeePower'
import { isManager } from '@/core/merchant/roles'
import { logFailure } from '@/core/ui/failures'

/** Whether the user may change employees, shifts and the schedule: the owner, managers and administrators may. */
export const mayManageStaff = async () => isManager(currentSession()) || $empPower.hasPower('IsSysMan')

/** The same as a ref, which is `undefined` until the rights are known. If they fail to load, the backend decides. */
export function useMayManage() {
  const mayManage = ref<boolean | undefined>(isManager(currentSession()) || undefined)
  mayManageStaff().then(
    (may) => (mayManage.value = may),
    (error: unknown) => {
      logFailure(error)
      mayManage.value = true
    },
  )
  return mayManage
}
