import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { SET_UP_CODES, type SetUpCode } from './setUpCodes'

/** `Value` is 0 until the step is done. */
interface SetUpFlag {
  Code: string
  Value: Code
}

export const listSetUpFlags = async () => (await $frame.getStdQueryData<SetUpFlag>('PC_InitConfig')).StdQuery

export const finishSetUpStep = (Code: SetUpCode) => $frame.postBusiness('PC_InitConfigModify', { Code })

/** The first step that is not done, 7 when all are. Nothing when a missing flag leaves it open. */
export function currentStep(flags: SetUpFlag[]) {
  for (const [index, code] of SET_UP_CODES.entries()) {
    const flag = flags.find(({ Code }) => Code === code)
    if (!flag) return
    if (Number(flag.Value) === 0) return index
  }
  return SET_UP_CODES.length
}
