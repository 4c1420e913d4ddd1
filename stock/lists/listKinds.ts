import type { Tone } from '@/controls/layout/StatusTag.vue'
import type { QueryResult } from '@/core/backend/frame'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import type { DayRange } from '@/core/values/dateRanges'
import { toNumber } from '@/core/values/money'
import { ALL_WAREHOUSES } from '../warehouses/warehouses'
import type { CardFigure } from './CardFigures.vue'
import { listAdjustments, listStockOuts, listStockTakes, listTransfers } from './documentLists'
import type { DocumentQuery, DocumentSummary } from './documentLists'
import { isSameRange, minuteText, quantityText } from './listRules'
import type { WarehouseFilterTexts } from './WarehouseFilter.vue'

/** How the list of one kind of document differs from the others. */
export interface ListKind {
  fetch: (query: DocumentQuery) => Promise<QueryResult<DocumentSummary>>
  reloadOn: 'reload_stock_list' | 'reload_stock_adjust_list'
  editor: {
    name: 'stock_adjust_detail' | 'stock_check_detail' | 'stock_out_detail' | 'stock_trans_detail'
    title: TextKey
    newTitle: TextKey
    resizeOnKeyboard?: boolean
  }
  loadingText: TextKey
  noData: TextKey
  description?: { title: TextKey; text: TextKey }
  warehouse: WarehouseFilterTexts
  toWarehouse?: WarehouseFilterTexts
  rangeText: (range: DayRange, firstRange: DayRange) => string
  /** The choices of the type filter, for `Type` 1 and up. */
  types?: TextKey[]
  /** The states, by `Tag`. */
  states: Array<{ text: TextKey; tone: Tone }>
  /** The backend filters by state, or the phone hides cards of the page that it shows. */
  stateFilter?: { by: 'backend' } | { by: 'phone'; noMatch: TextKey }
  totals: Array<{ label: TextKey; field: 'GoodsCount' | 'LossQty' | 'OverflowQty' }>
  subtitle: (document: DocumentSummary) => string
  figures: (document: DocumentSummary) => CardFigure[]
  createdAt: (moment?: string) => string
  /** Whether cards name the source document and the approver. */
  showsOrigin?: boolean
}

const asReceived = (moment?: string) => moment || '-'
const figure = (label: TextKey, value: string | number) => ({ label: translate(label), value })

/** After an Arabic word, browsers would show "12-27" as "27-12" without the isolation marks. */
const asDate = (day: string) => (document.dir === 'rtl' ? `\u2066${day}\u2069` : day)
const between = (first: string, last: string) => `${asDate(first)} ${translate('stockList.dateTo')} ${asDate(last)}`
const shortRange = ({ BegDate, EndDate }: DayRange) => between(BegDate.slice(5), EndDate.slice(5))
const namedRange = (range: DayRange, firstRange: DayRange) =>
  isSameRange(range, firstRange) ? translate('stockList.last30Days') : between(range.BegDate, range.EndDate)

/** Browsers don't mirror arrows. The isolation marks keep the order from right to left for names in any script. */
const route = (from: string, to: string) =>
  document.dir === 'rtl' ? `\u2068${from}\u2069 ← \u2068${to}\u2069` : `${from} → ${to}`

const statesOf = (draft: TextKey, approved: TextKey): ListKind['states'] => [
  { text: draft, tone: 'warning' },
  { text: approved, tone: 'theme' },
  { text: 'stockList.completed', tone: 'success' },
]

const goodsTotal = { label: 'stockList.goods', field: 'GoodsCount' } as const

const untagged = {
  unfiltered: 'stockList.allWarehouses',
  all: 'common.all',
  title: 'stockList.selectWarehouse',
  close: 'common.close',
  placeholder: 'stockList.warehousePlaceholder',
  empty: 'stockList.noWarehouse',
} as const
const tagged = { ...untagged, all: 'stockList.all', close: 'stockList.close', defaultTag: 'stockList.default' } as const

