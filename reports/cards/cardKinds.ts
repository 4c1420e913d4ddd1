/*
 * Maps each card report to its name stem and text keys, and opens the list behind a row of it. The
 * table must cover each `CardKind`, so a new kind doesn't compile until it has an entry here,
 * while `as const` keeps the literal names for callers.
 */
import { openTabLayout } from '@/core/ui/windows'
import type { ReportText } from '../frame/reportTexts'
import type { CardKind, CardScope } from './cardReports'

interface Description {
  /** What the names of the report, its list and its event start with. */
  stem: `report_member_${string}`
  noData: ReportText
  unnamed: ReportText
  listFailed: ReportText
  listNoData: ReportText
}

/** What sets the five card reports and their lists apart. */
export const CARD_KINDS = {
  debitcardBuy: {
    stem: 'report_member_debitcard_buy',
    noData: 'noDebitcardBuyData',
    unnamed: 'unnamedDebitCard',
    listFailed: 'openCardDetailLoadFail',
    listNoData: 'noOpenCardDetail',
  },
  timesBuy: {
    stem: 'report_member_times_buy',
    noData: 'noData',
    unnamed: 'unnamedTimesCard',
    listFailed: 'openTimesDetailLoadFail',
    listNoData: 'noOpenTimesDetail',
  },
  debitcardConsume: {
    stem: 'report_member_debitcard_consume',
    noData: 'noData',
    unnamed: 'unnamedDebitCard',
    listFailed: 'consumeDetailLoadFail',
    listNoData: 'noConsumeDetail',
  },
  timesConsume: {
    stem: 'report_member_times_consume',
    noData: 'noTimesConsumeData',
    unnamed: 'unnamedTimesCard',
    listFailed: 'timesConsumeDetailLoadFail',
    listNoData: 'noTimesConsumeDetail',
  },
  giftConsume: {
    stem: 'report_member_gift_consume',
    noData: 'noGiftConsumeData',
    unnamed: 'unnamedDebitCard',
    listFailed: 'giftConsumeDetailLoadFail',
    listNoData: 'noGiftConsumeDetail',
  },
} as const satisfies Record<CardKind, Description>

/**
 * The page name comes from the stem: `timesBuy` opens `report_member_times_buy_list_index`. A
 * changed stem therefore changes which page opens.
 */
export function openCardList(kind: CardKind, title: string, { CardID, CardDesc, ...scope }: CardScope) {
  // Both card fields are present even when the row lacks them, then as empty text. The store and
  // the days pass through unchanged.
  const pageParam = { ...scope, CardID: CardID ?? '', CardDesc: CardDesc ?? '' }
  openTabLayout({ name: `${CARD_KINDS[kind].stem}_list_index`, title, pageParam })
}
