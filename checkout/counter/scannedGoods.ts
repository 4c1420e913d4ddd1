import { promiseTimeout } from '@vueuse/core'
import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import { isAgreed } from '@/core/ui/dialogs'
import { logFailure, ShownFailure } from '@/core/ui/failures'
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

/** How long a till waits for a look-up, in milliseconds. */
export const PATIENCE = 10_000

/** The next scan would cover a notice, and the customer would leave with a piece that is not in the cart. */
export const wantsAnotherTry = (code: string) =>
  isAgreed({
    title: translate('orderCore003.quickGoods.queryFailed'),
    msg: code,
    buttons: [translate('common.cancel'), translate('common.tryAgain')],
    hearsScans: true,
  })

/** Returns the goods with this code, or `undefined` if the look-up has failed and the cashier does without. */
export async function findGoods(code: string): Promise<ScannedGoods[] | undefined> {
  const { storeID: StoreID } = currentSession()
  const query = { Barcode: plainCode(code), StoreID }
  const failure = promiseTimeout(PATIENCE).then(() => {
    throw new ShownFailure('The look-up took too long.')
  })
  try {
    const lookUp = $frame.getStdQueryData<ScannedGoods>('APP_GoodsByBarcode', query)
    return (await Promise.race([lookUp, failure])).StdQuery
  } catch (error) {
    logFailure(error)
    if (await wantsAnotherTry(code)) return findGoods(code)
  }
}
