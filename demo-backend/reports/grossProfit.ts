/*
 * Works out what goods earned by matching sold lines with the stock entries that recorded their
 * cost. movementsIn turns each line into sale and return movements, profitOf totals any set of
 * them, and answerProfits registers a report around a function that builds its rows. Rows and
 * totals go through the same profit function, which also decides whether costs are shown.
 */
import { groupsOf } from '@/core/values/records'
import type { ProfitRecord, ProfitSearch } from '@/reports/grossProfit/grossProfit'
import { hasRight } from '../access'
import { multiply, subtract, sum } from '../amounts'
import { finds } from '../filters'
import type { CountedLine, Scope } from '../ledger/figures'
import { GOODS_LINES } from '../ledger/sales'
import { spread } from '../ledger/shares'
import { STOCK_MOVE, type MerchantData, type StockLogEntry } from '../model'
import { answerQuery } from '../server'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE } from '../storeTime'
import { wordsOf } from '../words'
import { scopeOf, soldLines, totalOf } from './grouping'

/** Pieces that left with a line, or that came back. All three figures are positive. */
interface Movement {
  item: CountedLine
  isReturn: boolean
  /**
   * Set only for a sale that was split by stock entry. Returns, combos and lines without entries
   * go without it.
   */
  batch?: StockLogEntry
  Qty: number
  Amount: number
  Cost: number
}

/**
 * Sales are logged with a negative Qty, so the sign is dropped to keep costs positive. Two pieces
 * at 10 and three at 12 cost 56.
 */
const costOf = (entries: StockLogEntry[]) =>
  totalOf(entries, ({ Qty, CostPrice }) => multiply(Math.abs(Qty), CostPrice))

/** Goods that are written off at their return keep their cost. Dishes that are not stocked have none. */
function movementsOf(item: CountedLine, log: StockLogEntry[]): Movement[] {
  const { line, ReturnQty, ReturnAmount } = item
  const taken = log.filter(({ Type }) => Type === STOCK_MOVE.sale)
  const putBack = log.filter(({ Type }) => Type === STOCK_MOVE.saleReturned)
  // The line's price is divided by the pieces each entry supplied: 100 over entries of 3 and 1
  // gives 75 and 25.
  const amounts = spread(
    line.SalePrice,
    taken.map(({ Qty }) => -Qty),
  )
  // A combo remains one movement with its own Number and price, at the cost of all that was taken
  // for it. Other lines yield one movement for each stock entry, with amounts matched by index.
  const sales =
    line.combo || !taken.length
      ? [{ Qty: line.Number, Amount: line.SalePrice, Cost: costOf(taken) }]
      : taken.map((batch, index) => ({ batch, Qty: -batch.Qty, Amount: amounts[index], Cost: costOf([batch]) }))
  // A refund of money alone also makes a return, with a Qty of 0. The cost covers only pieces put
  // back in stock, so without such entries the sale's cost stays in the net figure.
  const returns = ReturnQty || ReturnAmount ? [{ Qty: ReturnQty, Amount: ReturnAmount, Cost: costOf(putBack) }] : []
  return [
    ...sales.map((sale) => ({ ...sale, item, isReturn: false })),
    ...returns.map((back) => ({ ...back, item, isReturn: true })),
  ]
}

/**
 * Stock entries and order lines meet through this key, so both sides must build it here.
 */
const lineKey = (PaperNO: string, Idx: number) => `${PaperNO}-${Idx}`

/** The latest first. */
export function movementsIn(data: MerchantData, scope: Scope, search: ProfitSearch = {}) {
  const keyOf = ({ RelPaperNO, OrderIdx }: StockLogEntry) => lineKey(RelPaperNO, OrderIdx)
  // Indexing the log once spares a search through it for every line.
  const log = new Map(groupsOf(data.stockLog, keyOf).map((entries) => [keyOf(entries[0]), entries]))
  return soldLines(data, scope, GOODS_LINES)
    .filter(({ order, line }) => finds(search.PaperNO, order.PaperNO) && finds(search.GoodsDesc, line.RelContentName))
    .flatMap((item) => movementsOf(item, log.get(lineKey(item.order.PaperNO, item.line.Idx)) ?? []))
    .reverse()
}

