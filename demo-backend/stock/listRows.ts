import { finds, isAll, passes } from '../filters'
import type { Goods, MerchantData } from '../model'
import type { Parameters } from '../server'

/** The goods that pass a list's filters by id and search text, by their ids. */
export const goodsIn = ({ goods }: MerchantData, { GoodsID, GoodsDesc }: Parameters) =>
  new Map<string, Goods>(
    goods
      .filter((item) => passes(item.GoodsID, GoodsID) && finds(GoodsDesc, item.GoodsDesc, item.GoodsNO, item.Barcode))
      .map((item) => [item.GoodsID, item]),
  )

/** Whether a record was made on one of the days asked for, the last one included. */
export function isInPeriod({ CreateDate }: { CreateDate: string }, { BegDate, EndDate }: Parameters) {
  const day = CreateDate.slice(0, 10)
  return (isAll(BegDate) || day >= BegDate) && (isAll(EndDate) || day <= EndDate)
}

/** Of two records of the same second, the later one comes first too. */
export const newestFirst = <Row extends { CreateDate: string }>(rows: Row[]) =>
  rows.toReversed().sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
