import type { PrintLogRow } from '@/settings/printing/log/printLog'
import { requireStore } from '../access'
import { printedAs } from '../catalogue/goods'
import { isSame } from '../filters'
import type { Dish, MerchantData, Order, Printer, PrintLogEntry, TableOrder } from '../model'
import { newID } from '../numbers'
import { findOrder } from '../orders/counter'
import { maySee } from '../orders/rows'
import { answerPath, answerQuery, Refusal, type Caller, type PathRequest } from '../server'
import { findStore } from '../settings/stores'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { brandName, findPrinter, printersOf, typeName, TYPES } from './printers'
import {
  comboDishes,
  counterJob,
  kitchenTickets,
  labels,
  preBill,
  receipt,
  tableChange,
  tableDishes,
  tableJob,
  type KitchenJob,
} from './ticket'

/** Who asks for a print. Nobody does when a payment has come in. */
type PrintRequest = Pick<PathRequest, 'data'> & { caller?: Caller }

/** No paper comes out anywhere: the print log shows what would be on it, with a row for each copy. */
function print(
  { data, caller }: PrintRequest,
  printer: Printer,
  PrintTypeDesc: string,
  PrintData: string,
  PaperNO?: string,
) {
  if (caller) requireStore(caller, printer)
  const text = wordsOf(data)
  const { StoreID, PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN, PrintDeviceBrand, PrintQty } = printer
  for (let copy = 1; copy <= PrintQty; copy++) {
    data.printLog.unshift({
      ...{ StoreID, PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN, PrintDeviceBrand, PrintTypeDesc, PrintData },
      LogID: newID(data, 'L'),
      PaperNO,
      Outcome: 'printed',
      Message: PrintQty > 1 ? text(`第 ${copy} 份，共 ${PrintQty} 份`, `Copy ${copy} of ${PrintQty}`) : '',
      CreateDate: storeTime(findStore(data, StoreID)),
    })
  }
}

function linkOf({ goods, goodsPrinters }: MerchantData, store: string, id: string) {
  const item = goods.find(({ GoodsID }) => GoodsID === id)
  return item && goodsPrinters.find((link) => link.StoreID === store && link.GoodsID === printedAs(item))
}

/** A store without a printer for tickets isn't told after each step that none was printed. It may still have labels. */
const printsTickets = ({ printers }: MerchantData, store: string) =>
  printers.some(({ StoreID, PrintType }) => StoreID === store && PrintType !== TYPES.label)

/** The store's printers of a kind. If it has none, its receipt printers do their work. */
function printersFor(data: MerchantData, store: string, type: number): [Printer, ...Printer[]] {
  const own = printersOf(data, store, type)
  const [first, ...others] = own.length ? own : printersOf(data, store, TYPES.receipt)
  if (!first) throw new Refusal('The store has no printer for this.')
  return [first, ...others]
}

/** What a kitchen printer gets of a dish. The dishes of a combo that have no printer go where the combo does. */
function shareOf(data: MerchantData, printer: Printer, dish: Dish): Dish[] {
  const printers = printersFor(data, printer.StoreID, TYPES.kitchen)
  const linkedPrinter = (id: string) => {
    const link = linkOf(data, printer.StoreID, id)
    return printers.find(({ PrintDeviceNO }) => PrintDeviceNO === link?.PrintDeviceNO)
  }
  const usual = linkedPrinter(dish.RelContentID) ?? printers[0]
  if (!dish.combo?.length) return usual === printer ? [dish] : []
  const combo = dish.combo.filter(({ RelContentID }) => (linkedPrinter(RelContentID) ?? usual) === printer)
  return combo.length ? [{ ...dish, combo }] : []
}

answerPath('POST', '/cloudPrint/printOrder', 'staff', (request) => {
  const { data, body, caller } = request
  const order = findOrder(data, body.PaperNO)
  if (!maySee(caller.employee, order)) throw new Refusal('You may not see this order.')
  if (body.IsAutomatic && !printersOf(data, order.StoreID, TYPES.receipt).length) return
  const title = String(body.Title ?? '')
  const ticket = receipt(data, order, title, !isSame(body.PrintGoods, 0))
  for (const printer of printersFor(data, order.StoreID, TYPES.receipt))
    print(request, printer, typeName(data, TYPES.receipt), ticket, order.PaperNO)
})

