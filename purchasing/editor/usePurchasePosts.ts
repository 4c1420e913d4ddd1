import { textsOf } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import { confirm } from '@/core/ui/dialogs'
import { usePaperPosts } from '@/stock/documents/frame/usePaperPosts'
import { receiptQuestion, zeroReceiveQuestion } from './lineTexts'
import type { CheckMode } from './paperRules'
import { shareQuantities } from './purchaseLines'
import {
  buildPostData,
  deletionBooking,
  directBooking,
  receiveBooking,
  saveBooking,
  sendBooking,
} from './purchasePapers'
import type { Purchase } from './usePurchase'

const t = textsOf('purchase')

/** Saving, sending, receiving and deleting a purchase. `validateForm` tells the user what is wrong and returns `false`. */
export function usePurchasePosts(purchase: Purchase, validateForm: (mode: CheckMode) => boolean) {
  const { route, form, goodsList, canReceive, canInputReceive } = purchase
  const postData = () => buildPostData(form.value, goodsList.value, canInputReceive.value)

  const { submitLoading, handleSave, finish } = usePaperPosts({
    check: () => validateForm(canReceive.value ? 'receiveSave' : 'draft'),
    save: () => saveBooking(route, postData()),
    versions: purchase.versions,
    saved: purchase.saved,
    savedText: () => t('saveSuccess'),
    announce: () => sendEvent('reload_purchase_in_list'),
    refused: purchase.hasMovedOn,
  })

  async function checkReceipt() {
    if (!validateForm('receive')) return false
    const question = zeroReceiveQuestion(goodsList.value)
    if (question) await confirm(question)
    return true
  }

  const handleSend = () =>
    finish({
      check: () => validateForm('draft'),
      question: () => t('sendConfirm'),
      savesFirst: true,
      booking: () => sendBooking(form.value),
      isRecorded: purchase.hasMovedOn,
    })

  const handleReceive = () =>
    finish({
      check: checkReceipt,
      question: () => receiptQuestion(t('receiveConfirmMessage'), goodsList.value),
      savesFirst: true,
      busyText: t('receiving'),
      booking: () => receiveBooking(route, form.value, goodsList.value),
      isRecorded: purchase.hasMovedOn,
    })

  const handleDirectReceive = () =>
    finish({
      check: checkReceipt,
      question: () => receiptQuestion(t('directConfirm'), goodsList.value),
      busyText: t('stockInProgress'),
      booking: () => directBooking(buildPostData(form.value, shareQuantities(goodsList.value), true)),
      isRecorded: purchase.hasMovedOn,
    })

  const deletePaper = () =>
    finish({
      question: () => ({ msg: t('deletePurchaseConfirm'), danger: true }),
      busyText: t('deleting'),
      booking: () => deletionBooking(form.value),
    })

  return { submitLoading, handleSave, handleSend, handleReceive, handleDirectReceive, deletePaper }
}
