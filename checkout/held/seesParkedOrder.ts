import type { Ref } from 'vue'
import { tellChanged } from '@/core/ui/seesAll'

/**
 * The last check of a sale that may continue a parked order. What colleagues have changed of that is shown first, and the
 * user has to submit again. `price` gives new lines their prices, where they don't bring them along.
 */
export async function seesParkedOrder(
  held: { catchUp: () => Promise<boolean> },
  step: Ref<number>,
  price?: () => unknown,
) {
  if (await held.catchUp()) return true
  step.value = 0
  await price?.()
  await tellChanged()
  step.value = 1 // the way there calculates what the new lines earn
  return false
}
