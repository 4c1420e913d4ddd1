import { computed, ref, watch } from 'vue'
import { useLoaded } from '@/core/composables/useLoaded'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import { holdBack } from '@/core/ui/holdBack'
import { $toast } from '@/core/ui/toast'
import { localDay } from '@/core/values/dateRanges'
import { trackVersions } from '@/core/values/versions'
import { usePaperPosts } from '@/stock/documents/frame/usePaperPosts'
import { takeOnlyWarehouse } from '@/stock/warehouses/warehouses'
import { isReceived } from '../purchaseRules'
import { BLANK_PURCHASE, type PurchaseOpening } from '../purchases'
import {
  canChange,
  draftOf,
  formFault,
  mergePhotoDrafts,
  paperOf,
  savedFields,
  stockInFault,
  type PhotoDraft,
} from './photoDraft'
import { buildStockInRows } from './photoLines'
import { loadPhotoPurchase, photoSaveBooking, photoStockIn, recognisePhotos } from './photoPurchases'

const t = textsOf('purchase')

const announce = () => sendEvent('reload_purchase_in_list')

function passes(fault: ReturnType<typeof stockInFault>) {
  if (fault) $toast.text(translate(fault))
  return !fault
}

/** Loads, saves, reads and receives a purchase from photos. There is no draft until a stored one has loaded. */
export function usePhotoPurchase({ UpdateFlag, PaperNO = '', ViewCostPrice }: PurchaseOpening) {
  const isNew = UpdateFlag !== 'U' || !PaperNO
  const edited = ref(
    draftOf({ ...BLANK_PURCHASE, PaperNO: isNew ? '' : PaperNO, ChargeDay: localDay(new Date()), ViewCostPrice }),
  )
  const isCurrent = ref(isNew)
  const isReading = ref(false)

  async function fetchStored() {
    const stored = await loadPhotoPurchase(edited.value.PaperNO)
    return draftOf({ ...stored, ViewCostPrice: stored.ViewCostPrice ?? ViewCostPrice })
  }

  const versions = trackVersions<PhotoDraft>({
    current: () => edited.value,
    async load() {
      const stored = edited.value.PaperNO ? await fetchStored() : undefined
      return stored && canChange(stored) ? stored : undefined // otherwise the backend refuses to change it
    },
    merge: mergePhotoDrafts,
    show: (merged) => (edited.value = merged),
    savedFields,
  })

  function show(stored: PhotoDraft | undefined) {
    if (stored) edited.value = stored
    if (stored) versions.confirm()
    isCurrent.value = !!stored
  }

  const { loaded, failed, load } = useLoaded(fetchStored)
  watch(loaded, show, { flush: 'sync' })
  // What is on the screen may be out of date, so it must not be saved over the stored purchase.
  watch(failed, (hasFailed) => hasFailed && show(undefined), { flush: 'sync' })

  /** Shows the stored purchase if it can't be changed any more, and otherwise keeps what was typed. */
  async function showIfClosed() {
    const stored = edited.value.PaperNO ? await fetchStored() : undefined
    if (!stored || canChange(stored)) return false
    show(stored)
    announce()
    return isReceived(stored)
  }

  const check = () => passes(formFault(edited.value))

  const posts = usePaperPosts({
    check,
    save: () => photoSaveBooking(paperOf(edited.value)),
    versions,
    saved: (reply) => (edited.value.PaperNO = reply?.PaperNO || edited.value.PaperNO),
    savedText: () => t('saveSuccess'),
    announce,
    refused: showIfClosed,
  })

  async function recognise() {
    if (!edited.value.PaperNO) throw new Error('The backend gave the purchase no number.')
    isReading.value = true
    const releaseBack = holdBack(() => $toast.text(t('processingWait')))
    try {
      await recognisePhotos(edited.value.PaperNO)
    } finally {
      // After a time-out the backend goes on reading, and only the stored purchase says so.
      await load()
      announce()
      releaseBack()
      isReading.value = false
    }
  }

  const reading = useSubmit({
    check,
    lastCheck: async () => void (await versions.catchUp()),
    post: () => posts.store().then(recognise),
    done: () => isCurrent.value && !Number(edited.value.AIStatus) && $toast.text(t('generateComplete')),
  })

  const stockIn = () =>
    posts.finish({
      check: () => passes(stockInFault(edited.value)),
      question: () => t('stockInConfirm'),
      savesFirst: true,
      busyText: t('stockInLoading'),
      doneText: t('stockInSuccess'),
      booking: () => photoStockIn(edited.value.PaperNO, buildStockInRows(edited.value.lines)),
      isRecorded: showIfClosed,
    })

  const isProcessing = computed(() => posts.submitLoading.value || reading.submitting.value)
  const whenIdle = (submit: () => unknown) => () => isCurrent.value && !isProcessing.value && submit()

  void (isNew ? takeOnlyWarehouse(edited.value) : load())

  return {
    draft: computed(() => (isCurrent.value ? edited.value : undefined)),
    failed,
    isReading,
    isProcessing,
    load,
    handleSave: whenIdle(posts.handleSave),
    handleSaveAndGenerate: whenIdle(reading.submit),
    handleStockIn: whenIdle(stockIn),
  }
}
