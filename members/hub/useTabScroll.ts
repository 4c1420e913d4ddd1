import { nextTick, watch, type Ref } from 'vue'

/**
 * Remembers how far each tab was scrolled, on a page whose tab bar sticks to the top edge. The bar itself never moves
 * at a switch: while the head above it is in view, the page stays where it is.
 */
export function useTabScroll<Tab>(active: Ref<Tab>, tabs: Readonly<Ref<HTMLElement | null>>) {
  /** How far each tab's content has gone under the bar. */
  const depths = new Map<Tab, number>()

  watch(active, async (tab, previous) => {
    const depth = -(tabs.value?.getBoundingClientRect().top ?? 0)
    const stickingPoint = scrollY - depth
    depths.set(previous, Math.max(0, depth))
    if (depth <= -1) return
    await nextTick()
    scrollTo(0, stickingPoint + (depths.get(tab) ?? 0))
  })

  return { forget: () => depths.clear() }
}
