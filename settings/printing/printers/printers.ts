import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import { isCode, type Code } from '@/core/values/codes'
import { PRINT_TYPE } from './printerRules'

export interface PrintDeviceRecord {
  PrintDeviceNO: Code
  StoreID: Code
  PrintDeviceBrand: Code
  PrintDeviceBrandDesc?: string
  PrintDeviceDesc: string
  /** The number that the maker has printed on the device. */
  PrintDeviceSN: string
  /** The maker's secret for the device. Only some brands have one. */
  PrintDeviceKey: string
  PrintType: Code
  PrintTypeDesc?: string
  /** 1 is 58 mm, 2 is 80 mm. */
  PaperSize: Code
  /** 1: the printer announces payments aloud. */
  PlayMoney?: Code | null
  /** 1: when dishes are added to a table, the printer prints all dishes of the table. */
  PrintTableGoods: Code
  /** Copies. */
  PrintQty: Code
  /** A label printer's template. */
  PrintTemplateNO: Code
}

export interface PrinterRow extends Omit<PrintDeviceRecord, 'PrintDeviceKey'> {
  /** The template in force. It is empty until one has been set up. */
  PrintTemplate?: string
}

export interface PrinterForm extends PrintDeviceRecord {
  UpdateFlag: 'I' | 'U' | 'D'
  PrintDeviceType: 1
}

export interface LabelTemplate {
  TemplateNO: Code
  TemplateDesc: string
}

export const listPrinters = (StoreID: Code) => $frame.getStdQueryData<PrinterRow>('PC_PrintDeviceStd', { StoreID })

export const loadPrinter = (PrintDeviceNO: Code) =>
  $frame.getDataObjectData<PrintDeviceRecord>('PC_PrintDeviceDos', { PrintDeviceNO })

export const listLabelTemplates = async () => (await $frame.getStdQueryData<LabelTemplate>('PC_PrintTagStd')).StdQuery

/** Returns the printer's number. */
export async function savePrinter(form: PrinterForm) {
  const { data } = await $frame.postBusiness<{ PrintDeviceNO: Code }>('PC_PrintDeviceModify', form, false)
  return data.PrintDeviceNO
}

/** Registers a saved printer with its maker's cloud service. This can be repeated. */
export async function connectPrinter({ PrintDeviceNO, PrintType, StoreID }: PrintDeviceRecord) {
  await httpClient({ url: '/cloudPrint/addDevice', method: 'POST', data: { PrintDeviceNO } })
  if (isCode(PrintType, PRINT_TYPE.label)) await $frame.postBusiness('PC_InitGoodsLabel', { StoreID }, false)
}

export async function deletePrinter({ PrintDeviceNO }: PrinterRow) {
  await httpClient({ url: '/cloudPrint/removeDevice', method: 'POST', data: { PrintDeviceNO } })
  await $frame.postBusiness('PC_PrintDeviceModify', { UpdateFlag: 'D', PrintDeviceNO }, false)
}

const askCloud = (url: string, { PrintDeviceNO }: PrinterRow) => httpClient({ url, params: { PrintDeviceNO } })

export const loadStatus = async (printer: PrinterRow) => (await askCloud('/cloudPrint/status', printer)).data

export const printTestPage = (printer: PrinterRow) =>
  askCloud(isCode(printer.PrintType, PRINT_TYPE.label) ? '/cloudPrint/testLabel' : '/cloudPrint/test', printer)

export const clearQueue = (printer: PrinterRow) => askCloud('/cloudPrint/clear', printer)
