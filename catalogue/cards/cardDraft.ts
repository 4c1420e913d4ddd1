import { emptyCardContent, type CardContentMap } from '@/checkout/content/cardContent'
import { groupbyGroupNO, mergeContent } from '@/checkout/content/contentMap'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { mergeLines, mergerOf, type Versions } from '@/core/values/versions'
import { faultOf, type BenefitKind, type CardBenefits, type PurchaseBenefitMap } from '../benefits/benefits'
import type { Categorized, SaleCommissionSetting } from '../fields/fieldValues'
import type { DebitCardProduct, StoredBenefit } from './cardProducts'

/** One amount that a member can top up, with all that comes with it. */
export interface Tier {
  /** A tier keeps its number when others are removed. */
  CardIdx: number
  CardSalePrice: Amount
  CardGiveAmount: Amount
  GiveAmountWorkCommissionType: number
  commission: SaleCommissionSetting
  benefits: PurchaseBenefitMap
  gifts: CardContentMap
}

export interface CardDraft extends Omit<Categorized, 'CateType'> {
  CardDesc: string
  FirstConsumeDate: number
  SaleTag?: Code
  tiers: Tier[]
}

/** The discount trees in the order of posting, each with its root node. */
export const TREES = [
  { kind: 'goods', root: 'Goods', CateType: 1 },
  { kind: 'project', root: 'Project', CateType: 2 },
  { kind: 'times', root: 'Times', CateType: 3 },
] as const

const noBenefits = (): PurchaseBenefitMap => ({ goods: {}, project: {}, times: {} })

export const hasBenefits = ({ benefits }: Tier) => TREES.some(({ kind }) => Object.keys(benefits[kind]).length > 0)

function benefitsOf(rows: StoredBenefit[]) {
  const benefits = noBenefits()
  for (const row of rows) {
    // The first digit of a node's kind names its tree.
    const tree = TREES.find(({ CateType }) => String(row.Type).startsWith(String(CateType)))
    if (!tree) throw new Error(`Unknown kind of card benefit: ${row.Type}`)
    benefits[tree.kind][row.ContentID] = {
      id: row.ContentID,
      parent: row.CateNO,
      text: row.ContentDesc,
      CateType: tree.CateType,
      ContentType: row.Type,
      Price: row.ContentPrice,
      discount: { value: row.Discount, type: isCode(row.DiscountType, 2) ? 2 : 1 },
    }
  }
  return benefits
}

export function cardDraftOf(product: DebitCardProduct): CardDraft {
  const { CardDesc, CateNO, CateDesc, FirstConsumeDate, SaleTag, $1, $2, $3, $4 } = product
  const tiers = ($1 ?? []).map((tier): Tier => {
    const isOwn = ({ CardIdx }: { CardIdx: Code }) => isCode(CardIdx, tier.CardIdx)
    return {
      CardIdx: Number(tier.CardIdx),
      CardSalePrice: tier.CardSalePrice,
      CardGiveAmount: tier.CardGiveAmount,
      GiveAmountWorkCommissionType: Number(tier.GiveAmountWorkCommissionType),
      commission: { SaleCommission: tier.CardSaleCommission, SaleCommissionType: tier.CardSaleCommissionType },
      benefits: benefitsOf($4?.filter(isOwn) ?? []),
      gifts: groupbyGroupNO($2?.filter(isOwn) ?? [], $3?.filter(isOwn) ?? []),
    }
  })
  return { CardDesc, CateNO, CateDesc, FirstConsumeDate: Number(FirstConsumeDate), SaleTag, tiers }
}

/** The highest number that a stored tier of this card has ever had. */
export const lastIdxOf = ({ LastCardIdx, $1 }: DebitCardProduct) =>
  Math.max(Number(LastCardIdx ?? 0), ...($1 ?? []).map(({ CardIdx }) => Number(CardIdx)))

type Nodes = PurchaseBenefitMap[BenefitKind]
const mergeNodes = mergerOf<Nodes>()

const mergeTier = mergerOf<Tier>({
  benefits: mergerOf({ goods: mergeNodes, project: mergeNodes, times: mergeNodes }),
  gifts: mergeContent,
})

/**
 * Two people may have given the next number to different tiers, and one of them may have removed that tier again. One that
 * both have added has the same amount.
 */
function renumber({ opened, edited, stored }: Versions<Tier[]>, lastIdx: number) {
  const isNew = ({ CardIdx }: Tier) => !opened.some((tier) => tier.CardIdx === CardIdx)
  const others = stored.filter(isNew)
  let last = Math.max(lastIdx, ...edited.map(({ CardIdx }) => CardIdx))
  return edited.map((tier) => {
    if (!isNew(tier)) return tier
    const same = others.find(({ CardSalePrice }) => readAmount(CardSalePrice).eq(readAmount(tier.CardSalePrice)))
    return { ...tier, CardIdx: same?.CardIdx ?? (tier.CardIdx <= lastIdx ? ++last : tier.CardIdx) }
  })
}

