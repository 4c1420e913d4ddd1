import type { Tone } from '@/controls/layout/StatusTag.vue'
import type { TextKey } from '@/core/language/textKeys'
import { isCode, type Code } from '@/core/values/codes'
import { lineColumns, type Counting, type StockPaperLine } from './paperLines'

/** The header of a document. Whatever else the backend sends with it stays in it, and goes back on saving. */
export interface StockPaper {
  UpdateFlag: 'I' | 'U'
  PaperNO: string
  StockNO: Code
  StockDesc: string
  Memo: string
  /** 0 is the draft. */
  Tag?: Code | null
  StoreID?: Code
  CreateUser?: string
  CreateDate?: string
  ConfirmUser?: string
  ConfirmDate?: string
  // Adjustments
  TypeDesc?: string
  RelPaperNO?: string
  RelOrderPaperNO?: string
  /** The reason of a stock-out. */
  Type?: Code
  // Transfers
  ToStockNO?: Code
  ToStockDesc?: string
  ToStoreID?: Code
  InStockConfirmUser?: string
  InStockConfirmDate?: string
}

/** Who is signed in, and in which store. */
export interface Operator {
  storeID?: Code
  userID?: Code
}

/** Why a document can't be saved, and the line that is to blame. */
export interface Fault {
  text: TextKey
  line?: StockPaperLine
}

type State = [text: TextKey, tone: Tone]

/** What tells one kind of stock document from the others. Steps that only one kind has ask for its `name`. */
export interface PaperKind {
  name: 'adjust' | 'check' | 'out' | 'transfer'
  backend: Record<'load' | 'goods' | 'warehouses' | 'modify' | 'approve', string>
  reloadEvent: 'reload_stock_adjust_list' | 'reload_stock_list'
  /** The kind's own header fields in a new document. */
  blank: Partial<StockPaper>
  /** By `Tag`. */
  states: [State, State, State]
  counting: Counting
  /** Whether its quantities say how much there is, instead of how much leaves. */
  setsStock: boolean
  texts: Record<
    | 'paper'
    | 'newTitle'
    | 'approve'
    | 'approveQuestion'
    | 'delete'
    | 'deleteQuestion'
    | 'approver'
    | 'approveTime'
    | 'warehouseHint'
    | 'goodsTitle'
    | 'goodsHint'
    | 'goodsSearch'
    | 'quantity'
    | 'continueScan'
    | 'chooseBatch',
    TextKey
  > & {
    /** The three boxes of the scan panel. */
    scanBoxes: [TextKey, TextKey, TextKey]
    /** Shown when a scanned quantity is cut down to the stock. */
    exceeds?: TextKey
  }
  findFault: (paper: StockPaper, lines: StockPaperLine[]) => Fault | undefined
  /** What the kind adds to the goods query. */
  goodsFilter?: (paper: StockPaper) => object
  /** What the kind adds to the header and the lines on saving. */
  saveFields: (operator: Operator, lines: StockPaperLine[]) => object
  approvalForm: (paper: StockPaper, operator: Operator) => object
  /** What a deletion sends besides the document's number. */
  deleteFields: (paper: StockPaper, operator: Operator) => object
}

const unless = (isFine: unknown, text: TextKey) => (isFine ? undefined : { text })

function lineFault(lines: StockPaperLine[], isWrong: (line: StockPaperLine) => boolean, text: TextKey) {
  const line = lines.find(isWrong)
  return line && { text, line }
}

const missingBasics = ({ StockNO }: StockPaper, lines: StockPaperLine[]) =>
  unless(StockNO, 'stockList.selectStockFirst') ?? unless(lines.length, 'stockList.addGoodsFirst')

/** Sales go on between counting and saving, so each line says which book stock its quantity was set against, and when. */
const bookStock = (lines: StockPaperLine[]) => ({
  BookQty: lines.map(({ BookQty }) => BookQty),
  BookLogID: lines.map(({ BookLogID }) => BookLogID),
})

const APPROVAL_STATES: PaperKind['states'] = [
  ['stockList.draft', 'warning'],
  ['stockList.approved', 'theme'],
  ['stockList.completed', 'success'],
]

