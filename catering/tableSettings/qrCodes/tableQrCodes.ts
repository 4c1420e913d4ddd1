import { httpClient } from '@/core/backend/http'
import { $pay } from '@/core/orders/pay'
import type { Code } from '@/core/values/codes'

// Both calls answer with the picture as a data address.

/** The code that opens a table in the mini-program that all restaurants share. */
export const sharedTableCode = (TableNO: Code) =>
  httpClient<string>({
    url: '/miniAppCateringApi/getQRCode',
    method: 'POST',
    data: { page: 'pages/miniGoods/table_select', scene: `TN=${TableNO}` },
  })

/** The code that opens a table in the store's own mini-program. */
export const ownTableCode = (TableNO: Code) =>
  $pay.getMiniAppQRCode('packageA/pages/my/miniGoods/table_select', `TableNO=${TableNO}`)
