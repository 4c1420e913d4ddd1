/*
 * Answers what is in stock, by product and by warehouse. The product list adds up batches twice,
 * once for the asked warehouses and once for all of the merchant's, while the distribution spreads
 * one product over the warehouses. Both work from the same batches and keep no totals of their
 * own. Goods and consumables have separate queries that share this code.
 */
import type { StockOnHand, WarehouseStock } from '@/stock/onHand/stockOnHand'
import { sum } from '../amounts'
import { familiesOf } from '../catalogue/goods'
import { isSame } from '../filters'
import { isStocked } from '../ledger/stock'
import { SALE, type Batch, type Flag, type MerchantData } from '../model'
import { answerQuery, type Parameters } from '../server'
import { wordsOf } from '../words'
import { goodsIn } from './listRows'
import { placeOf, warehousesIn } from './warehouses'

/**
 * Adds up batches that the caller has already picked, unlike the ledger's function of the same
 * name, which looks up one batch in a warehouse.
 */
const stockOf = (batches: Batch[]) => sum(...batches.map(({ StockQty }) => StockQty))

const listOf = (IsConsumable: Flag) => (query: Parameters, data: MerchantData) => {
  const own = warehousesIn(data, query)
  const text = wordsOf(data)
  const families = familiesOf(data)
  return [...goodsIn(data, query).values()].flatMap(({ GoodsID, GoodsDesc, SpecType, ...goods }): StockOnHand[] => {
    if (goods.IsConsumable !== IsConsumable) return []
    // Taken from all warehouses on purpose: AllStockQty needs them, and so does the decision
    // whether a deleted product is still listed.
    const batches = data.batches.filter((batch) => batch.GoodsID === GoodsID)
    // Goods with variants keep their stock in the variants.
    if (!batches.length && (families.has(GoodsID) || !isStocked(data, GoodsID))) return []
    // Looks at each batch and not at the sum, so a deleted product with batches of 2 and -2 stays
    // listed. With no batches at all, `every` is true and the product is left out.
    if (goods.SaleTag === SALE.deleted && batches.every(({ StockQty }) => !StockQty)) return []
    // With 3 pieces in the asked warehouses and 5 elsewhere, StockQty is 3 and AllStockQty 8.
    const StockQty = stockOf(batches.filter(({ StockNO }) => own.has(StockNO)))
    const GoodsTypeDesc = IsConsumable ? text('耗材', 'Consumable') : text('商品', 'Product')
    return [{ GoodsID, GoodsDesc, SpecType, GoodsTypeDesc, StockQty, AllStockQty: stockOf(batches) }]
  })
}

function distribution({ GoodsID, HasStockQty }: Parameters, data: MerchantData): WarehouseStock[] {
  const batches = data.batches.filter((batch) => isSame(batch.GoodsID, GoodsID))
  // Starts from the warehouses, so one without a batch of the product appears with 0 unless
  // HasStockQty is 1. A negative stock is shown even then.
  return data.warehouses
    .map(({ StockNO }) => ({
      StockNO,
      // Warehouses of different stores may have the same name.
      StockDesc: placeOf(data, StockNO).StoreStockDesc,
      StockQty: stockOf(batches.filter((batch) => batch.StockNO === StockNO)),
    }))
    .filter(({ StockQty }) => StockQty !== 0 || !isSame(HasStockQty, 1))
}

answerQuery('APP_StockInventoryGoodsStd', 'staff', listOf(0))
answerQuery('APP_StockInventoryConsumableStd', 'staff', listOf(1))
// The GoodsID alone decides here, so consumables need no handler of their own.
answerQuery('APP_StockInventoryGoodsStocksStd', 'staff', distribution)
answerQuery('APP_StockInventoryConsumableStocksStd', 'staff', distribution)
