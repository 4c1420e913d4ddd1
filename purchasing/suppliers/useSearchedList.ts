/*
 * Keeps a draft of the filter in `fields` beside the one that `list` queries with. `searchNow`
 * copies the draft across before it searches, and `reset` restores the first values and then takes
 * the same path.
 */
import { computed, reactive, watch } from 'vue'
import { useListPage, type ListOptions } from '@/core/composables/useListPage'

/** A list page with a `SearchCard`. What is typed into `fields` applies only when the user searches. */
export function useSearchedList<Row, Filter extends Record<string, string>, Totals = unknown>(
  options: ListOptions<Row, Filter, Totals> & { filter: Filter },
) {
  const list = useListPage({ ...options, search: 'enter' })
  const fields = reactive({ ...options.filter })
  const canReset = computed(() => [list.keywords.value, ...Object.values(fields)].some(Boolean))

  const hasLoaded = computed(() => list.finished.value || list.rows.value.length > 0)

  const applyFields = () => Object.assign(list.filter, fields)
  // Emptying the keywords applies the draft too; any other text leaves the filter alone.
  watch(list.keywords, (text) => text || applyFields())

  function searchNow() {
    applyFields()
    list.searchNow()
  }

  function reset() {
    Object.assign(fields, options.filter)
    list.keywords.value = ''
    searchNow()
  }

  // The wrapped `searchNow` must come after the spread, or the list's own would win and skip the
  // draft.
  return { list: { ...list, searchNow }, fields, hasLoaded, canReset, reset }
}
