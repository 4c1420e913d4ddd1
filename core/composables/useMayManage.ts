import { ref } from 'vue'
import { currentSession } from '../backend/session'
import { $empPower } from '../merchant/employeePower'
import { isManager } from '../merchant/roles'
import { logFailure } from '../ui/failures'

/** Whether the user does a manager's work, such as changing the staff and the catalogue. Administrators may too. */
export const mayManage = async () => isManager(currentSession()) || $empPower.hasPower('IsSysMan')

/** The same as a ref, which is `undefined` until the rights are known. If they fail to load, the backend decides. */
export function useMayManage() {
  const may = ref<boolean | undefined>(isManager(currentSession()) || undefined)
  mayManage().then(
    (answer) => (may.value = answer),
    (error: unknown) => {
      logFailure(error)
      may.value = true
    },
  )
  return may
}
