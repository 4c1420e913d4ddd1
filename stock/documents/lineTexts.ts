import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { formatDate } from '../batches/batchRules'
import type { LineFigure } from './frame/LineFigures.vue'
import type { PaperKind } from './paperKinds'
import { differenceOf, signed, type GoodsBatch, type StockPaperLine } from './paperLines'

// The isolation marks keep a date or a minus sign in order in a right-to-left line. The space doesn't break.
const chip = (label: TextKey, value: unknown) => `${translate(label)}\u00a0\u2068${value}\u2069`

export const goodsChips = ({ TypeDesc, GoodsTypeDesc, SpecType, Sku }: GoodsBatch) =>
  [TypeDesc || GoodsTypeDesc, SpecType, Sku].map((text) => text ?? '')

export const batchChips = ({ BatchNO, ProduceDate, ExpireDate }: GoodsBatch) => [
  chip('stockList.batch', BatchNO || translate('stockList.defaultBatch')),
  chip('stockList.produce', formatDate(ProduceDate)),
  chip('stockList.expire', formatDate(ExpireDate)),
]

export const stockChips = ({ name }: PaperKind, { StockQty, ToStockQty }: GoodsBatch) =>
  name === 'transfer'
    ? [chip('stockList.outStock', StockQty ?? 0), chip('stockList.inStock', ToStockQty ?? 0)]
    : [chip('stockList.stock', StockQty ?? 0)]

const figure = (label: TextKey, value: string | number, difference?: number): LineFigure => ({
  label: translate(label),
  value,
  difference,
})

const resultOf = (difference: number, none: string) =>
  difference ? translate(difference > 0 ? 'stockList.surplus' : 'stockList.loss') : none

/** The figures on a line's card. In a draft they stand beside the quantity field. */
export function figuresOf({ name }: PaperKind, line: StockPaperLine, canEdit: boolean) {
  const { quantity, StockQty, ToStockQty, BeforeStockQty, AdjustTypeDesc } = line
  if (name === 'transfer') {
    const stocks = [figure('stockList.outStock', StockQty), figure('stockList.inStock', ToStockQty)]
    return canEdit ? stocks : [figure('stockList.transOutQty', quantity), ...stocks]
  }
  if (name === 'adjust') {
    const difference = differenceOf(quantity, BeforeStockQty)
    return [
      canEdit ? figure('stockList.adjustBefore', BeforeStockQty) : figure('stockList.adjustAfter', quantity),
      figure('common.type', (!canEdit && AdjustTypeDesc) || resultOf(difference, '-'), difference),
      figure(canEdit ? 'stockList.diff' : 'stockList.qty', signed(difference), difference),
    ]
  }
  if (canEdit) return [figure('stockList.currentStock', StockQty)]
  if (name === 'out') return [figure('stockList.outQty', quantity), figure('stockList.outBeforeStock', StockQty)]
  const difference = differenceOf(quantity, StockQty)
  return [
    figure('stockList.beforeCheck', StockQty),
    figure('stockList.afterCheck', quantity),
    figure('stockList.adjustType', resultOf(difference, translate('stockList.noDiff')), difference),
    figure('stockList.adjustQty', signed(difference), difference),
  ]
}
