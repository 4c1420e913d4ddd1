import { isCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

export const RULE = { perTable: 1, perGuest: 2 } as const

/** Goods that are put on the bill when a table is opened. */
export interface TableRequiredItem {
  GoodsID: string
  GoodsDesc: string
  CateDesc: string
  Price: Amount
  RuleType: number
  /** Portions. A text while it is being typed. */
  RuleQty: number | string
}

/** An item as the backend or the goods picker gives it. */
export interface ItemRecord {
  GoodsID?: Code | null
  GoodsDesc?: string | null
  CateDesc?: string | null
  Price?: Amount
  RuleType?: Code | null
  RuleQty?: Code | null
}

type Columns = { [Field in keyof ItemRecord]: Array<ItemRecord[Field]> }

/** Backends answer with rows, a bare list, a result set or one array per field. */
export type ItemsAnswer = ItemRecord[] | ({ StdQuery?: ItemRecord[]; $1?: ItemRecord[] } & Columns) | null

export const portionsOf = ({ RuleQty }: ItemRecord) => Number(RuleQty) || 1

const itemOf = (record: ItemRecord): TableRequiredItem => ({
  GoodsID: String(record.GoodsID ?? ''),
  GoodsDesc: record.GoodsDesc ?? '',
  CateDesc: record.CateDesc ?? '',
  Price: record.Price ?? '',
  RuleType: Number(record.RuleType) || RULE.perTable,
  RuleQty: portionsOf(record),
})

function recordsOf({ GoodsID, GoodsDesc, CateDesc, Price, RuleType, RuleQty }: Columns): ItemRecord[] {
  const lengths = [GoodsID, GoodsDesc, RuleType, RuleQty].map((column) => (Array.isArray(column) ? column.length : 0))
  return Array.from({ length: Math.max(...lengths) }, (_, index) => ({
    GoodsID: GoodsID?.[index],
    GoodsDesc: GoodsDesc?.[index],
    CateDesc: CateDesc?.[index],
    Price: Price?.[index],
    RuleType: RuleType?.[index],
    RuleQty: RuleQty?.[index],
  }))
}

export function readItems(answer: ItemsAnswer) {
  const records = Array.isArray(answer) ? answer : (answer?.StdQuery ?? answer?.$1 ?? recordsOf(answer ?? {}))
  return records.map(itemOf)
}

/** One item per ticked key, in the order of ticking. An item that was there before keeps its rule and portions. */
export const applyTicks = (ticked: string[], items: TableRequiredItem[], goods: ItemRecord[]) =>
  ticked.map(
    (key) =>
      items.find(({ GoodsID }) => GoodsID === key) ?? itemOf(goods.find(({ GoodsID }) => isCode(GoodsID, key)) ?? {}),
  )

/** The items as they are posted, one array per field. Items without goods are left out. */
export function columnsOf(items: TableRequiredItem[]) {
  const posted = items.map(itemOf).filter(({ GoodsID }) => GoodsID)
  return {
    GoodsID: posted.map(({ GoodsID }) => GoodsID),
    RuleType: posted.map(({ RuleType }) => RuleType),
    RuleQty: posted.map(({ RuleQty }) => RuleQty),
  }
}
