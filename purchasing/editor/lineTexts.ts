/*
 * Turns products and purchase lines into the translated texts that the editor shows, and leaves
 * the lines themselves unchanged. A field's label and value come from one place, and the variant
 * for figures builds on it. The questions before a receipt share one layout: the question first,
 * then at most five product texts, each on its own line.
 */
import { textsOf } from '@/core/language/language'
import { decimalText, readAmount } from '@/core/values/money'
import { groupsOf } from '@/core/values/records'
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
  // A missing shelf life becomes `NaN`, which is not above 0, so it adds no tag.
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

/**
 * Replaces only the empty text by a dash: a quantity of 0 still shows as 0.
 */
export function figureOf(line: PurchaseLine, field: LineField) {
  const { label, value } = fieldOf(line, field)
  return { label, value: value === '' ? '-' : value }
}

export const subtotalOf = (quantity: number, { Price }: PurchaseLine) => decimalText(amountOf(quantity, Price), 2)

const anyNameOf = ({ GoodsDesc, GoodsNO, Barcode }: PurchaseLine) => GoodsDesc || GoodsNO || Barcode || '-'

function questionAbout(question: string, products: string[]) {
  // The count is that of all products, not of those left over: 7 products give five names and the
  // number 7.
  const rest = products.length > NAMED_AT_MOST ? [t('moreGoods', { count: products.length })] : []
  return [question, ...products.slice(0, NAMED_AT_MOST), ...rest].join('\n')
}

/** Returns the question about lines of which nothing arrived, or `undefined` if there are none. */
export function zeroReceiveQuestion(lines: PurchaseLine[]) {
  const names = lines.filter(({ ReceiveQty }) => !ReceiveQty).map(anyNameOf)
  return names.length ? questionAbout(t('zeroReceiveConfirm'), names) : undefined
}

/** Returns the last question before a receipt. It names the products of which more or less arrived than was purchased. */
export function receiptQuestion(question: string, lines: PurchaseLine[]) {
  const total = (quantities: number[]) => readAmount(quantities.reduce((sum, quantity) => sum + quantity, 0)).toFixed()
  const differences = groupsOf(lines, ({ GoodsID }) => GoodsID).flatMap((batches) => {
    // A further batch row carries a `Qty` of its own that was never ordered, so only the other
    // rows count. With 10 ordered and batches of 6 and 4, both sums are 10 and the product isn't
    // named.
    const purchased = total(batches.flatMap(({ IsNewBatchRow, Qty }) => (IsNewBatchRow ? [] : Qty)))
    const received = total(batches.map(({ ReceiveQty }) => ReceiveQty))
    // A product of which nothing arrived is left to `zeroReceiveQuestion`.
    if (purchased === received || received === '0') return []
    return codesLine(['', anyNameOf(batches[0])], [t('purchaseQty'), purchased], [t('receivedQty'), received])
  })
  return questionAbout(question, differences)
}
