import { ref } from 'vue'
import { useShellEvent } from '@/core/shell/shell'

/**
 * For a till that opens the editor of new goods when it doesn't know a code. `untilBack` resolves when the cashier is back,
 * to the barcode that was saved, if any. The till has to wait for that: the next code may be unknown too, and its editor
 * would take the place of the first one.
 */
export function useNewGoods(savedEvent: 'kuaican_add_scan_goods_success' | 'quick_goods_add_scan_goods_success') {
  const isAway = ref(false)
  let saved: string | undefined
  let goOn = () => {}
  useShellEvent(savedEvent, ({ Barcode }) => (saved = Barcode))
  useShellEvent('viewappear', () => goOn())

  async function untilBack() {
    saved = undefined
    isAway.value = true
    await new Promise<void>((resolve) => (goOn = resolve))
    isAway.value = false
    return saved
  }

  return { isAway, untilBack }
}
