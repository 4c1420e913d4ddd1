import { shallowRef, watch } from 'vue'
import { isChinaMerchant } from '@/core/region/regionRules'
import { readSession } from '@/core/backend/session'
import { useShellEvent } from '@/core/shell/shell'
import type { OrderPay } from '../order/orderValue'
import { listPayMethods } from './payMethods'
import type { PayMethod } from '@/core/orders/payCodes'
import { openPayMethods, takeQrInCash } from './paySplit'

/** Loads the merchant's own methods for a payment form, and keeps the QR part at 0 where QR payment is not available. */
export function usePayMethods(pay: () => OrderPay) {
  const methods = shallowRef<PayMethod[]>([])
  const isMainland = isChinaMerchant(readSession()?.registerCountry)

  async function load() {
    const listed = await listPayMethods()
    if (!listed) return
    methods.value = listed
    openPayMethods(pay(), listed)
  }

  if (!isMainland) {
    takeQrInCash(pay(), { onTop: true })
    watch(
      () => pay().qrcode,
      () => takeQrInCash(pay(), { onTop: false }),
    )
  }
  useShellEvent('reload_order_payType', load)
  void load()

  return { methods, isMainland }
}
