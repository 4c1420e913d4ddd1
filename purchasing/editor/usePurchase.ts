import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { translate } from '@/core/language/language'
import { reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { isCode } from '@/core/values/codes'
import { localDay } from '@/core/values/dateRanges'
import { canViewCostPrice } from '@/stock/costRight'
import { trackCounts } from '@/stock/documents/frame/counts'
import { asDeleted, wantsNewDraft } from '@/stock/documents/frame/newDraft'
import { formatDate } from '@/stock/batches/batchRules'
import { takeOnlyWarehouse } from '@/stock/warehouses/warehouses'
import { BLANK_PURCHASE, type PurchaseOpening, type SaveReply, type StoredPurchaseLine } from '../purchases'
import { stageOf } from './paperRules'
import {
  batchFields,
  lineColumns,
  loadedLines,
  nameOf,
  receiptColumns,
  type LineField,
  type PurchaseLine,
} from './purchaseLines'
import { loadPurchase, type PurchaseForm, type Route } from './purchasePapers'
import { contentOf, mergePurchases, type PurchaseContent } from './purchaseVersions'

const BLANK = {
  ...BLANK_PURCHASE,
  UpdateFlag: 'I',
  Tag: 0,
  Status: 0,
  CreateUser: '',
  CreateDate: '',
  ConfirmUser: '',
  ConfirmDate: '',
} as const

export type Purchase = ReturnType<typeof usePurchase>

/** The working copy of a purchase, and what may be done with it. */
export function usePurchase(route: Route, { UpdateFlag, PaperNO, ViewCostPrice }: PurchaseOpening) {
  const form = ref<PurchaseForm>({ ...BLANK, ChargeDay: localDay(new Date()), ViewCostPrice })
  const goodsList = shallowRef<PurchaseLine[]>([])
  const status = ref<'loading' | 'failed' | 'ready'>('ready')

  const stage = computed(() => (status.value === 'ready' ? stageOf(form.value) : 'closed'))
  const canEditDraft = computed(() => stage.value === 'draft')
  const canReceive = computed(() => stage.value === 'receivable')
  const isOpen = computed(() => canEditDraft.value || canReceive.value)
  const isDirectInMode = computed(() => route === 'direct' && canEditDraft.value)
  const canInputReceive = computed(() => canReceive.value || isDirectInMode.value)
  const showsPrices = computed(() => canViewCostPrice(form.value))

  /** The fields of an order that this user may see. */
  const orderFields = computed((): LineField[] => (showsPrices.value ? ['Qty', 'Price'] : ['Qty']))

  /** A further batch was ordered with the line above, so it has no quantity of its own. */
  const editableFields = (line: PurchaseLine): LineField[] => [
    ...(canEditDraft.value ? orderFields.value.filter((field) => field !== 'Qty' || !line.IsNewBatchRow) : []),
    ...(canInputReceive.value ? (['ReceiveQty', ...batchFields(line)] as const) : []),
  ]

  async function read(number: string) {
    const { $1, ...header } = await loadPurchase(route, number)
    const readable = { ChargeDay: formatDate(header.ChargeDay, ''), Memo: header.Memo ?? '' }
    return { header: { ...header, ...readable }, lines: loadedLines($1 ?? [], stageOf(header)) }
  }

  function show({ header, lines }: { header: Partial<PurchaseForm>; lines: PurchaseLine[] }) {
    Object.assign(form.value, header)
    goodsList.value = lines.map((line) => shallowReactive(line))
  }

  function take({ header, lines }: Awaited<ReturnType<typeof read>>) {
    show({ header: { ...header, UpdateFlag: 'U', ViewCostPrice: header.ViewCostPrice ?? ViewCostPrice }, lines })
    versions.confirm()
  }

  const versions = trackCounts<PurchaseContent>({
    current: () => contentOf(form.value, goodsList.value),
    async load() {
      const stored = form.value.PaperNO ? await read(form.value.PaperNO).catch(asDeleted) : undefined
      if (!stored || stageOf(stored.header) !== stage.value) return // the backend refuses to change it then
      return contentOf(stored.header, stored.lines)
    },
    merge: mergePurchases,
    show,
    savedFields: ({ header, lines }) =>
      canReceive.value ? receiptColumns(lines) : { ...header, ...lineColumns(lines, canInputReceive.value) },
  })

  async function get_data() {
    if (UpdateFlag !== 'U' || !PaperNO) return takeOnlyWarehouse(form.value)
    status.value = 'loading'
    try {
      take(await read(PaperNO))
      status.value = 'ready'
    } catch (error) {
      reportFailure(error)
      status.value = 'failed'
    }
  }

  /** Goes on with lines that are in no stored purchase. */
  function startNew(lines: PurchaseLine[]) {
    const { StockNO, StockDesc, SupplierNO, SupplierDesc, ChargeDay } = form.value
    form.value = { ...BLANK, ChargeDay, ViewCostPrice, StockNO, StockDesc, SupplierNO, SupplierDesc }
    goodsList.value = lines
    versions.forget()
  }

  /** Returns whether the backend has sent or received the purchase meanwhile, and then shows it that way. */
  async function hasMovedOn() {
    if (!form.value.PaperNO) return false
    const stored = await read(form.value.PaperNO).catch(asDeleted)
    if (stored && stageOf(stored.header) === stage.value) return false
    // A draft may have products that only this phone has, and that nobody has ordered with the others. What a colleague has
    // taken out of it stays out.
    const others = [...(versions.stored()?.lines ?? []), ...(stored?.lines ?? [])]
    const isOwn = ({ GoodsID }: PurchaseLine) => !others.some((line) => isCode(line.GoodsID, GoodsID))
    const own = canEditDraft.value ? goodsList.value.filter(isOwn) : []
    if (stored) take(stored)
    const hasSucceeded = !!stored && stage.value !== 'closed'
    if (await wantsNewDraft(own.map(nameOf))) startNew(own)
    return hasSucceeded
  }

  function saved(reply: SaveReply) {
    if (reply?.PaperNO) Object.assign(form.value, { PaperNO: reply.PaperNO, UpdateFlag: 'U' })
  }

  const findLine = ({ GoodsID }: StoredPurchaseLine) => goodsList.value.find((line) => isCode(line.GoodsID, GoodsID))

  /** Adds the line at the end, or right after another. */
  function addLine(item: PurchaseLine, after?: PurchaseLine) {
    const line = shallowReactive(item)
    const lines = [...goodsList.value]
    lines.splice(after ? lines.indexOf(after) + 1 : lines.length, 0, line)
    goodsList.value = lines
    return line
  }

  /** Removes a batch, or a product with its further batches. */
  function removeLine(line: PurchaseLine) {
    const isItsBatch = (other: PurchaseLine) =>
      !line.IsNewBatchRow && other.IsNewBatchRow && isCode(other.GoodsID, line.GoodsID)
    goodsList.value = goodsList.value.filter((other) => other !== line && !isItsBatch(other))
  }

  /** Products can only be added once the warehouse is known. Tells the user if it is not. */
  function checkWarehouse() {
    if (!form.value.StockNO) $toast.text(translate('purchase.requireStock'))
    return !!form.value.StockNO
  }

  return {
    ...{ route, form, goodsList, status, stage, orderFields, editableFields },
    ...{ canEditDraft, canReceive, isOpen, isDirectInMode, canInputReceive, showsPrices },
    ...{ versions, get_data, hasMovedOn, saved, findLine, addLine, removeLine, checkWarehouse },
  }
}
