import { ref } from 'vue'
import { currentSession } from '../backend/session'
import { $empPower } from '../merchant/employeePower'
import { isManager, type Right } from '../merchant/roles'
import { logFailure } from '../ui/failures'

/** Whether the user does a manager's work, such as changing the staff and the catalogue. Administrators may too. */
export const mayManage = async () => isManager(currentSession()) || $empPower.hasPower('IsSysMan')

/** `undefined` until the rights are known. If they fail to load, the backend decides. */
function refOf(asked: Promise<boolean>, known?: boolean) {
  const may = ref(known)
  asked.then(
    (answer) => (may.value = answer),
    (error: unknown) => {
      logFailure(error)
      may.value = true
    },
  )
  return may
}

export const useMayManage = () => refOf(mayManage(), isManager(currentSession()) || undefined)
export const useRight = (right: Right) => refOf($empPower.hasPower(right))
