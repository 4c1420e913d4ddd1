import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import { logFailure, reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { isCode } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import { isSame } from '@/core/values/versions'
import { getGoodsBatchKey } from '../batches/batchRules'
import { takeOnlyWarehouse } from '../warehouses/warehouses'
import { trackCounts } from './frame/counts'
import { asDeleted, wantsNewDraft } from './frame/newDraft'
import { newPaper, tagOf, type PaperKind } from './paperKinds'
import { loadedLine, type GoodsBatch, type StockPaperLine } from './paperLines'
import { findBatches, loadPaper, type SaveReply, type StoredPaper } from './papers'
import { contentOf, mergePapers, savedFields, type PaperContent } from './paperVersions'

export interface PaperParameters {
  UpdateFlag?: 'I' | 'U'
  PaperNO?: string
}

/** A search by name also finds the other batches, and goods with longer names. */
const MOST_NAMESAKES = 200

export type Paper = ReturnType<typeof usePaper>

/** The working copy of a stock document. It holds at most one line for each batch. */
export function usePaper(kind: PaperKind, { UpdateFlag, PaperNO }: PaperParameters) {
  const isTransfer = kind.name === 'transfer'
  const form = ref(newPaper(kind))
  const goodsList = shallowRef<StockPaperLine[]>([])
  const status = ref<'loading' | 'failed' | 'ready'>('ready')
  const current = () => contentOf(form.value, goodsList.value)

  const canEdit = computed(() => status.value === 'ready' && tagOf(form.value) === 0)
  const canInApprove = computed(
    () => isTransfer && isCode(form.value.Tag, 1) && isCode(form.value.ToStoreID, currentSession().storeID),
  )

  const linesOf = ({ $1 }: StoredPaper) => ($1 ?? []).map((record) => loadedLine(kind.counting, record))

  async function readAgain() {
    const stored = form.value.PaperNO ? await loadPaper(kind, form.value.PaperNO).catch(asDeleted) : undefined
    if (!stored || tagOf(stored) !== tagOf(form.value)) return // the backend refuses to change it then
    return contentOf(stored, linesOf(stored))
  }

  const versions = trackCounts<PaperContent>({
    current,
    load: readAgain,
    merge: mergePapers,
    show({ header, lines }) {
      Object.assign(form.value, header)
      goodsList.value = lines.map((line) => shallowReactive(line))
    },
    savedFields: (content) => savedFields(kind, content),
  })

  function takeLines(stored: StoredPaper) {
    goodsList.value = linesOf(stored).map((line) => shallowReactive(line))
    versions.confirm()
  }

  function take(stored: StoredPaper) {
    const { $1: _lines, ...header } = stored
    form.value = { ...form.value, ...header, Memo: header.Memo ?? '', UpdateFlag: 'U' }
    takeLines(stored)
  }

  async function get_data() {
    if (UpdateFlag !== 'U' || !PaperNO) return kind.name === 'check' ? takeOnlyWarehouse(form.value) : undefined
    form.value.PaperNO = PaperNO
    status.value = 'loading'
    try {
      take(await loadPaper(kind, PaperNO))
      status.value = 'ready'
    } catch (error) {
      reportFailure(error)
      status.value = 'failed'
    }
  }

  /** Goes on with lines that are in no stored document. */
  function startNew(lines: StockPaperLine[]) {
    const { StockNO, StockDesc, StoreID, ToStockNO, ToStockDesc, ToStoreID, Type } = form.value
    const receiver = isTransfer && { StoreID, ToStockNO, ToStockDesc, ToStoreID }
    form.value = { ...newPaper(kind), StockNO, StockDesc, Type, ...receiver }
    goodsList.value = lines
    versions.forget()
  }

  /** A colleague has completed the document, or deleted it if there is none. What only this phone has isn't lost. */
  async function leaveTo(stored: StoredPaper | undefined) {
    const before = versions.stored()?.lines
    const after = stored && linesOf(stored)
    const own = goodsList.value.filter(({ key, quantity }) => {
      const [opened, booked] = [before, after].map((lines) => lines?.find((line) => line.key === key))
      if (kind.setsStock) return quantity !== opened?.quantity && quantity !== booked?.quantity
      return !opened && !booked // what the colleague has taken out of it stays out
    })
    if (stored) take(stored)
    if (await wantsNewDraft(own.map(({ GoodsDesc, quantity }) => `${GoodsDesc} × ${quantity}`))) startNew(own)
  }

  /** Returns whether the backend has the document in a later state, and then shows it that way. */
  async function hasMovedOn() {
    const stored = await loadPaper(kind, form.value.PaperNO).catch(asDeleted)
    const isLater = !!stored && tagOf(stored) !== tagOf(form.value)
    if (!stored || isLater) await leaveTo(stored)
    // It may have been refused for lack of stock, so the lines show what there is now.
    else if (isSame(savedFields(kind, contentOf(stored, linesOf(stored))), savedFields(kind, current())))
      takeLines(stored)
    return isLater
  }

  function saved(reply: SaveReply) {
    const { PaperNO, StoreID, ToStoreID } = reply ?? {}
    if (PaperNO) Object.assign(form.value, { PaperNO, UpdateFlag: 'U' })
    if (isTransfer) Object.assign(form.value, StoreID && { StoreID }, ToStoreID && { ToStoreID })
  }

  function findLine(batch: GoodsBatch) {
    const key = getGoodsBatchKey(batch)
    return goodsList.value.find((line) => line.key === key)
  }

  function addGoodsItem(item: StockPaperLine) {
    const line = shallowReactive(item)
    goodsList.value = [...goodsList.value, line]
    return line
  }

  function removeLine(line: StockPaperLine) {
    goodsList.value = goodsList.value.filter((other) => other !== line)
  }

  /**
   * A count or target belongs to the book stock of the moment when it is entered. Goods may have been sold since the line
   * was picked or loaded, so this reads the stock again. Without an answer, the backend takes the stock at the save.
   */
  async function startCount(line: StockPaperLine) {
    if (!kind.setsStock) return
    line.BookQty = null
    const batches = await findBatches(kind, form.value, line.GoodsDesc, 0, MOST_NAMESAKES).catch(logFailure)
    const batch = batches?.find((found) => getGoodsBatchKey(found) === line.key)
    if (!batch) return
    line.StockQty = line.BeforeStockQty = line.BookQty = readAmount(batch.StockQty).toNumber()
    line.BookLogID = batch.BookLogID ?? null
  }

  /** The batches that match a search text or a scanned code. */
  async function findGoods(text: string, start: number, length: number) {
    const batches = await findBatches(kind, form.value, text, start, length)
    if (kind.name !== 'check' || !batches.some(isLocked)) return batches
    // A stock-take's own lock doesn't keep out a line that was removed by mistake, or that a colleague has added.
    const stored = (await readAgain().catch(logFailure)) ?? versions.stored()
    const isOwn = (batch: GoodsBatch) =>
      isCode(form.value.StockNO, stored?.header.StockNO) &&
      stored?.lines.some(({ key }) => key === getGoodsBatchKey(batch))
    return batches.map((batch) => (isOwn(batch) ? { ...batch, HasStockCheck: 0 } : batch))
  }

  const isLocked = ({ HasStockCheck }: GoodsBatch) => Number(HasStockCheck) > 0

  /** Goods can only be added once their warehouses are known. Tells the user if they are not. */
  function checkWarehouses() {
    if (form.value.StockNO && (!isTransfer || form.value.ToStockNO)) return true
    $toast.text(translate(isTransfer ? 'stockList.selectFromAndToStockFirst' : 'stockList.selectStockFirst'))
    return false
  }

  const state = { kind, form, goodsList, status, canEdit, canInApprove }
  const lines = { findGoods, findLine, addGoodsItem, removeLine, startCount }
  return { ...state, ...lines, versions, get_data, hasMovedOn, saved, isLocked, checkWarehouses }
}
