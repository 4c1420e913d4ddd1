import { computed, type ComputedRef } from 'vue'
import type { OrderConfirmValue } from '../order/orderValue'

/**
 * Recalculates and splits the commissions of an order, overwriting typed shares. It runs on every key press, so it
 * skips the lines that haven't changed since the last run.
 */
export function useCommissions(order: () => OrderConfirmValue, calculate: (order: OrderConfirmValue) => void) {
  const states = new Map<string, ComputedRef<string>>()
  const settled = new Map<string, string>()

  /** Returns everything that affects a line's commission and its split. */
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