export const adjustment: PaperKind = {
  name: 'adjust',
  backend: {
    load: 'APP_StockAdjustDos',
    goods: 'APP_StockAdjustSelectGoodsLikeStd',
    warehouses: 'APP_StockStorageSelect',
    modify: 'APP_StockAdjustModify',
    approve: 'APP_StockAdjustCheck',
  },
  reloadEvent: 'reload_stock_adjust_list',
  blank: { TypeDesc: '', RelPaperNO: '', RelOrderPaperNO: '' },
  states: [
    ['stockList.draft', 'warning'],
    ['stockList.tagVoid', 'danger'],
    ['stockList.tagAudited', 'success'],
  ],
  counting: { field: 'Qty', picked: (stock) => stock, scan: 'sets', firstDigit: 'replaces', cap: 'never' },
  setsStock: true,
  texts: {
    paper: 'stockList.adjustPaper',
    newTitle: 'stockList.addAdjust',
    approve: 'stockList.audit',
    approveQuestion: 'stockList.adjustApproveConfirm',
    delete: 'stockList.deleteAdjust',
    deleteQuestion: 'stockList.deleteAdjustConfirm',
    approver: 'stockList.auditor',
    approveTime: 'stockList.auditTime',
    warehouseHint: 'stockList.adjustStockSelectorSub',
    goodsTitle: 'stockList.selectGoodsBatch',
    goodsHint: 'stockList.adjustGoodsSelectorSub',
    goodsSearch: 'stockList.goodsPlaceholder',
    quantity: 'stockList.adjustAfterQty',
    continueScan: 'stockList.continueAdjust',
    chooseBatch: 'stockList.selectAdjustBatch',
    scanBoxes: ['stockList.adjustBeforeStock', 'stockList.adjustAfterQty', 'stockList.diffQty'],
  },
  findFault: (paper, lines) =>
    missingBasics(paper, lines) ??
    lineFault(lines, ({ quantity }) => !Number.isFinite(quantity), 'stockList.fillAdjustQty') ??
    lineFault(lines, ({ quantity }) => quantity < 0, 'stockList.adjustQtyLtZero'),
  goodsFilter: () => ({ HasStockQty: 0 }),
  saveFields: ({ storeID, userID }, lines) => ({ StoreID: storeID, MerchantOperatorID: userID, ...bookStock(lines) }),
  approvalForm: ({ PaperNO }, { userID }) => ({ PaperNO, MerchantOperatorID: userID }),
  deleteFields: (_paper, { userID }) => ({ MerchantOperatorID: userID }),
}

export const stockTake: PaperKind = {
  name: 'check',
  backend: {
    load: 'APP_StockCheckDos',
    goods: 'APP_StockCheckSelectGoodsLikeStd',
    warehouses: 'APP_StockStorageStd',
    modify: 'APP_StockCheckModify',
    approve: 'APP_StockCheckCheck',
  },
  reloadEvent: 'reload_stock_list',
  blank: {},
  states: APPROVAL_STATES,
  counting: {
    field: 'Number',
    picked: (stock) => Math.max(stock, 0),
    scan: 'adds',
    firstDigit: 'appends',
    cap: 'never',
  },
  setsStock: true,
  texts: {
    paper: 'stockList.checkPaper',
    newTitle: 'stockList.addCheck',
    approve: 'stockList.checkApprove',
    approveQuestion: 'stockList.checkApproveConfirm',
    delete: 'stockList.deleteCheck',
    deleteQuestion: 'stockList.deleteCheckConfirm',
    approver: 'stockList.approver',
    approveTime: 'stockList.approveTime',
    warehouseHint: 'stockList.checkStockHint',
    goodsTitle: 'stockList.selectGoods',
    goodsHint: 'stockList.checkGoodsMultiHint',
    goodsSearch: 'stockList.goodsScanPlaceholder',
    quantity: 'stockList.checkQty',
    continueScan: 'stockList.continueCheck',
    chooseBatch: 'stockList.selectCheckBatch',
    scanBoxes: ['stockList.checkedQty', 'stockList.checkingQty', 'stockList.totalCheckedQty'],
  },
  findFault: (paper, lines) =>
    missingBasics(paper, lines) ?? lineFault(lines, ({ quantity }) => !(quantity >= 0), 'stockList.fillCheckQty'),
  saveFields: ({ storeID }, lines) => ({ StoreID: storeID, ...bookStock(lines) }),
  approvalForm: (paper) => paper,
  deleteFields: ({ StockNO, StoreID }, { storeID }) => ({ StockNO, StoreID: StoreID || storeID }),
}

export const OUT_REASONS: Array<{ value: number; text: TextKey }> = [
  { value: 1, text: 'stockList.outTypeRequisition' },
  { value: 2, text: 'stockList.outTypeLoss' },
  { value: 3, text: 'stockList.outTypeOther' },
]

