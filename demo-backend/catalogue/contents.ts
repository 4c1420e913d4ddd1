// What cards give and packages hold, as the editors read and post it.

import { numberOf, rowsOf } from '../forms'
import type { ContentTerms, MerchantData, ServiceTerms } from '../model'
import type { Parameters } from '../server'

const TERMS = ['Number', 'NumberEnabled', 'EndDays', 'EndDaysType', 'EndDaysEnabled', 'ExtWorkCommission'] as const
const USES = [
  'LENumber',
  'LEWorkCommission',
  'LEWorkCommissionType',
  'GEEnabled',
  'GENumber',
  'GEWorkCommission',
  'GEWorkCommissionType',
] as const

const numbersOf = <Field extends string>(row: Parameters, fields: readonly Field[]) =>
  Object.fromEntries(fields.map((field) => [field, numberOf(row[field])])) as Record<Field, number>

type Terms = ContentTerms & { CardIdx: number }

const termsOf = (row: Parameters) =>
  ({ GroupNO: String(row.GroupNO ?? ''), CardIdx: numberOf(row.CardIdx), ...numbersOf(row, TERMS) }) as Terms

/** The ids come in a list of their own, the terms beside it under a prefix. */
export function postedServices(form: Parameters, ids: string, prefix: string) {
  const rows = rowsOf({ ...form, [`${prefix}id`]: form[ids] }, ['id', 'GroupNO', 'CardIdx', ...TERMS, ...USES], prefix)
  return rows.map((row) => ({
    ...termsOf(row),
    ...(numbersOf(row, USES) as Omit<ServiceTerms, keyof ContentTerms>),
    ProjectID: String(row.id),
  }))
}

export function postedGoods(form: Parameters, ids: string, prefix: string) {
  const rows = rowsOf({ ...form, [`${prefix}id`]: form[ids] }, ['id', 'GroupNO', 'CardIdx', ...TERMS], prefix)
  return rows.map((row) => ({ ...termsOf(row), GoodsID: String(row.id) }))
}

export const withServiceNames = <Row extends { ProjectID: string }>({ services }: MerchantData, rows: Row[]) =>
  rows.map((row) => ({
    ...row,
    ProjectDesc: services.find(({ ProjectID }) => ProjectID === row.ProjectID)?.ProjectDesc ?? '',
  }))

export const withGoodsNames = <Row extends { GoodsID: string }>({ goods }: MerchantData, rows: Row[]) =>
  rows.map((row) => ({ ...row, GoodsDesc: goods.find(({ GoodsID }) => GoodsID === row.GoodsID)?.GoodsDesc ?? '' }))
