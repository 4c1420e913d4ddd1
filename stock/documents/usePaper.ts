import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import { logFailure, reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { isCode } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import { getGoodsBatchKey } from '../batches/batchRules'
import { newPaper, tagOf, type PaperKind } from './paperKinds'
import { loadedLine, type GoodsBatch, type StockPaperLine } from './paperLines'
import { findBatches, loadPaper, type SaveReply, type StoredPaper } from './papers'

export interface PaperParameters {
  UpdateFlag?: 'I' | 'U'
  PaperNO?: string
}

/** A search by name also finds the other batches, and goods with longer names. */
const MOST_NAMESAKES = 200

export type Paper = ReturnType<typeof usePaper>

/** The working copy of a stock document. It holds at most one line for each batch. */
export function usePaper(kind: PaperKind, { UpdateFlag, PaperNO }: PaperParameters) {
  const form = ref(newPaper(kind))
  const goodsList = shallowRef<StockPaperLine[]>([])
  const status = ref<'loading' | 'failed' | 'ready'>('ready')
  /** The batches that the backend knows to be in this document, and their warehouse. */
  let storedKeys = new Set<string>()
  let storedStockNO = form.value.StockNO

  const canEdit = computed(() => status.value === 'ready' && tagOf(form.value) === 0)
  const canInApprove = computed(
    () =>
      kind.name === 'transfer' && isCode(form.value.Tag, 1) && isCode(form.value.ToStoreID, currentSession().storeID),
  )

  function noteStored() {
    storedKeys = new Set(goodsList.value.map(({ key }) => key))
    storedStockNO = form.value.StockNO
  }

  function take({ $1, ...header }: StoredPaper) {
    form.value = { ...form.value, ...header, Memo: header.Memo ?? '', UpdateFlag: 'U' }
    goodsList.value = ($1 ?? []).map((record) => shallowReactive(loadedLine(kind.counting, record)))
    noteStored()
  }

  async function get_data() {
    if (UpdateFlag !== 'U' || !PaperNO) return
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

  /** Returns whether the backend has the document in a later state, and then shows it that way. */
  async function hasMovedOn() {
    const stored = await loadPaper(kind, form.value.PaperNO)
    if (tagOf(stored) === tagOf(form.value)) return false
    take(stored)
    return true
  }

  function saved(reply: SaveReply) {
    const { PaperNO, StoreID, ToStoreID } = reply ?? {}
    if (PaperNO) Object.assign(form.value, { PaperNO, UpdateFlag: 'U' })
    if (kind.name === 'transfer') Object.assign(form.value, StoreID && { StoreID }, ToStoreID && { ToStoreID })
    noteStored()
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
   * A count is compared with the book stock of the moment when it is entered. Goods may have been sold since the line
   * was picked or loaded, so this reads the stock again. Without an answer, the backend takes the stock at the save.
   */
  async function startCount(line: StockPaperLine) {
    if (kind.name !== 'check') return
    line.BookQty = null
    const batches = await findBatches(kind, form.value, line.GoodsDesc, 0, MOST_NAMESAKES).catch(logFailure)
    const batch = batches?.find((found) => getGoodsBatchKey(found) === line.key)
    if (batch) line.StockQty = line.BookQty = readAmount(batch.StockQty).toNumber()
  }

  const isStored = (batch: GoodsBatch) =>
    isCode(form.value.StockNO, storedStockNO) && storedKeys.has(getGoodsBatchKey(batch))

  /** A stock-take is not locked out by its own lock, or a line that was removed by mistake could not come back. */
  const isLocked = (batch: GoodsBatch) => Number(batch.HasStockCheck) > 0 && !(kind.name === 'check' && isStored(batch))

  /** Goods can only be added once their warehouses are known. Tells the user if they are not. */
  function checkWarehouses() {
    const isTransfer = kind.name === 'transfer'
    if (form.value.StockNO && (!isTransfer || form.value.ToStockNO)) return true
    $toast.text(translate(isTransfer ? 'stockList.selectFromAndToStockFirst' : 'stockList.selectStockFirst'))
    return false
  }

  const state = { kind, form, goodsList, status, canEdit, canInApprove }
  const lines = { findLine, addGoodsItem, removeLine, startCount }
  return { ...state, ...lines, get_data, hasMovedOn, saved, isLocked, checkWarehouses }
}
