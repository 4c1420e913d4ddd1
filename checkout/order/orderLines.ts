import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import type { Session } from '@/core/backend/session'
import { isWorkedByStation, shareCommission } from '../commission/commission'
import {
  employeeKey,
  STATIONS,
  type LineCommission,
  type LineType,
  type OrderConfirmValue,
  type OrderLine,
} from './orderValue'
import { amountOf } from './totals'

const EARNED = {
  saleCommission: 'SaleCommission',
  workCommission: 'WorkCommission',
  assignWorkCommission: 'AssignWorkCommission',
} as const

/** What each kind of line has rates for; goods that are free or taken from a package earn nothing. */
const RATED: Partial<Record<LineType, (keyof typeof EARNED)[]>> = {
  service: ['saleCommission', 'workCommission', 'assignWorkCommission'],
  package_service: ['saleCommission', 'workCommission', 'assignWorkCommission'],
  times_service: ['workCommission', 'assignWorkCommission'],
  give_service: ['workCommission'],
  goods: ['saleCommission'],
  package_goods: ['saleCommission'],
  debitcard: ['saleCommission'],
  times: ['saleCommission'],
  debitcard_consume_times: ['saleCommission'],
}

/** The rates of a record of the catalogue, of a card or of a package, as the line keeps them. */
function ratesOf(type: LineType, item: object, isPaidByCard: boolean) {
  const rates = item as Record<string, string | number | undefined>
  const own: LineCommission = {}
  // The sale of a service was credited when the card was sold.
  const names = (RATED[type] ?? []).filter((name) => !(isPaidByCard && type === 'service' && name === 'saleCommission'))
  // There, the rates have no second name.
  const prefix = type === 'times_service' || type === 'debitcard_consume_times' ? '' : 'Orig'
  for (const name of names) {
    const Name = EARNED[name]
    for (const p of ['', ...STATIONS] as const) {
      own[`${name}${p}`] = rates[`${Name}${p}`]
      own[`orig${Name}${p}`] = rates[`${prefix}${Name}${p}`] ?? rates[`${Name}${p}`]
      own[`${name}Type${p}`] = own[`orig${Name}Type${p}`] = rates[`${Name}Type${p}`]
    }
  }
  if (!names.length) return own
  own.costCommission = own.origCostCommission = rates.CostCommission
  own.costCommissionType = own.origCostCommissionType = rates.CostCommissionType
  if (names.includes('workCommission')) {
    own.origExtWorkCommission = rates.OrigExtWorkCommission ?? rates.ExtWorkCommission
    own.extWorkCommission = 0
  }
  if (type === 'goods' && isPaidByCard) {
    own.debitCardSaleCommission = rates.DebitCardSaleCommission
    own.origDebitCardSaleCommission = rates.OrigDebitCardSaleCommission
    own.debitCardSaleCommissionType = rates.DebitCardSaleCommissionType
  }
  if (type === 'debitcard_consume_times') own.saleCommission = 0
  if (type === 'times_service') {
    own.origLEWorkCommission = own.workCommission = rates.LEWorkCommission
    own.workCommissionType = own.assignWorkCommissionType = rates.LEWorkCommissionType
    own.origGEWorkCommission = own.geWorkCommission = rates.GEWorkCommission
    own.geWorkCommissionType = rates.GEWorkCommissionType
  }
  return own
}

interface Source {
  /** The record that was picked. */
  item: object
  /** Who is signed in, and credited at first. */
  seller: Pick<Session, 'userID' | 'userName'>
  isPaidByCard?: boolean
}

/** Adds a line with all that belongs to it; one under the same key is replaced. */
export function addLine(
  value: OrderConfirmValue,
  key: string,
  line: Partial<OrderLine> & Pick<OrderLine, 'type' | 'desc'>,
  { item, seller, isPaidByCard = false }: Source,
) {
  const { type, price = 0 } = line
  const commission = ratesOf(type, item, isPaidByCard)
  // Where work is shared by station, somebody has to say who works at which.
  const employees = isWorkedByStation(value, type)
    ? {}
    : { [employeeKey(seller.userID)]: { name: seller.userName, employeeType: '1', isAssign: false } }
  shareCommission(value, type, commission, employees)
  value.commission[key] = commission
  value.employee[key] = employees
  value.data_pay[key] = { cash: 0, consume: 0 }
  value.data[key] = { price, price_copy: price, total: price, qty: 1, extracharge: 0, arrear: 0, memo: '', ...line }
}

export function removeLine(value: OrderConfirmValue, key: string) {
  for (const entries of [value.data, value.data_pay, value.commission, value.employee]) delete entries[key]
}

/** Counts one more of a service and gives the key for its line: each one has a line of its own. */
export function countService(value: OrderConfirmValue, RowID: string) {
  const count = (value.data_service_qty[RowID] ?? 0) + 1
  value.data_service_qty[RowID] = count
  return `${RowID}_${count}`
}

/** Takes the latest line of a service away again. Lines that were deleted in the list are still counted: passed over. */
export function uncountService(value: OrderConfirmValue, RowID: string) {
  let count = value.data_service_qty[RowID] ?? 0
  while (count > 1 && !value.data[`${RowID}_${count}`]) count--
  removeLine(value, `${RowID}_${count}`)
  if (count > 1) value.data_service_qty[RowID] = count - 1
  else delete value.data_service_qty[RowID]
}

/** What may stay owing for a line: never more than one piece costs, nor than the line comes to. */
export const mostOwed = (line: OrderLine) => Decimal.min(readAmount(line.price), amountOf({ ...line, arrear: 0 }))

/**
 * After every change of a price, a quantity, a surcharge or a card's content: pulls the discount and what stays owing
 * back, so that the line does not fall below 0.
 */
export function clampLine(line: OrderLine) {
  const price = readAmount(line.price)
  if (readAmount(line.extracharge).lt(price.neg())) line.extracharge = price.neg().toNumber()
  const limit = mostOwed(line)
  if (readAmount(line.arrear).gt(limit)) line.arrear = limit.toNumber()
}

/** Turns the price of a first try, or of the member's grade, on or off. The price follows what is still on. */
export function switchPrice(line: OrderLine, name: 'isFirst' | 'isGrade', isOn: boolean) {
  line[name] = isOn
  const inUse = isOn ? name : (['isFirst', 'isGrade'] as const).find((other) => line[other])
  const prices: Record<string, Amount> = { isFirst: line.firstPrice, isGrade: line.gradePrice }
  line.price = inUse ? prices[inUse] : line.price_copy
  clampLine(line)
}

/** The first line that nobody is credited for. */
export const lineWithoutEmployee = ({ data, employee }: OrderConfirmValue) =>
  Object.entries(data).find(([key]) => !Object.keys(employee[key] ?? {}).length)?.[1]

/** The first line with a discount that its notes do not explain in so many characters. */
export const unexplainedDiscount = ({ data }: OrderConfirmValue, leastLength: Amount) =>
  Object.values(data).find(
    ({ extracharge, memo }) => readAmount(extracharge).lt(0) && readAmount(leastLength).gt((memo ?? '').length),
  )
