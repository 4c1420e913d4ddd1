import { readAmount, type Amount } from '@/core/values/money'
import { readEncodedList, writeEncodedList } from '@/core/values/percentEscape'
import { mergeFields, mergeLines, type Versions } from '@/core/values/versions'
import { BUY_TYPE, type SaleAttrGroup, type SaleAttrOption } from '@/checkout/items/saleAttrs'

export interface TemplateDraft {
  /** The template's own group. Its name is the name of the template. */
  group: { name: string; buyType: number; item: SaleAttrOption[] }
  /** The editor doesn't show further groups, and writes them back unchanged. */
  others: SaleAttrGroup[]
}

export const blankTemplate = (): TemplateDraft => ({
  group: { name: '', buyType: BUY_TYPE.optional, item: [{ label: '', value: '' }] },
  others: [],
})

export function templateDraftOf(name?: string | null, SkuAttrJSON?: string | null): TemplateDraft {
  const [first = blankTemplate().group, ...others] = readEncodedList<SaleAttrGroup>(SkuAttrJSON)
  const item = (first.item ?? []).map((option) => ({ ...option, label: option.label ?? '', value: option.value ?? '' }))
  return { group: { ...first, name: name ?? '', buyType: Number(first.buyType) || BUY_TYPE.optional, item }, others }
}

/** Options are known by their name, so a renamed one is a new one. */
export function mergeTemplates<Draft extends TemplateDraft>(versions: Versions<Draft>): Draft {
  const { opened, edited, stored } = versions
  const merged = mergeFields(versions)
  const options = { opened: opened.group.item, edited: edited.group.item, stored: stored.group.item }
  return { ...merged, group: { ...merged.group, item: mergeLines(options, ({ label }) => label.trim()) } }
}

const isCharge = (value: Amount) => /^\d+(\.\d+)?$/.test(String(value).trim())

/** Returns the name of the message for the first mistake, or `undefined` if the template can be saved. */
export function findMistake({ group: { name, item } }: TemplateDraft) {
  if (!name.trim()) return 'groupRequired'
  if (!item.length) return 'optionRequired'
  const labels = item.map(({ label }) => label.trim())
  for (const [index, { label, value }] of item.entries()) {
    if (!label.trim()) return 'optionNameRequired'
    if (labels.indexOf(label.trim()) < index) return 'optionNameDuplicate'
    if (!isCharge(value)) return 'priceRequired'
  }
}

export function templateFields({ group, others }: TemplateDraft) {
  const name = group.name.trim()
  const item = group.item.map((option) => ({
    ...option,
    label: option.label.trim(),
    value: readAmount(option.value).toNumber(),
  }))
  return { SkuTemplateDesc: name, SkuAttrJSON: writeEncodedList([{ ...group, name, item }, ...others]) }
}
