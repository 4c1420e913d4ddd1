import { readAmount, type Amount } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'

/** A node of the discount tree: one item, a category, or all items of a kind. */
export interface BenefitNode {
  id: Code
  /** The parent's id; `#` for a root node. */
  parent: Code
  text: string
  /** 1 goods, 2 services, 3 packages. */
  CateType: Code
  /** A value up to 3 marks a single item of that kind. */
  ContentType: Code
  Price?: Amount
}

/** Type 1 holds the percentage of the price that is charged; type 2 holds a fixed price. */
export interface Discount {
  value: Amount
  type: 1 | 2
}

/**
 * Returns why a discount can't be saved, by the name of its text. An emptied one would make its items free, and a
 * percentage above 100 would make them dearer.
 */
export function faultOf({ value, type }: Discount) {
  if ((value ?? '') === '') return 'valueRequired'
  return isCode(type, 1) && readAmount(value).gt(100) ? 'valueMax100' : undefined
}

/** An item or category that a card discounts, with its discount. */
export type PurchaseBenefit = BenefitNode & { discount: Discount }

export type BenefitKind = 'project' | 'goods' | 'times'

/** The discounts of one top-up amount, by node id. */
export type PurchaseBenefitMap = Record<BenefitKind, Record<string, PurchaseBenefit>>

/** All top-up amounts of a card discount the same items, but each has its own rates. */
export interface CardBenefits {
  projectGoodsTimesModel: Record<string, PurchaseBenefitMap>
  currentCardIdx: string
  /** The nodes that are ticked. */
  projectGoodsTimesModel_ID: Record<`${BenefitKind}_id`, Code[]>
}

/** A node whose box was tapped, and whether it was ticked before. */
export interface CheckedNode {
  data: BenefitNode
  checked: boolean
}

/** Ticks or unticks a node for all top-up amounts of the card at once. */
export function checkBenefit(
  { projectGoodsTimesModel, projectGoodsTimesModel_ID: ticked }: CardBenefits,
  { data, checked }: CheckedNode,
  kind: BenefitKind,
) {
  const { id, parent, text, CateType, ContentType, Price } = data
  for (const { [kind]: benefits } of Object.values(projectGoodsTimesModel)) {
    if (checked) delete benefits[id]
    else benefits[id] ??= { id, parent, text, CateType, ContentType, Price, discount: { value: 100, type: 1 } }
  }
  const others = ticked[`${kind}_id`].filter((other) => !isCode(other, id))
  ticked[`${kind}_id`] = checked ? others : [...others, id]
}
