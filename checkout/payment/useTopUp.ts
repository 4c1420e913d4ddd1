import { reactive, ref, watch } from 'vue'
import { readAmount } from '@/core/values/money'
import { payInCash, type TopUp } from './topUp'

/** A top-up whose payment follows the amount. The payment shows from the first amount above 0, and then stays. */
export function useTopUp() {
  const topUp = reactive<TopUp>({
    DebitAmount: 0,
    ProjectDiscount: 100,
    GoodsDiscount: 100,
    pay: { amount: 0, xianjin: 0, qrcode: 0 },
  })
  const showPay = ref(false)

  watch(
    () => topUp.DebitAmount,
    (amount) => {
      if (readAmount(amount).lte(0)) return
      payInCash(topUp)
      showPay.value = true
    },
  )

  return { topUp, showPay }
}
