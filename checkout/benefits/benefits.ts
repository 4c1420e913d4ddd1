import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/backend/session'

/** An item, a category, or all of a kind. */
export interface BenefitNode {
  id: Code
  /** `#` above everything. */
  parent: Code
  text: string
  /** 1 goods, 2 services, 3 packages. */
  CateType: Code
  /** Up to 3 it is one item of that kind. */
  ContentType: Code
  Price?: Amount
}

/** With type 1 the percentage of the price that is charged, with 2 the price itself. */
export interface Discount {
  value: Amount
  type: 1 | 2
}

/** What a card makes cheaper. */
export type PurchaseBenefit = BenefitNode & { discount: Discount }

export type BenefitKind = 'project' | 'goods' | 'times'

/** By node id, for one top-up amount. */
export type PurchaseBenefitMap = Record<BenefitKind, Record<string, PurchaseBenefit>>

/** All top-up amounts of a card make the same things cheaper, each by its own discounts. */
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

/** Makes a node cheaper with each top-up amount, or with none. */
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
  const others = ticked[`${kind}_id`].filter((other) => String(other) !== String(id))
  ticked[`${kind}_id`] = checked ? others : [...others, id]
}
