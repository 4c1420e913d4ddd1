import { textsOf } from '@/core/language/language'
import { decimalText } from '@/core/values/money'
import { dateDigits } from '@/stock/batches/batchRules'
import { codesLine } from '../purchaseRules'
import {
  amountOf,
  hasBatchNO,
  hasDates,
  priceText,
  type LineField,
  type PurchaseGoods,
  type PurchaseLine,
} from './purchaseLines'

const t = textsOf('purchase')

const NAMED_AT_MOST = 5

export const goodsChips = (goods: PurchaseGoods) => [
  codesLine([t('goodsCode'), goods.GoodsNO]),
  codesLine([t('barcode'), goods.Barcode]),
  goods.TypeDesc || goods.CateDesc || '',
  goods.SpecType ?? '',
  goods.Sku ?? '',
]

export function trackingTags(goods: PurchaseGoods) {
  const tags = [hasBatchNO(goods) && t('batchManagement'), hasDates(goods) && t('expiryManagement')]
  const days = Number(goods.ShelfLifeDays)
  if (tags.some(Boolean) && days > 0) tags.push(t('shelfLifeDays', { days }))
  return tags.filter((tag) => tag !== false)
}

const LABELS = {
  Qty: 'purchaseQty',
  Price: 'purchasePrice',
  ReceiveQty: 'receivedQty',
  BatchNO: 'batchNo',
  ProduceDate: 'productionDate',
  ExpireDate: 'expiryDate',
} as const

/** Dates are shown as they are typed: eight digits. */
function valueOf(line: PurchaseLine, field: LineField) {
  if (field === 'ProduceDate' || field === 'ExpireDate') return dateDigits(line[field])
  return field === 'Price' ? priceText(line) : line[field]
}

export const fieldOf = (line: PurchaseLine, field: LineField) => ({
  label: t(LABELS[field]),
  value: valueOf(line, field),
})

export function figureOf(line: PurchaseLine, field: LineField) {
  const { label, value } = fieldOf(line, field)
  return { label, value: value === '' ? '-' : value }
}

export const subtotalOf = (quantity: number, { Price }: PurchaseLine) => decimalText(amountOf(quantity, Price), 2)

/** Returns the question about lines of which nothing arrived, or `undefined` if there are none. */
export function zeroReceiveQuestion(lines: PurchaseLine[]) {
  const names = lines
    .filter(({ ReceiveQty }) => !ReceiveQty)
    .map(({ GoodsDesc, GoodsNO, Barcode }) => GoodsDesc || GoodsNO || Barcode || '-')
  if (!names.length) return undefined
  const rest = names.length > NAMED_AT_MOST ? [t('moreGoods', { count: names.length })] : []
  return [t('zeroReceiveConfirm'), ...names.slice(0, NAMED_AT_MOST), ...rest].join('\n')
}
