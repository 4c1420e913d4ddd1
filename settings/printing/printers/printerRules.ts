import { isCode, type Code } from '@/core/values/codes'
import type { PrintDeviceRecord, PrinterForm } from './printers'

export const PRINT_TYPE = { receipt: 1, kitchen: 2, label: 3 } as const

/** `name` is also the name that a new printer gets. `label` and `tip` name texts of `cloudPrint`. */
export const brandConfig = [
  { code: 1, name: '芯烨云', label: 'brandXinye', needsKey: false, types: [1, 2, 3], tip: 'tipPartialModels' },
  { code: 2, name: '大趋智能', label: 'brandDaqu', needsKey: true, types: [1, 2], tip: 'tipNeedKey' },
  { code: 3, name: '商鹏', label: 'brandShangpeng', needsKey: true, types: [1, 2], tip: 'tipNeedKey' },
  { code: 4, name: '优声云', label: 'brandYousheng', needsKey: true, types: [1, 2], tip: 'tipNeedKey' },
  { code: 5, name: '易联云', label: 'brandYilian', needsKey: true, types: [1, 2], tip: 'tipNeedKey' },
  { code: 6, name: '飞鹅', label: 'brandFeie', needsKey: true, types: [1, 2, 3], tip: 'tipLabelTemplate' },
] as const

export interface PrinterDraft extends PrintDeviceRecord {
  PrintDeviceBrand: number
  PrintType: number
  PaperSize: number
  /** Empty until the user has chosen. */
  PlayMoney: number | ''
  PrintTemplateNO: string
}

/** An unknown brand follows the rules of the first. */
export const brandOf = ({ PrintDeviceBrand }: PrinterDraft) =>
  brandConfig.find(({ code }) => code === PrintDeviceBrand) ?? brandConfig[0]

export const printsLabels = ({ PrintType }: PrinterDraft) => PrintType === PRINT_TYPE.label

export const blankPrinter = (StoreID: Code): PrinterDraft => ({
  PrintDeviceNO: '',
  StoreID,
  PrintDeviceBrand: brandConfig[0].code,
  PrintDeviceDesc: brandConfig[0].name,
  PrintDeviceSN: '',
  PrintDeviceKey: '',
  PrintType: PRINT_TYPE.receipt,
  PaperSize: 1,
  PlayMoney: '',
  PrintTableGoods: 0,
  PrintQty: 1,
  PrintTemplateNO: '',
})

/** Fields that the form doesn't show are kept, and posted back. */
export function draftOf(record: PrintDeviceRecord, StoreID: Code) {
  const stored = { ...blankPrinter(StoreID), ...record }
  const draft: PrinterDraft = {
    ...stored,
    PrintDeviceBrand: Number(stored.PrintDeviceBrand),
    PrintType: Number(stored.PrintType),
    PaperSize: Number(stored.PaperSize) || 1,
    PlayMoney: isCode(stored.PlayMoney, 0, 1) ? Number(stored.PlayMoney) : '',
    PrintTemplateNO: String(stored.PrintTemplateNO ?? ''),
  }
  normalizeFormByBrand(draft)
  return draft
}

/** Drops what the brand and the print type don't support. */
function normalizeFormByBrand(draft: PrinterDraft) {
  const { types, needsKey } = brandOf(draft)
  if (!isCode(draft.PrintType, ...types)) draft.PrintType = types[0]
  if (!needsKey) draft.PrintDeviceKey = ''
  if (printsLabels(draft)) Object.assign(draft, { PrintQty: 1, PrintTableGoods: 0 })
  else draft.PrintTemplateNO = ''
}

/** The name follows the brand, unless the user has typed one. */
export function changeBrand(draft: PrinterDraft, brand: number) {
  draft.PrintDeviceBrand = brand
  const isProposed = !draft.PrintDeviceDesc || brandConfig.some(({ name }) => name === draft.PrintDeviceDesc)
  if (isProposed) draft.PrintDeviceDesc = brandOf(draft).name
  normalizeFormByBrand(draft)
}

export function changePrintType(draft: PrinterDraft, type: number) {
  draft.PrintType = type
  normalizeFormByBrand(draft)
}

const copiesOf = (draft: PrinterDraft) => (printsLabels(draft) ? 1 : Math.trunc(Number(draft.PrintQty)) || 0)

/** Returns the `cloudPrint` text about the first thing that is missing, or `undefined`. */
export function findFault(draft: PrinterDraft) {
  if (!draft.PrintDeviceDesc) return 'printerNamePlaceholder'
  if (!draft.PrintDeviceSN) return 'printerNumberPlaceholder'
  if (!draft.StoreID) return 'storePlaceholder'
  if (brandOf(draft).needsKey && !draft.PrintDeviceKey) return 'printerKeyPlaceholder'
  if (copiesOf(draft) < 1) return 'printQtyMin'
  if (printsLabels(draft) && !draft.PrintTemplateNO) return 'labelTemplatePlaceholder'
}

export const formOf = (draft: PrinterDraft): PrinterForm => ({
  ...draft,
  UpdateFlag: draft.PrintDeviceNO === '' ? 'I' : 'U',
  PrintDeviceType: 1,
  PrintQty: copiesOf(draft),
  PlayMoney: draft.PlayMoney === '' ? undefined : draft.PlayMoney,
})

export const STATUS_TONES = {
  statusLoading: 'neutral',
  online: 'success',
  paperError: 'warning',
  offline: 'danger',
  statusFailed: 'danger',
} as const

/** Also the name of its text in `cloudPrint`. */
export type PrinterStatus = keyof typeof STATUS_TONES

export const statusOf = (code: unknown): PrinterStatus =>
  isCode(code, 1) ? 'online' : isCode(code, 2) ? 'paperError' : 'offline'
