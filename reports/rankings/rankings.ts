/*
 * Fetches the sales rankings and, for categories, the sales within one of them. The kinds are
 * derived from the keys of the two tables of backend calls, so a new ranking starts with an entry
 * there, and `RANK_KINDS` then fails to compile until it describes the kind too.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { resultOf, type ListQuery, type ListScope, type ReportQuery } from '../frame/reportQuery'

const RANKINGS = {
  goods: 'APP_ReportSalesRankGoods',
  goodsCate: 'APP_ReportSalesRankGoodsCate',
  service: 'APP_ReportSalesRankService',
  serviceCate: 'APP_ReportSalesRankServiceCate',
}

/**
 * Only categories have a detail list, so passing `goods` or `service` to `listCategorySales` is a
 * type error.
 */
const DETAILS = {
  goodsCate: 'APP_ReportSalesRankGoodsCateDetail',
  serviceCate: 'APP_ReportSalesRankServiceCateDetail',
}

export type RankKind = keyof typeof RANKINGS
export type CategoryKind = keyof typeof DETAILS
export type CategoryScope = ListScope & { CateNO?: Code; CateDesc?: string }

/** A product, a service or a category, with what was sold of it. */
export interface RankRow {
  RowID?: Code
  RankName?: string
  CateNO?: Code
  CateDesc?: string
  GoodsID?: Code
  GoodsDesc?: string
  ProjectID?: Code
  ProjectDesc?: string
  Qtys: Amount
  SumPrice: Amount
  AvgPrice?: Amount
  /** The members who bought it. */
  MemberCount?: Amount
}

export interface Ranking {
  TotalSalePrice?: Amount
  Qtys?: Amount
  RankCount?: Amount
  RowsCount?: number
  $1?: RankRow[]
}

export async function listRanking(kind: RankKind, query: ReportQuery) {
  const reply = await $frame.getDataObjectData<Ranking>(RANKINGS[kind], query)
  return resultOf(reply, reply.$1)
}

/**
 * The query requires `CateNO`, which is optional in `CategoryScope`, so a caller has to settle it
 * first.
 */
export const listCategorySales = async (kind: CategoryKind, query: ListQuery<{ CateNO: Code }>) =>
  (await $frame.getStdQueryData<RankRow>(DETAILS[kind], query)).StdQuery
