import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { HeldOrderForm, HeldOrderSnapshot } from './heldOrder'

/** An order that waits to be continued. */
export interface HeldOrder {
  PaperNO: Code
  /** The number that the user gave it. */
  ServicePaperNO: string
  /** The snapshot, as text. */
  JSON: string
  /** Empty for a walk-in customer. The card is likewise empty if no card pays. */
  MemberID: Code
  UserName: string
  Mobile: string
  CardID: Code
  CardIdx: Code
  CreateDate: string
}

/** The parameter that a sale page resumes from. A cart passed on by another sale page may never have been held. */
export type ResumedOrder = Partial<Omit<HeldOrder, 'MemberID'>> & {
  MemberID?: Code | null
  Type?: Code
  JSONData: HeldOrderSnapshot
  /** What is parked, if the cart that is passed on has been changed since. */
  parked?: HeldOrderSnapshot
}

export async function listHeldOrders(StoreID: Code | undefined) {
  const { StdQuery: orders } = await $frame.getStdQueryData<HeldOrder>('APP_MakeOrderStd', { StoreID, Tag: 0 })
  return orders
}

export const saveHeldOrder = (record: HeldOrderForm) => $frame.postBusiness('PC_MakeOrderModify', record)

export const deleteHeldOrder = (PaperNO: Code) =>
  $frame.postBusiness('APP_MakeOrderModify', { PaperNO, UpdateFlag: 'D' })
