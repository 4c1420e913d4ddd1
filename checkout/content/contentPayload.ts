import type { Code } from '@/core/values/codes'
import type { CardContentMap } from './cardContent'
import { contentRows, type ContentKind } from './contentMap'

/** A card or package being sold, with its content if that was edited for this sale. */
export interface SoldContent {
  CardID: Code
  /** The tier of a card. */
  CardIdx?: number
  IsCustom: 0 | 1
  content?: CardContentMap
}

export const GOODS_FIELDS = ['GroupNO', 'NumberEnabled', 'Number', 'EndDaysEnabled', 'EndDays', 'EndDaysType'] as const
export const SERVICE_FIELDS = [
  ...GOODS_FIELDS,
  'GEEnabled',
  'GENumber',
  'GEWorkCommission',
  'GEWorkCommissionType',
  'LENumber',
  'LEWorkCommission',
  'LEWorkCommissionType',
] as const

const rowsOf = (sold: SoldContent[], kind: ContentKind) =>
  sold.flatMap(({ content, ...product }) => contentRows(content?.[kind] ?? {}).map((row) => ({ ...row, ...product })))

type Lists<Row, Field extends string & keyof Row, Prefix extends string> = {
  [Name in Field as `${Prefix}${Name}`]: Row[Name][]
}

/** Turns rows into one array per field, as the backend expects them. */
export const lists = <Row, Field extends string & keyof Row, Prefix extends string>(
  rows: Row[],
  prefix: Prefix,
  fields: readonly Field[],
) =>
  Object.fromEntries(fields.map((field) => [prefix + field, rows.map((row) => row[field])])) as Lists<
    Row,
    Field,
    Prefix
  >

/** Returns the fields for edited content. Unedited cards and packages send none, so the backend uses their defaults. */
export function contentFields(sold: SoldContent[]) {
  const services = rowsOf(sold, 'service')
  const goods = rowsOf(sold, 'goods')
  return {
    ProjectID: services.map(({ id }) => id),
    ...lists(services, 'Project_', ['CardID', 'IsCustom', ...SERVICE_FIELDS]),
    Project_ExtWorkCommission: services.map(() => 0),
    GoodsID: goods.map(({ id }) => id),
    ...lists(goods, 'Goods_', ['CardID', 'IsCustom', ...GOODS_FIELDS]),
    Goods_TimesID: [],
    ...(sold.some(({ CardIdx }) => CardIdx !== undefined) && {
      ...lists(services, 'Project_', ['CardIdx']),
      ...lists(goods, 'Goods_', ['CardIdx']),
    }),
  }
}
