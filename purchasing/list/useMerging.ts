import { computed, ref, watch, type Ref } from 'vue'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { $toast } from '@/core/ui/toast'
import { mergePurchases, type PurchaseRow } from '../purchases'
import { canBeMerged, mergeFault, tickedDrafts } from './listRules'

const t = textsOf('purchase')

/** The list's merge mode. The draft that was ticked first remains, and takes in the others. */
export function useMerging(rows: Readonly<Ref<PurchaseRow[]>>, reload: () => unknown) {
  const mergeMode = ref(false)
  const ticked = ref<string[]>([])

  watch(rows, (fresh) => (ticked.value = tickedDrafts(ticked.value, fresh).map(({ PaperNO }) => PaperNO)))
  watch(mergeMode, () => (ticked.value = []))

  const isTicked = ({ PaperNO }: PurchaseRow) => ticked.value.includes(PaperNO)

  function toggle(row: PurchaseRow) {
    if (isTicked(row)) ticked.value = ticked.value.filter((PaperNO) => PaperNO !== row.PaperNO)
    else if (canBeMerged(row)) ticked.value = [...ticked.value, row.PaperNO]
  }

  const { submit } = useSubmit({
    check() {
      const fault = mergeFault(tickedDrafts(ticked.value, rows.value))
      if (fault) $toast.text(t(fault))
      return !fault
    },
    ask: (numbers) => t('mergeConfirm', { count: numbers.length, paper: numbers[0] }),
    busyText: () => translate('common.saving'),
    post: ([PaperNO = '', ...MergePaperNO]: string[]) => mergePurchases({ PaperNO, MergePaperNO }),
    announce: reload,
    done() {
      $toast.text(t('mergeComplete'))
      mergeMode.value = false
    },
  })

  const count = computed(() => ticked.value.length)
  return { mergeMode, count, isTicked, toggle, handleMergeSelection: () => submit(ticked.value) }
}
