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

/** Copies the commission rates of a catalogue item, card or package into the form that a line keeps. */
function ratesOf(type: LineType, item: object, isPaidByCard: boolean) {
  const rates = item as Record<string, string | number | undefined>
  const own: LineCommission = {}
  // The sale of a service was credited when the card was sold.
  const names = (RATED[type] ?? []).filter((name) => !(isPaidByCard && type === 'service' && name === 'saleCommission'))
  // These records name their rates without the `Orig` prefix.
  const prefix = type === 'times_service' || type === 'debitcard_consume_times' ? '' : 'Orig'
  for (const name of names) {
    const Name = EARNED[name]
    for (const p of ['', ...STATIONS] as const) {
      const amount = rates[`${Name}${p}`]
      own[`${name}${p}`] = amount
      // A sale by kind of employee is calculated from the amount, even if the backend also sends a rate.
      own[`orig${Name}${p}`] = name === 'saleCommission' && p ? amount : (rates[`${prefix}${Name}${p}`] ?? amount)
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
  /** The signed-in user, who is credited by default. */
  seller: Pick<Session, 'userID' | 'userName'>
  isPaidByCard?: boolean
}

/** Adds a line with its payment, commission and employees, replacing any line with the same key. */
export function addLine(
  value: OrderConfirmValue,
  key: string,
  line: Partial<OrderLine> & Pick<OrderLine, 'type' | 'desc'>,
  { item, seller, isPaidByCard = false }: Source,
) {
  const { type, price = 0 } = line
  const commission = ratesOf(type, item, isPaidByCard)
  // If work is shared by station, there is no default employee: the user has to pick one for each station.
  const employees = isWorkedByStation(value, type)
    ? {}
    : { [employeeKey(seller.userID)]: { name: seller.userName, employeeType: '1', isAssign: false } }
  shareCommission(value, type, commission, employees)
  value.commission[key] = commission
  value.employee[key] = employees
  value.data_pay[key] = { cash: 0, consume: 0 }
  const copies = { price_copy: price, origPrice_copy: line.origPrice }
  value.data[key] = { price, ...copies, total: price, qty: 1, extracharge: 0, arrear: 0, memo: '', ...line }
}

export function removeLine(value: OrderConfirmValue, key: string) {
  for (const entries of [value.data, value.data_pay, value.commission, value.employee]) delete entries[key]
}

export function removeAllLines(value: OrderConfirmValue) {
  for (const key of Object.keys(value.data)) removeLine(value, key)
  value.data_service_qty = {}
}

/** Counts one more of a service and returns the key for its line. Each piece of a service is a separate line. */
export function countService(value: Pick<OrderConfirmValue, 'data_service_qty'>, RowID: string) {
  const count = (value.data_service_qty[RowID] ?? 0) + 1
  value.data_service_qty[RowID] = count
  return `${RowID}_${count}`
}

/** Removes the latest line of a service. The count still includes lines deleted in the list, so skip those. */
export function uncountService(value: OrderConfirmValue, RowID: string) {
  let count = value.data_service_qty[RowID] ?? 0
  while (count > 1 && !value.data[`${RowID}_${count}`]) count--
  removeLine(value, `${RowID}_${count}`)
  if (count > 1) value.data_service_qty[RowID] = count - 1
  else delete value.data_service_qty[RowID]
}

/** Returns the most that may stay owing on a line: the price of one piece or the line's total, whichever is less. */
export const mostOwed = (line: OrderLine) => Decimal.min(readAmount(line.price), amountOf({ ...line, arrear: 0 }))

/**
 * Limits the discount and the arrears so that the line's amount can't fall below 0. Call it after every change of
 * a price, a quantity, a surcharge or a card's content.
 */
export function clampLine(line: OrderLine) {
  const price = readAmount(line.price)
  if (readAmount(line.extracharge).lt(price.neg())) line.extracharge = price.neg().toNumber()
  const limit = mostOwed(line)
  if (readAmount(line.arrear).gt(limit)) line.arrear = limit.toNumber()
}

/** Turns the trial price or the member price on or off, and sets the line's price from the switches that are on. */
export function switchPrice(line: OrderLine, name: 'isFirst' | 'isGrade', isOn: boolean) {
  line[name] = isOn
  const inUse = isOn ? name : (['isFirst', 'isGrade'] as const).find((other) => line[other])
  const prices: Record<string, Amount> = { isFirst: line.firstPrice, isGrade: line.gradePrice }
  const usualPrice = (line.DMCode ? line.voucherPrice : undefined) ?? line.price_copy
  line.price = inUse ? prices[inUse] : usualPrice
  line.origPrice = line.origPrice_copy ?? line.origPrice
  clampLine(line)
}

/** Takes a voucher off its line. The line costs what it would without one, unless another price was typed since. */
export function removeVoucher(line: OrderLine) {
  const { voucherPrice } = line
  line.DMCode = ''
  delete line.voucherPrice
  if (voucherPrice === undefined || !readAmount(line.price).equals(readAmount(voucherPrice))) return
  line.price = line.isFirst ? line.firstPrice : line.isGrade ? line.gradePrice : line.price_copy
  clampLine(line)
}

/** Lets a voucher pay for a line. If it was scanned at another line by mistake, it is taken off there. */
export function applyVoucher({ data }: OrderConfirmValue, key: string, code: string, payAmount: Amount) {
  for (const line of Object.values(data)) if (line.DMCode === code) removeVoucher(line)
  const line = data[key]!
  line.price = line.voucherPrice = payAmount
  line.DMCode = code
  clampLine(line)
}

/** Returns the first line whose price was left empty. A price of 0 is one. */
export const lineWithoutPrice = ({ data }: OrderConfirmValue) =>
  Object.values(data).find(({ price }) => (price ?? '') === '')

/** Returns the first line without an employee. */
export const lineWithoutEmployee = ({ data, employee }: OrderConfirmValue) =>
  Object.entries(data).find(([key]) => !Object.keys(employee[key] ?? {}).length)?.[1]

/** Returns the first discounted line whose note is shorter than `least` characters. */
export const unexplainedDiscount = ({ data }: OrderConfirmValue, leastLength: Amount) =>
  Object.values(data).find(
    ({ extracharge, memo }) => readAmount(extracharge).lt(0) && readAmount(leastLength).gt((memo ?? '').length),
  )
