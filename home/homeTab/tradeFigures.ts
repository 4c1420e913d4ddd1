import { $frame } from '@/core/backend/frame'
import { $manager_page } from '@/core/navigation/managerPage'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import type { Figure } from '@/controls/figures/figures'
import type { Period } from '../period/usePeriodFigures'

/** The takings and customers of a restaurant or a shop. */
interface TradeFigures {
  CashTotalAmount: Amount
  CashCardAmount: Amount
  CashDebitCardAmount: Amount
  OtherCash: Amount
  ConsumeTotalAmount: Amount
  MemberDistinctCount: number
  NewMemberCount: number
  NonMemberCount: number
}

export async function getTradeFigures(period: Period) {
  const { storeID } = currentSession()
  return $frame.getDataObjectData<TradeFigures>('App_V2HomeRole1Data_catering', { StoreID: storeID, ...period })
}

type Cell = Omit<Figure, 'label' | 'open'> & { report: (period: Period) => void }

/** What can stand below the takings, by the name of its text. */
export const CELLS = {
  timesCardRevenue: (store) => ({
    amount: store?.CashCardAmount,
    report: $manager_page.openMemberTimesBuyReport,
  }),
  rechargeRevenue: (store) => ({
    amount: store?.CashDebitCardAmount,
    report: $manager_page.openMemberDebitcardBuyReport,
  }),
  otherCash: (store) => ({ amount: store?.OtherCash, report: $manager_page.openStoreReceiveReport }),
  savingsCardUsage: (store) => ({
    amount: store?.ConsumeTotalAmount,
    report: $manager_page.openMemberDebitcardConsumeReport,
  }),
  visitedMember: (store) => ({
    count: store?.MemberDistinctCount ?? 0,
    report: $manager_page.openMemberVisitReport,
  }),
  newMember: (store) => ({ count: store?.NewMemberCount ?? 0, report: $manager_page.openMemberNewReport }),
  walkInCustomer: (store) => ({ count: store?.NonMemberCount ?? 0, report: $manager_page.openOutsiderVisitReport }),
} satisfies Record<string, (store?: TradeFigures) => Cell>
export type CellName = keyof typeof CELLS
