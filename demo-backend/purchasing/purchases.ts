/*
 * Lists purchases, builds the header that list and editors share, and merges drafts into one.
 * Headers leave without lines or recognised rows, and amounts go through `costFor`, so a caller
 * without the cost right gets 0 together with the flag that says so. A merge makes all its checks
 * before its first change, then gathers the lines in the kept draft and removes the others.
 */
import type { MergeForm, PurchasePaper, PurchaseRow } from '@/purchasing/purchases'
import { worksIn } from '../access'
import { sum } from '../amounts'
import { findDraft, findSupplier, mergeLines, purchaseAmount } from '../ledger/purchases'
import { defaultBatch } from '../ledger/stock'
import type { MerchantData, Purchase, PurchaseLine } from '../model'
import { answerPost, answerQuery, Refusal, type Caller } from '../server'
import { employeeName } from '../staff/names'
import { placeOf, warehouseOf, warehousesIn } from '../stock/warehouses'
import { wordsOf } from '../words'
import { costFor, costRight } from './costs'

/** The header that every editor reads. */
export function purchaseHeader(data: MerchantData, caller: Caller, purchase: Purchase) {
  // Both parts hold purchase prices, so they are taken out here, and a caller that needs them adds
  // its own masked copy.
  const { lines: _lines, AIResult: _result, ...header } = purchase
  return {
    ...header,
    ...costRight(caller),
    ...placeOf(data, purchase.StockNO),
    SupplierDesc: findSupplier(data, purchase.SupplierNO).SupplierDesc,
    CreateUserName: employeeName(data, purchase.CreateUser),
    ConfirmUserName: employeeName(data, purchase.ConfirmUser),
  } satisfies PurchasePaper
}

/**
 * `Tag` picks the main text: 0 draft, 1 voided, 2 received. `Status` is worded only while `Tag` is
 * 0, so a purchase with 0 and 1 reads "Draft" and "Sent", and one with 2 and 1 reads just
 * "Received".
 */
function stateTexts(data: MerchantData, { Tag, Status }: Purchase) {
  const words = wordsOf(data)
  const steps = ['', words('已发送', 'Sent'), words('已送达', 'Delivered'), '']
  return {
    TagDesc: [words('草稿', 'Draft'), words('已作废', 'Voided'), words('已入库', 'Received')][Tag],
    StatusDesc: Tag === 0 ? steps[Status] : '',
  }
}

/**
 * Puts the received quantity in the place of the ordered one, so that the total of a received
 * purchase follows what came. With 10 ordered and 4 received, the amount is taken over 4.
 */
const arrivedOf = (lines: PurchaseLine[]) => lines.map((line) => ({ ...line, Qty: line.ReceiveQty }))

answerQuery<PurchaseRow>('APP_PurchaseStd', 'staff', ({ StoreID, StockNO, BegDate, EndDate }, data, caller) => {
  const warehouses = warehousesIn(data, { StoreID, StockNO })
  // Both days of the range are included, and an empty one leaves that side open. The filters make
  // a new array, so sorting newest first does not reorder the stored purchases.
  const rows = data.purchases
    .filter(({ ChargeDay }) => (!BegDate || ChargeDay >= BegDate) && (!EndDate || ChargeDay <= EndDate))
    .filter((purchase) => warehouses.has(purchase.StockNO))
    .filter((purchase) => worksIn(caller.employee, warehouseOf(data, purchase.StockNO).StoreID))
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate) || b.PaperNO.localeCompare(a.PaperNO))
    .map((purchase) => {
      const { lines, Tag } = purchase
      const header = purchaseHeader(data, caller, purchase)
      return {
        ...header,
        ...stateTexts(data, purchase),
        CreateUser: header.CreateUserName,
        ConfirmUser: header.ConfirmUserName,
        // Lines from a photo that match no product have no id yet, and each counts as one.
        GoodsCount: new Set(lines.map((line) => line.GoodsID || line)).size,
        GoodsQty: sum(...lines.map(({ Qty }) => Qty)),
        ReceiveQty: Tag === 2 ? sum(...lines.map(({ ReceiveQty }) => ReceiveQty)) : 0,
        TotalAmount: costFor(caller, purchaseAmount(Tag === 2 ? arrivedOf(lines) : lines)),
      }
    })
  return { rows, totals: costRight(caller) }
})

answerPost<MergeForm>('APP_PurchaseMerge', 'staff', ({ PaperNO, MergePaperNO }, data, caller) => {
  const kept = findDraft(data, caller, PaperNO)
  // The set drops repeated numbers, so naming one draft twice merges it once. Each number must
  // belong to a draft, else the whole merge is refused.
  const others = [...new Set(MergePaperNO)].map((number) => findDraft(data, caller, number))
  const all = [kept, ...others]
  // Compares objects, so it also catches the kept draft named among those to be merged into it.
  if (!others.length || others.includes(kept)) throw new Refusal('Merging takes at least two different drafts.')
  if (all.some(({ IsPhotoPurchase }) => IsPhotoPurchase)) throw new Refusal('Purchases from photos cannot be merged.')
  if (others.some(({ SupplierNO, StockNO }) => SupplierNO !== kept.SupplierNO || StockNO !== kept.StockNO)) {
    throw new Refusal('Only drafts of the same supplier and warehouse can be merged.')
  }
  // Only the delivery tells the batches, so until then each product has one line.
  const ordered = all.flatMap(({ lines }) => lines).map((line) => ({ ...line, ...defaultBatch(line.GoodsID) }))
  // The first write of the merge; a refusal above leaves all drafts as they were.
  kept.lines = mergeLines(ordered)
  // Empty and repeated memos are dropped: "a", "", "a" and "b" become "a; b".
  kept.Memo = [...new Set(all.map(({ Memo }) => Memo).filter(Boolean))].join('; ')
  data.purchases = data.purchases.filter((purchase) => !others.includes(purchase))
})
