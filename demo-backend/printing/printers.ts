import type { LabelTemplate, PrintDeviceRecord, PrinterForm, PrinterRow } from '@/settings/printing/printers/printers'
import type { LinkChanges, RoutingRecord } from '@/settings/printing/routing/routing'
import { requireStore } from '../access'
import { findGoods, linkPrinter } from '../catalogue/goods'
import { categoryName } from '../catalogue/products'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { SALE, type MerchantData, type Printer } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Gone, Refusal, type Caller } from '../server'
import { findStore } from '../settings/stores'
import { wordsOf } from '../words'
import { templateOf } from './templates'

export const TYPES = { receipt: 1, kitchen: 2, label: 3 } as const

export function brandName(data: MerchantData, brand = 0) {
  const names = [
    ['芯烨云', 'Xprinter Cloud'],
    ['大趋智能', 'Daqu Smart'],
    ['商鹏', 'Shangpeng'],
    ['优声云', 'Yousheng Cloud'],
    ['易联云', 'Yilian Cloud'],
    ['飞鹅', 'FEIE'],
  ] as const
  const name = names[brand - 1]
  return name ? wordsOf(data)(name[0], name[1]) : ''
}

export function typeName(data: MerchantData, type: Printer['PrintType']) {
  const text = wordsOf(data)
  return { 1: text('订单打印', 'Receipt'), 2: text('后厨打印', 'Kitchen ticket'), 3: text('标签打印', 'Label') }[type]
}

export function findPrinter(data: MerchantData, caller: Caller, PrintDeviceNO: unknown) {
  const printer = data.printers.find((item) => isSame(item.PrintDeviceNO, PrintDeviceNO))
  if (!printer) throw new Gone('This printer is not known.')
  requireStore(caller, printer)
  return printer
}

export const printersOf = ({ printers }: MerchantData, store: unknown, type: number) =>
  printers.filter(({ StoreID, PrintType }) => isSame(StoreID, store) && PrintType === type)

answerQuery<PrinterRow>('PC_PrintDeviceStd', 'staff', ({ StoreID }, data) =>
  data.printers
    .filter((printer) => isSame(printer.StoreID, StoreID))
    .map((printer) => {
      const { PrintDeviceKey: _, ...row } = printer
      return {
        ...row,
        PrintDeviceBrandDesc: brandName(data, printer.PrintDeviceBrand),
        PrintTypeDesc: typeName(data, printer.PrintType),
        PrintTemplate: templateOf(data, printer),
      }
    }),
)

answerObject<PrintDeviceRecord>('PC_PrintDeviceDos', 'manager', ({ PrintDeviceNO }, data, caller) =>
  findPrinter(data, caller, PrintDeviceNO),
)

answerQuery<LabelTemplate>('PC_PrintTagStd', 'staff', (_parameters, data) => data.labelTemplates)

const MAX_COPIES = 99

function printerOf(data: MerchantData, form: PrinterForm): Omit<Printer, 'PrintDeviceNO'> {
  const PrintType = Object.values(TYPES).find((type) => isSame(type, form.PrintType))
  const { PrintDeviceDesc, PrintDeviceSN, PrintDeviceKey = '' } = form
  if (!PrintDeviceDesc || !PrintDeviceSN || !PrintType) throw new Refusal('The printer needs a name, an ID and a type.')
  const template = data.labelTemplates.find(({ TemplateNO }) => isSame(TemplateNO, form.PrintTemplateNO))
  if (PrintType === TYPES.label && !template) throw new Refusal('This label template is not known.')
  const PrintQty = Math.max(1, Math.trunc(numberOf(form.PrintQty)))
  if (PrintQty > MAX_COPIES) throw new Refusal(`A printer prints at most ${MAX_COPIES} copies.`)
  return {
    ...{ PrintDeviceDesc, PrintDeviceSN, PrintDeviceKey, PrintType },
    StoreID: findStore(data, form.StoreID).StoreID,
    PrintDeviceBrand: numberOf(form.PrintDeviceBrand),
    PaperSize: isSame(form.PaperSize, 2) ? 2 : 1,
    PlayMoney: isSame(form.PlayMoney, 1) ? 1 : 0,
    PrintTableGoods: isSame(form.PrintTableGoods, 1) ? 1 : 0,
    PrintQty,
    PrintTemplateNO: template?.TemplateNO ?? '',
  }
}

