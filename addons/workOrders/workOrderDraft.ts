import Decimal from 'decimal.js'
import { emptyCardContent, type CardContentEntry, type CardContentMap } from '@/checkout/content/cardContent'
import { newItem, toggleItem, type ContentKind } from '@/checkout/content/contentMap'
import type { LineEmployees } from '@/checkout/order/orderValue'
import { isCode, type Code } from '@/core/values/codes'
import { floorToCents, readAmount, type Amount } from '@/core/values/money'
import { readPictures, writePictures } from '@/core/values/percentEscape'
import { mergeFields, type Versions } from '@/core/values/versions'
import { ENERGY, energyOf } from '../vehicles/energy'
import type { VehicleRow } from '../vehicles/vehicles'
import type { StoredWorkOrder, WorkOrderHead } from './workOrders'

/** The catalogue picker makes the lines. Of its fields, a work order uses `id`, `desc`, `price` and `qty`. */
export type WorkOrderLine = CardContentEntry

/** A work order as the editor holds it. */
export interface CarWorkOrder extends WorkOrderHead, CardContentMap {
  CarEnergy: number
  CarOQ: number
  CarEQ: number
  CarPics: string[]
  /** The handlers by `handlerKey`. They stay when their line is removed, in case it is added again. */
  employee: Record<string, LineEmployees>
}

export const LINE_KINDS = ['service', 'goods'] as const

const HALF_FULL = 50

const STORED_KINDS: Record<Code, ContentKind | undefined> = { 1: 'goods', 2: 'service' }

export const handlerKey = (kind: ContentKind, { id }: Pick<WorkOrderLine, 'id'>) => `${kind}_${id}`

export const handlersOf = (order: CarWorkOrder, kind: ContentKind, line: WorkOrderLine) =>
  order.employee[handlerKey(kind, line)] ?? {}

export const blankWorkOrder = (): CarWorkOrder => ({
  PlateNum: '',
  VIN: '',
  KM: 0,
  CompulsoryDate: '',
  AutoInsureDate: '',
  CommercialInsureDate: '',
  Memo: '',
  CarEnergy: ENERGY.gasoline,
  CarOQ: HALF_FULL,
  CarEQ: HALF_FULL,
  CarPics: [],
  ...emptyCardContent(),
  employee: {},
})

/** Adds a line, unless the item is on the order already. */
export function addLine(
  order: CarWorkOrder,
  kind: ContentKind,
  { price, qty = 1, ...item }: { id: Code; desc: string; price: Amount; qty?: Amount },
) {
  if (!order[kind][`id_${item.id}`]) toggleItem(order, kind, { ...newItem(kind, item), price, qty })
}

export function workOrderOf({ $1: lines, $2: handlers, ...head }: StoredWorkOrder) {
  const order: CarWorkOrder = {
    ...head,
    CarEnergy: energyOf(head.CarEnergy),
    CarOQ: Number(head.CarOQ ?? HALF_FULL),
    CarEQ: Number(head.CarEQ ?? HALF_FULL),
    CarPics: readPictures(head.CarPics),
    ...emptyCardContent(),
    employee: {},
  }
  for (const { Type, RelContentID: id, RelContentDesc, Price, Qty } of lines ?? []) {
    const kind = STORED_KINDS[Type]
    if (!kind) continue
    addLine(order, kind, { id, desc: RelContentDesc, price: Price, qty: Qty })
    order.employee[handlerKey(kind, { id })] = Object.fromEntries(
      (handlers ?? [])
        .filter((handler) => isCode(handler.Type, Type) && isCode(handler.RelContentID, id))
        .map(({ EmployeeID, UserName }) => [EmployeeID, { name: UserName, employeeType: '1' }]),
    )
  }
  return order
}

export function mergeWorkOrders(versions: Versions<CarWorkOrder>) {
  const order = mergeFields(versions)
  for (const kind of LINE_KINDS) {
    order[`${kind}_id`] = Object.values(order[kind]).map((line) => handlerKey(kind, line))
  }
  return order
}

/** Fuel level, battery level and photos belong to the visit, so they stay. */
export function takeVehicle(order: CarWorkOrder, vehicle: VehicleRow) {
  const { CarID, PlateNum, VIN, KM, CompulsoryDate, AutoInsureDate, CommercialInsureDate } = vehicle
  Object.assign(order, { CarID, PlateNum, VIN, KM, CompulsoryDate, AutoInsureDate, CommercialInsureDate })
  order.CarEnergy = energyOf(vehicle.CarEnergy)
}

/** Cut to cents: nobody can pay 9.99 × 0.33 exactly. */
export const lineAmount = ({ price, qty }: WorkOrderLine) => floorToCents(readAmount(price).times(readAmount(qty)))

export const totalOf = (order: CarWorkOrder, kinds: readonly ContentKind[] = LINE_KINDS) =>
  Decimal.sum(0, ...kinds.flatMap((kind) => Object.values(order[kind]).map(lineAmount))).toNumber()

const unhandledLines = (order: CarWorkOrder, kind: ContentKind) =>
  Object.values(order[kind]).filter((line) => !Object.keys(handlersOf(order, kind, line)).length)

export const firstUnhandledLine = (order: CarWorkOrder) => LINE_KINDS.flatMap((kind) => unhandledLines(order, kind))[0]

export function assignUnhandled(order: CarWorkOrder, kind: ContentKind, { id, name }: { id: Code; name: string }) {
  for (const line of unhandledLines(order, kind)) {
    order.employee[handlerKey(kind, line)] = { [id]: { name, employeeType: '1' } }
  }
}

// The default precision counts 20 digits in all, which leaves fewer than 20 decimals.
const PreciseDecimal = Decimal.clone({ precision: 50 })

const shareOf = (line: WorkOrderLine, handlers: number) =>
  new PreciseDecimal(lineAmount(line)).div(handlers).toDecimalPlaces(20, Decimal.ROUND_HALF_UP).toFixed()

function lineFields(order: CarWorkOrder, kind: ContentKind, prefix: 'Project' | 'Goods') {
  const lines = Object.values(order[kind])
  const handlers = lines.flatMap((line) => {
    const keys = Object.keys(handlersOf(order, kind, line))
    return keys.map((key) => ({ key, id: line.id, share: shareOf(line, keys.length) }))
  })
  return {
    [`${prefix}ID`]: lines.map(({ id }) => id),
    [`${prefix}_Price`]: lines.map(({ price }) => readAmount(price).toNumber()),
    [`${prefix}_Qty`]: lines.map(({ qty }) => readAmount(qty).toNumber()),
    [`${prefix}_Desc`]: lines.map(({ desc }) => desc),
    [`${prefix}_EmployeeID`]: handlers.map(({ key }) => key),
    [`${prefix}_Employee${prefix}ID`]: handlers.map(({ id }) => id),
    [`${prefix}_EmployeeCommission`]: handlers.map(({ share }) => share),
  }
}

/** Returns all that a save sends of the order itself. */
export function savedFields(order: CarWorkOrder) {
  const { CarID, KM, CompulsoryDate, AutoInsureDate, CommercialInsureDate, Memo, CarEnergy, CarOQ, CarEQ } = order
  return {
    CarID,
    KM,
    CompulsoryDate,
    AutoInsureDate,
    CommercialInsureDate,
    Memo,
    CarEnergy,
    CarOQ,
    CarEQ,
    CarPics: writePictures(order.CarPics),
    ...lineFields(order, 'service', 'Project'),
    ...lineFields(order, 'goods', 'Goods'),
  }
}