function findTableOrder({ tableOrders }: MerchantData, PaperNO: unknown): TableOrder {
  const tableOrder = tableOrders.find((item) => isSame(item.PaperNO, PaperNO))
  if (!tableOrder) throw new Refusal('This table order is not known.')
  return tableOrder
}

function findRound({ data, body }: PathRequest) {
  const tableOrder = findTableOrder(data, body.PaperNO)
  const round = tableOrder.rounds.find(({ Idx }) => isSame(Idx, body.Idx))
  if (!round) throw new Refusal('This round is not known.')
  return { tableOrder, round }
}

/** Each printer gets the tickets for its own dishes. The dishes of a combo go their own ways, each under its name. */
function printKitchen(request: PrintRequest, job: KitchenJob) {
  const { data } = request
  for (const printer of printersFor(data, job.StoreID, TYPES.kitchen)) {
    const dishes = job.dishes.flatMap((dish) => shareOf(data, printer, dish))
    for (const ticket of dishes.length ? kitchenTickets(data, { ...job, dishes }) : [])
      print(request, printer, typeName(data, TYPES.kitchen), ticket)
  }
}

/** Only dishes that are linked to a label printer get labels, also in a combo. */
function printLabels(request: PrintRequest, job: KitchenJob) {
  const { data } = request
  for (const dish of job.dishes.flatMap((dish) => [dish, ...comboDishes(dish)])) {
    const link = linkOf(data, job.StoreID, dish.RelContentID)
    const printer = data.printers.find(({ PrintDeviceNO }) => PrintDeviceNO === link?.LabelPrintDeviceNO)
    if (!printer) continue
    const template = data.labelTemplates.find(({ TemplateNO }) => TemplateNO === printer.PrintTemplateNO)
    const title = [typeName(data, TYPES.label), template?.TemplateDesc].filter(Boolean).join(' · ')
    for (const label of labels(job, dish)) print(request, printer, title, label)
  }
}

/**
 * Sends the dishes of a sale to their printers, unless it is a table's bill. Call it once, when the sale is paid. A store
 * without a kitchen printer has them on the receipt.
 */
export function printCounterDishes(data: MerchantData, order: Order) {
  const job = counterJob(data, order)
  if (order.TablePaperNO || !job.dishes.length) return
  printLabels({ data }, job)
  if (printersOf(data, order.StoreID, TYPES.kitchen).length) printKitchen({ data }, job)
}

/** After each round, receipt printers that are set to do so list everything that the table has ordered. */
function printTableDishes(request: PathRequest, tableOrder: TableOrder) {
  const { data } = request
  const printers = printersOf(data, tableOrder.StoreID, TYPES.receipt).filter(({ PrintTableGoods }) => PrintTableGoods)
  for (const printer of printers) print(request, printer, typeName(data, TYPES.receipt), tableDishes(data, tableOrder))
}

answerPath('POST', '/cloudPrint/printKitchenByIdx', 'staff', (request) => {
  const { tableOrder, round } = findRound(request)
  const job = tableJob(request.data, tableOrder, round)
  printLabels(request, job)
  if (printsTickets(request.data, tableOrder.StoreID)) printKitchen(request, job)
  printTableDishes(request, tableOrder)
  for (const dish of round.dishes) dish.PrintQty++
})

answerPath('POST', '/cloudPrint/printKitchenByGoodsId', 'staff', (request) => {
  const { data, body } = request
  const { tableOrder, round } = findRound(request)
  const { GoodsId, SKU, SKUKV } = body
  const dishes = round.dishes.filter(
    (dish) =>
      isSame(dish.RelContentID, GoodsId) &&
      isSame(dish.SKU, SKU ?? dish.SKU) &&
      isSame(dish.SKUKV, SKUKV ?? dish.SKUKV),
  )
  printKitchen(request, { ...tableJob(data, tableOrder, round, dishes), alert: wordsOf(data)('催菜', 'Please hurry') })
  for (const dish of dishes) dish.PrintQty++
})

