import type { Categorized } from '@/controls/lists/CategoryList.vue'
import type { QueryResult } from '@/core/backend/frame'
import type { TextKey } from '@/core/language/textKeys'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { SaleTag } from '../products/saleState'
import type { Columns } from './batchWrites'

export type Texts<Name extends string> = Record<Name, TextKey>

/** The toasts during and after a change. */
export type RunTexts = Texts<'busy' | 'done'>

/** What a row shows of a record. */
export interface RowFacts {
  name: string
  picture?: string
  price?: Amount
  category?: string
  notes?: Array<string | false>
}

/** How the batch editors list goods or services. */
export interface BatchKind<Row extends Categorized> {
  fetch: (Tag: SaleTag) => Promise<QueryResult<Row>>
  idOf: (row: Row) => Code
  /** Rows with the same key are listed under one category. */
  categoryKeyOf: (row: Row) => string
  searchIn: (row: Row) => Array<string | null | undefined>
  factsOf: (row: Row) => RowFacts
  /** Tells the open lists and sale pages that the catalogue has changed. */
  announce: () => void
  texts: Texts<
    | 'onSale'
    | 'offSale'
    | 'search'
    | 'all'
    | 'uncategorized'
    | 'selectAll'
    | 'loading'
    | 'noRows'
    | 'selectFirst'
    | 'nothingToSave'
  >
}

export type ChoiceTexts = Texts<'title' | 'hint' | 'close' | 'search' | 'noChoices'>

export interface CategoryChange {
  Type: Code
  post: (ids: Code[], CateNO: Code) => Promise<unknown>
  texts: RunTexts & ChoiceTexts & Texts<'button' | 'question'>
}

/** Numbers that are typed into each row. */
export interface NumberChange<Row, Field extends string> {
  fields: Array<{ name: Field; label: TextKey; currency?: boolean }>
  factsOf: (row: Row) => RowFacts
  post: (ids: Code[], columns: Columns<Field>) => Promise<unknown>
  texts: RunTexts & Texts<'button' | 'question' | 'changeFirst'>
}

export interface SaleStateChange {
  post: (ids: Code[], Tag: SaleTag) => Promise<unknown>
  texts: RunTexts & Texts<'putOnSale' | 'askPutOnSale' | 'takeOffSale' | 'askTakeOffSale'>
}

export interface Removal {
  post: (ids: Code[]) => Promise<unknown>
  texts: RunTexts & Texts<'button' | 'question'>
}