export const stockOut: PaperKind = {
  name: 'out',
  backend: {
    load: 'APP_StockOutDos',
    goods: 'APP_StockOutSelectGoodsLikeStd',
    warehouses: 'APP_StockStorageStd',
    modify: 'APP_StockOutModify',
    approve: 'APP_StockOutCheck',
  },
  reloadEvent: 'reload_stock_list',
  blank: { Type: 1 },
  states: APPROVAL_STATES,
  counting: { field: 'Number', picked: () => 1, scan: 'adds', firstDigit: 'appends', cap: 'ifStocked' },
  setsStock: false,
  texts: {
    paper: 'stockList.outPaper',
    newTitle: 'stockList.addOut',
    approve: 'stockList.outApprove',
    approveQuestion: 'stockList.outApproveConfirm',
    delete: 'stockList.deleteOut',
    deleteQuestion: 'stockList.deleteOutConfirm',
    approver: 'stockList.approver',
    approveTime: 'stockList.approveTime',
    warehouseHint: 'stockList.outStockHint',
    goodsTitle: 'stockList.selectGoods',
    goodsHint: 'stockList.outGoodsMultiHint',
    goodsSearch: 'stockList.goodsScanPlaceholder',
    quantity: 'stockList.outQty',
    continueScan: 'stockList.continueOut',
    chooseBatch: 'stockList.selectOutBatch',
    scanBoxes: ['stockList.outedQty', 'stockList.outQty', 'stockList.totalOutQty'],
    exceeds: 'stockList.outQtyExceed',
  },
  findFault: (paper, lines) =>
    unless(Number(paper.Type), 'stockList.selectOutReasonFirst') ??
    missingBasics(paper, lines) ??
    lineFault(lines, ({ quantity }) => !(quantity > 0), 'stockList.fillOutQty'),
  saveFields: ({ storeID }) => ({ StoreID: storeID }),
  approvalForm: (paper) => paper,
  deleteFields: () => ({}),
}

export const transfer: PaperKind = {
  name: 'transfer',
  backend: {
    load: 'APP_StockTransDos',
    goods: 'APP_StockTransSelectGoodsLikeStd',
    warehouses: 'APP_StockStorageSelect',
    modify: 'APP_StockTransModify',
    approve: 'APP_StockTransCheck',
  },
  reloadEvent: 'reload_stock_list',
  blank: { ToStockNO: '', ToStockDesc: '', StoreID: '', ToStoreID: '' },
  states: [
    ['stockList.pendingOutbound', 'warning'],
    ['stockList.pendingInbound', 'theme'],
    ['stockList.completed', 'success'],
  ],
  counting: { field: 'Number', picked: () => 1, scan: 'adds', firstDigit: 'appends', cap: 'always' },
  setsStock: false,
  texts: {
    paper: 'stockList.transferPaper',
    newTitle: 'stockList.addTransfer',
    approve: 'stockList.outApprove',
    approveQuestion: 'stockList.outApproveConfirm',
    delete: 'stockList.deleteTransfer',
    deleteQuestion: 'stockList.deleteTransferConfirm',
    approver: 'stockList.outApprover',
    approveTime: 'stockList.outApproveTime',
    warehouseHint: 'stockList.transStockHint',
    goodsTitle: 'stockList.selectGoods',
    goodsHint: 'stockList.transGoodsMultiHint',
    goodsSearch: 'stockList.goodsScanPlaceholder',
    quantity: 'stockList.transOutQty',
    continueScan: 'stockList.continueTrans',
    chooseBatch: 'stockList.selectTransBatch',
    scanBoxes: ['stockList.transedQty', 'stockList.transOutQty', 'stockList.totalTransQty'],
    exceeds: 'stockList.transQtyExceed',
  },
  findFault: ({ StockNO, ToStockNO }, lines) =>
    unless(StockNO, 'stockList.selectFromStockFirst') ??
    unless(ToStockNO, 'stockList.selectToStockFirst') ??
    unless(!isCode(StockNO, ToStockNO), 'stockList.inStockSameAsOut') ??
    unless(lines.length, 'stockList.addGoodsFirst') ??
    lineFault(lines, ({ quantity }) => !(quantity > 0), 'stockList.fillTransQty') ??
    lineFault(lines, ({ quantity, StockQty }) => quantity > StockQty, 'stockList.transQtyExceed'),
  goodsFilter: ({ ToStockNO }) => ({ ToStockNO, HasStockQty: 1 }),
  // The stores of a transfer are those of its warehouses, whichever store the user is in.
  saveFields: () => ({}),
  approvalForm: (paper) => paper,
  deleteFields: ({ StockNO, ToStockNO, StoreID, ToStoreID }, { storeID }) => ({
    StockNO,
    ToStockNO,
    StoreID: StoreID || storeID,
    ToStoreID,
  }),
}

export const newPaper = ({ blank }: PaperKind): StockPaper => ({
  UpdateFlag: 'I',
  PaperNO: '',
  StockNO: '',
  StockDesc: '',
  Memo: '',
  Tag: 0,
  ...blank,
})

export const tagOf = ({ Tag }: Pick<StockPaper, 'Tag'>) => Number(Tag ?? 0)

export const stateOf = ({ states, texts }: PaperKind, paper: StockPaper): State =>
  states[tagOf(paper)] ?? [texts.paper, 'success']

export const buildPostData = (kind: PaperKind, paper: StockPaper, lines: StockPaperLine[], operator: Operator) => ({
  ...paper,
  Memo: paper.Memo.trim(),
  ...lineColumns(kind.counting, lines),
  ...kind.saveFields(operator, lines),
})
