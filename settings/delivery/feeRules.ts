/*
 * Converts a store's delivery terms and its flat list of fees into a draft with one rule list per
 * kind, and converts that draft back into the form to post. `feeDraft` fills in the defaults,
 * `shownSections` picks the kinds that fit the store's type, and `findUnnamed` checks only those.
 * `feeForm` ignores that choice and writes out every section.
 */
import { isCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { DeliveryTerms, StoredFee } from './fees'

export interface FeeRule {
  Desc: string
  RuleType: number
  LEAmount: Amount
  Fee: Amount
}

/** Each kind of fee, with the names of its texts. */
const FEE_SECTIONS = [
  {
    key: 'CateringFee1',
    title: 'localDeliveryFee',
    shortTitle: 'localDeliveryFeeShort',
    add: 'addLocalDeliveryFee',
    empty: 'noLocalDeliveryFee',
    askRemove: 'deleteLocalConfirm',
  },
  {
    key: 'CateringFee2',
    title: 'pickupFee',
    shortTitle: 'pickupFee',
    add: 'addPickupFee',
    empty: 'noPickupFee',
    askRemove: 'deletePickupConfirm',
  },
  {
    key: 'CateringFee4',
    title: 'expressFee',
    shortTitle: 'expressFeeShort',
    add: 'addExpressFee',
    empty: 'noExpressFee',
    askRemove: 'deleteExpressConfirm',
  },
] as const

export type FeeSection = (typeof FEE_SECTIONS)[number]

export interface FeeDraft extends Record<FeeSection['key'], FeeRule[]> {
  store: DeliveryTerms
}

export const newRule = (): FeeRule => ({ Desc: '', RuleType: 1, LEAmount: 0, Fee: 0 })

export function feeDraft(store: Partial<DeliveryTerms>, fees: StoredFee[]): FeeDraft {
  const rulesOf = (type: number) =>
    fees
      .filter(({ FeeType }) => Number(FeeType) === type)
      .map(({ FeeDesc, Desc, RuleType, LEAmount, Fee }) => ({
        Desc: FeeDesc || Desc || '',
        RuleType: Number(RuleType) || 1,
        LEAmount: LEAmount ?? 0,
        Fee: Fee ?? 0,
      }))
  return {
    store: {
      ...store,
      Type: store.Type ?? 0,
      DistributionOrderAmount: store.DistributionOrderAmount ?? 0,
      DistributionKM: store.DistributionKM ?? 20,
      DistributionDay: Number(store.DistributionDay ?? 0),
    },
    CateringFee1: rulesOf(1),
    CateringFee2: rulesOf(2),
    CateringFee4: rulesOf(4),
  }
}

/** A store either ships its orders, or has them delivered and picked up. */
export const shownSections = ({ store }: FeeDraft) =>
  FEE_SECTIONS.filter(({ key }) => (key === 'CateringFee4') === isCode(store.Type, 1))

/** Returns the first shown rule that has no name. Its `position` counts from 1. */
export function findUnnamed(draft: FeeDraft) {
  for (const section of shownSections(draft)) {
    // `findIndex` gives -1 when all rules are named, so adding 1 makes that 0, and the section is
    // skipped.
    const position = draft[section.key].findIndex(({ Desc }) => !Desc.trim()) + 1
    if (position) return { section, position }
  }
}

/** A save replaces all of the store's rules, so those of a hidden section are sent too. */
export function feeForm(draft: FeeDraft, StoreID?: Code): Record<string, unknown> {
  const record = Object.entries(draft.store).filter(([field]) => !field.startsWith('$'))
  // Each rule is spread over five parallel lists, and its index ties the entries together. All
  // five must keep the same length and order, so a blank fee is sent as 0, not left out.
  const columns = FEE_SECTIONS.flatMap(({ key }) => [
    [`${key}Desc`, draft[key].map(({ Desc }) => Desc.trim())],
    [`${key}Fee`, draft[key].map(({ Fee }) => Fee || 0)],
    [`${key}RuleType`, draft[key].map(({ RuleType }) => RuleType)],
    [`${key}LEAmount`, draft[key].map(({ LEAmount }) => LEAmount || 0)],
    [`${key}Idx`, draft[key].map((_rule, index) => index)],
  ])
  // `StoreID` comes last so that it overrides the one in the loaded record.
  return { ...Object.fromEntries([...record, ...columns]), StoreID }
}