export function profitOf(movements: Movement[], showsCosts: boolean) {
  const total = (field: 'Qty' | 'Amount' | 'Cost', ofReturns: boolean) =>
    sum(...movements.filter(({ isReturn }) => isReturn === ofReturns).map((movement) => movement[field]))
  // Returns are stored as positive figures, so they are subtracted here and nowhere earlier.
  const net = (field: 'Qty' | 'Amount' | 'Cost') => subtract(total(field, false), total(field, true))
  const NetSaleAmount = net('Amount')
  const NetCostAmount = net('Cost')
  const GrossProfit = subtract(NetSaleAmount, NetCostAmount)
  // The rate is a fraction with four decimals: 250 in net sales at a cost of 150 gives 0.4. Net
  // sales of zero give 0 instead of a division by zero.
  const GrossRate = NetSaleAmount ? Number((GrossProfit / NetSaleAmount).toFixed(4)) : 0
  // Without showsCosts the three cost fields are absent altogether, not zero, since spreading
  // false adds nothing.
  return {
    SaleQty: total('Qty', false),
    SaleAmount: total('Amount', false),
    ReturnQty: total('Qty', true),
    ReturnAmount: total('Amount', true),
    NetQty: net('Qty'),
    NetSaleAmount,
    ...(showsCosts && { NetCostAmount, GrossProfit, GrossRate }),
  }
}

type Profit = ReturnType<typeof profitOf>

/** The four reports group the same movements, so their totals are the same. */
function answerProfits(
  name: string,
  rowsOf: (movements: Movement[], profit: (movements: Movement[]) => Profit, data: MerchantData) => ProfitRecord[],
) {
  answerQuery<ProfitRecord>(name, 'staff', (parameters, data, caller) => {
    const showsCosts = hasRight(caller.employee, 'ViewCostPrice')
    // Row builders receive the raw movements, Cost included. They should take their figures from
    // this function, or costs would reach callers without the right.
    const profit = (movements: Movement[]) => profitOf(movements, showsCosts)
    const all = movementsIn(data, scopeOf(parameters, caller), parameters)
    return { rows: rowsOf(all, profit, data), totals: { ...profit(all), ViewCostPrice: Number(showsCosts) } }
  })
}

/**
 * The name comes from the order line, so goods that are no longer in the list still have one.
 * Their other details are then undefined.
 */
function goodsOf({ goods }: MerchantData, { item: { line } }: Movement) {
  const { GoodsNO, Barcode, SpecType } = goods.find(({ GoodsID }) => GoodsID === line.RelContentID) ?? {}
  return { GoodsID: line.RelContentID, GoodsDesc: line.RelContentName, GoodsNO, Barcode, SpecType }
}

answerProfits('APP_GoodsGrossProfitStoreStd', (all, profit) =>
  groupsOf(all, ({ item }) => item.order.StoreID).map((group) => ({
    StoreID: group[0].item.order.StoreID,
    ...profit(group),
  })),
)

// The key joins day and store, so each store has its own row for a day.
answerProfits('APP_GoodsGrossProfitSummaryStd', (all, profit) =>
  groupsOf(all, ({ item }) => `${item.ChargeDay} ${item.order.StoreID}`)
    .map((group) => ({ ChargeDay: group[0].item.ChargeDay, StoreID: group[0].item.order.StoreID, ...profit(group) }))
    .sort((a, b) => b.ChargeDay.localeCompare(a.ChargeDay)),
)

answerProfits('APP_GoodsGrossProfitGoodsStd', (all, profit, data) =>
  groupsOf(all, ({ item }) => item.line.RelContentID)
    .map((group) => ({ ...goodsOf(data, group[0]), ...profit(group) }))
    .sort((a, b) => b.NetSaleAmount - a.NetSaleAmount),
)

answerProfits('APP_GoodsGrossProfitDetailStd', (all, profit, data) =>
  all.map((movement) => {
    const { item, batch, isReturn } = movement
    // For a return of 2 pieces at 60 that cost 40, the net figures are -2, -60 and -40. The profit
    // is -20, yet the rate is a positive 0.3333.
    const figures = profit([movement])
    // The last part of RowID tells apart the movements of one line: the LogID if there is a batch,
    // otherwise 0 for a sale and 1 for a return. Placeholder dates are shown as empty texts.
    return {
      RowID: [item.order.PaperNO, item.line.Idx, batch?.LogID ?? Number(isReturn)].join('-'),
      RowTypeDesc: isReturn ? wordsOf(data)('退货', 'Return') : wordsOf(data)('销售', 'Sale'),
      PaperNO: item.order.PaperNO,
      OrderIdx: item.line.Idx,
      ...goodsOf(data, movement),
      BatchNO: batch?.BatchNO,
      ProduceDate: batch?.ProduceDate === NO_PRODUCTION_DATE ? '' : batch?.ProduceDate,
      ExpireDate: batch?.ExpireDate === NO_EXPIRY_DATE ? '' : batch?.ExpireDate,
      ...figures,
      // A return stands in the same fields as a sale, below zero.
      SaleQty: figures.NetQty,
      SaleAmount: figures.NetSaleAmount,
    }
  }),
)
