/*
 * Describes the four gross-profit reports as data: their searches, record keys, titles, notes and
 * columns. Titles and notes are functions of a record, so their texts are looked up when called
 * and not when the module loads.
 */
import { reportText, type ReportText } from '../frame/reportTexts'
import type { ProfitFigures, ProfitKind, ProfitRecord, ProfitSearch } from './grossProfit'

/** What sets one gross-profit report apart from the other three. */
interface Description {
  search: ProfitSearch
  /** The fields that identify a record without a `RowID`. */
  keyFields: Array<keyof ProfitRecord>
  title: (record: ProfitRecord) => string
  notes?: (record: ProfitRecord) => string[]
  /** Those that everybody may see. */
  figures: ProfitColumn[]
  noData: ReportText
}

/**
 * The field to read, then its label. The label can differ by report: `SaleQty` is `saleQty` in
 * `SALES` but `qty` in the detail report.
 */
export type ProfitColumn = [keyof ProfitFigures, ReportText]

const SALES: ProfitColumn[] = [
  ['SaleQty', 'saleQty'],
  ['SaleAmount', 'saleAmount'],
  ['ReturnQty', 'returnQty'],
  ['ReturnAmount', 'returnAmount'],
  ['NetSaleAmount', 'netSaleAmount'],
]

/**
 * Skips missing parts, so no stray gaps appear; with none left the result is empty text.
 */
const line = (...parts: Array<string | undefined>) => parts.filter(Boolean).join('  ')
/** The value is isolated, or a date would be turned round after an Arabic label. */
const labelled = (label: ReportText, value?: string) => value && `${reportText(label)}\u2068${value}\u2069`
const goodsName = ({ GoodsDesc }: ProfitRecord) => GoodsDesc || reportText('unnamedGoods')

/**
 * The first ten characters keep the day and drop a time: "2024-03-05 08:00:00" becomes
 * "2024-03-05".
 */
const batchLine = ({ BatchNO, ProduceDate, ExpireDate }: ProfitRecord) =>
  line(
    labelled('batch', BatchNO),
    labelled('produceDate', ProduceDate?.slice(0, 10)),
    labelled('expireDate', ExpireDate?.slice(0, 10)),
  )

export const PROFIT_KINDS: Record<ProfitKind, Description> = {
  summary: {
    search: { GoodsDesc: '' },
    keyFields: ['ChargeDay', 'StoreID'],
    title: ({ ChargeDay }) => ChargeDay || '-',
    figures: SALES,
    noData: 'noSummaryData',
  },
  store: {
    search: {},
    keyFields: ['StoreID'],
    // The title is the same for each record, so it can't tell stores apart.
    title: () => reportText('storeStat'),
    figures: SALES,
    noData: 'noStoreData',
  },
  goods: {
    search: { GoodsDesc: '' },
    keyFields: ['GoodsID'],
    title: goodsName,
    // One note comes back even if all three fields are missing, and is then empty.
    notes: ({ GoodsNO, Barcode, SpecType }) => [line(GoodsNO, Barcode, SpecType)],
    figures: SALES,
    noData: 'noGoodsData',
  },
  detail: {
    search: { GoodsDesc: '', PaperNO: '' },
    keyFields: ['RowTypeDesc', 'PaperNO', 'OrderIdx', 'GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate'],
    title: goodsName,
    // The barcode stands in only when there is no `GoodsNO`. The second note is empty for a record
    // without batch data.
    notes: (record) => [line(record.PaperNO || '-', record.GoodsNO || record.Barcode), batchLine(record)],
    figures: [
      ['SaleQty', 'qty'],
      ['SaleAmount', 'saleAmount'],
      ['NetSaleAmount', 'netSaleAmount'],
    ],
    noData: 'noDetailData',
  },
}
