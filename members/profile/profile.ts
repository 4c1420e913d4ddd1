import { isCode, type Code } from '@/core/values/codes'
import { nameToSave } from './identity'
import type { Profile, ProfileForm, StoredProfile } from './memberRecord'

export const storeOptions = ({ $1: stores }: Pick<StoredProfile, '$1'>) =>
  stores.map(({ StoreID, StoreDesc }) => ({ value: StoreID, text: StoreDesc }))

/** Returns the stores that have employees, each with these as its `children`. */
export const ownerOptions = ({ $1, $2: employees }: Pick<StoredProfile, '$1' | '$2'>) =>
  storeOptions({ $1 })
    .map((store) => ({
      ...store,
      children: employees
        .filter(({ StoreID }) => isCode(StoreID, store.value))
        .map(({ EmployeeID, UserName }) => ({ value: EmployeeID, text: UserName })),
    }))
    .filter(({ children }) => children.length)

/** Returns what is posted. Fields that the form hides go back as they were loaded. */
export function profileForm(
  { UserName, Mobile, Mail, EmployeeID, StoreID, MemberNO, Memo }: Profile,
  { MemberID, abroad, storedName }: { MemberID?: Code; abroad: boolean; storedName?: string },
): ProfileForm {
  return {
    MemberID,
    UserName: nameToSave(UserName, { abroad, stored: storedName }),
    Mobile,
    ...(abroad && { Mail: Mail || '', UpdateMail: 1 }),
    EmpUserName: EmployeeID,
    StoreID,
    MemberNO,
    Memo,
  }
}
