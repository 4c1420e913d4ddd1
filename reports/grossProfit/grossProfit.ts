import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { ReportQuery } from '../frame/reportQuery'

type Sent = number | string

/** Cost, profit and margin come only to those who may see costs. */
export interface ProfitFigures {
  SaleQty: Sent
  SaleAmount: Sent
  ReturnQty?: Sent
  ReturnAmount?: Sent
  NetSaleAmount: Sent
  NetCostAmount?: Sent
  GrossProfit?: Sent
  /** A fraction: 0.25 is 25 %. */
  GrossRate?: Sent
}

/** A day, a store, a goods, or one sale or return of a goods. Each has the fields that tell it apart. */
export interface ProfitRecord extends ProfitFigures {
  RowID?: Code
  StoreID?: Code
  ChargeDay?: string
  GoodsID?: Code
  GoodsDesc?: string
  GoodsNO?: string
  Barcode?: string
  SpecType?: string
  RowTypeDesc?: string
  PaperNO?: string
  OrderIdx?: Code
  BatchNO?: string
  ProduceDate?: string
  ExpireDate?: string
}

export interface ProfitTotals extends Partial<ProfitFigures> {
  NetQty?: Sent
  ViewCostPrice?: Code
}

export type ProfitSearch = { GoodsDesc?: string; PaperNO?: string }

const QUERIES = {
  summary: 'APP_GoodsGrossProfitSummaryStd',
  store: 'APP_GoodsGrossProfitStoreStd',
  goods: 'APP_GoodsGrossProfitGoodsStd',
  detail: 'APP_GoodsGrossProfitDetailStd',
}

export type ProfitKind = keyof typeof QUERIES

/** A search that the report doesn't have is not sent. */
const pattern = (text?: string) => (text === undefined ? undefined : `%${text}%`)

export function listProfits(kind: ProfitKind, { GoodsDesc, PaperNO, ...query }: ReportQuery & ProfitSearch) {
  const { merchantNO, userID } = currentSession()
  return $frame.getStdQueryData<ProfitRecord, ProfitTotals>(QUERIES[kind], {
    ...query,
    MerchantNO: merchantNO,
    MerchantOperatorID: userID,
    GoodsDesc: pattern(GoodsDesc),
    PaperNO: pattern(PaperNO),
  })
}