function unlinkGoods({ goodsPrinters }: MerchantData, { PrintDeviceNO }: Printer) {
  for (const link of goodsPrinters) {
    if (link.PrintDeviceNO === PrintDeviceNO) link.PrintDeviceNO = ''
    if (link.LabelPrintDeviceNO === PrintDeviceNO) link.LabelPrintDeviceNO = ''
  }
}

const agreeIn = (fields: Array<keyof Printer>, a: Partial<Printer>, b: Partial<Printer>) =>
  fields.every((field) => a[field] === b[field])

answerPost<PrinterForm>('PC_PrintDeviceModify', 'manager', (form, data, caller) => {
  const stored = form.UpdateFlag === 'I' ? undefined : findPrinter(data, caller, form.PrintDeviceNO)
  if (stored && form.UpdateFlag === 'D') {
    unlinkGoods(data, stored)
    data.printers = data.printers.filter((printer) => printer !== stored)
    return null
  }
  const edited = printerOf(data, form)
  // This also stops a second try after a lost answer. One device may still print receipts as well as kitchen tickets.
  const isTwin = (other: Printer) =>
    other !== stored && agreeIn(['StoreID', 'PrintDeviceBrand', 'PrintDeviceSN', 'PrintType'], other, edited)
  if (data.printers.some(isTwin)) throw new Refusal('This printer has been added already.')
  if (stored && !agreeIn(['StoreID', 'PrintType'], stored, edited)) unlinkGoods(data, stored)
  const PrintDeviceNO = stored?.PrintDeviceNO ?? newID(data, 'R')
  if (stored) Object.assign(stored, edited)
  else data.printers.push({ ...edited, PrintDeviceNO })
  return { PrintDeviceNO }
})

// Goods get their label printer by hand, so there is nothing to prepare.
answerPost('PC_InitGoodsLabel', 'manager', ({ StoreID }, data) => void findStore(data, StoreID))

const ROUTINGS = [
  { load: 'PC_GooodsPrint', save: 'PC_GooodsPrintModify', type: TYPES.kitchen, device: 'PrintDeviceNO' },
  { load: 'PC_GoodsLabelPrint', save: 'PC_GoodsLabelPrintModify', type: TYPES.label, device: 'LabelPrintDeviceNO' },
] as const

for (const { load, save, type, device } of ROUTINGS) {
  answerObject<RoutingRecord>(load, 'manager', ({ StoreID }, data) => {
    const $1 = printersOf(data, StoreID, type).map(({ PrintDeviceNO, PrintDeviceDesc }) => ({
      PrintDeviceNO,
      PrintDeviceDesc,
    }))
    const links = data.goodsPrinters.filter((link) => isSame(link.StoreID, StoreID))
    const numbers = new Map(links.map((link) => [link.GoodsID, link[device]]))
    const listed = data.goods.filter(({ SaleTag, MainGoodsID }) => SaleTag !== SALE.deleted && !MainGoodsID)
    const $2 = listed.map(({ GoodsID, GoodsDesc, CateNO }) => {
      const printer = $1.find(({ PrintDeviceNO }) => PrintDeviceNO === numbers.get(GoodsID))
      return { GoodsID, GoodsDesc, CateNO, CateDesc: categoryName(data, CateNO), PrintDeviceNO: '', ...printer }
    })
    return { $1, $2 }
  })

  answerPost<LinkChanges & { StoreID: string }>(save, 'manager', (form, data) => {
    const { StoreID } = findStore(data, form.StoreID)
    const printers = printersOf(data, StoreID, type)
    const links = rowsOf(form, ['GoodsID', 'PrintDeviceNO']).map(({ GoodsID, PrintDeviceNO }) => {
      const printer = printers.find((item) => isSame(item.PrintDeviceNO, PrintDeviceNO))
      if (PrintDeviceNO && !printer) throw new Gone('This printer is not known.')
      return { goods: findGoods(data, GoodsID), printer }
    })
    for (const { goods, printer } of links) linkPrinter(data, goods, StoreID, device, printer?.PrintDeviceNO ?? '')
  })
}
