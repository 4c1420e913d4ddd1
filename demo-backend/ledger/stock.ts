import { averagePrice, multiply, subtract, sum } from '../amounts'
import { STOCK_MOVE, type Batch, type BatchKey, type MerchantData, type StockLogEntry } from '../model'
import { newID } from '../numbers'
import { Refusal } from '../refusal'
import { settingOf } from '../settings/settings'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE } from '../storeTime'

/** What moves stock, and who did it when. */
export type StockReason = Pick<StockLogEntry, 'Type' | 'RelPaperNO' | 'EmployeeID' | 'CreateDate'> & {
  OrderIdx?: number
}

/** Goods that are in no numbered batch. */
export const defaultBatch = (GoodsID: string): BatchKey => ({
  GoodsID,
  BatchNO: '',
  ProduceDate: NO_PRODUCTION_DATE,
  ExpireDate: NO_EXPIRY_DATE,
})

export const sameBatch = (a: BatchKey, b: BatchKey) =>
  a.GoodsID === b.GoodsID && a.BatchNO === b.BatchNO && a.ProduceDate === b.ProduceDate && a.ExpireDate === b.ExpireDate

export const findBatch = ({ batches }: MerchantData, StockNO: string, key: BatchKey) =>
  batches.find((batch) => batch.StockNO === StockNO && sameBatch(batch, key))

export const stockOf = (data: MerchantData, StockNO: string, key: BatchKey) =>
  findBatch(data, StockNO, key)?.StockQty ?? 0

/** Marks the present moment in the stock log. */
export const lastLogID = ({ stockLog }: MerchantData) => stockLog.at(-1)?.LogID ?? ''

/** Where a store's sales come from. */
export const defaultWarehouse = ({ warehouses }: MerchantData, StoreID: string) =>
  warehouses.find((warehouse) => warehouse.StoreID === StoreID && warehouse.IsDefault) ??
  warehouses.find((warehouse) => warehouse.StoreID === StoreID)

/** The first price of a product also counts for the pieces that were sold or counted before anybody knew it. */
function takeFirstPrice({ batches, stockLog }: MerchantData, GoodsID: string, CostPrice: number) {
  const isOwn = (item: BatchKey) => item.GoodsID === GoodsID
  const own = [...batches.filter(isOwn), ...stockLog.filter(isOwn)]
  if (!own.some((item) => item.CostPrice)) for (const item of own) item.CostPrice = CostPrice
}

/**
 * The one way in which stock changes. `CostPrice` is given where goods come in at a price. Their batch then costs the
 * average, and the log keeps the price.
 */
export function moveStock(
  data: MerchantData,
  StockNO: string,
  key: BatchKey,
  Qty: number,
  { OrderIdx = 0, ...reason }: StockReason,
  CostPrice?: number,
) {
  if (!Qty) return
  const { GoodsID, BatchNO, ProduceDate, ExpireDate } = key
  let batch = findBatch(data, StockNO, key)
  if (!batch) {
    const known = data.batches.findLast((other) => other.GoodsID === GoodsID)
    batch = { StockNO, GoodsID, BatchNO, ProduceDate, ExpireDate, StockQty: 0, CostPrice: known?.CostPrice ?? 0 }
    data.batches.push(batch)
  }
  const price = (Qty > 0 ? CostPrice : undefined) ?? batch.CostPrice
  if (!batch.CostPrice && price) takeFirstPrice(data, GoodsID, price)
  // Pieces that were sold before they came in have gone, so they don't count.
  const held = { Qty: Math.max(batch.StockQty, 0), Price: batch.CostPrice }
  if (Qty > 0) batch.CostPrice = averagePrice([held, { Qty, Price: price }])
  batch.StockQty = sum(batch.StockQty, Qty)
  const entry: StockLogEntry = {
    LogID: newID(data, 'L'),
    StockNO,
    GoodsID,
    BatchNO,
    ProduceDate,
    ExpireDate,
    OrderIdx,
    Qty,
    AfterStockQty: batch.StockQty,
    CostPrice: price,
    ...reason,
  }
  data.stockLog.push(entry)
  return entry
}

/**
 * Brings goods in. Those of them that were sold before they came are covered first. Otherwise the new batch would hold
 * more than the shelf, and a correct count of it would take the same pieces off again.
 */
export function deliver(
  data: MerchantData,
  StockNO: string,
  key: BatchKey,
  Qty: number,
  reason: StockReason,
  CostPrice?: number,
) {
  if (!moveStock(data, StockNO, key, Qty, reason, CostPrice)) return
  const early = { ...reason, Type: STOCK_MOVE.soldEarly }
  const isOwed = (batch: Batch) => batch.StockNO === StockNO && batch.GoodsID === key.GoodsID && batch.StockQty < 0
  for (const owed of data.batches.filter(isOwed)) {
    const covered = Math.min(-owed.StockQty, stockOf(data, StockNO, key))
    if (covered <= 0) return
    const taken = moveStock(data, StockNO, key, -covered, early)
    moveStock(data, StockNO, owed, covered, early, taken?.CostPrice)
  }
}

