/*
 * Takes a work order from its first save through finishing and settlement to the handover, and
 * serves the list and the single order. Orders live in `data.workOrders`, oldest first, and each
 * points to its vehicle, whose present owner is the customer. Settling turns the lines into a sale
 * and notes its number on the order; the handover then depends on how that sale stands. What the
 * app sees as the state comes from `stateOf`, not straight from the stored `Tag`. Saving also
 * carries mileage, energy and insurance dates over to the vehicle.
 */
import type { StoredWorkOrder, WorkOrderList, WorkOrderPayment } from '@/addons/workOrders/workOrders'
import { requireStore, worksIn } from '../access'
import { multiply } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { checkStock } from '../ledger/stock'
import { chargeFor, lineTotal, partsIn, promisedToCars, saleOf, stateOf, workOrderTotal } from '../ledger/workOrders'
import { findMember } from '../members/members'
import { LINE, ORDER, WORK_ORDER, type MerchantData, type WorkOrder } from '../model'
import { newPaperNO } from '../numbers'
import { itemOf, quantityOf, sell } from '../sales/posted'
import { answerObject, answerPost, Refusal, type Caller, type Parameters } from '../server'
import { findStore } from '../settings/stores'
import { findEmployee } from '../staff/employees'
import { employeeName } from '../staff/names'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { findVehicle, readingsOf } from './vehicles'

/**
 * The state numbers skip 1. The `Record` type makes the compiler ask for a name for every state,
 * and each pair is spread into `wordsOf` in this order.
 */
const STATE_NAMES: Record<WorkOrder['Tag'], [chinese: string, english: string]> = {
  0: ['施工中', 'In progress'],
  2: ['已完工', 'Finished'],
  3: ['已结算', 'Settled'],
  4: ['已交车', 'Handed over'],
}

/** The history of a vehicle is open to all stores; work under way only to its own. */
const maySee = ({ employee }: Caller, { Tag, StoreID }: WorkOrder) =>
  Tag === WORK_ORDER.handedOver || worksIn(employee, StoreID)

/**
 * Follows the same rule as `maySee`: an order that was handed over can be read from any store, any
 * other only by those `requireStore` admits.
 */
function findWorkOrder({ workOrders }: MerchantData, caller: Caller, PaperNO: unknown) {
  const order = workOrders.find((other) => isSame(other.PaperNO, PaperNO))
  if (!order) throw new Refusal('This work order is not known.')
  if (order.Tag !== WORK_ORDER.handedOver) requireStore(caller, order)
  return order
}

function findUnsettled(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const order = findWorkOrder(data, caller, PaperNO)
  // Asks `stateOf` because the state can fall back: once a refund has been checked, the order
  // reads as finished and may be changed and settled again. The comparison also covers handed-over
  // orders, whose number is higher.
  if (stateOf(data, order) >= WORK_ORDER.settled) throw new Refusal('This work order is settled already.')
  return order
}

answerObject<WorkOrderList>('App_CarOrderList', 'staff', ({ Tag, CarID, Keywords, start, length }, data, caller) => {
  const visible = data.workOrders.filter((order) => maySee(caller, order) && passes(order.CarID, CarID))
  // Serves both the rows and the three counts. The counts therefore respect store and vehicle, but
  // not the keywords or the page.
  const inState = (state: unknown) => visible.filter((order) => isSame(stateOf(data, order), state))
  const rows = inState(Tag)
    .map((order) => {
      const { PaperNO, CreateDate, KM, Memo } = order
      const { PlateNum, MemberID } = findVehicle(data, order.CarID)
      const { UserName } = findMember(data, MemberID)
      return { PaperNO, PlateNum, UserName, TotalAmount: chargeFor(data, order), CreateDate, KM, Memo }
    })
    .filter(({ PaperNO, PlateNum, UserName }) => finds(Keywords, PlateNum, UserName, PaperNO))
    .reverse()
  // A length of 0 becomes `undefined`, which slices to the end where 0 would give an empty page.
  // Start 20 with length 10 gives the rows at index 20 to 29.
  return {
    $1: rows.slice(numberOf(start)).slice(0, numberOf(length) || undefined),
    Tag0Count: inState(WORK_ORDER.inProgress).length,
    Tag2Count: inState(WORK_ORDER.finished).length,
    Tag3Count: inState(WORK_ORDER.settled).length,
  }
})

