import type { LineType } from '@/checkout/order/orderValue'
import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

/** A line of an order. */
export interface LineKey {
  PaperNO: string
  Idx: number
}

/** An employee's credit on a line, as it is edited. Kinds: 3 performance, 1 cash commission, 0 not chosen yet. */
export interface CreditRow {
  EmployeeID: Code
  EmployeeName: string
  /** 1 to 3 where the work is credited by station, else 0. */
  WorkStationType: number
  WorkCommissionItem: Amount
  SaleCommission: Amount
  SaleCommissionType: number
  WorkCommission: Amount
  WorkCommissionType: number
  GEWorkCommission: Amount
  GEWorkCommissionType: number
}

/** What the post says about the line itself; the same on each of its rows, and on the record. */
const CONTEXT = [
  'StoreID',
  'Type',
  'ChargeDay',
  'CreateDate',
  'CardPaperNO',
  'CardIdx',
  'MemberID',
  'CardID',
  'RelContentID',
] as const

type LineContext = Record<(typeof CONTEXT)[number], Code>

export interface LineCredits extends Partial<LineContext> {
  RelContentID: Code
  RelContentName: string
  SalePrice: Amount
  Number: number
  Arrears: Amount
  /** A surcharge, or a discount below 0. */
  Extracharge: Amount
  type: LineType
  /** 2: the work is credited by station. */
  WorkCommissionType: number
  Tag: Code
  $1: Array<CreditRow & LineContext>
}

/** The post takes the line's details from its first row, or from the record if nobody is credited yet. */
const contextOf = ({ $1: [first], ...record }: LineCredits) => first ?? record

/** Whether the line's details are known. Without them, its credits can't be saved. */
export const canBeCredited = (line: LineCredits) => !!contextOf(line).ChargeDay

export const newCredit = (EmployeeID: Code, EmployeeName: string): CreditRow => ({
  EmployeeID,
  EmployeeName,
  WorkStationType: 0,
  WorkCommissionItem: '',
  SaleCommission: '',
  SaleCommissionType: 0,
  WorkCommission: '',
  WorkCommissionType: 0,
  GEWorkCommission: '',
  GEWorkCommissionType: 0,
})

/** What keeps credits from being saved: a text, and of whom it speaks. */
export function findCreditFault(rows: CreditRow[], isByStation: boolean) {
  const credited = new Set<string>()
  for (const [index, { EmployeeID, EmployeeName: employeeName, WorkStationType }] of rows.entries()) {
    if (isByStation && !WorkStationType)
      return { fault: 'selectWorkstationForEmployee', index: index + 1, employeeName } as const
    const key = isByStation ? `${EmployeeID}_${WorkStationType}` : String(EmployeeID)
    if (credited.has(key)) return { fault: 'duplicateEmployee' } as const
    credited.add(key)
  }
}

/** The rows as lists, one for each field. What was never filled in goes as null. */
export function creditLists(rows: CreditRow[]) {
  const fields = Object.keys(newCredit('', '')).filter((field) => field !== 'EmployeeName') as Array<keyof CreditRow>
  const valueOf = (row: CreditRow, field: keyof CreditRow) =>
    row[field] === '' || (field.endsWith('Type') && !row[field]) ? null : (row[field] ?? null)
  return Object.fromEntries(fields.map((field) => [field, rows.map((row) => valueOf(row, field))]))
}

export const loadLineCredits = ({ PaperNO, Idx }: Partial<LineKey>) =>
  $frame.getDataObjectData<LineCredits>('App_V2OrderCommission2', { PaperNO, OrderIdx: Idx })

/** Replaces all credits of the line. */
export function saveLineCredits({ PaperNO, Idx }: Partial<LineKey>, line: LineCredits, rows: CreditRow[]) {
  const details = contextOf(line)
  const context = Object.fromEntries(CONTEXT.map((field) => [field, details[field]]))
  return $frame.postBusiness('App_V2OrderCommissionModify2', {
    ...context,
    RelPaperNO: PaperNO,
    OrderIdx: Idx,
    Tag: line.Tag,
    ...creditLists(rows),
  })
}
