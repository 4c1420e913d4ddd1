import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'

export interface Area {
  CateNO: Code
  CateDesc: string
}

export interface MapTable extends Area {
  TableNO: Code
  TableDesc: string
  CateOrderIdx: Code
  TableOrderIdx: Code
  /** See `stateOf`. */
  Tag: Code
  /** Guests seated. */
  People?: number
  /** Seats. */
  TablePeople?: number
  /** The table's open order. */
  PaperNO?: Code
}

export interface TableMap {
  $1: Area[]
  $2: MapTable[]
}

/** Areas are categories of this type. */
const AREA_TYPE = 13

/** Loads the store's areas, and the tables whose state is in the comma-separated list. */
export async function loadTableMap(Tag = '0,1,5,20'): Promise<TableMap> {
  const query = { Type: AREA_TYPE, StoreID: currentSession().storeID, Tag }
  const map = await $frame.getDataObjectData<Partial<TableMap>>('APP_TableDos', query)
  return { $1: map?.$1 ?? [], $2: map?.$2 ?? [] }
}

export const openTable = (TableNO: Code, People: number) =>
  $frame.postBusiness<{ PaperNO: Code }>('APP_UseTable', { TableNO, People, StoreID: currentSession().storeID })

export const changeTable = (form: { TableNO: Code; OldTableNO: Code; PaperNO: Code }) =>
  booking('APP_ChangeTable', form, { about: form.TableNO })

export const mergeTable = (form: { TableNO: Code; OldTableNO: Code; OldPaperNO: Code }) =>
  booking('APP_MergeTable', form, { about: form.TableNO })
