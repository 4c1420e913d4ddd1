/*
 * Translates between the rights flags of an employee record and the list of numbers that the
 * editor works with. One table drives both directions: `powerOf` reads flags into numbers and
 * `flagsOf` writes numbers back as flags. The granting value differs by right, so it has to come
 * from the table and can't be assumed to be 1. The numbers follow the order of the table, not
 * their size.
 */
import type { Right } from '@/core/merchant/roles'

/** The rights that the editor offers, in the order of the screen. `granted` is the value that allows it. */
export const EDITED_RIGHTS = [
  { number: 3, flag: 'IsSysMan', granted: 1, label: 'admin' },
  { number: 1, flag: 'ViewMobile', granted: 2, label: 'viewMemberMobile' },
  { number: 13, flag: 'ModifyMemberGrade', granted: 1, label: 'modifyMemberBenefits' },
  { number: 14, flag: 'ModifyMemberBirth', granted: 1, label: 'modifyMemberBirthday' },
  { number: 2, flag: 'Track', granted: 2, label: 'afterSalesFollowUp' },
  { number: 9, flag: 'IsViewAllOrder', granted: 1, label: 'viewAllOrders' },
  { number: 10, flag: 'ViewAllArrear', granted: 1, label: 'viewAllArrears' },
  { number: 11, flag: 'ModifyCommission', granted: 1, label: 'modifyOrderPerformance' },
  { number: 12, flag: 'ReturnOrder', granted: 1, label: 'cancelOrder' },
  { number: 15, flag: 'ModifyGoodsServiceDebitTimesPrice', granted: 1, label: 'modifyUnitPrice' },
  { number: 16, flag: 'ModifyOrderDate', granted: 1, label: 'modifyOrderDate' },
  { number: 19, flag: 'ViewCostPrice', granted: 1, label: 'viewCostPrice' },
  { number: 20, flag: 'ViewStockAmount', granted: 1, label: 'viewStockAmount' },
  { number: 4, flag: 'ModifyTimesContentService', granted: 1, label: 'modifyTimesService' },
  { number: 5, flag: 'ModifyTimesContentGoods', granted: 1, label: 'modifyTimesGoods' },
  { number: 6, flag: 'ModifyDebitCardGiveService', granted: 1, label: 'modifyGiftService' },
  { number: 7, flag: 'ModifyDebitCardGiveGoods', granted: 1, label: 'modifyGiftGoods' },
  { number: 8, flag: 'ModifyDebitCardAmount', granted: 1, label: 'modifyRechargeAmount' },
  { number: 17, flag: 'MemberConsume', granted: 1, label: 'memberList' },
  { number: 18, flag: 'OutsiderConsume', granted: 1, label: 'guestConsumption' },
] as const satisfies Array<{ number: number; flag: Right; granted: number; label: string }>

/**
 * The keys are derived from the table, so a row added there extends this type too.
 */
export type RightFlags = Record<(typeof EDITED_RIGHTS)[number]['flag'], number>

/** Returns the numbers of the granted rights. Any value but the granting one counts as not granted. */
export const powerOf = (flags: Partial<Record<Right, unknown>>): number[] =>
  EDITED_RIGHTS.filter(({ flag, granted }) => Number(flags[flag]) === granted).map(({ number }) => number)

/**
 * Writes a value for each right in the table, so one that is missing from `power` is set to 0 and
 * thereby revoked. For [1, 12] it gives `ViewMobile` 2, `ReturnOrder` 1 and 0 for the others.
 * Numbers that the table doesn't have are ignored.
 */
export const flagsOf = (power: number[]) =>
  Object.fromEntries(
    EDITED_RIGHTS.map(({ number, flag, granted }) => [flag, power.includes(number) ? granted : 0]),
  ) as RightFlags
