import { CATEGORY, type CategoryRecord } from '@/controls/categories/categories'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export type Area = Pick<CategoryRecord, 'CateNO' | 'CateDesc'>

export interface TableRecord {
  TableNO: Code
  TableDesc: string
  /** Seats. */
  TablePeople?: Code | null
  /** The area; empty if the table has none. */
  CateNO?: Code | null
  CateDesc?: string | null
  ServeType?: Code | null
  Tag: Code
}

export interface StoreTables {
  /** 1 if the store has a mini-program of its own. */
  HasMiniApp?: Code
  /** Not 0 if the editor may offer paying after the meal. */
  CanYin_ServeType0?: Code
  $1: Area[]
  $2: TableRecord[]
}

export interface StoreParameters {
  StoreID: Code
  StoreDesc?: string
}

/** The table editor loads no record: the list hands it the whole row. */
export interface TableEditorParameters extends Partial<TableRecord>, Pick<StoreTables, 'CanYin_ServeType0'> {
  StoreID: Code
  UpdateFlag: 'I' | 'U'
  Mode?: 'batch'
}

/** What all tables of a batch have in common. */
export interface TableSetup {
  StoreID: Code
  CateNO: Code
  TablePeople: number
  ServeType: number
}

export interface TableForm extends TableSetup {
  UpdateFlag: 'I' | 'U'
  TableNO: Code
  TableDesc: string
}

export interface TableStateForm {
  /** `D` deletes the table and `R` restores it. */
  UpdateFlag: 'D' | 'R'
  TableNO: Code
}

export interface TableBatchForm extends TableSetup {
  TableDesc: string[]
}

/** The store's areas, and those of its tables that are in one of the states. */
export async function loadTables(StoreID: Code, states: number[]): Promise<StoreTables> {
  const query = { Type: CATEGORY.tableAreas, StoreID, Tag: states.join() }
  const store = await $frame.getDataObjectData<Partial<StoreTables>>('PC_TableDos', query)
  return { ...store, $1: store?.$1 ?? [], $2: store?.$2 ?? [] }
}

export const saveTable = (form: TableForm) => $frame.postBusiness('PC_TableModify', { ...form, Type: 1 })

/** `UpdateFlag` marks the tables as new, so that a retry after a lost answer doesn't add them twice. */
export const addTables = (form: TableBatchForm) =>
  $frame.postBusiness('PC_TableBatchAdd', { ...form, Type: 1, UpdateFlag: 'I' })

const changeState = (form: TableStateForm) => $frame.postBusiness('PC_TableModify', form)

export const deleteTable = ({ TableNO }: Pick<TableRecord, 'TableNO'>) => changeState({ TableNO, UpdateFlag: 'D' })

export const restoreTable = ({ TableNO }: TableRecord) => changeState({ TableNO, UpdateFlag: 'R' })

/** Changes every table of the store. */
export const changeServeType = (StoreID: Code, ServeType: number) =>
  $frame.postBusiness('PC_ChangeTableServeType', { ServeType, StoreID })

export const saveTableOrder = (tables: TableRecord[]) =>
  $frame.postBusiness('PC_TableModifyOrderIdx', {
    TableNO: tables.map(({ TableNO }) => TableNO),
    OrderIdx: tables.map((_, index) => index),
  })
