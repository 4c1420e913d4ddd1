import type { Code } from '@/core/values/codes'
import type { GoodsRow } from './goods'

const GOODS_PER_RUN = 10

/**
 * The goods without a picture, and those of them to search for next. Goods that were searched for in vain are passed
 * over while others are waiting; otherwise ten of them would block the rest for good.
 */
export function missingPictures<Row extends Pick<GoodsRow, 'GoodsID' | 'Url0'>>(rows: Row[], searched: Set<Code>) {
  const missing = rows.filter(({ Url0 }) => !Url0)
  const waiting = missing.filter(({ GoodsID }) => !searched.has(GoodsID))
  return { count: missing.length, next: (waiting.length ? waiting : missing).slice(0, GOODS_PER_RUN) }
}
