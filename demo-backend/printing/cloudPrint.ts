import { isSame } from '../filters'
import type { Dish, MerchantData, Printer, TableOrder } from '../model'
import { newID } from '../numbers'
import { findOrder } from '../orders/counter'
import { answerPath, answerQuery, Refusal, type PathRequest } from '../server'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { kitchenTicket, preBill, receipt, tableChange } from './ticket'

/** No paper comes out anywhere: the print log shows what would be on it. */
function print({ data, caller }: PathRequest, printer: Printer, PrintTypeDesc: string, PrintData: string) {
  data.printLog.unshift({
    LogID: newID(data, 'L'),
    StoreID: printer.StoreID,
    PrintDeviceNO: printer.PrintDeviceNO,
    PrintTypeDesc,
    TagDesc: wordsOf(data)('打印成功', 'Printed'),
    Message: '',
    PrintData,
    CreateDate: storeTime(caller.store),
  })
}

const TYPES = { receipt: 1, kitchen: 2 } as const

/** The printer that a dish goes to, or the store's first of that kind. */
function printerFor({ printers, goodsPrinters }: MerchantData, store: string, type: number, GoodsID?: string) {
  const link = goodsPrinters.find((item) => item.StoreID === store && item.GoodsID === GoodsID)
  const own = printers.filter(({ StoreID, PrintType }) => StoreID === store && PrintType === type)
  const printer = own.find(({ PrintDeviceNO }) => PrintDeviceNO === link?.PrintDeviceNO) ?? own[0]
  if (!printer) throw new Refusal('The store has no printer for this.')
  return printer
}

answerPath('POST', '/cloudPrint/printOrder', 'staff', (request) => {
  const { data, body } = request
  const order = findOrder(data, body.PaperNO)
  const title = String(body.Title ?? '')
  const type = wordsOf(data)('订单打印', 'Receipt')
  const printer = printerFor(data, order.StoreID, TYPES.receipt)
  print(request, printer, type, receipt(data, order, title, !isSame(body.PrintGoods, 0)))
})

function findTableOrder({ tableOrders }: MerchantData, PaperNO: unknown): TableOrder {
  const tableOrder = tableOrders.find((item) => isSame(item.PaperNO, PaperNO))
  if (!tableOrder) throw new Refusal('This table order is not known.')
  return tableOrder
}

/** A ticket for each printer whose dishes are among these. */
function printKitchen(request: PathRequest, tableOrder: TableOrder, title: string, dishes: Dish[], Memo?: string) {
  const { data } = request
  const { StoreID } = tableOrder
  const printers = dishes.map((dish) => printerFor(data, StoreID, TYPES.kitchen, dish.RelContentID))
  for (const printer of new Set(printers)) {
    const own = dishes.filter((_, index) => printers[index] === printer)
    print(
      request,
      printer,
      wordsOf(data)('后厨打印', 'Kitchen ticket'),
      kitchenTicket(data, tableOrder, title, own, Memo),
    )
  }
}

const dishesOf = ({ rounds }: TableOrder, Idx: unknown) => rounds.find((round) => isSame(round.Idx, Idx))?.dishes ?? []

answerPath('POST', '/cloudPrint/printKitchenByIdx', 'staff', (request) => {
  const { data, body } = request
  const tableOrder = findTableOrder(data, body.PaperNO)
  const round = tableOrder.rounds.find(({ Idx }) => isSame(Idx, body.Idx))
  if (!round) throw new Refusal('This round is not known.')
  for (const dish of round.dishes) dish.PrintQty++
  printKitchen(request, tableOrder, wordsOf(data)('点菜单', 'New dishes'), round.dishes, round.Memo)
})

answerPath('POST', '/cloudPrint/printKitchenByGoodsId', 'staff', (request) => {
  const { data, body } = request
  const tableOrder = findTableOrder(data, body.PaperNO)
  const dishes = dishesOf(tableOrder, body.Idx).filter(({ RelContentID }) => isSame(RelContentID, body.GoodsId))
  for (const dish of dishes) dish.PrintQty++
  printKitchen(request, tableOrder, wordsOf(data)('催菜', 'Please hurry'), dishes)
})

