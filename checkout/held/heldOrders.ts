import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/backend/session'
import type { heldOrderRecord, HeldOrderSnapshot } from './heldOrder'

/** An order that waits to be continued. */
export interface HeldOrder {
  PaperNO: Code
  /** The number that the user gave it. */
  ServicePaperNO: string
  /** The snapshot, as text. */
  JSON: string
  /** Empty for a walk-in, as the card when none is to pay. */
  MemberID: Code
  UserName: string
  Mobile: string
  CardID: Code
  CardIdx: Code
  CreateDate: string
}

/** What a sale page is opened with. A cart that comes from another sale page may never have been put aside. */
export type ResumedOrder = Partial<Omit<HeldOrder, 'MemberID'>> & {
  MemberID?: Code | null
  JSONData: HeldOrderSnapshot
}

export async function listHeldOrders(StoreID: Code | undefined) {
  const { StdQuery: orders } = await $frame.getStdQueryData<HeldOrder>('APP_MakeOrderStd', { StoreID, Tag: 0 })
  return orders
}

export const saveHeldOrder = (record: ReturnType<typeof heldOrderRecord>) =>
  $frame.postBusiness('PC_MakeOrderModify', record)

export const deleteHeldOrder = (PaperNO: Code) =>
  $frame.postBusiness('APP_MakeOrderModify', { PaperNO, UpdateFlag: 'D' })
