// What cards give and packages hold, as the editors read and post it.

import { numberOf } from '../forms'
import type { ContentTerms, MerchantData, ServiceTerms } from '../model'
import type { Parameters } from '../server'

/**
 * The names are kept as literals, so that numbersOf can return a record with exactly these keys.
 */
const TERMS = ['Number', 'NumberEnabled', 'EndDays', 'EndDaysType', 'EndDaysEnabled'] as const
const USES = [
  'LENumber',
  'LEWorkCommission',
  'LEWorkCommissionType',
  'GEEnabled',
  'GENumber',
  'GEWorkCommission',
  'GEWorkCommissionType',
] as const

/** What is posted about each product and each service of a card or package. */
export const GOODS_TERMS = [...TERMS, 'GroupNO'] as const
export const SERVICE_TERMS = [...GOODS_TERMS, ...USES, 'ExtWorkCommission'] as const

/**
 * Each listed field ends up in the result, even if the row lacks it; numberOf then gets undefined.
 */
const numbersOf = <Field extends string>(row: Parameters, fields: readonly Field[]) =>
  Object.fromEntries(fields.map((field) => [field, numberOf(row[field])])) as Record<Field, number>

type Terms = ContentTerms & { CardIdx: number }

/**
 * GroupNO stays text, while all the other terms become numbers.
 */
const termsOf = (row: Parameters) =>
  ({
    GroupNO: String(row.GroupNO ?? ''),
    ...numbersOf(row, ['CardIdx', ...TERMS, 'ExtWorkCommission']),
  }) as Terms

/** The ids come in a list of their own. */
export const postedServices = (ids: unknown[] = [], rows: Parameters[]) =>
  ids.map((id, index) => {
    // Ids and rows belong together by position. With two ids and one row, the second id is kept
    // and its terms are built from an empty row.
    const row = rows[index] ?? {}
    return {
      ...termsOf(row),
      ...(numbersOf(row, USES) as Omit<ServiceTerms, keyof ContentTerms>),
      ProjectID: String(id),
    }
  })

/**
 * Pairs ids and rows by position, as postedServices does, but without the USES fields.
 */
export const postedGoods = (ids: unknown[] = [], rows: Parameters[]) =>
  ids.map((id, index) => ({ ...termsOf(rows[index] ?? {}), GoodsID: String(id) }))

/**
 * Names are looked up on reading and put on copies, so the stored rows hold ids only. An unknown
 * id gets an empty name.
 */
export const withServiceNames = <Row extends { ProjectID: string }>({ services }: MerchantData, rows: Row[]) =>
  rows.map((row) => ({
    ...row,
    ProjectDesc: services.find(({ ProjectID }) => ProjectID === row.ProjectID)?.ProjectDesc ?? '',
  }))

/**
 * Deleted goods still give their name here, since SaleTag is not checked.
 */
export const withGoodsNames = <Row extends { GoodsID: string }>({ goods }: MerchantData, rows: Row[]) =>
  rows.map((row) => ({ ...row, GoodsDesc: goods.find(({ GoodsID }) => GoodsID === row.GoodsID)?.GoodsDesc ?? '' }))
