import type { ExpiryWarning, LowStockWarning } from '@/stock/warnings/warnings'
import { finds, isAll, passes } from '../filters'
import { expiringBatches, lowStock } from '../ledger/stockWarnings'
import { costFor, costRight } from '../purchasing/costs'
import { answerQuery } from '../server'
import { today } from '../storeTime'

// The kinds of warning are these words in every language.

answerQuery<LowStockWarning>('APP_StockWarningStd', 'staff', ({ StoreID, GoodsDesc, CateNO }, data, caller) => ({
  totals: costRight(caller),
  rows: lowStock(data, StoreID, today(caller.store))
    .filter(
      ({ goods }) => finds(GoodsDesc, goods.GoodsDesc, goods.GoodsNO, goods.Barcode) && passes(goods.CateNO, CateNO),
    )
    .map(({ goods, ...warning }) => {
      const terms = data.supplierTerms.find(({ GoodsID, IsDefault }) => GoodsID === goods.GoodsID && IsDefault)
      const { GoodsID, SpecType, GoodsNO, Barcode } = goods
      return {
        ...warning,
        RowID: GoodsID,
        GoodsID,
        GoodsDesc: goods.GoodsDesc,
        GoodsNO,
        Barcode,
        SpecType,
        WarningType: warning.StockQty < 0 ? '负库存' : '低库存',
        SupplierNO: terms?.SupplierNO ?? '',
        SupplierDesc: data.suppliers.find(({ SupplierNO }) => SupplierNO === terms?.SupplierNO)?.SupplierDesc ?? '',
        PurchasePrice: costFor(caller, terms?.PurchasePrice ?? 0),
      }
    }),
}))

answerQuery<ExpiryWarning>(
  'APP_StockExpireWarningStd',
  'staff',
  ({ StoreID, GoodsDesc, CateNO, ExpireStatus }, data, { store }) =>
    expiringBatches(data, StoreID, today(store)).flatMap(({ batch, RemainDays }) => {
      const goods = data.goods.find(({ GoodsID }) => GoodsID === batch.GoodsID)
      const warehouse = data.warehouses.find(({ StockNO }) => StockNO === batch.StockNO)
      const isExpired = RemainDays < 0
      if (!goods || !finds(GoodsDesc, goods.GoodsDesc, goods.GoodsNO, goods.Barcode)) return []
      if (!passes(goods.CateNO, CateNO) || (!isAll(ExpireStatus) && (ExpireStatus === 'expired') !== isExpired))
        return []
      const { StockNO, GoodsID, BatchNO, ProduceDate, ExpireDate, StockQty } = batch
      return {
        RowID: [StockNO, GoodsID, BatchNO, ProduceDate, ExpireDate].join('|'),
        GoodsID,
        GoodsDesc: goods.GoodsDesc,
        StoreStockDesc: warehouse?.StockDesc ?? '',
        WarningType: isExpired ? '已过期' : '临期',
        BatchNO,
        StockQty,
        ProduceDate,
        ExpireDate,
        RemainDays,
      }
    }),
)
