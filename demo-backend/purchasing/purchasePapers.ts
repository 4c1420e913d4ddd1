/*
 * Reads, saves, sends and receives purchases that are entered by hand. A purchase with `Tag` 0 is
 * a draft while its `Status` is 0 and an order awaiting delivery after that, and this decides
 * whether posted rows set what is ordered or only what arrived. The handlers check the whole form
 * first and change stored data last, so a refused line leaves the purchase as it was. The ordinary
 * and the direct requests share the same functions for reading, saving and receiving.
 */
import type { PurchaseRecord } from '@/purchasing/editor/purchasePapers'
import type { SaveReply } from '@/purchasing/purchases'
import { receivePurchase } from '../ledger/documents'
import { findDraft, findPurchase, newPurchase, postedHeader } from '../ledger/purchases'
import { undoBy } from '../ledger/undo'
import type { MerchantData, Purchase } from '../model'
import { answerObject, answerPost, Refusal, type Caller, type Parameters } from '../server'
import { costFor } from './costs'
import { deliveredLines, orderedLines, requireExpiryDates } from './postedLines'
import { describeGoods } from './purchaseGoods'
import { purchaseHeader } from './purchases'

function withoutPhotos(purchase: Purchase) {
  if (purchase.IsPhotoPurchase) throw new Refusal('This purchase was made from photos and has its own editor.')
  return purchase
}

/**
 * Both conditions are needed: a draft has `Status` 0, and a voided or received purchase has a
 * `Tag` other than 0.
 */
function awaited(purchase: Purchase) {
  if (purchase.Tag !== 0 || purchase.Status === 0) throw new Refusal('This purchase is not waiting for a delivery.')
  return purchase
}

function read({ PaperNO }: Parameters, data: MerchantData, caller: Caller): PurchaseRecord {
  const purchase = withoutPhotos(findPurchase(data, caller, PaperNO))
  // `Price` must come after the spreads, because `line` carries the stored price and would
  // otherwise show it to every caller.
  const $1 = purchase.lines.map((line) => ({
    ...line,
    ...describeGoods(data, line),
    Price: costFor(caller, line.Price),
  }))
  return { ...purchaseHeader(data, caller, purchase), $1 }
}

/** Checks a new or changed draft. Nothing is stored until `store` is called. */
function postedDraft(form: Parameters, data: MerchantData, caller: Caller) {
  const draft = form.UpdateFlag === 'I' ? undefined : withoutPhotos(findDraft(data, caller, form.PaperNO))
  const header = postedHeader(data, caller, form)
  // Lines are checked against the warehouse of the posted header, not the stored one, since the
  // same post may change it.
  const lines = orderedLines(data, caller, form, header.StockNO, draft)
  return { lines, store: () => Object.assign(draft ?? newPurchase(data, caller, header), header, { lines }) }
}

function modify(form: Parameters, data: MerchantData, caller: Caller): SaveReply {
  // Deleting does not pass `withoutPhotos`, so a draft made from photos can be deleted here too.
  if (form.UpdateFlag === 'D') {
    const draft = findDraft(data, caller, form.PaperNO)
    data.purchases = data.purchases.filter((purchase) => purchase !== draft)
    return null
  }
  // A page that still shows the draft must not have its order taken for a delivery.
  const order = form.UpdateFlag === 'U' && Number(form.Status) ? findPurchase(data, caller, form.PaperNO) : undefined
  if (!order) return { PaperNO: postedDraft(form, data, caller).store().PaperNO }
  // Saves the entered delivery without receiving it, so the order goes on waiting and can be
  // changed again.
  order.lines = deliveredLines(data, form, awaited(order))
  return { PaperNO: order.PaperNO }
}

function receive(form: Parameters, data: MerchantData, caller: Caller) {
  const order = awaited(findPurchase(data, caller, form.PaperNO))
  const lines = deliveredLines(data, form, order)
  // Runs before the lines are assigned, so a receipt refused for a missing date leaves the order
  // unchanged.
  requireExpiryDates(data, lines)
  receivePurchase(data, Object.assign(order, { lines }), undoBy(caller))
  return { PaperNO: order.PaperNO }
}

answerObject('APP_PurchaseDos', 'staff', read)
answerObject('APP_PurchaseDirectDos', 'staff', read)
answerPost('APP_PurchaseModify', 'staff', modify)
answerPost('APP_PurchaseDirectModify', 'staff', modify)
answerPost('APP_PurchaseReceive', 'staff', receive)
answerPost('APP_PurchaseDirectReceive', 'staff', receive)

// Sending asks for the cost right instead of plain staff access. From then on quantities and
// prices stay fixed, as `deliveredLines` takes both from the order.
answerPost('APP_PurchaseSend', 'ViewCostPrice', ({ PaperNO }, data, caller) => {
  withoutPhotos(findDraft(data, caller, PaperNO)).Status = 1
})

answerPost('APP_PurchaseDirectStockIn', 'staff', (form, data, caller) => {
  const { lines, store } = postedDraft(form, data, caller)
  // Stands before `store`, so a direct purchase without a needed expiry date leaves no draft
  // behind.
  requireExpiryDates(data, lines)
  const purchase = store()
  receivePurchase(data, purchase, undoBy(caller))
  return { PaperNO: purchase.PaperNO }
})
