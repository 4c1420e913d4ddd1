import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import { plainCode, type Code } from '@/core/values/codes'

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
export async function findGoods(code: string) {
  const { storeID: StoreID } = currentSession()
  const query = { Barcode: plainCode(code), StoreID }
  const { StdQuery: found } = await $frame.getStdQueryData<ScannedGoods>('APP_GoodsByBarcode', query)
  return found[0]
}
