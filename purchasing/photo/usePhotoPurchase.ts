import { computed, ref, watch } from 'vue'
import { RequestFailure } from '@/core/backend/http'
import { useBooking } from '@/core/composables/useBooking'
import { useLoaded } from '@/core/composables/useLoaded'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import { logFailure } from '@/core/ui/failures'
import { holdBack } from '@/core/ui/holdBack'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { localDay } from '@/core/values/dateRanges'
import { isReceived } from '../purchaseRules'
import type { PurchaseOpening } from '../purchases'
import { canChange, draftOf, formFault, paperOf, stockInFault, type PhotoDraft } from './photoDraft'
import { buildStockInRows } from './photoLines'
import { loadPhotoPurchase, photoStockIn, recognisePhotos, savePhotoPurchase } from './photoPurchases'

const t = textsOf('purchase')

const BLANK = { PaperNO: '', StockNO: '', StockDesc: '', SupplierNO: '', SupplierDesc: '', Memo: '' }

const announce = () => sendEvent('reload_purchase_in_list')
const tell = (text: string) => $toast.text(text, { duration: 1600 })

function passes(fault: ReturnType<typeof stockInFault>) {
  if (fault) $toast.text(translate(fault))
  return !fault
}

/** Loads, saves, reads and receives a purchase from photos. There is no draft until a stored one has loaded. */
export function usePhotoPurchase({ UpdateFlag, PaperNO: opened = '', ViewCostPrice }: PurchaseOpening) {
  let PaperNO = UpdateFlag === 'U' ? opened : ''
  const draft = ref<PhotoDraft>()
  /** What the page is waiting for, in words. */
  const busyText = ref('')

  const fetchDraft = async () =>
    draftOf({
      ViewCostPrice,
      ...(PaperNO ? await loadPhotoPurchase(PaperNO) : { ...BLANK, ChargeDay: localDay(new Date()) }),
    })

  const { loaded, failed, load } = useLoaded(fetchDraft)
  watch(loaded, (stored) => (draft.value = stored), { flush: 'sync' })
  // What is on the screen may be out of date, so it must not be saved over the stored purchase.
  watch(failed, (hasFailed) => hasFailed && (draft.value = undefined), { flush: 'sync' })

  /** Shows the stored purchase if it can't be changed any more, and otherwise keeps what was typed. */
  async function showIfClosed() {
    const stored = PaperNO ? await fetchDraft().catch(logFailure) : undefined
    if (!stored || canChange(stored)) return false
    draft.value = stored
    announce()
    return isReceived(stored)
  }

  async function during(text: string, work: () => Promise<unknown>) {
    busyText.value = text
    const releaseBack = holdBack(() => $toast.text(t('processingWait')))
    await work().finally(() => {
      releaseBack()
      busyText.value = ''
    })
  }

  const store = (edited: PhotoDraft) =>
    during(translate('common.saving'), async () => {
      try {
        edited.PaperNO = PaperNO = await savePhotoPurchase(paperOf(edited))
      } catch (failure) {
        if (failure instanceof RequestFailure && failure.outcome === 'refused' && !failure.tokenTimeout) {
          await showIfClosed()
        }
        throw failure
      }
      if (!PaperNO) throw new Error('The backend gave the purchase no number.')
      announce()
    })

  const recognise = () =>
    during(t('generating'), async () => {
      try {
        await recognisePhotos(PaperNO)
      } finally {
        // After a time-out the backend goes on reading, and only the stored purchase says so.
        await load()
        announce()
      }
    })

  const isIdle = (): boolean => !isProcessing.value

  const saving = useSubmit({
    loaded: isIdle,
    check: (edited) => passes(formFault(edited)),
    post: store,
    done() {
      tell(t('saveSuccess'))
      return closeWindow()
    },
  })

  const reading = useSubmit({
    loaded: isIdle,
    check: (edited) => passes(formFault(edited)),
    async post(edited: PhotoDraft) {
      await store(edited)
      await recognise()
    },
    done: () => draft.value && !Number(draft.value.AIStatus) && tell(t('generateComplete')),
  })

  const receiving = useBooking({
    loaded: isIdle,
    check: (edited) => passes(stockInFault(edited)),
    ask: () => t('stockInConfirm'),
    busyText: () => t('stockInLoading'),
    async post(edited: PhotoDraft) {
      await store(edited)
      return photoStockIn(PaperNO, buildStockInRows(edited.lines))
    },
    reload: showIfClosed,
    refused: showIfClosed,
    done() {
      announce()
      tell(t('stockInSuccess'))
      return closeWindow()
    },
  })

  const isProcessing = computed(() => [saving, reading, receiving].some(({ submitting }) => submitting.value))

  const withDraft = (submit: (edited: PhotoDraft) => unknown) => () => draft.value && submit(draft.value)

  void load()

  return {
    draft,
    failed,
    busyText,
    isProcessing,
    load,
    handleSave: withDraft(saving.submit),
    handleSaveAndGenerate: withDraft(reading.submit),
    handleStockIn: withDraft(receiving.submit),
  }
}
