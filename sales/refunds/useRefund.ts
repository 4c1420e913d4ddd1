import { computed, reactive, ref, watch } from 'vue'
import { sumOf } from '@/checkout/order/totals'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import { roundMoney, type Amount } from '@/core/values/money'
import { useRecord } from '@/core/composables/useRecord'
import { isCode, type Code } from '@/core/values/codes'
import {
  buildRefundPayRows,
  buildReturnableGoods,
  normalizeRefundDetail,
  returnedTipAmount,
  roundRatio,
  sumSelectedLineTips,
  toAmount,
  type RefundPayRow,
} from './orderRefundRules'
import { loadRefundDetail } from './refundRequests'

/** Goods come back, or money only. */
export const MODE = { money: 0, goods: 1 } as const

export type ReturnLine = Omit<ReturnType<typeof buildReturnableGoods>[number], 'returnAmount'> & {
  returnAmount: Amount
}

/** What goes back of an order: goods, money by each way of payment, and the tip as a part of that money. */
export function useRefund(order: { StoreID: Code; PaperNO: string }, firstMode: number) {
  const returnMode = ref(firstMode)
  const goodsList = ref<ReturnLine[]>([])
  const payItems = ref<RefundPayRow[]>([])
  const returnTipAmount = ref<Amount>(0)
  /** A tip that was typed stays until the goods change. */
  const returnTipManual = ref(false)
  /** So does the money, once it was typed how it goes back. */
  const isPayTyped = ref(false)

  const fetchDetail = async () => normalizeRefundDetail((await loadRefundDetail(order)) ?? {})
  const { record: detail, isLoading, get_data } = useRecord(fetchDetail)

  watch(
    detail,
    (loaded) => {
      if (!loaded) return
      isPayTyped.value = false
      goodsList.value = buildReturnableGoods(loaded)
      payItems.value = buildRefundPayRows(loaded, {
        XianJin: translate('orderRefund.cash'),
        DebitCard: translate('orderRefund.debitcard'),
        QRCode: translate('orderRefund.qrcode'),
      }).map((item) => ({ ...item, value: Math.min(item.value, availableAmount.value) }))
    },
    { flush: 'sync' },
  )

  /** Returns whether this request is recorded. What was typed stays unless the order has a new refund request. */
  async function reloadIfChanged() {
    const current = await fetchDetail()
    if (current.OccupiedAmount === occupiedAmount.value && toAmount(current.TipAmount) === tipAmount.value) return false
    // Somebody else may have asked for a refund meanwhile, even for the same amount.
    const expected = roundMoney(availableAmount.value - refundTotal.value)
    detail.value = current
    return availableAmount.value === expected && isCode(current.RequestEmployeeID, currentSession().userID)
  }

  function load() {
    detail.value = undefined
    return get_data()
  }

  const orderAmount = computed(() => toAmount(detail.value?.SalePrice))
  const occupiedAmount = computed(() => detail.value?.OccupiedAmount ?? 0)
  const tipAmount = computed(() => toAmount(detail.value?.TipAmount))
  /** Goes back only when the whole order is voided. */
  const voidOnlyAmount = computed(() => toAmount(detail.value?.VoidOnlyAmount))
  const availableAmount = computed(() =>
    roundMoney(Math.max(orderAmount.value - voidOnlyAmount.value - occupiedAmount.value, 0) + tipAmount.value),
  )
  const refundTotal = computed(() => roundMoney(sumOf(payItems.value.map(({ refundPrice }) => refundPrice))))
  const maxReturnTipAmount = computed(() =>
    returnMode.value === MODE.goods ? sumSelectedLineTips(goodsList.value) : roundRatio(tipAmount.value),
  )

  function syncDefaultReturnTip() {
    if (returnTipManual.value) return
    if (returnMode.value === MODE.goods) {
      returnTipAmount.value = returnedTipAmount(goodsList.value)
      return
    }
    const share = availableAmount.value > 0 ? Math.min(refundTotal.value / availableAmount.value, 1) : 0
    returnTipAmount.value = roundRatio(tipAmount.value * share)
  }

  watch(
    () => goodsList.value.map(({ selected, returnQty, returnAmount }) => [selected, returnQty, returnAmount]),
    () => {
      returnTipManual.value = false
      syncDefaultReturnTip()
    },
  )
  watch(refundTotal, syncDefaultReturnTip)

  /** What the returned goods and their tip come to. If the order was paid in one way, that is what goes back. */
  const returnedTotal = computed(() => {
    if (returnMode.value !== MODE.goods) return 0
    const amounts = goodsList.value.filter(({ selected }) => selected).map(({ returnAmount }) => returnAmount)
    return roundMoney(sumOf([...amounts, returnTipAmount.value]))
  })
  watch(returnedTotal, (total) => {
    const [item, ...others] = payItems.value
    if (item && !others.length && !isPayTyped.value) item.refundPrice = Math.min(total, item.value)
  })

  return reactive({
    returnMode,
    goodsList,
    payItems,
    returnTipAmount,
    returnTipManual,
    isPayTyped,
    detail,
    isLoading,
    load,
    reloadIfChanged,
    orderAmount,
    occupiedAmount,
    tipAmount,
    voidOnlyAmount,
    availableAmount,
    refundTotal,
    maxReturnTipAmount,
  })
}