answerPath('POST', '/cloudPrint/printKitchenByGoodsId_cancel', 'staff', (request) => {
  const { data, body } = request
  const { tableOrder, round } = findRound(request)
  if (!printsTickets(data, tableOrder.StoreID)) return
  // The request names no options, so the latest void of these goods tells which line is meant.
  const dish = round.voided?.findLast(({ RelContentID }) => isSame(RelContentID, body.GoodsId))
  if (!dish) throw new Refusal('This dish is not known.')
  const dishes = [{ ...dish, Number: Number(body.Qty) }]
  printKitchen(request, { ...tableJob(data, tableOrder, round, dishes), alert: wordsOf(data)('退菜', 'Cancelled') })
})

answerPath('POST', '/cloudPrint/printPreOrder', 'staff', (request) => {
  const { data, body } = request
  const tableOrder = findTableOrder(data, body.PaperNO)
  for (const printer of printersFor(data, tableOrder.StoreID, TYPES.receipt))
    print(request, printer, wordsOf(data)('预结单', 'Bill'), preBill(data, tableOrder))
})

answerPath('POST', '/cloudPrint/print_change_table', 'staff', (request) => {
  const { data, body } = request
  const { OldTableNO, NewTableNO } = body
  const table = data.tables.find(({ TableNO }) => isSame(TableNO, NewTableNO))
  if (!table) throw new Refusal('This table is not known.')
  if (!printsTickets(data, table.StoreID)) return
  // Any station may still be cooking for the table, so all of them are told.
  for (const printer of printersFor(data, table.StoreID, TYPES.kitchen))
    print(request, printer, wordsOf(data)('换桌', 'Table change'), tableChange(data, OldTableNO, NewTableNO))
})

const namedPrinter = ({ data, caller, parameters, body }: PathRequest) =>
  findPrinter(data, caller, parameters.PrintDeviceNO ?? body.PrintDeviceNO)

function printTest(request: PathRequest) {
  const { data } = request
  const printer = namedPrinter(request)
  print(
    request,
    printer,
    wordsOf(data)('测试打印', 'Test'),
    `<b>${wordsOf(data)('打印机工作正常', 'The printer works')}</b>`,
  )
}

answerPath('GET', '/cloudPrint/test', 'staff', printTest)
answerPath('GET', '/cloudPrint/testLabel', 'staff', printTest)
answerPath('GET', '/cloudPrint/clear', 'manager', (request) => void namedPrinter(request))

/** 1 is online. */
answerPath('GET', '/cloudPrint/status', 'staff', (request) => namedPrinter(request) && 1)

// There is no cloud service to tell. Both calls can be repeated.
answerPath('POST', '/cloudPrint/addDevice', 'manager', (request) => void namedPrinter(request))
answerPath('POST', '/cloudPrint/removeDevice', 'manager', (request) => void namedPrinter(request))

answerQuery<PrintLogRow>('PC_PrintLog', 'staff', ({ StoreID, BegDate, EndDate }, data, { employee }) => {
  const isOpen = ({ PaperNO }: PrintLogEntry) => !PaperNO || maySee(employee, findOrder(data, PaperNO))
  return data.printLog
    .filter((entry) => isSame(entry.StoreID, StoreID))
    .filter(({ CreateDate }) => CreateDate.slice(0, 10) >= BegDate && CreateDate.slice(0, 10) <= EndDate)
    .map((entry) => ({
      ...entry,
      PrintData: isOpen(entry) ? entry.PrintData : '',
      TagDesc: entry.Outcome === 'printed' ? wordsOf(data)('打印成功', 'Printed') : wordsOf(data)('打印失败', 'Failed'),
      PrintDeviceBrandDesc: brandName(data, entry.PrintDeviceBrand),
    }))
})
