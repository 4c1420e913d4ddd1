import { ref, watch } from 'vue'
import { moneyText } from '@/controls/numbers/moneyText'
import { translate } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { buildPayMethods } from '@/core/orders/payCodes'
import { $toast } from '@/core/ui/toast'
import { isCode, type Code } from '@/core/values/codes'
import { usePolled } from '../tables/usePolled'
import { refundDue, refundsOf, startSettlement, type TableOrder } from './settlement'
import { loadTableOrder } from './tableOrders'

/** How much the guests get back in which way, by the merchant's names. It is empty if all of it is cash. */
export function refundMethods(order: TableOrder) {
  const methods = buildPayMethods(order, translate, refundsOf(order))
  return methods.some(({ PayCode }) => PayCode !== 'XianJin') ? methods : []
}

/** A question that names the money which the guests get back, if there is any. */
export function withRefund(question: string, order: TableOrder) {
  const refund = refundDue(order)
  if (refund.isZero()) return question
  const total = `${translate('homeTabs_lingshou.order.refund')} ${moneyText(refund)}`
  const parts = refundMethods(order).map(({ PayDesc, Amount }) => `• ${PayDesc} ${moneyText(Amount)}`)
  return [question, total, ...parts].join('\n')
}

/** Reloads the pages that show an order which has been paid or cancelled. */
export function reloadAfterClosing() {
  for (const reload of [$reloadPage.orderDetail, $reloadPage.orderList, $reloadPage.tableIndex]) void reload()
}

/**
 * The order of a table, kept up with other phones unless `isPaused`. It is `undefined` until it has loaded, and `null`
 * once it has left the table. Each new version starts without customer, tip and split.
 */
export function useTableOrder(TableNO: Code, isPaused: () => boolean) {
  let firstPaperNO: Code | undefined

  const { record, failed, load, refresh } = usePolled(async () => {
    const loaded = await loadTableOrder(TableNO)
    firstPaperNO ??= loaded?.PaperNO
    // The next guests' order must never take the place of the one that the waiter is looking at.
    return isCode(loaded?.PaperNO, firstPaperNO) ? loaded : null
  }, isPaused)

  const order = ref<TableOrder | null>()
  const version = ref(0)
  watch(
    record,
    (loaded) => {
      order.value = loaded && startSettlement(loaded)
      version.value++
    },
    { flush: 'sync' },
  )

  async function get_data() {
    const clearToast = $toast.loading(translate('orderCore002.common.loading'), { blocksTaps: true })
    await load()
    clearToast()
  }

  return { order, version, failed, get_data, refresh }
}

export type LoadedTableOrder = ReturnType<typeof useTableOrder>
