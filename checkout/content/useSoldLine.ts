import { reactive, watch } from 'vue'
import { useLoaded } from '@/core/composables/useLoaded'
import { pageParameters, sendEvent } from '@/core/shell/shell'
import { closeWindow } from '@/core/ui/windows'
import { useBack } from '@/core/composables/useBack'
import type { CardContentMap } from './cardContent'
import type { OrderLine } from '../order/orderValue'

interface SoldLine {
  /** Where the line keeps its content. */
  field: 'modifyDebitCard' | 'modifyTimes'
  load: (line: Partial<OrderLine>) => Promise<CardContentMap>
  notice: Parameters<typeof useLoaded>[1]
  /** The event that sends the whole line back to the order. */
  event: 'debitcard_content_modify' | 'times_content_modify'
}

/**
 * A line of an order whose content this window changes for the one sale. The order gets the line back once its content
 * is there, and after each change.
 */
export function useSoldLine({ field, load: loadContent, notice, event }: SoldLine) {
  const line = reactive({ ...pageParameters('order_debitcard_add_content_modify') })

  const { failed, load } = useLoaded(async () => {
    const content = await loadContent(line)
    Object.assign(line, { [field]: content, IsLoader: true })
  }, notice)

  function handBack() {
    if (line.IsLoader) sendEvent(event, { ...line, IsCustom: 1 } as OrderLine)
  }
  watch(line, handBack, { immediate: true })
  if (!line.IsLoader) void load()

  function leave() {
    handBack()
    void closeWindow()
  }
  useBack(leave, { anySwipe: true })

  return { line, failed, load }
}
