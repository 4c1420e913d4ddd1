import { isPaidInFull } from '@/checkout/payment/paySplit'
import { isPercentage, topUpPayFields, type TopUp } from '@/checkout/payment/topUp'
import type { Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { nameToSave } from './identity'
import type { Grade, Identity, NewMember } from './memberRecord'

export type MemberDraft = Identity & Grade & Pick<NewMember, 'Birth' | 'PlateNum'>

export const blankMember = (): MemberDraft => ({
  MemberNO: '',
  UserName: '',
  Mobile: '',
  Mail: '',
  Birth: '',
  GradeNO: '',
  GradeDesc: '',
  PlateNum: '',
})

const NO_DISCOUNT = 100

const hasAmount = ({ DebitAmount }: TopUp) => readAmount(DebitAmount).gt(0)

/** Returns the first reason why the opening top-up can't be saved. Without an amount, its payment doesn't matter. */
export function findOpeningFault(topUp: TopUp) {
  if (readAmount(topUp.DebitAmount).lt(0)) return 'debitInvalid'
  if (!isPercentage(topUp.ProjectDiscount)) return 'serviceDiscountInvalid'
  if (!isPercentage(topUp.GoodsDiscount)) return 'goodsDiscountInvalid'
  if (hasAmount(topUp) && !isPaidInFull(topUp.pay)) return 'paymentEqual'
}

const percentOf = (typed: Amount) => (typed === '' ? NO_DISCOUNT : readAmount(typed).toNumber())

function openingFields(topUp: TopUp) {
  const { Amount: _due, ...parts } = topUpPayFields(topUp.pay)
  // The payment keeps its last figures when the amount is cleared. No money may be taken for nothing.
  const nothing = Object.fromEntries(Object.keys(parts).map((part) => [part, 0]))
  return {
    DebitAmount: readAmount(topUp.DebitAmount).toNumber(),
    ProjectDiscount: percentOf(topUp.ProjectDiscount),
    GoodsDiscount: percentOf(topUp.GoodsDiscount),
    ...(hasAmount(topUp) ? parts : nothing),
  }
}

/** Returns what is posted. `topUp` is given only if the page offers an opening top-up. */
export function newMemberForm(
  { Mail, UserName, ...draft }: MemberDraft,
  { abroad, StoreID, topUp }: { abroad: boolean; StoreID: Code; topUp?: TopUp },
): NewMember {
  return {
    ...draft,
    UserName: nameToSave(UserName, { abroad }),
    ...(abroad && { Mail }),
    ...(topUp ? openingFields(topUp) : { DebitAmount: 0, ProjectDiscount: NO_DISCOUNT, GoodsDiscount: NO_DISCOUNT }),
    StoreID,
  }
}