answerObject<StoredWorkOrder>('App_CarOrder', 'staff', ({ PaperNO }, data, caller) => {
  const order = findWorkOrder(data, caller, PaperNO)
  const { lines, ...head } = order
  const { PlateNum, VIN } = findVehicle(data, order.CarID)
  const Tag = stateOf(data, order)
  // `Tag` has to follow `head`, or the stored state would win over the computed one.
  return {
    ...head,
    PlateNum,
    VIN,
    Tag,
    TagDesc: wordsOf(data)(...STATE_NAMES[Tag]),
    $1: lines.map((line) => {
      // Handlers travel apart from the lines, in `$2`, where `Type` and `RelContentID` tell which
      // line each belongs to.
      const { handlers: _, ...fields } = line
      return { ...fields, Total: lineTotal(line) }
    }),
    $2: lines.flatMap(({ Type, RelContentID, handlers }) =>
      handlers.map(({ EmployeeID }) => ({ Type, RelContentID, EmployeeID, UserName: employeeName(data, EmployeeID) })),
    ),
  }
})

/**
 * The prefix picks the form's columns: with `Project`, an item is in `ProjectID`, its price in
 * `Project_Price`, and its handlers in `Project_EmployeeID` beside `Project_EmployeeProjectID`.
 */
function postedLines(data: MerchantData, form: Parameters, prefix: 'Project' | 'Goods'): WorkOrder['lines'] {
  const itemField = `${prefix}ID`
  const credits = rowsOf(form, ['ID', itemField, 'Commission'], `${prefix}_Employee`)
  const rows = rowsOf(form, ['ID', '_Price', '_Qty', '_Desc'], prefix)
  // Handlers are matched to rows by item alone, so two rows of one item would each get the
  // handlers of both.
  if (new Set(rows.map(({ ID }) => String(ID))).size < rows.length) throw new Refusal('An item is listed twice.')
  return rows.map(({ ID, _Price, _Qty, _Desc }) => {
    const { RelContentID, RelContentName } = itemOf(data, prefix === 'Project' ? 'Service' : 'Goods', ID)
    const Price = numberOf(_Price)
    // A price of 0 is allowed, for work or parts that cost nothing.
    if (Price < 0) throw new Refusal('An amount is below zero.')
    const handlers = credits
      .filter((credit) => isSame(credit[itemField], ID))
      .map((credit) => ({
        EmployeeID: findEmployee(data, credit.ID).EmployeeID,
        Commission: numberOf(credit.Commission),
      }))
    if (!handlers.length) throw new Refusal(`${RelContentName} needs a handler.`)
    const RelContentDesc = String(_Desc ?? '').trim() || RelContentName
    return { Type: prefix === 'Project' ? 2 : 1, RelContentID, RelContentDesc, Price, Qty: quantityOf(_Qty), handlers }
  })
}

/** What the order had before may be in the car by now, and is not checked again. */
function checkParts(data: MerchantData, StoreID: string, lines: WorkOrder['lines'], stored?: WorkOrder) {
  // Without a stored order the map is empty, so every part of a new order is checked.
  const before = new Map(stored && partsIn(stored).map(({ GoodsID, Qty }) => [GoodsID, Qty]))
  // Only parts whose quantity grew are checked, but with their full new quantity: going from 4 to
  // 5 checks 5, staying at 4 checks nothing.
  const added = partsIn({ lines }).filter(({ GoodsID, Qty }) => Qty > (before.get(GoodsID) ?? 0))
  const today = storeTime(findStore(data, StoreID)).slice(0, 10)
  // `stored` is passed along so that the order's own earlier parts do not count against it.
  checkStock(data, StoreID, today, added, () => promisedToCars(data, StoreID, stored))
}

