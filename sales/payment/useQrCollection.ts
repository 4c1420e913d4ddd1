import { ref } from 'vue'
import { alert } from '@/core/ui/dialogs'
import { translate } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { pageParameters } from '@/core/shell/shell'
import { reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { isCollectable, loadOrderPay, type OrderPay } from './orderPay'
import { usePaymentWatcher } from '@/checkout/payment/paymentWatcher'
import type { TextKey } from '@/core/language/textKeys'

interface Collection {
  /** Keys of the texts shown while a code is on its way, and when the money is there. */
  texts: { generating: TextKey; success: TextKey }
  ask?: Parameters<typeof usePaymentWatcher>[0]
  /** Milliseconds between two questions for the payment. */
  every?: number
  /** Tells others than the order pages of the payment. */
  announce?: () => void
}

/** Collects an order's money by a code that the customer scans. */
export function useQrCollection({ texts, ask, every = 3000, announce }: Collection) {
  const { PaperNO = '' } = pageParameters('order_qrcode_pay_index')
  const { watch } = usePaymentWatcher(ask)
  const order = ref<OrderPay>()
  /** The address of the code's picture. */
  const code = ref('')

  async function loadOrder() {
    order.value = await loadOrderPay(PaperNO)
  }

  /** Shows a fresh code and waits for the payment. */
  async function showCode(fetchPicture: (PaperNO: string) => Promise<string>) {
    code.value = ''
    code.value = await fetchPicture(PaperNO)
    watch(PaperNO, { every, paid })
  }

  async function paid() {
    void $reloadPage.orderDetail()
    void $reloadPage.orderList()
    announce?.()
    await alert({ msg: translate(texts.success) })
    await closeWindow()
  }

  /** The steps that bring a code on the screen; one that fails ends them. */
  async function prepare(steps: () => Promise<void>) {
    let clearToast: (() => void) | undefined
    try {
      if (!(await isCollectable())) return
      clearToast = $toast.loading(translate(texts.generating), { blocksTaps: true })
      await steps()
    } catch (error) {
      reportFailure(error)
    } finally {
      clearToast?.()
    }
  }

  return { order, code, loadOrder, showCode, prepare }
}
