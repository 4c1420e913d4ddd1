import { computed, shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'

export type Selection<Row> = ReturnType<typeof useSelection<Row>>

/**
 * The rows that are ticked for a batch change, in the order of ticking. A row stays ticked while a search or a category
 * hides it; "all" means the rows that are shown.
 */
export function useSelection<Row>(list: { rows: MaybeRefOrGetter<Row[]>; rowKey: (row: Row) => PropertyKey }) {
  const ticked = shallowReactive(new Map<PropertyKey, Row>())

  const has = (row: Row) => ticked.has(list.rowKey(row))

  function set(row: Row, isTicked: boolean) {
    if (isTicked) ticked.set(list.rowKey(row), row)
    else ticked.delete(list.rowKey(row))
  }

  const all = computed(() => {
    const shown = toValue(list.rows)
    return shown.some(has) && (shown.every(has) || ('mixed' as const))
  })

  function toggleAll() {
    const isTicked = all.value !== true
    for (const row of toValue(list.rows)) set(row, isTicked)
  }

  return {
    rows: computed(() => [...ticked.values()]),
    all,
    has,
    toggle: (row: Row) => set(row, !has(row)),
    toggleAll,
    clear: () => ticked.clear(),
  }
}