answerPost('APP_CarOrderModify', 'staff', (form, data, caller) => {
  const stored = form.UpdateFlag === 'I' ? undefined : findUnsettled(data, caller, form.PaperNO)
  // Removes the order only; the vehicle keeps the readings it took from it.
  if (form.UpdateFlag === 'D') {
    data.workOrders = data.workOrders.filter((order) => order !== stored)
    return
  }
  const vehicle = findVehicle(data, form.CarID)
  const lines = [...postedLines(data, form, 'Project'), ...postedLines(data, form, 'Goods')]
  if (!lines.length) throw new Refusal('The work order is empty.')
  // An existing order is checked against its own store, whatever store the form names. Every
  // refusal of the form comes before the first write below.
  checkParts(data, stored?.StoreID ?? findStore(data, form.StoreID).StoreID, lines, stored)
  // A field that is not sent is saved as an empty text, on an update too.
  const { CompulsoryDate = '', AutoInsureDate = '', CommercialInsureDate = '', Memo = '', CarPics = '' } = form
  const ofVehicle = { ...readingsOf(form), CompulsoryDate, AutoInsureDate, CommercialInsureDate }
  const levels = { CarOQ: numberOf(form.CarOQ), CarEQ: numberOf(form.CarEQ) }
  const content = { CarID: vehicle.CarID, ...ofVehicle, ...levels, Memo, CarPics, lines }

  // `content` holds no number, store, state or creation date, so an update leaves those as they
  // were.
  if (stored) Object.assign(stored, content)
  else {
    const store = findStore(data, form.StoreID)
    const CreateDate = storeTime(store)
    data.workOrders.push({
      ...content,
      PaperNO: newPaperNO(data, CreateDate),
      StoreID: store.StoreID,
      Tag: WORK_ORDER.inProgress,
      EmployeeID: caller.employee.EmployeeID,
      CreateDate,
      OrderPaperNO: '',
    })
  }
  // The next visit starts from what the latest one noted.
  const latest = data.workOrders.findLast(({ CarID }) => CarID === vehicle.CarID)
  // Correcting an older order must not set the car's mileage back. For a new order, `latest` is
  // the one just added, which is how its number reaches the answer.
  if (!stored || stored === latest) Object.assign(vehicle, ofVehicle)
  return { PaperNO: (stored ?? latest)?.PaperNO }
})

answerPost('APP_CarOrderChangeTag', 'staff', ({ PaperNO, Tag }, data, caller) => {
  // Only finished and handed over can be asked for. The settled state comes from
  // `APP_CarOrderSett` alone.
  if (isSame(Tag, WORK_ORDER.finished)) {
    findUnsettled(data, caller, PaperNO).Tag = WORK_ORDER.finished
    return
  }
  if (!isSame(Tag, WORK_ORDER.handedOver)) throw new Refusal('A work order cannot be put into this state.')
  const order = findWorkOrder(data, caller, PaperNO)
  const sale = saleOf(data, order)
  // A cancelled sale counts like none at all, so the order has to be settled again first.
  if (!sale || sale.Tag === ORDER.cancelled) throw new Refusal('Settle the work order before the handover.')
  if (sale.Tag === ORDER.unpaid) throw new Refusal('The QR payment is still open. Collect it before the handover.')
  order.Tag = WORK_ORDER.handedOver
})

answerPost<WorkOrderPayment>('APP_CarOrderSett', 'MemberConsume', (form, data, caller) => {
  const order = findUnsettled(data, caller, form.PaperNO)
  const due = workOrderTotal(order)
  // The app sends the total it showed. A difference means that the order has changed since, and
  // nobody should pay an outdated amount.
  if (numberOf(form.Amount) !== due) throw new Refusal(`The work order now comes to ${due}. Please open it again.`)
  const lines = order.lines.map((line): NewLine => {
    const isService = line.Type === 2
    // The current catalogue price only feeds `OrigPrice`. A line agreed at 8 for an item now at
    // 10, with quantity 2, sells for 16 against an original 20.
    const { Price } = itemOf(data, isService ? 'Service' : 'Goods', line.RelContentID)
    const SalePrice = lineTotal(line)
    return {
      Type: isService ? LINE.service : LINE.goods,
      RelContentID: line.RelContentID,
      RelContentName: line.RelContentDesc,
      Number: line.Qty,
      SalePrice,
      OrigPrice: Price === line.Price ? SalePrice : multiply(Price, line.Qty),
      servers: line.handlers.map(({ EmployeeID }) => ({ EmployeeID })),
    }
  })
  const { MemberID } = findVehicle(data, order.CarID)
  // Store and member come after the form's fields and so replace whatever it sent for them.
  const sale = sell(data, caller, { ...form, StoreID: order.StoreID, MemberID }, lines, {
    Memo: order.Memo,
    isHandedOut: true,
  })
  // Set only once `sell` has returned, so a refused payment leaves the order open. An unpaid QR
  // part does not prevent it; `OrderTag` tells the app how the sale stands.
  order.Tag = WORK_ORDER.settled
  order.OrderPaperNO = sale.PaperNO
  return { OrderPaperNO: sale.PaperNO, OrderTag: sale.Tag }
})
