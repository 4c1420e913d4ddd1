import { groupsOf } from '@/core/values/records'
import type { Ranking, RankRow } from '@/reports/rankings/rankings'
import { isSame } from '../filters'
import { netPriceOf, netQtyOf, type CountedLine, type Scope } from '../ledger/figures'
import { GOODS_LINES, SERVICE_LINES } from '../ledger/sales'
import type { MerchantData } from '../model'
import { answerObject, answerQuery } from '../server'
import { wordsOf } from '../words'
import { averageOf, pageOf, scopeOf, soldLines, totalOf } from './grouping'

type Kind = 'Goods' | 'Service'

/** What was sold and kept, each line under the category that its product or service has now. */
function salesIn(data: MerchantData, scope: Scope, kind: Kind) {
  const categoryOf = new Map(
    kind === 'Goods'
      ? data.goods.map(({ GoodsID, CateNO }) => [GoodsID, CateNO])
      : data.services.map(({ ProjectID, CateNO }) => [ProjectID, CateNO]),
  )
  return soldLines(data, scope, kind === 'Goods' ? GOODS_LINES : SERVICE_LINES)
    .filter((item) => netQtyOf(item) || netPriceOf(item))
    .map((item) => {
      const category = data.categories.find(({ CateNO }) => CateNO === categoryOf.get(item.line.RelContentID))
      const CateDesc = category?.CateDesc ?? wordsOf(data)('未分类', 'Uncategorized')
      return { ...item, category: { CateNO: category?.CateNO ?? '', CateDesc } }
    })
}

type Sales = ReturnType<typeof salesIn>

function figuresOf(lines: CountedLine[]) {
  const Qtys = totalOf(lines, netQtyOf)
  const SumPrice = totalOf(lines, netPriceOf)
  const members = new Set(lines.flatMap(({ order }) => (order.NonMember ? [] : [order.MemberID])))
  return { Qtys, SumPrice, AvgPrice: averageOf(SumPrice, Qtys), MemberCount: members.size }
}

const ranked = <Row extends ReturnType<typeof figuresOf>>(rows: Row[]) =>
  rows.sort((a, b) => b.SumPrice - a.SumPrice || b.Qtys - a.Qtys)

const byCategory = (sales: Sales) =>
  ranked(
    groupsOf(sales, ({ category }) => category.CateNO).map((lines) => ({ ...lines[0].category, ...figuresOf(lines) })),
  )

const byItem = (sales: Sales, kind: Kind) =>
  ranked(
    groupsOf(sales, ({ line }) => line.RelContentID).map((lines) => {
      const { line, category } = lines[lines.length - 1]
      const { RelContentID: id, RelContentName: name } = line
      const item = kind === 'Goods' ? { GoodsID: id, GoodsDesc: name } : { ProjectID: id, ProjectDesc: name }
      return { ...item, ...category, ...figuresOf(lines) }
    }),
  )

function answerRanking(name: string, kind: Kind, rank: (sales: Sales, kind: Kind) => RankRow[]) {
  answerObject<Ranking>(name, 'staff', (parameters, data, caller) => {
    const sales = salesIn(data, scopeOf(parameters, caller), kind)
    const rows = rank(sales, kind)
    const { SumPrice: TotalSalePrice, Qtys } = figuresOf(sales)
    return { TotalSalePrice, Qtys, RankCount: rows.length, RowsCount: rows.length, $1: pageOf(parameters, rows) }
  })
}

function answerCategory(name: string, kind: Kind) {
  answerQuery<RankRow>(name, 'staff', (parameters, data, caller) => {
    const sales = salesIn(data, scopeOf(parameters, caller), kind)
    const inCategory = sales.filter(({ category }) => isSame(category.CateNO, parameters.CateNO))
    return byItem(inCategory, kind)
  })
}

answerRanking('APP_ReportSalesRankGoods', 'Goods', byItem)
answerRanking('APP_ReportSalesRankGoodsCate', 'Goods', byCategory)
answerCategory('APP_ReportSalesRankGoodsCateDetail', 'Goods')
answerRanking('APP_ReportSalesRankService', 'Service', byItem)
answerRanking('APP_ReportSalesRankServiceCate', 'Service', byCategory)
answerCategory('APP_ReportSalesRankServiceCateDetail', 'Service')
