import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'

/** Goods as a till finds them by their code. */
export interface ScannedGoods {
  RowID?: Code
  GoodsID: Code
  GoodsDesc: string
  CateDesc?: string
  SalePrice: Amount
  OrigPrice?: Amount
  SaleCommission?: Amount
  SaleCommissionType?: Code
  GoodsType?: Code
}

/** Nothing when no goods have this code. */
export async function findGoods(Barcode: string) {
  const { storeID: StoreID } = currentSession()
  const { StdQuery: found } = await $frame.getStdQueryData<ScannedGoods>('APP_GoodsByBarcode', { Barcode, StoreID })
  return found[0]
}
