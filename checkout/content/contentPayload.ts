import type { Code } from '@/core/backend/session'
import type { CardContentMap } from './cardContent'
import { contentRows, type ContentKind } from './contentMap'

/** A card or package that is sold, with the content that was changed for this sale, if it was. */
export interface SoldContent {
  CardID: Code
  IsCustom: 0 | 1
  content?: CardContentMap
}

const GOODS_FIELDS = ['GroupNO', 'NumberEnabled', 'Number', 'EndDaysEnabled', 'EndDays', 'EndDaysType'] as const
const SERVICE_FIELDS = [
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
  sold.flatMap(({ CardID, IsCustom, content }) =>
    contentRows(content?.[kind] ?? {}).map((row) => ({ ...row, CardID, IsCustom })),
  )

type Lists<Row, Field extends string & keyof Row, Prefix extends string> = {
  [Name in Field as `${Prefix}${Name}`]: Row[Name][]
}

/** One list for each field, with an element for each row. */
const lists = <Row, Field extends string & keyof Row, Prefix extends string>(
  rows: Row[],
  prefix: Prefix,
  fields: readonly Field[],
) =>
  Object.fromEntries(fields.map((field) => [prefix + field, rows.map((row) => row[field])])) as Lists<
    Row,
    Field,
    Prefix
  >

/** The content of all that is sold. One that nobody changed sends nothing, and the card or package keeps its own. */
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
  }
}
