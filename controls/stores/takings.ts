/** The fields of a store's takings: in the chosen period and today. Each is named by its text in `cutsom.store`. */
export const TAKINGS = {
  recharge: ['CashDebitCardAmountByMonth', 'CashDebitCardAmountByDay'],
  openCard: ['CashCardAmountByMonth', 'CashCardAmountByDay'],
  outsider: ['CashNonMemberTotalAmountByMonth', 'CashNonMemberTotalAmountByDay'],
  single: ['CashMemberTotalAmountByMonth', 'CashMemberTotalAmount'],
  cashSupp: ['CashMemberSuppTotalAmountByMonth', 'CashMemberSuppTotalAmountByDay'],
  cashCommission: ['WorkCashTotalAmountByMonth', 'WorkCashTotalAmountByDay'],
  consumeCard: ['ConsumeTotalAmountByMonth', 'ConsumeTotalAmountByDay'],
  labor: ['WorkCommissionTotalAmount3_4ByMonth', 'WorkCommissionTotalAmount3_4ByDay'],
} as const

export type Taking = keyof typeof TAKINGS
