import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { Code } from '@/core/values/codes'

/** A paid order that waits to be collected. */
export interface PickUpEntry {
  PaperNO: Code
  /** The number that is called. */
  SeqOrderNO: Code
  /** How often it has been called. */
  CallQty: number
}

export interface PickUpBoard {
  $1?: PickUpEntry[]
}

export async function listPickUps(query: { StoreID: Code; start: number; length: number }) {
  const board = await $frame.getDataObjectData<PickUpBoard>('APP_PickUpDos', query)
  return board?.$1 ?? []
}

export const callNumber = ({ PaperNO }: PickUpEntry) =>
  httpClient({ url: '/razod_api/call_pickUp', method: 'POST', data: { PaperNO } })

export const markPickedUp = ({ PaperNO }: PickUpEntry) => $frame.postBusiness('APP_OrderCallTake', { PaperNO })