/** All tiers discount the same nodes, so a tier that one has added takes over what the other has ticked or unticked. */
function shareTicks(tiers: Tier[], { opened, edited, stored }: Versions<Tier[]>): Tier[] {
  function share(kind: BenefitKind, benefits: Nodes): Nodes {
    const nodesOf = (version: Tier[]) => version.at(-1)?.benefits[kind] ?? {}
    const before = nodesOf(opened)
    const ticked = mergeNodes({ opened: before, edited: nodesOf(edited), stored: nodesOf(stored) })
    const kept = Object.entries(benefits).filter(([id]) => id in ticked || !(id in before))
    const added = Object.entries(ticked)
      .filter(([id]) => !(id in before) && !(id in benefits))
      .map(([id, node]) => [id, { ...node, discount: { value: 100, type: 1 } }])
    return Object.fromEntries([...kept, ...added])
  }
  return tiers.map((tier) => {
    const { goods, project, times } = tier.benefits
    const benefits = { goods: share('goods', goods), project: share('project', project), times: share('times', times) }
    return { ...tier, benefits }
  })
}

const mergeDrafts = mergerOf<CardDraft & Categorized>({
  tiers: (versions) =>
    shareTicks(
      mergeLines(versions, ({ CardIdx }) => CardIdx, mergeTier),
      versions,
    ),
})

/** `lastIdx` is the highest number that a tier had in the backend by now. */
export function mergeCards({ opened, edited, stored }: Versions<CardDraft & Categorized>, lastIdx: number) {
  const tiers = renumber({ opened: opened.tiers, edited: edited.tiers, stored: stored.tiers }, lastIdx)
  return mergeDrafts({ opened, edited: { ...edited, tiers }, stored })
}

/** The card pays for everything, at the full price. */
function everythingAtFullPrice(rootTexts: Record<BenefitKind, string>) {
  const benefits = noBenefits()
  for (const { kind, root, CateType } of TREES) {
    benefits[kind][root] = {
      id: root,
      parent: '#',
      text: rootTexts[kind],
      CateType,
      ContentType: CateType * 10 + 9,
      discount: { value: 100, type: 1 },
    }
  }
  return benefits
}

/**
 * Returns the tier that comes after these. It starts with its own copy of the first tier's discounts. Members may hold
 * tiers that were removed, so their numbers, up to `lastIdx`, are not given again.
 */
export function nextTier(tiers: Tier[], rootTexts: Record<BenefitKind, string>, lastIdx = 0): Tier {
  const [first] = tiers
  return {
    CardIdx: Math.max(lastIdx, ...tiers.map(({ CardIdx }) => CardIdx)) + 1,
    // Empty, so that nobody saves a top-up of 0 by accident.
    CardSalePrice: '',
    CardGiveAmount: 0,
    GiveAmountWorkCommissionType: 0,
    commission: { SaleCommission: 100, SaleCommissionType: 4 },
    benefits:
      first && hasBenefits(first) ? JSON.parse(JSON.stringify(first.benefits)) : everythingAtFullPrice(rootTexts),
    gifts: emptyCardContent(),
  }
}

/** Returns the first earlier tier with the same top-up amount. */
export const earlierTwin = (tiers: Tier[], tier: Tier) =>
  tiers
    .slice(0, tiers.indexOf(tier))
    .find((other) => readAmount(other.CardSalePrice).eq(readAmount(tier.CardSalePrice)))

/** Returns the first node whose discount can't be saved. */
export const faultyDiscount = ({ benefits }: Tier) =>
  TREES.flatMap(({ kind }) => Object.values(benefits[kind])).find(({ discount }) => faultOf(discount))

/** The tiers as the discount tree reads them. All tiers discount the same nodes, so the last one tells the ticks. */
export function benefitTreeOf(tiers: Tier[], currentCardIdx: number): CardBenefits {
  const ticked = (kind: BenefitKind) => Object.values(tiers.at(-1)?.benefits[kind] ?? {}).map(({ id }) => id)
  return {
    projectGoodsTimesModel: Object.fromEntries(tiers.map(({ CardIdx, benefits }) => [CardIdx, benefits])),
    projectGoodsTimesModel_ID: { goods_id: ticked('goods'), project_id: ticked('project'), times_id: ticked('times') },
    currentCardIdx: String(currentCardIdx),
  }
}