export const adjustmentList: ListKind = {
  fetch: listAdjustments,
  reloadOn: 'reload_stock_adjust_list',
  editor: { name: 'stock_adjust_detail', title: 'stockList.adjustDetail', newTitle: 'stockList.addAdjust' },
  loadingText: 'common.loading',
  noData: 'stockList.noAdjust',
  description: { title: 'stockList.adjustDescTitle', text: 'stockList.adjustDescText' },
  warehouse: { ...untagged, hint: 'stockList.adjustListWarehouseHint' },
  rangeText: shortRange,
  types: ['stockList.adjustTypeReturn', 'stockList.adjustManual'],
  states: [
    { text: 'stockList.draft', tone: 'warning' },
    { text: 'stockList.tagVoid', tone: 'danger' },
    { text: 'stockList.tagAudited', tone: 'success' },
  ],
  stateFilter: { by: 'backend' },
  totals: [
    goodsTotal,
    { label: 'stockList.lossShort', field: 'LossQty' },
    { label: 'stockList.overflowShort', field: 'OverflowQty' },
  ],
  subtitle: ({ StoreDesc, StockDesc, StoreStockDesc, TypeDesc }) =>
    `${StoreDesc || '-'} / ${StockDesc || StoreStockDesc || '-'} · ${TypeDesc || '-'}`,
  figures: ({ GoodsCount, LossQty, OverflowQty }) => [
    figure('stockList.goods', toNumber(GoodsCount)),
    figure('stockList.lossShort', toNumber(LossQty)),
    figure('stockList.overflowShort', toNumber(OverflowQty)),
  ],
  createdAt: asReceived,
  showsOrigin: true,
}

export const stockTakeList: ListKind = {
  fetch: listStockTakes,
  reloadOn: 'reload_stock_list',
  editor: {
    name: 'stock_check_detail',
    title: 'stockList.checkDetail',
    newTitle: 'stockList.addCheck',
    resizeOnKeyboard: true,
  },
  loadingText: 'stockList.loading',
  noData: 'stockList.noCheck',
  warehouse: { ...tagged, hint: 'stockList.checkWarehouseHint' },
  rangeText: namedRange,
  states: statesOf('stockList.draft', 'stockList.approved'),
  stateFilter: { by: 'phone', noMatch: 'stockList.noMatchingCheck' },
  totals: [goodsTotal],
  subtitle: ({ StockDesc, TypeDesc }) => `${StockDesc || '-'} · ${TypeDesc || translate('stockList.allCategories')}`,
  figures: ({ GoodsCount }) => [figure('stockList.goodsCount', quantityText(GoodsCount))],
  createdAt: minuteText,
}

export const stockOutList: ListKind = {
  fetch: listStockOuts,
  reloadOn: 'reload_stock_list',
  editor: { name: 'stock_out_detail', title: 'stockList.outDetail', newTitle: 'stockList.addOut' },
  loadingText: 'common.loading',
  noData: 'stockList.noOut',
  warehouse: { ...untagged, hint: 'stockList.outListWarehouseHint' },
  rangeText: shortRange,
  states: statesOf('stockList.pendingApprove', 'stockList.approved'),
  totals: [goodsTotal],
  subtitle: ({ StockDesc }) => StockDesc || '-',
  figures: ({ GoodsCount, TypeDesc }) => [
    figure('stockList.goodsCount', toNumber(GoodsCount)),
    figure('stockList.outboundType', TypeDesc || '-'),
  ],
  createdAt: asReceived,
}

const transferFilter = { ...tagged, hint: 'stockList.transferWarehouseHint' } as const

export const transferList: ListKind = {
  fetch: listTransfers,
  reloadOn: 'reload_stock_list',
  editor: { name: 'stock_trans_detail', title: 'stockList.transferDetail', newTitle: 'stockList.addTransfer' },
  loadingText: 'stockList.loading',
  noData: 'stockList.noTransfer',
  warehouse: { ...transferFilter, unfiltered: 'stockList.allOutbound', title: 'stockList.selectOutboundWarehouse' },
  toWarehouse: { ...transferFilter, unfiltered: 'stockList.allInbound', title: 'stockList.selectInboundWarehouse' },
  rangeText: namedRange,
  states: statesOf('stockList.pendingOutbound', 'stockList.pendingInbound'),
  stateFilter: { by: 'phone', noMatch: 'stockList.noMatchingTransfer' },
  totals: [goodsTotal],
  subtitle({ StockDesc, StockNO, ToStockDesc, ToStockNO }) {
    const from = StockDesc || StockNO || '-'
    const to = ToStockDesc || ToStockNO
    return to && to !== ALL_WAREHOUSES ? route(from, to) : from
  },
  figures: ({ GoodsCount, TypeDesc, TransTypeDesc }) => [
    figure('stockList.goodsCount', toNumber(GoodsCount)),
    figure('stockList.outboundType', TypeDesc || TransTypeDesc || '-'),
  ],
  createdAt: minuteText,
}
