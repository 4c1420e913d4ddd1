import type { Figure } from '@/controls/figures/figures'
import { translate } from '@/core/language/language'
import type { DepositTotals } from './deposits'

const LABELS = {
  GoodsCount: 'deposit.common.goodsCount',
  MemberCount: 'deposit.common.memberCount',
  OrderCount: 'deposit.common.depositOrder',
  TotalQtys: 'deposit.common.totalDeposit',
  RemainQtys: 'deposit.common.remain',
} as const

type Field = keyof DepositTotals

export const figuresOf = (totals: DepositTotals | undefined, ...fields: Field[]): Figure[] =>
  fields.map((field) => ({ label: translate(LABELS[field]), count: Number(totals?.[field]) || 0 }))

/** The reports leave out figures that are 0. */
export const reportFiguresOf = (totals: DepositTotals | undefined, ...fields: Field[]) =>
  figuresOf(totals, ...fields).filter(({ count }) => Number(count) > 0)
