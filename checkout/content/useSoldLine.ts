import { reactive, watch } from 'vue'
import { useLoaded } from '@/core/composables/useLoaded'
import { pageParameters, sendEvent, useShellEvent } from '@/core/shell/shell'
import { closeWindow } from '@/core/ui/windows'
import type { CardContentMap } from './cardContent'
import type { OrderLine } from '../order/orderValue'

interface SoldLine {
  /** Where the line keeps its content. */
  field: 'modifyDebitCard' | 'modifyTimes'
  load: (line: Partial<OrderLine>) => Promise<CardContentMap>
  notice: Parameters<typeof useLoaded>[1]
  /** Carries the whole line back to the order. */
  event: string
}

/**
 * A line of an order whose content this window changes for the one sale. The order gets the line back once its content
 * is there, and after each change.
 */
export function useSoldLine({ field, load: loadContent, notice, event }: SoldLine) {
  const line = reactive({ ...pageParameters<OrderLine>() })

  const { failed, load } = useLoaded(async () => {
    const content = await loadContent(line)
    Object.assign(line, { [field]: content, IsLoader: true })
  }, notice)

  function handBack() {
    if (line.IsLoader) sendEvent(event, { ...line, IsCustom: 1 })
  }
  watch(line, handBack, { immediate: true })
  if (!line.IsLoader) void load()

  function leave() {
    handBack()
    void closeWindow()
  }
  useShellEvent('keyback', leave, { interceptSwipeBack: true })
  useShellEvent('navitembtn', (_, { type }) => type === 'left' && leave())
  useShellEvent('swiperight', leave)

  return { line, failed, load }
}