type Order = (a: Batch, b: Batch) => number
const byExpiry: Order = (a, b) => a.ExpireDate.localeCompare(b.ExpireDate)
const STRATEGIES: Record<string, Order> = {
  1: () => 0, // first in, first out: batches stand in the order in which they came
  2: byExpiry,
  3: (a, b) => a.ProduceDate.localeCompare(b.ProduceDate),
  4: (a, b) => a.BatchNO.localeCompare(b.BatchNO),
}

function batchesForSale(data: MerchantData, StockNO: string, GoodsID: string, day: string) {
  const sellsExpired = settingOf(data, 'StockBatchAllowExpiredSale') === '1'
  return data.batches
    .filter((batch) => batch.GoodsID === GoodsID && batch.StockNO === StockNO && batch.StockQty > 0)
    .filter((batch) => sellsExpired || batch.ExpireDate >= day)
    .sort(STRATEGIES[settingOf(data, 'StockBatchOutStrategy')])
}

/** A kitchen cooks its dishes: only what was ever bought in is kept in stock there. */
export function isStocked(data: MerchantData, GoodsID: string) {
  const goods = data.goods.find((item) => item.GoodsID === GoodsID)
  if (!goods || goods.GoodsType === 100) return false
  return settingOf(data, 'SysVersion') !== 'canyin' || data.batches.some((batch) => batch.GoodsID === GoodsID)
}

export function outOfStock({ goods }: MerchantData, id: string, inStock: number) {
  const name = goods.find(({ GoodsID }) => GoodsID === id)?.GoodsDesc
  return new Refusal(`${name}: only ${inStock} in stock.`)
}

interface Portion {
  GoodsID: string
  Qty: number
}

/**
 * Refuses a sale that needs more than there is, where the merchant wants that. What is promised to others is still in
 * stock, but no longer to be had.
 */
export function checkStock(
  data: MerchantData,
  StoreID: string,
  day: string,
  goods: Portion[],
  promised: () => Portion[] = () => [],
) {
  const warehouse = defaultWarehouse(data, StoreID)
  if (settingOf(data, 'StockEnoughOut') !== '0' || !warehouse) return
  const promisedGoods = promised()
  for (const GoodsID of new Set(goods.map((portion) => portion.GoodsID))) {
    if (!isStocked(data, GoodsID)) continue
    const countIn = (portions: Portion[]) =>
      sum(...portions.filter((portion) => portion.GoodsID === GoodsID).map(({ Qty }) => Qty))
    const inStock = sum(...batchesForSale(data, warehouse.StockNO, GoodsID, day).map(({ StockQty }) => StockQty))
    const left = Math.max(0, subtract(inStock, countIn(promisedGoods)))
    if (left < countIn(goods)) throw outOfStock(data, GoodsID, left)
  }
}

/** Takes sold goods from the store's default warehouse; what is missing goes below zero in the default batch. */
export function takeFromStock(
  data: MerchantData,
  StoreID: string,
  GoodsID: string,
  Qty: number,
  reason: Omit<StockReason, 'Type'>,
) {
  const warehouse = defaultWarehouse(data, StoreID)
  if (!warehouse || !isStocked(data, GoodsID)) return
  const { StockNO } = warehouse
  const sale = { ...reason, Type: STOCK_MOVE.sale }
  let missing = Qty
  for (const batch of batchesForSale(data, StockNO, GoodsID, reason.CreateDate.slice(0, 10))) {
    if (missing <= 0) return
    const taken = Math.min(missing, batch.StockQty)
    moveStock(data, StockNO, batch, -taken, sale)
    missing = subtract(missing, taken)
  }
  moveStock(data, StockNO, defaultBatch(GoodsID), -missing, sale)
}

/**
 * Puts goods of an order back where they came from, at what they cost when they were sold: all that is still out, or so
 * much of what one line had taken.
 */
export function returnToStock(
  data: MerchantData,
  PaperNO: string,
  by: Pick<StockReason, 'EmployeeID' | 'CreateDate'>,
  line?: { OrderIdx: number; share: number },
) {
  const moves = (from: Partial<StockLogEntry>) =>
    data.stockLog.filter(
      (entry) =>
        entry.RelPaperNO === PaperNO &&
        Object.entries(from).every(([field, value]) => entry[field as keyof StockLogEntry] === value),
    )
  const total = (entries: StockLogEntry[]) => sum(...entries.map(({ Qty }) => Qty))

  const returned: StockLogEntry[] = []
  const sold = moves({ Type: STOCK_MOVE.sale, ...(line && { OrderIdx: line.OrderIdx }) })
  for (const GoodsID of new Set(sold.map((entry) => entry.GoodsID))) {
    const ofGoods = sold.filter((entry) => entry.GoodsID === GoodsID)
    let wanted = line ? multiply(-total(ofGoods), line.share) : Infinity
    for (const { StockNO, OrderIdx, BatchNO, ProduceDate, ExpireDate, CostPrice } of ofGoods) {
      const batch = { GoodsID, BatchNO, ProduceDate, ExpireDate }
      const Qty = Math.min(wanted, -total(moves({ ...batch, StockNO, OrderIdx })))
      const reason = { ...by, Type: STOCK_MOVE.saleReturned, RelPaperNO: PaperNO, OrderIdx }
      returned.push(...[moveStock(data, StockNO, batch, Qty, reason, CostPrice)].filter((entry) => entry !== undefined))
      wanted = subtract(wanted, Qty)
    }
  }
  return returned
}
