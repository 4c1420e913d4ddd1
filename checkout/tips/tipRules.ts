import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import { normalizeTipChoice, type TipChoice } from '@/core/merchant/tipChoices'
import type { Code } from '@/core/values/codes'
import type { EmployeeTip, LineTip, TipValue } from '../order/orderValue'
import { sumOf, toCents } from '../order/totals'

/** A choice as it is typed. */
export interface TipChoiceDraft {
  SaleCommission: Amount
  SaleCommissionType: number
}

const isSame = (a: TipChoice, b: TipChoice) =>
  a.SaleCommissionType === b.SaleCommissionType && a.SaleCommission === b.SaleCommission

/** Serializes the choices for the merchant's settings: valid ones only, each once, amounts before percentages. */
export function serializeTipChoices(choices: TipChoiceDraft[]) {
  const valid = choices.map(normalizeTipChoice).filter((choice) => choice !== null)
  return valid
    .filter((choice, index) => valid.findIndex((other) => isSame(other, choice)) === index)
    .sort((a, b) => a.SaleCommissionType - b.SaleCommissionType || a.SaleCommission - b.SaleCommission)
    .map(({ SaleCommission, SaleCommissionType }) => `${SaleCommission},${SaleCommissionType}`)
    .join('☷')
}

export const buildTipChoicePayload = (choices: TipChoiceDraft[], added?: TipChoiceDraft) => ({
  OrderTipChoise: serializeTipChoices(added ? [...choices, added] : choices),
})

/** Returns what is wrong with a new choice, or an empty string if it is valid. */
export function validateTipChoice(choice: TipChoiceDraft | undefined, choices: TipChoiceDraft[]) {
  const value = Number(choice?.SaleCommission ?? NaN)
  if (!choice || !Number.isFinite(value)) return 'number'
  if (value <= 0) return 'positive'
  const type = choice.SaleCommissionType
  if (type !== 1 && type !== 2) return 'type'
  if (type === 2 && value > 100) return 'percentageMax'
  const isKnown = choices.some((other) => other.SaleCommissionType === type && Number(other.SaleCommission) === value)
  return isKnown ? 'duplicate' : ''
}

/** Returns the stored tip choices from the merchant's settings, or `null` if there are none. */
export function findOrderTipChoiceConfig(rows: { Code: string; Value?: unknown }[]) {
  const row = rows.find(({ Code }) => Code === 'OrderTipChoise')
  return row ? String(row.Value ?? '') : null
}

const notNegative = (value: Amount) => Decimal.max(0, readAmount(value))

export function tipAmountForChoice(choice: TipChoiceDraft, base: Amount) {
  const valid = normalizeTipChoice(choice)
  if (!valid) return 0
  if (valid.SaleCommissionType === 1) return valid.SaleCommission
  return toCents(notNegative(base).times(valid.SaleCommission).div(100)).toNumber()
}

/** Tips are enabled unless the setting turns them off. */
export const isTipEnabled = (setting: unknown) => setting !== false && String(setting ?? '').trim() !== '0'

/** A service line paired with one of the employees who performed it. */
export interface TipServiceRow {
  /** The line's place in the order, from 1. */
  orderIdx: number
  employeeId: Code
  employeeName: string
  /** The line's amount after discounts, which is its weight when the tip is shared. */
  amount: Amount
}

/** Splits a total into whole cents by weight. The parts add up to the total, and none exceeds what is left of it. */
function splitByWeight(total: Amount, weights: Decimal[]) {
  const cents = toCents(notNegative(total)).times(100)
  const allWeight = sumOf(weights)
  let left = cents
  return weights.map((weight, index) => {
    const exact = allWeight.isZero() ? cents.div(weights.length) : cents.times(weight).div(allWeight)
    const isLast = index === weights.length - 1
    const part = isLast ? left : Decimal.min(left, exact.toDecimalPlaces(0, Decimal.ROUND_HALF_UP))
    left = left.minus(part)
    return part.div(100).toNumber()
  })
}

/** Groups rows by employee in order of first appearance, skipping rows without an employee id. */
function byEmployee(rows: TipServiceRow[]) {
  const employees = new Map<string, TipServiceRow[]>()
  for (const row of rows) {
    const id = String(row.employeeId ?? '')
    if (id) employees.set(id, [...(employees.get(id) ?? []), row])
  }
  return [...employees]
}

/** Shares a tip among those who served, by what their lines cost. */
export function allocateTipByEmployee(rows: TipServiceRow[], tip: Amount): EmployeeTip[] {
  const employees = byEmployee(rows)
  const weights = employees.map(([, own]) => sumOf(own.map(({ amount }) => notNegative(amount))))
  const tips = splitByWeight(tip, weights)
  return employees.map(([employeeId], index) => ({ employeeId, tipAmount: tips[index]! }))
}

/** Splits each employee's tip over their lines. A line gets one tip per employee, even with several stations. */
export function splitTipByLine(rows: TipServiceRow[], shares: EmployeeTip[]): LineTip[] {
  return byEmployee(rows).flatMap(([employeeId, own]) => {
    const lines = own.filter(
      ({ orderIdx }, index) => orderIdx && own.findIndex((other) => other.orderIdx === orderIdx) === index,
    )
    const tip = shares.find((share) => share.employeeId === employeeId)?.tipAmount
    const tips = splitByWeight(
      tip,
      lines.map(({ amount }) => notNegative(amount)),
    )
    return lines.map(({ orderIdx }, index) => ({ orderIdx, employeeId, tipAmount: tips[index]! }))
  })
}

/** Sets the tip and updates the amount due, which always includes the tip exactly once. */
export function applyTip(value: TipValue, tip: Amount) {
  const newTip = toCents(notNegative(tip))
  if (value.pay) {
    value.pay.amount = readAmount(value.pay.amount).minus(readAmount(value.TipAmount)).plus(newTip).toNumber()
  }
  value.TipAmount = newTip.toNumber()
}

/** Returns the base for a percentage tip: the amount due without the tip. */
export const tipBaseOf = ({ pay, TipAmount }: TipValue) => readAmount(pay?.amount).minus(readAmount(TipAmount))

/** Returns the reason why the tip can't be posted, if there is one. */
export function findTipFault(tip: Amount, shares: EmployeeTip[], isEmployeeRequired: boolean, hasServices: boolean) {
  if (readAmount(tip).lt(0)) return 'negative'
  if (isEmployeeRequired && readAmount(tip).gt(0) && !shares.length) return 'employee'
  if (!hasServices) return
  const amounts = shares.map(({ tipAmount }) => tipAmount)
  const isValid = amounts.every((amount) => readAmount(amount).gte(0))
  return isValid && sumOf(amounts.map(toCents)).equals(toCents(tip)) ? undefined : 'sum'
}

interface TipLine {
  TipAmount?: Amount
  EmployeeID?: Code | null
  PaperNO?: Code
  PaperID?: Code
  OrderIdx?: Code
  Idx?: Code
}

/** An employee's credits on one line all repeat the same tip, so keep it on the first and zero the rest. */
export function dedupeTipLines<Line extends TipLine>(lines: Line[]) {
  const counted = new Set<string>()
  return lines.map((line, index) => {
    const { EmployeeID, PaperNO, PaperID, OrderIdx, Idx } = line
    const who = (EmployeeID ?? '') === '' ? `line ${Idx || index}` : EmployeeID
    const key = [PaperNO || PaperID || '', OrderIdx || '', who].join('\u0001')
    const tip = counted.has(key) ? 0 : toCents(notNegative(line.TipAmount)).toNumber()
    counted.add(key)
    return { ...line, TipAmount: tip }
  })
}