answerPath('POST', '/cloudPrint/printKitchenByGoodsId_cancel', 'staff', (request) => {
  const { data, body } = request
  const tableOrder = findTableOrder(data, body.PaperNO)
  // The request names no options, so the latest void of these goods tells which line is meant.
  const voided = tableOrder.rounds.find(({ Idx }) => isSame(Idx, body.Idx))?.voided
  const dish = voided?.findLast(({ RelContentID }) => isSame(RelContentID, body.GoodsId))
  if (!dish) throw new Refusal('This dish is not known.')
  printKitchen(request, tableOrder, wordsOf(data)('退菜', 'Cancelled'), [{ ...dish, Number: Number(body.Qty) }])
})

answerPath('POST', '/cloudPrint/printPreOrder', 'staff', (request) => {
  const { data, body } = request
  const tableOrder = findTableOrder(data, body.PaperNO)
  const printer = printerFor(data, tableOrder.StoreID, TYPES.receipt)
  print(request, printer, wordsOf(data)('预结单', 'Bill'), preBill(data, tableOrder))
})

answerPath('POST', '/cloudPrint/print_change_table', 'staff', (request) => {
  const { data, body } = request
  const { OldTableNO, NewTableNO } = body
  const table = data.tables.find(({ TableNO }) => isSame(TableNO, NewTableNO))
  if (!table) throw new Refusal('This table is not known.')
  const printer = printerFor(data, table.StoreID, TYPES.kitchen)
  print(request, printer, wordsOf(data)('换桌', 'Table change'), tableChange(data, OldTableNO, NewTableNO))
})

function findPrinter({ data, parameters, body }: PathRequest) {
  const PrintDeviceNO = parameters.PrintDeviceNO ?? body.PrintDeviceNO
  const printer = data.printers.find((item) => isSame(item.PrintDeviceNO, PrintDeviceNO))
  if (!printer) throw new Refusal('This printer is not known.')
  return printer
}

function printTest(request: PathRequest) {
  const { data } = request
  const printer = findPrinter(request)
  print(
    request,
    printer,
    wordsOf(data)('测试打印', 'Test'),
    `<b>${wordsOf(data)('打印机工作正常', 'The printer works')}</b>`,
  )
}

answerPath('GET', '/cloudPrint/test', 'staff', printTest)
answerPath('GET', '/cloudPrint/testLabel', 'staff', printTest)
answerPath('GET', '/cloudPrint/clear', 'manager', (request) => void findPrinter(request))

/** 1 is online. */
answerPath('GET', '/cloudPrint/status', 'staff', (request) => findPrinter(request) && 1)

// The maker's service learns about a printer before its record is there, and forgets it afterwards; both can be repeated.
answerPath('POST', '/cloudPrint/addDevice', 'manager', () => null)
answerPath('POST', '/cloudPrint/removeDevice', 'manager', () => null)

const BRANDS = ['', '芯烨云', '大趋智能', '商鹏', '优声云', '易联云', '飞鹅']

answerQuery('PC_PrintLog', 'staff', ({ StoreID, BegDate, EndDate }, data) =>
  data.printLog
    .filter((entry) => isSame(entry.StoreID, StoreID))
    .filter(({ CreateDate }) => CreateDate.slice(0, 10) >= BegDate && CreateDate.slice(0, 10) <= EndDate)
    .map((entry) => {
      const printer = data.printers.find(({ PrintDeviceNO }) => PrintDeviceNO === entry.PrintDeviceNO)
      return {
        ...entry,
        PrintDeviceDesc: printer?.PrintDeviceDesc ?? '',
        PrintDeviceSN: printer?.PrintDeviceSN ?? '',
        PrintDeviceBrandDesc: BRANDS[printer?.PrintDeviceBrand ?? 0] ?? '',
      }
    }),
)
