import { subtract, sum } from '../amounts'
import { passes } from '../filters'
import { SALE, STOCK_MOVE, type MerchantData } from '../model'
import { settingOf } from '../settings/settings'
import { addDays, daysBetween, NO_EXPIRY_DATE } from '../storeTime'

/** Sales of so many days tell how long stock lasts, and how much to order. */
const PERIOD = 30
const ENOUGH_DAYS = 14

const warehousesOf = ({ warehouses }: MerchantData, store: unknown) =>
  new Set(warehouses.filter(({ StoreID }) => passes(StoreID, store)).map(({ StockNO }) => StockNO))

function quantities(rows: { GoodsID: string; Qty: number }[]) {
  const totals = new Map<string, number>()
  for (const { GoodsID, Qty } of rows) totals.set(GoodsID, sum(totals.get(GoodsID), Qty))
  return totals
}

/** Goods of a store that ran out, or will within two weeks. */
export function lowStock(data: MerchantData, store: unknown, today: string) {
  const own = warehousesOf(data, store)
  const since = addDays(today, -PERIOD)
  const isOwn = ({ StockNO }: { StockNO: string }) => own.has(StockNO)
  const stock = quantities(data.batches.filter(isOwn).map(({ GoodsID, StockQty }) => ({ GoodsID, Qty: StockQty })))
  const sales = data.stockLog.filter(({ Type, CreateDate }) => Type === STOCK_MOVE.sale && CreateDate >= since)
  const orders = new Set(sales.map(({ RelPaperNO }) => RelPaperNO))
  const returns = data.stockLog.filter(
    ({ Type, RelPaperNO }) => Type === STOCK_MOVE.saleReturned && orders.has(RelPaperNO),
  )
  const sold = quantities([...sales, ...returns].filter(isOwn))
  const onTheWay = data.purchases.filter((purchase) => isOwn(purchase) && purchase.Tag === 0 && purchase.Status > 0)
  const ordered = quantities(onTheWay.flatMap(({ lines }) => lines))

  return data.goods.flatMap((goods) => {
    const StockQty = stock.get(goods.GoodsID)
    const perDay = -(sold.get(goods.GoodsID) ?? 0) / PERIOD
    const AvailableDays = perDay ? Math.floor(Math.max(0, StockQty ?? 0) / perDay) : 0
    const isEnough = !perDay || AvailableDays >= ENOUGH_DAYS || goods.SaleTag === SALE.deleted
    if (StockQty === undefined || (StockQty >= 0 && isEnough)) return []
    const InTransitQty = ordered.get(goods.GoodsID) ?? 0
    const SuggestQtyRaw = Math.max(0, Math.ceil(subtract(perDay * PERIOD, StockQty, InTransitQty)))
    return [{ goods, StockQty, AvailableDays, InTransitQty, SuggestQtyRaw }]
  })
}

/** Batches of a store that have expired or soon will, the oldest first. */
export function expiringBatches(data: MerchantData, store: unknown, today: string) {
  const own = warehousesOf(data, store)
  const days = Number(settingOf(data, 'StockBatchNearExpireDays'))
  return data.batches
    .filter(({ StockNO, StockQty, ExpireDate }) => own.has(StockNO) && StockQty > 0 && ExpireDate !== NO_EXPIRY_DATE)
    .map((batch) => ({ batch, RemainDays: daysBetween(today, batch.ExpireDate) }))
    .filter(({ RemainDays }) => RemainDays <= days)
    .sort((a, b) => a.RemainDays - b.RemainDays)
}
