/*
 * Turns the content edited for a sale into the backend's fields, with names starting in Project_
 * for services and Goods_ for goods. `rowsOf` first flattens cards, entries and groups into one
 * row per item, and `columns` then receives these rows with one reader per field. Services and
 * goods are flattened separately, so the positions in one set of fields say nothing about the
 * other.
 */
import { readAmount } from '@/core/money'
import type { Code } from '@/core/session'
import type { CardContentEntry, CardContentMap } from './cardContent'
import { columns } from './orderPayload'

/** A card or package that is sold, with the content that was changed for this sale, if it was. */
export interface SoldContent {
  CardID: Code
  IsCustom: 0 | 1
  /**
   * Without it the card or package yields no rows, even if `IsCustom` is 1.
   */
  content?: CardContentMap
}

/** A group of alternatives gives a row for each of them. */
const rowsOf = (sold: SoldContent[], kind: 'service' | 'goods') =>
  sold.flatMap(({ CardID, IsCustom, content }) =>
    Object.values(content?.[kind] ?? {}).flatMap((entry) =>
      [entry.id].flat().map((id) => ({ id, entry, CardID, IsCustom })),
    ),
  )

/**
 * Derived from `rowsOf`, so the readers below follow when a row gains or loses a property.
 */
type Row = ReturnType<typeof rowsOf>[number]

/**
 * Wraps a reader of an entry into a reader of a row and converts the amount to a plain number. The
 * reader may return undefined, as it does for an entry without commission.
 */
const numberOf = (read: (entry: CardContentEntry) => Parameters<typeof readAmount>[0]) => (row: Row) =>
  readAmount(read(row.entry)).toNumber()

/** The content of all that is sold. One that nobody changed sends nothing, and the card or package keeps its own. */
export const contentFields = (sold: SoldContent[]) => ({
  ...columns(rowsOf(sold, 'service'), {
    ProjectID: ({ id }) => id,
    Project_CardID: ({ CardID }) => CardID,
    Project_IsCustom: ({ IsCustom }) => IsCustom,
    // Flattening separates the alternatives, and this number is what still ties them together: a
    // group with ids 4 and 7 gives two rows with the same number.
    Project_GroupNO: ({ entry }) => entry.groupno,
    Project_NumberEnabled: ({ entry }) => entry.number.NumberEnabled,
    Project_Number: numberOf(({ number }) => number.value),
    Project_EndDaysEnabled: ({ entry }) => entry.limit_day.EndDaysEnabled,
    Project_EndDays: numberOf(({ limit_day }) => limit_day.EndDays),
    Project_EndDaysType: ({ entry }) => entry.limit_day.EndDaysType,
    // An entry without a later commission reports it as switched off.
    Project_GEEnabled: ({ entry }) => entry.geWorkCommission?.GEEnabled ?? 0,
    Project_GENumber: numberOf(({ geWorkCommission }) => geWorkCommission?.GENumber),
    Project_GEWorkCommission: numberOf(({ geWorkCommission }) => geWorkCommission?.WorkCommission),
    Project_GEWorkCommissionType: ({ entry }) => entry.geWorkCommission?.WorkCommissionType ?? 0,
    Project_LENumber: numberOf(({ leWorkCommission }) => leWorkCommission?.LENumber),
    Project_LEWorkCommission: numberOf(({ leWorkCommission }) => leWorkCommission?.WorkCommission),
    Project_LEWorkCommissionType: ({ entry }) => entry.leWorkCommission?.WorkCommissionType ?? 0,
    // Fixed at 0 for services, whatever the entry holds.
    Project_ExtWorkCommission: () => 0,
  }),
  ...columns(rowsOf(sold, 'goods'), {
    // Goods send no commission fields, only their terms of use.
    GoodsID: ({ id }) => id,
    Goods_CardID: ({ CardID }) => CardID,
    Goods_IsCustom: ({ IsCustom }) => IsCustom,
    Goods_GroupNO: ({ entry }) => entry.groupno,
    Goods_NumberEnabled: ({ entry }) => entry.number.NumberEnabled,
    Goods_Number: numberOf(({ number }) => number.value),
    Goods_EndDaysEnabled: ({ entry }) => entry.limit_day.EndDaysEnabled,
    Goods_EndDays: numberOf(({ limit_day }) => limit_day.EndDays),
    Goods_EndDaysType: ({ entry }) => entry.limit_day.EndDaysType,
  }),
  Goods_TimesID: [],
})
