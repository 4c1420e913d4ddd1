/*
 * Loads a line with its earnings and employee shares, turns it into an order of one line that the
 * checkout's editors can work on, and posts the edited shares back. The order's data, commission
 * and employee parts are all keyed by the line's RelContentID as text, so building, sharing and
 * saving must use the same key. Amounts come back from the edited order, while the commission
 * types are still read from the loaded line, which is why saving needs both.
 */
import { createOrderValue, type CommissionField, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { $frame } from '@/core/backend/frame'
import { readAmount, type Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import type { LineCredits, LineKey } from './lineCredits'

interface Figures {
  SaleCommission: Amount
  SaleCommissionType: Code
  WorkCommission: Amount
  WorkCommissionType: Code
  GEWorkCommission: Amount
  GEWorkCommissionType: Code
  ExtWorkCommission: Amount
}

/** A line with all that it earns, and each employee's share. */
export type SharedCredits = Omit<LineCredits, '$1' | 'Tag' | 'WorkCommissionType'> &
  Figures & { $1: Array<Figures & { EmployeeID: Code; EmployeeName: string }> }

const saleOf = ({ SaleCommission: saleCommission, SaleCommissionType: saleCommissionType }: Figures) => ({
  saleCommission,
  saleCommissionType,
})

const workOf = (figures: Figures) => ({
  workCommission: figures.WorkCommission,
  workCommissionType: figures.WorkCommissionType,
  geWorkCommission: figures.GEWorkCommission,
  geWorkCommissionType: figures.GEWorkCommissionType,
  extWorkCommission: figures.ExtWorkCommission,
})

/** The line as the editors of the checkout know it: an order of this line alone. */
export function orderOf(line: SharedCredits, OrderDate: Date) {
  const key = String(line.RelContentID)
  const { type, RelContentName: desc, SalePrice: price, Number: qty, Arrears: arrear, Extracharge: extracharge } = line
  // The pairs become an object keyed by EmployeeID, so of two rows with one id the later would
  // win.
  const shares = line.$1.map((row) => [row.EmployeeID, { name: row.EmployeeName, ...saleOf(row), ...workOf(row) }])
  return createOrderValue({
    OrderDate,
    data: { [key]: { type, desc, price, qty, arrear, extracharge, total: price, memo: '' } },
    commission: { [key]: type === 'service' ? workOf(line) : saleOf(line) },
    employee: { [key]: Object.fromEntries(shares) },
  })
}

/** Gives everybody the same share, to the last fraction. */
export function shareEqually({ data, commission, employee }: OrderConfirmValue, key: string) {
  // These must be the figures that orderOf puts into the line's commission for the same type, as
  // the totals are read from there.
  const shared: CommissionField[] =
    data[key]!.type === 'service' ? ['workCommission', 'geWorkCommission', 'extWorkCommission'] : ['saleCommission']
  const everybody = Object.values(employee[key]!)
  for (const entry of everybody) {
    // Each share is the whole figure divided by the head count and is not rounded: 100 among three
    // gives 33.33… each. Entries are changed in place. With nobody credited the loop doesn't run,
    // so there is no division by zero.
    for (const field of shared) entry[field] = readAmount(commission[key]![field]).div(everybody.length).toNumber()
  }
}

export const loadSharedCredits = ({ PaperNO, Idx }: Partial<LineKey>) =>
  $frame.getDataObjectData<SharedCredits>('App_V2OrderCommission', { PaperNO, OrderIdx: Idx })

export function saveSharedCredits({ PaperNO, Idx }: Partial<LineKey>, line: SharedCredits, order: OrderConfirmValue) {
  const employees = Object.entries(order.employee[String(line.RelContentID)]!)
  // Each list walks the same employees array, so one position means one employee in all of them.
  const listOf = <Value>(value: (entry: (typeof employees)[number][1]) => Value) =>
    employees.map(([, entry]) => value(entry))
  // Empty or absent work figures go as 0. A sale figure goes as null only when it is null or
  // undefined, so a 0 that was entered stays 0.
  return $frame.postBusiness('App_V2OrderCommissionModify', {
    RelPaperNO: PaperNO,
    OrderIdx: Idx,
    employeeID: employees.map(([id]) => id),
    extWorkCommission: listOf(({ extWorkCommission }) => extWorkCommission || 0),
    workCommission: listOf(({ workCommission }) => workCommission || 0),
    workCommissionType: listOf(() => line.WorkCommissionType),
    saleCommission: listOf(({ saleCommission }) => saleCommission ?? null),
    saleCommissionType: listOf(() => line.SaleCommissionType),
  })
}
