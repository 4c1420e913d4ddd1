import { computed, reactive } from 'vue'
import { translate } from '@/core/language/language'
import type { Code } from '@/core/values/codes'
import { itemKey, type DepositItem } from './depositItems'

export type ChosenItems = ReturnType<typeof useChosenItems>

/** The items of a new deposit with their quantities, in the order of choosing. */
export function useChosenItems() {
  const chosen = reactive(new Map<string, DepositItem & { Qtys: Code }>())
  const lines = computed(() => [...chosen.values()])
  const total = computed(() => lines.value.reduce((sum, { Qtys }) => sum + Number(Qtys), 0))
  const summary = computed(() => translate('deposit.add.selectedSummary', { count: chosen.size, total: total.value }))

  const has = (item: DepositItem) => chosen.has(itemKey(item))
  const quantityOf = (item: DepositItem) => chosen.get(itemKey(item))?.Qtys ?? 0

  /** 0 removes the item. An empty text changes nothing, because the user is still typing. */
  function setQuantity(item: DepositItem, Qtys: Code) {
    if (Qtys === '') return
    if (Number(Qtys) <= 0) chosen.delete(itemKey(item))
    else chosen.set(itemKey(item), { ...item, Qtys })
  }

  const toggle = (item: DepositItem) => setQuantity(item, has(item) ? 0 : 1)

  return { lines, summary, has, quantityOf, setQuantity, toggle }
}
