// The choices are kept in plain objects on purpose: their key order (integers first, then as they were set) is the order
// of the option text and of the key by which equal choices merge.

import { BUY_TYPE, type SaleAttrGroup, type SaleAttrOption } from '@/checkout/items/saleAttrs'
import { sumOf } from '@/checkout/order/totals'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { readEncodedList } from '@/core/values/percentEscape'
import type { MenuItem } from './menu'

/** One way in which the variants of a dish differ, such as the size. */
export interface SpecAttribute {
  name: string
  item?: Array<{ label: string }>
}

/** A dish while its variant and options are being chosen. */
export interface OptionDraft {
  goods: MenuItem
  variants: MenuItem[]
  attributes: SpecAttribute[]
  groups: SaleAttrGroup[]
  /** The marked label of each attribute. */
  labels: Array<string | undefined>
  /** What would be ordered: the dish, or one of its variants. `undefined` until the labels select a variant. */
  record?: MenuItem
  /** The chosen options, by group name and label. */
  data: Record<string, { buyType?: Code; data: Record<string, { qty: number; price: Amount }> }>
}

/** The options of one piece. */
export interface OptionSelection {
  /** Their extra charge. */
  amount: number
  text: string
  /** Equal for equal choices. */
  kv: string
}

export interface ChosenGoods extends MenuItem {
  checked: OptionSelection
}

export const NO_OPTIONS: OptionSelection = { amount: 0, text: '', kv: '' }

export const optionGroupsOf = ({ SaleSkuAttrJSON }: MenuItem) => readEncodedList<SaleAttrGroup>(SaleSkuAttrJSON)

/** Groups that need a choice start with their first option. */
export function startOptions(goods: MenuItem, variants: MenuItem[] = []) {
  const attributes = readEncodedList<SpecAttribute>(goods.SkuAttrJSON)
  const draft: OptionDraft = {
    goods,
    variants,
    attributes,
    groups: optionGroupsOf(goods),
    labels: attributes.map(() => undefined),
    record: variants.length ? undefined : goods,
    data: {},
  }
  for (const group of draft.groups) {
    const first = group.item?.[0]
    if (first && isCode(group.buyType, BUY_TYPE.single, BUY_TYPE.multiple)) tapOption(draft, group, first)
  }
  return draft
}

/** Marks or clears a label. While a label is missing the earlier variant stays; a full set selects its own or none. */
export function tapLabel(draft: OptionDraft, attribute: number, label: string) {
  const { labels, variants } = draft
  labels[attribute] = labels[attribute] === label ? undefined : label
  if (!variants.length) return
  const marked = labels.filter((own) => own !== undefined)
  const matches = variants.filter(({ Sku }) => isCode(Sku, marked.join(';')))
  if (matches.length === 1) draft.record = matches[0]
  else if (marked.length === labels.length) draft.record = undefined
}

export const optionQty = ({ data }: OptionDraft, { name }: SaleAttrGroup, { label }: SaleAttrOption) =>
  data[name]?.data[label]?.qty ?? 0

export function tapOption(draft: OptionDraft, group: SaleAttrGroup, option: SaleAttrOption) {
  const { name, buyType } = group
  if (!isCode(buyType, ...Object.values(BUY_TYPE))) return
  draft.data[name] ??= { buyType, data: {} }
  const choice = draft.data[name]
  if (!optionQty(draft, group, option)) {
    if (isCode(buyType, BUY_TYPE.single)) choice.data = {}
    choice.data[option.label] = { qty: 1, price: option.value }
    return
  }
  const hasOthers = Object.keys(choice.data).length > 1
  const mayRemove = isCode(buyType, BUY_TYPE.optional) || (isCode(buyType, BUY_TYPE.multiple) && hasOthers)
  if (mayRemove) delete choice.data[option.label]
}

/** Changes the quantity of a chosen option. At 0 it is removed, and so is its group if that is then empty. */
export function countOption({ data }: OptionDraft, { name }: SaleAttrGroup, { label }: SaleAttrOption, step: 1 | -1) {
  const options = data[name]?.data
  if (!options?.[label]) return
  options[label].qty += step
  if (!options[label].qty) delete options[label]
  if (!Object.keys(options).length) delete data[name]
}

export function selectionOf({ data }: OptionDraft): OptionSelection {
  const parts = Object.entries(data).flatMap(([name, choice]) =>
    Object.entries(choice.data).map(([label, { qty, price }]) => ({
      name,
      text: isCode(choice.buyType, BUY_TYPE.quantities) ? `${label}x${qty}` : label,
      amount: readAmount(price).times(qty),
    })),
  )
  return {
    amount: sumOf(parts.map(({ amount }) => amount)).toNumber(),
    text: parts.map(({ text }) => text).join('、'),
    kv: parts.map(({ name, text }) => `${name}=${text}`).join(';'),
  }
}

/** Returns what is to be added, under the name of the dish, or `undefined` while no variant is selected. */
export const chosenGoodsOf = (draft: OptionDraft): ChosenGoods | undefined =>
  draft.record && { ...draft.record, GoodsDesc: draft.goods.GoodsDesc, checked: selectionOf(draft) }
