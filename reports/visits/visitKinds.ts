/*
 * Holds what differs between the visit reports of members, new members and walk-ins, and turns
 * their figures into those of the grid. A report picks its entry by `VisitKind`, passes a record
 * to `figuresOf`, and gives each result to `gridFigure`. The `Record` type demands an entry for
 * every kind that has a summary query.
 */
import type { Figure } from '@/controls/figures/figures'
import { $manager_page } from '@/core/navigation/managerPage'
import type { DayRange } from '@/core/values/dateRanges'
import { amountFigure, countFigure } from '../frame/reportFigures'
import {
  memberFigures,
  newMemberFigures,
  walkInFigures,
  type FigureKind,
  type VisitFigure,
  type VisitFigures,
} from './visitFigures'
import type { VisitKind } from './visits'
import type { ReportText } from '../frame/reportTexts'

interface Description {
  rangeEvent: `${string}_date_change`
  /**
   * Only `walkInFigures` looks at `isTotal`, to keep a spent amount of 0 in the totals. The other
   * two functions take just the record and ignore the second argument.
   */
  figuresOf: (record: VisitFigures, isTotal: boolean) => VisitFigure[]
  /** The reports that explain the figures. A figure without one opens the list. */
  reports?: Partial<Record<FigureKind, (range: DayRange) => void>>
  /**
   * These names have to be keys of `Pages`, where each list's parameters are declared.
   */
  listPage: 'report_member_visit_list_index' | 'report_member_new_list_index' | 'report_member_outsider_visit_list'
  totalTitle: ReportText
  listTitle: ReportText
  dayTitle: 'memberVisitDay' | 'newMemberDay' | 'outsiderVisitDay'
  noData: ReportText
}

/** What sets the three reports by day apart. */
export const VISIT_KINDS: Record<VisitKind, Description> = {
  member: {
    rangeEvent: 'report_member_visit_date_change',
    figuresOf: memberFigures,
    reports: {
      pay: $manager_page.openStoreReceiveReport,
      times: $manager_page.openMemberTimesBuyReport,
      debitcard: $manager_page.openMemberDebitcardBuyReport,
      cashSupp: $manager_page.openMemberCashSuppReport,
      single: $manager_page.openMemberSingleConsumeReport,
      consume: $manager_page.openMemberDebitcardConsumeReport,
      timesQty: $manager_page.openMemberTimesConsumeReport,
      gift: $manager_page.openMemberGiftConsumeReport,
    },
    listPage: 'report_member_visit_list_index',
    totalTitle: 'memberVisitTotal',
    listTitle: 'memberVisitList',
    dayTitle: 'memberVisitDay',
    noData: 'noMemberVisitData',
  },
  newMember: {
    rangeEvent: 'report_member_new_date_change',
    figuresOf: newMemberFigures,
    listPage: 'report_member_new_list_index',
    totalTitle: 'memberNewTotal',
    listTitle: 'newMemberList',
    dayTitle: 'newMemberDay',
    noData: 'noNewMemberData',
  },
  walkIn: {
    rangeEvent: 'report_member_outsider_visit_date_change',
    figuresOf: walkInFigures,
    listPage: 'report_member_outsider_visit_list',
    totalTitle: 'outsiderVisitTotal',
    listTitle: 'outsiderVisitList',
    dayTitle: 'outsiderVisitDay',
    noData: 'noOutsiderVisitData',
  },
}

/**
 * The unit matters for counts alone: 3 `goods` pass on `goodsQtyUnit`, whereas `pay` with -20
 * becomes an amount labelled `received`. A count without a unit, such as `gift`, passes
 * `undefined`.
 */
export const gridFigure = ({ label, value, isCount, unit }: VisitFigure): Figure =>
  isCount ? countFigure(label, value, unit) : amountFigure(label, value)
