/*
 * Reads, saves, deletes and approves the four kinds of stock documents, and takes transfers in. A
 * document starts as a draft with Tag 0, and only a draft can be changed, deleted or approved.
 * Saving checks the whole form before it touches anything, while approval hands the draft to the
 * ledger, which books it. Each line remembers the book stock and log position it was compared
 * with, so that later moves do not distort a count. Each action checks that the caller works in
 * the store concerned.
 */
import type { SaveReply, StoredPaper } from '@/stock/documents/papers'
import { requireStore, worksIn } from '../access'
import { cents, subtract } from '../amounts'
import { isSame } from '../filters'
import { rowsOf } from '../forms'
import { approveDocument, bookStockOf, linesOf, newDocument, receiveTransfer } from '../ledger/documents'
import { defaultBatch, findBatch, lastLogID, sameBatch, stockOf } from '../ledger/stock'
import type { MerchantData, StockDocument, StockKind, StockLine } from '../model'
import type { GoodsFault } from '../refusal'
import { answerObject, answerPost, Refusal, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { employeeName } from '../staff/names'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE, storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { describeBatch, openCountsOf } from './goodsLookup'
import { warehouseOf } from './warehouses'

const RETURNED_GOODS = 1
/**
 * Types have their meaning within one kind only: 2 is a manual adjustment here, but a loss on a
 * stock-out.
 */
const BY_HAND = 2
const LOSS = 2
const OUT_REASONS = [1, LOSS, 3]
/**
 * The columns that all kinds share. The quantity is missing because its name depends on the kind.
 */
const LINE_FIELDS = ['GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate', 'DtlMemo', 'BookQty', 'BookLogID']

function paperOf({ stockDocuments }: MerchantData, kind: StockKind, PaperNO: unknown) {
  // The kind has to match too, so the number of a stock-out is not found among the counts.
  const paper = stockDocuments.find((paper) => paper.kind === kind && isSame(paper.PaperNO, PaperNO))
  if (!paper) throw new Refusal('This document does not exist.')
  return paper
}

/** Who acts on a warehouse and when. Refuses those who do not work in its store. */
function actorAt(data: MerchantData, caller: Caller, StockNO: unknown) {
  const warehouse = warehouseOf(data, StockNO)
  requireStore(caller, warehouse)
  // The time is that of the warehouse's store, which also decides on which day a batch counts as
  // expired.
  return { EmployeeID: caller.employee.EmployeeID, CreateDate: storeTime(findStore(data, warehouse.StoreID)) }
}

/** The stored state decides, not the one that is posted. */
function draftOf(data: MerchantData, caller: Caller, kind: StockKind, PaperNO: unknown) {
  const paper = paperOf(data, kind, PaperNO)
  // Checks the warehouse stored on the document. A posted one could name a store where the caller
  // does work.
  requireStore(caller, warehouseOf(data, paper.StockNO))
  if (paper.Tag !== 0) throw new Refusal('This document is no longer a draft.')
  return paper
}

function storedLine(data: MerchantData, { kind, Tag, StockNO, ToStockNO }: StockDocument, line: StockLine) {
  const { Qty, Memo, BeforeStockQty: BookQty, BookLogID } = line
  // A draft shows the stock as it is now, a booked document as it was.
  const isDraft = Tag === 0
  const StockQty = isDraft ? stockOf(data, StockNO, line) : BookQty
  const ToStockQty = isDraft ? stockOf(data, ToStockNO, line) : line.ToStockQty
  // An adjustment shows its target with the difference, 7 against 10 as -3. The other kinds show
  // their quantity as Number.
  return {
    ...describeBatch(data, line),
    StockQty,
    Memo,
    ...(kind === 'adjust' ? { BeforeStockQty: BookQty, Qty, DiffQty: subtract(Qty, BookQty) } : { Number: Qty }),
    ...((kind === 'adjust' || kind === 'check') && { BookQty, BookLogID }),
    ...(kind === 'transfer' && { ToStockQty }),
  }
}

function read(kind: StockKind, { PaperNO }: Parameters, data: MerchantData, caller: Caller): StoredPaper {
  const paper = paperOf(data, kind, PaperNO)
  const { StockNO, ToStockNO, Tag, Type, Memo, RelPaperNO, RelOrderPaperNO } = paper
  const { StockDesc, StoreID } = warehouseOf(data, StockNO)
  const receiver = kind === 'transfer' ? warehouseOf(data, ToStockNO) : undefined
  // Either end may read a transfer: someone from the receiving store passes at once, anyone else
  // has to work in the sending store. The other kinds have no receiver, so for them the store is
  // always checked.
  if (!receiver || !worksIn(caller.employee, receiver.StoreID)) requireStore(caller, { StoreID })
  const TypeDesc = Type === RETURNED_GOODS ? wordsOf(data)('退货', 'Return') : ''
  return {
    ...{ PaperNO: paper.PaperNO, Tag, StockNO, StockDesc, StoreID, Memo },
    CreateUser: employeeName(data, paper.CreateUser),
    CreateDate: paper.CreateDate,
    ConfirmUser: employeeName(data, paper.ConfirmUser),
    ConfirmDate: paper.ConfirmDate,
    ...(kind === 'adjust' && { TypeDesc, RelPaperNO, RelOrderPaperNO }),
    ...(kind === 'out' && { Type }),
    ...(receiver && {
      ToStockNO,
      ToStockDesc: receiver.StockDesc,
      ToStoreID: receiver.StoreID,
      InStockConfirmUser: employeeName(data, paper.InStockConfirmUser),
      InStockConfirmDate: paper.InStockConfirmDate,
    }),
    $1: linesOf(data, paper).map((line) => storedLine(data, paper, line)),
  }
}

/** `held` are the lines that the document has in this warehouse so far. */
function postedLines(data: MerchantData, kind: StockKind, StockNO: string, form: Parameters, held: StockLine[]) {
  const field = kind === 'adjust' ? 'Qty' : 'Number'
  const rows = rowsOf(form, [...LINE_FIELDS, field])
  if (!rows.length) throw new Refusal('A document needs at least one product.')
  const lines: StockLine[] = []
  for (const row of rows) {
    const goods = data.goods.find(({ GoodsID }) => isSame(GoodsID, row.GoodsID))
    if (!goods) throw new Refusal('A product of this document does not exist.')
    const refusal = (fault: GoodsFault) => new Refusal(`${goods.GoodsDesc}: ${fault}`)
    const key = {
      GoodsID: goods.GoodsID,
      BatchNO: String(row.BatchNO ?? ''),
      ProduceDate: row.ProduceDate || NO_PRODUCTION_DATE,
      ExpireDate: row.ExpireDate || NO_EXPIRY_DATE,
    }
    // A quantity that is not a finite number becomes -1 and is refused below. Zero is a fair
    // result for a count or an adjustment, but nothing can be taken out with it.
    const Qty = Number.isFinite(row[field]) ? cents(row[field]) : -1
    const before = held.find((line) => sameBatch(line, key))
    if (Qty < 0 || (!Qty && (kind === 'out' || kind === 'transfer'))) throw refusal('the quantity is not valid.')
    // Looks only at the lines accepted so far, so the second mention of a batch is the one
    // refused. Two lines would each be compared with the same book stock.
    if (lines.some((line) => sameBatch(line, key))) throw refusal('this batch is listed twice.')
    // The default batch may be missing from the warehouse, so that a product can get its first
    // stock there. Any other batch has to exist.
    if (!findBatch(data, StockNO, key) && !sameBatch(key, defaultBatch(key.GoodsID))) {
      throw refusal('this batch is not in the warehouse.')
    }
    // Lines the document already holds are exempt. Otherwise a count would be locked out by
    // itself, and a draft older than the count could not be saved again.
    if (!before && openCountsOf(data, StockNO, key).length) throw refusal('this batch is in an open stock count.')

    // A count belongs to the book stock of its own moment. Saving it again after a sale must not move that.
    const given = Number.isFinite(row.BookQty) && {
      BeforeStockQty: row.BookQty,
      BookLogID: row.BookLogID ?? lastLogID(data),
    }
    const kept = before?.Qty === Qty && before
    // The posted book stock comes first, then the one kept from the last save, and only then the
    // present one. Say a line has 8 against 10 and one piece is sold: saving 8 again without a
    // BookQty keeps 10, while saving 7 is compared afresh.
    const { BeforeStockQty, BookLogID } = given || kept || bookStockOf(data, StockNO, key)
    lines.push({ ...key, Qty, BeforeStockQty, BookLogID, Memo: String(row.DtlMemo ?? '') })
  }
  return lines
}

/** Stock-outs and transfers take expired batches only where the merchant allows that. A loss is always written off. */
function checkExpiry(
  data: MerchantData,
  kind: StockKind,
  { Type, lines }: Pick<StockDocument, 'Type' | 'lines'>,
  now: string,
) {
  if ((kind !== 'out' && kind !== 'transfer') || settingOf(data, 'StockBatchAllowExpiredOut') === '1') return
  if (kind === 'out' && Type === LOSS) return
  // Dates in year-month-day form compare correctly as text. The day itself still counts as valid:
  // a batch expiring on 2026-01-01 passes until that day is over.
  const expired = lines.find(({ ExpireDate }) => ExpireDate < now.slice(0, 10))
  if (!expired) return
  const name = data.goods.find(({ GoodsID }) => GoodsID === expired.GoodsID)?.GoodsDesc
  throw new Refusal(`${name}: this batch has expired. The system parameters do not allow taking it out.`)
}

function modify(kind: StockKind, form: Parameters, data: MerchantData, caller: Caller): SaveReply {
  // Any flag but 'I' needs an existing draft, so an update or deletion is refused here if the
  // document was approved in the meantime.
  const stored = form.UpdateFlag === 'I' ? undefined : draftOf(data, caller, kind, form.PaperNO)
  if (stored && form.UpdateFlag === 'D') {
    data.stockDocuments = data.stockDocuments.filter((paper) => paper !== stored)
    return { PaperNO: stored.PaperNO }
  }

  const { StockNO, StoreID } = warehouseOf(data, form.StockNO)
  // Checks the posted warehouse in addition to the stored one, so a draft cannot be moved into a
  // store where the caller does not work.
  const { EmployeeID: CreateUser, CreateDate } = actorAt(data, caller, StockNO)
  // The receiver only has to exist. Whether the caller works there matters when the transfer is
  // taken in.
  const receiver = kind === 'transfer' ? warehouseOf(data, form.ToStockNO) : undefined
  if (receiver?.StockNO === StockNO) throw new Refusal('A transfer needs two different warehouses.')
  if (kind === 'out' && !OUT_REASONS.includes(Number(form.Type))) throw new Refusal('A stock-out needs a reason.')
  // After a change of warehouse the old lines no longer count, because their book stock belongs to
  // the other warehouse.
  const lines = postedLines(data, kind, StockNO, form, stored?.StockNO === StockNO ? stored.lines : [])
  checkExpiry(data, kind, { Type: Number(form.Type), lines }, CreateDate)

  // Everything that can refuse the form comes before this point, so a refusal leaves neither a new
  // document nor a half-changed draft.
  const paper =
    stored ?? newDocument(data, { kind, StockNO, CreateUser, CreateDate, ...(kind === 'adjust' && { Type: BY_HAND }) })
  // Changes the draft in place and replaces its lines as a whole. Its number, creator and creation
  // date stay as they were on the first save.
  Object.assign(paper, { StockNO, ToStockNO: receiver?.StockNO ?? '', Memo: String(form.Memo ?? ''), lines })
  if (kind === 'out') paper.Type = Number(form.Type)
  return { PaperNO: paper.PaperNO, StoreID, ToStoreID: receiver?.StoreID }
}

function approve(kind: StockKind, { PaperNO }: Parameters, data: MerchantData, caller: Caller) {
  const paper = draftOf(data, caller, kind, PaperNO)
  const actor = actorAt(data, caller, paper.StockNO)
  // Checked again although saving did so, since the batch may have expired or the setting may have
  // changed while the document was a draft.
  checkExpiry(data, kind, paper, actor.CreateDate)
  approveDocument(data, paper, actor)
  return { PaperNO: paper.PaperNO }
}

const NAMES: Record<StockKind, [read: string, modify: string, approve: string]> = {
  adjust: ['APP_StockAdjustDos', 'APP_StockAdjustModify', 'APP_StockAdjustCheck'],
  check: ['APP_StockCheckDos', 'APP_StockCheckModify', 'APP_StockCheckCheck'],
  out: ['APP_StockOutDos', 'APP_StockOutModify', 'APP_StockOutCheck'],
  transfer: ['APP_StockTransDos', 'APP_StockTransModify', 'APP_StockTransCheck'],
}

// The literal types from `as const` let each kind index NAMES. Each handler fixes the kind and
// passes on the form, the data and the caller.
for (const kind of ['adjust', 'check', 'out', 'transfer'] as const) {
  const [readName, modifyName, approveName] = NAMES[kind]
  answerObject(readName, 'staff', (...call) => read(kind, ...call))
  answerPost(modifyName, 'staff', (...call) => modify(kind, ...call))
  answerPost(approveName, 'staff', (...call) => approve(kind, ...call))
}

// The posted `StoreID` is the sender's, where the caller need not work.
answerPost('APP_StockTransInCheck', { needs: 'staff', anyStore: true }, ({ PaperNO }, data, caller) => {
  // Not draftOf, which would demand Tag 0 and a caller from the sending store.
  const paper = paperOf(data, 'transfer', PaperNO)
  // The actor is worked out before the call, so someone who does not work at the receiving
  // warehouse is refused before anything is booked.
  receiveTransfer(data, paper, actorAt(data, caller, paper.ToStockNO))
  return { PaperNO: paper.PaperNO }
})
