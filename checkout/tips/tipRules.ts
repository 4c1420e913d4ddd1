import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import type { Code } from '@/core/backend/session'
import { normalizeTipChoice, type TipChoice } from '@/core/merchant/tipChoices'
import type { EmployeeTip, LineTip, TipValue } from '../order/orderValue'
import { sumOf, toCents } from '../order/totals'

/** A choice as it is typed. */
export interface TipChoiceDraft {
  SaleCommission: Amount
  SaleCommissionType: number
}

const isSame = (a: TipChoice, b: TipChoice) =>
  a.SaleCommissionType === b.SaleCommissionType && a.SaleCommission === b.SaleCommission

/** The text that the merchant's settings keep: valid choices only, each once, amounts before percentages. */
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

/** What is wrong with a new choice; the empty text when nothing is. */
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

/** The stored text among the merchant's settings; null when there is none. */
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

/** Whether a shop takes tips at all; a setting that is missing says yes. */
export const isTipEnabled = (setting: unknown) => setting !== false && String(setting ?? '').trim() !== '0'

/** A service line and one of those who did it. */
export interface TipServiceRow {
  /** The line's place in the order, from 1. */
  orderIdx: number
  employeeId: Code
  employeeName: string
  /** What the line costs after discounts: by this the tip is shared. */
  amount: Amount
}

/** Whole cents by weight, adding up to the total; no part is larger than what is left. */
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

/** In the order in which they appear first. Nobody without an id counts. */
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

/** Splits each employee's tip over that employee's lines, which get one tip each, at whatever stations. */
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

/** Changes the tip, and with it what is due: that always contains the tip once. */
export function applyTip(value: TipValue, tip: Amount) {
  const newTip = toCents(notNegative(tip))
  if (value.pay) {
    value.pay.amount = readAmount(value.pay.amount).minus(readAmount(value.TipAmount)).plus(newTip).toNumber()
  }
  value.TipAmount = newTip.toNumber()
}

/** What a percentage is taken of: what is due without the tip. */
export const tipBaseOf = ({ pay, TipAmount }: TipValue) => readAmount(pay?.amount).minus(readAmount(TipAmount))

/** What keeps a tip from being sent. */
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

/** Several credits of one employee on one line carry the same tip each: the first keeps it. */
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
