import Decimal from 'decimal.js'
import { floorToCents } from '@/core/values/money'
import { sum } from '../amounts'
import { ORDER, REFUND, WORK_ORDER, type MerchantData, type WorkOrder } from '../model'
import { priceOf } from './draft'

/** Cut to cents, as in the app. */
export const lineTotal = ({ Price, Qty }: WorkOrder['lines'][number]) => floorToCents(new Decimal(Price).times(Qty))

export const workOrderTotal = ({ lines }: WorkOrder) => sum(...lines.map(lineTotal))

/** The sale that settles a work order, unless it was voided. A void that still awaits its review may yet be rejected. */
export function saleOf({ orders, refunds }: MerchantData, { OrderPaperNO }: WorkOrder) {
  const sale = orders.find(({ PaperNO }) => PaperNO === OrderPaperNO)
  const isInReview = refunds.some(({ PaperNO, Tag }) => PaperNO === OrderPaperNO && Tag === REFUND.pending)
  return sale?.Tag === ORDER.cancelled && !isInReview ? undefined : sale
}

/** What the customer was charged for a car that is handed over, or will be. A void takes that back. */
export function chargeFor({ orders }: MerchantData, order: WorkOrder) {
  const isVoided = orders.some(({ PaperNO, Tag }) => PaperNO === order.OrderPaperNO && Tag === ORDER.cancelled)
  return order.Tag === WORK_ORDER.handedOver && isVoided ? 0 : workOrderTotal(order)
}

/** If the sale is voided before the handover, the work order can be changed and settled again. */
export const stateOf = (data: MerchantData, order: WorkOrder) =>
  order.Tag === WORK_ORDER.settled && !saleOf(data, order) ? WORK_ORDER.finished : order.Tag

export const partsIn = ({ lines }: Pick<WorkOrder, 'lines'>) =>
  lines.filter(({ Type }) => Type === 1).map(({ RelContentID, Qty }) => ({ GoodsID: RelContentID, Qty }))

/** The parts of open work orders. They leave the stock with the settlement, but nobody else can have them. */
export const promisedToCars = (data: MerchantData, StoreID: string, except?: WorkOrder) =>
  data.workOrders
    .filter((order) => order !== except && order.StoreID === StoreID && stateOf(data, order) < WORK_ORDER.settled)
    .flatMap(partsIn)

export function* auditWorkOrders(data: MerchantData) {
  for (const order of data.workOrders) {
    const name = `Work order ${order.PaperNO}`
    const sale = saleOf(data, order)
    if (order.Tag >= WORK_ORDER.settled && !order.OrderPaperNO) yield `${name}: settled without a sale.`
    if (sale && order.Tag < WORK_ORDER.settled) yield `${name}: sold, but still open.`
    if (sale && priceOf(sale) !== workOrderTotal(order)) yield `${name}: its sale has another amount.`
  }
  for (const { MemberID, plates } of data.members) {
    const driven = data.vehicles.filter((vehicle) => vehicle.MemberID === MemberID).map(({ PlateNum }) => PlateNum)
    if (driven.sort().join() !== plates.toSorted().join()) yield `Member ${MemberID}: plates and vehicles differ.`
  }
}
