import { computed, type ComputedRef } from 'vue'
import type { OrderConfirmValue } from '../order/orderValue'

/**
 * Shares anew what the lines of an order earn, also where shares were typed since. That runs at every key press, so
 * lines that are as the last run left them are passed over.
 */
export function useCommissions(order: () => OrderConfirmValue, calculate: (order: OrderConfirmValue) => void) {
  const states = new Map<string, ComputedRef<string>>()
  const settled = new Map<string, string>()

  /** All that counts for what a line earns, and who gets it. */
  function stateOf(key: string) {
    const state =
      states.get(key) ??
      computed(() => {
        const { data, data_pay, commission, employee, workCommissionType, saleCommissionCardType } = order()
        const line = [data[key], data_pay[key], commission[key], employee[key]]
        return JSON.stringify([...line, workCommissionType, saleCommissionCardType])
      })
    states.set(key, state)
    return state.value
  }

  return () => {
    const changed = Object.entries(order().data).filter(([key]) => settled.get(key) !== stateOf(key))
    calculate({ ...order(), data: Object.fromEntries(changed) })
    for (const [key] of changed) settled.set(key, stateOf(key))
  }
}
