/*
 * Describes how the four sales rankings differ, so that one piece of code can show any of them:
 * which fields of a `RankRow` hold the key and the name, and which texts label the figures.
 * `salesFigures` needs no such description, because its fields are the same in every ranking.
 */
import { toNumber } from '@/core/values/money'
import { amountFigure, countFigure } from '../frame/reportFigures'
import { averageOf } from '../frame/reportNumbers'
import type { ReportText } from '../frame/reportTexts'
import type { RankKind, RankRow } from './rankings'

interface Description {
  /** What the names of the ranking, its list and its event start with. */
  stem: `report_sales_rank_${string}`
  /**
   * Being a key of `RankRow`, a misspelt field name fails to compile.
   */
  keyField: keyof RankRow
  nameField: keyof RankRow
  unnamed: ReportText
  amountLabel: ReportText
  countLabel: ReportText
}

/**
 * `as const` keeps the exact strings for types derived from them, while `satisfies` still demands
 * an entry for each `RankKind`. Both category kinds read the same `CateNO` and `CateDesc`.
 */
export const RANK_KINDS = {
  goods: {
    stem: 'report_sales_rank_goods',
    keyField: 'GoodsID',
    nameField: 'GoodsDesc',
    unnamed: 'unnamedGoods',
    amountLabel: 'goodsSaleAmount',
    countLabel: 'goodsCount',
  },
  goodsCate: {
    stem: 'report_sales_rank_goods_cate',
    keyField: 'CateNO',
    nameField: 'CateDesc',
    unnamed: 'unnamedCate',
    amountLabel: 'goodsCateSaleAmount',
    countLabel: 'cateCount',
  },
  service: {
    stem: 'report_sales_rank_service',
    keyField: 'ProjectID',
    nameField: 'ProjectDesc',
    unnamed: 'unnamedProject',
    amountLabel: 'servicePerformance',
    countLabel: 'projectCount',
  },
  serviceCate: {
    stem: 'report_sales_rank_service_cate',
    keyField: 'CateNO',
    nameField: 'CateDesc',
    unnamed: 'unnamedCate',
    amountLabel: 'serviceCatePerformance',
    countLabel: 'cateCount',
  },
} as const satisfies Record<RankKind, Description>

export const salesFigures = ({ Qtys, SumPrice, AvgPrice }: RankRow) => [
  countFigure('saleCount', toNumber(Qtys)),
  amountFigure('avgPriceShort', averageOf(SumPrice, Qtys, AvgPrice)),
]
