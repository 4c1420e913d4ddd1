import { computed, ref, watch } from 'vue'
import type { Categorized } from '@/controls/lists/CategoryList.vue'
import { usePagedList } from '@/core/composables/usePagedList'
import { useSelection } from '@/core/composables/useSelection'
import { useSubmit, type SubmitSteps } from '@/core/composables/useSubmit'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { $toast } from '@/core/ui/toast'
import { keyBack } from '@/core/ui/windows'
import { matchesPinyin, useInitialsAhead } from '@/core/values/pinyin'
import { SALE, type SaleTag } from '../products/saleState'
import type { BatchKind, RunTexts } from './batchKind'

export const ALL_CATEGORIES = '-1'

export type Batch<Row extends Categorized> = ReturnType<typeof useBatch<Row>>

/** For a check before a post: tells the user what is missing and returns `false`. */
export function refuse(text: TextKey) {
  $toast.text(translate(text))
  return false
}

/** The rows of a batch editor and which of them are ticked, for `<BatchPage>`. `filter` applies before the search. */
export function useBatch<Row extends Categorized>(kind: BatchKind<Row>, filter: (row: Row) => boolean = () => true) {
  const Tag = ref<SaleTag>(SALE.on)
  const keyword = ref('')
  const category = ref(ALL_CATEGORIES)
  /** Goes up whenever the list has to scroll back to its top. */
  const views = ref(0)

  const list = usePagedList(async () => (await kind.fetch(Tag.value))?.StdQuery ?? [], {
    rowKey: kind.idOf,
    length: 'all',
  })

  useInitialsAhead(() => list.rows.value.flatMap(kind.searchIn))

  const found = computed(() => {
    const search = keyword.value.trim()
    const matches = (row: Row) => !search || kind.searchIn(row).some((text) => matchesPinyin(text, search))
    return list.rows.value.filter((row) => filter(row) && matches(row))
  })

  // If the chosen category has lost its last row, all rows are shown.
  const shown = computed(() => {
    const inCategory = found.value.filter((row) => kind.categoryKeyOf(row) === category.value)
    return inCategory.length ? inCategory : found.value
  })

  const selection = useSelection({ rows: shown, rowKey: kind.idOf })
  /** In the order of ticking, including those that the search or the category hides. */
  const selectedIds = computed(() => selection.rows.value.map(kind.idOf))
  const checkSelection = () => selectedIds.value.length > 0 || refuse(kind.texts.selectFirst)

  function showAllCategories() {
    category.value = ALL_CATEGORIES
    views.value++
  }

  function startOver() {
    selection.clear()
    showAllCategories()
  }

  watch(keyword, showAllCategories)
  watch(Tag, () => {
    startOver()
    void list.reload()
  })
  keyBack()
  void list.loadMore()

  return { kind, list, Tag, keyword, category, views, found, shown, selection, selectedIds, checkSelection, startOver }
}

interface RunSteps<Values extends unknown[]> extends Pick<SubmitSteps<Values, unknown>, 'check' | 'ask' | 'post'> {
  texts: RunTexts
  /** Clears what the editor had pending. */
  saved?: () => unknown
}

/** Posts a batch change, tells the other pages and reloads the rows. After a failure, ticks and edits stay. */
export function useBatchRun<Row extends Categorized, Values extends unknown[]>(
  { kind, list, selection }: Batch<Row>,
  { texts, saved, ...steps }: RunSteps<Values>,
) {
  return useSubmit<Values, unknown>({
    ...steps,
    busyText: () => translate(texts.busy),
    announce: () => kind.announce(),
    async done() {
      selection.clear()
      saved?.()
      const clearToast = $toast.loading(translate(kind.texts.loading), { blocksTaps: true })
      await list.refresh()
      clearToast()
      if (!list.failed.value) $toast.success(translate(texts.done))
    },
  })
}
