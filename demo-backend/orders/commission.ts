import type { LineCredits } from '@/sales/records/lineCredits'
import type { SharedCredits } from '@/sales/records/sharedCredits'
import { hasRight, requireStore } from '../access'
import { sum } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { nothing } from '../ledger/credits'
import { SERVICE_LINES } from '../ledger/sales'
import { spread } from '../ledger/shares'
import {
  LINE,
  ORDER,
  type CommissionCheck,
  type CommissionType,
  type Credit,
  type MerchantData,
  type OrderLine,
} from '../model'
import { newPaperNO } from '../numbers'
import { answerObject, answerPost, Refusal, type Caller, type Parameters } from '../server'
import { termsOf } from '../sales/saleCatalogue'
import { findEmployee } from '../staff/employees'
import { storeTime } from '../storeTime'
import { findOrder } from './counter'
import { creditRows, requireSeen } from './rows'

export function findLine(data: MerchantData, PaperNO: unknown, OrderIdx: unknown) {
  const order = findOrder(data, PaperNO)
  const line = order.lines.find(({ Idx }) => isSame(Idx, OrderIdx))
  if (!line) throw new Refusal('This line is not known.')
  return { order, line }
}

function kindOf({ Type }: OrderLine): LineCredits['type'] {
  if (Type === LINE.topUp) return 'debitcard'
  if (Type === LINE.package || Type === LINE.cardPackage) return 'times'
  return SERVICE_LINES.includes(Type) ? 'service' : 'goods'
}

/** Editors know two kinds: 1 commission, 3 performance. Whether it was a percentage is over once it is earned. */
const kind = (type: CommissionType) => (type === 1 || type === 2 ? 1 : 3)

/** A credit as editors know it, with the one of the two figures for work that counts. */
export const rowOf = <Row extends Credit>(credit: Row) => ({
  ...credit,
  WorkCommission: credit.IsAssign ? credit.AssignWorkCommission : credit.WorkCommission,
  WorkCommissionType: kind(credit.IsAssign ? credit.AssignWorkCommissionType : credit.WorkCommissionType),
  GEWorkCommissionType: kind(credit.GEWorkCommissionType),
  SaleCommissionType: kind(credit.SaleCommissionType),
})

function headOf(line: OrderLine) {
  const { RelContentID, RelContentName, SalePrice, Number, Arrears, Extracharge } = line
  return { RelContentID, RelContentName, SalePrice, Number, Arrears, Extracharge, type: kindOf(line) }
}

/** Whoever changes commissions also changes those of colleagues' orders. */
function findToRead(data: MerchantData, caller: Caller, { PaperNO, OrderIdx }: Parameters) {
  const found = findLine(data, PaperNO, OrderIdx)
  if (hasRight(caller.employee, 'ModifyCommission')) requireStore(caller, found.order)
  else requireSeen(caller, found.order)
  return found
}

answerObject<LineCredits>('App_V2OrderCommission2', 'staff', (key, data, caller) => {
  const { order, line } = findToRead(data, caller, key)
  const { StoreID, ChargeDay, CreateDate, MemberID, Tag } = order
  const { Type, RelContentID, CardID, CardIdx, CardPaperNO, credits } = line
  const context = { StoreID, Type, ChargeDay, CreateDate, CardPaperNO, CardIdx, MemberID, CardID, RelContentID }
  const isByStation = credits.length
    ? credits.some(({ WorkStationType }) => WorkStationType)
    : termsOf(data, caller.employee).WorkCommissionType === 2
  return {
    ...headOf(line),
    ...context,
    WorkCommissionType: isByStation ? 2 : 1,
    Tag,
    $1: creditRows(data, order, line).map((row) => ({ ...rowOf(row), ...context })),
  }
})

answerObject<SharedCredits>('App_V2OrderCommission', 'staff', (key, data, caller) => {
  const { order, line } = findToRead(data, caller, key)
  const rows = creditRows(data, order, line).map(rowOf)
  const { SaleCommissionType, WorkCommissionType, GEWorkCommissionType } = rows[0] ?? nothing
  const total = (field: 'SaleCommission' | 'WorkCommission' | 'GEWorkCommission' | 'ExtWorkCommission') =>
    sum(...rows.map((row) => row[field]))
  return {
    ...headOf(line),
    SaleCommission: total('SaleCommission'),
    SaleCommissionType,
    WorkCommission: total('WorkCommission'),
    WorkCommissionType,
    GEWorkCommission: total('GEWorkCommission'),
    GEWorkCommissionType,
    ExtWorkCommission: total('ExtWorkCommission'),
    $1: rows,
  }
})

/** What was typed for an employee; a kind that nobody chose is performance. */
const figuresOf = (row: Parameters) =>
  Object.fromEntries(
    Object.entries(row)
      .filter(([, value]) => value !== undefined)
      .map(([field, value]) => [field, numberOf(value) || (field.endsWith('CommissionType') ? 3 : 0)]),
  )

/** Replaces the credits of a line. Everybody concerned is asked whether that is right. */
function replaceCredits(form: Parameters, rows: Parameters[], data: MerchantData, caller: Caller) {
  const { order, line } = findLine(data, form.RelPaperNO, form.OrderIdx)
  requireStore(caller, order)
  if (order.Tag === ORDER.cancelled) throw new Refusal('This order is cancelled.')
  if (!rows.length) throw new Refusal('Somebody must be credited.')
  if (new Set(rows.map((row) => `${row.EmployeeID} ${row.WorkStationType}`)).size < rows.length) {
    throw new Refusal('An employee is credited twice.')
  }

  const TipAmount = sum(...line.credits.map((credit) => credit.TipAmount))
  const gone = [...line.credits]
  const answers = rows.map(({ EmployeeID: id, ...row }): CommissionCheck['answers'][number] => {
    const { EmployeeID } = findEmployee(data, id)
    const own = gone.filter((credit) => credit.EmployeeID === EmployeeID)
    const former = own.find(({ WorkStationType }) => isSame(WorkStationType, row.WorkStationType)) ?? own[0]
    if (former) gone.splice(gone.indexOf(former), 1)
    const credit: Credit = { ...nothing, ...former, ...figuresOf(row), EmployeeID }
    const { WorkCommission: AssignWorkCommission, WorkCommissionType: AssignWorkCommissionType } = credit
    const wished = credit.IsAssign ? { AssignWorkCommission, AssignWorkCommissionType } : {}
    return { ...credit, ...wished, UpdateFlag: former ? 'U' : 'I', Tag: 0 }
  })
  // The tips of those who go pass to the newcomers, or to those who stay if nobody is new.
  const hasNewcomers = answers.some(({ UpdateFlag }) => UpdateFlag === 'I')
  const tips = spread(
    sum(...gone.map(({ TipAmount }) => TipAmount)),
    answers.map(({ UpdateFlag }) => (UpdateFlag === 'I' || !hasNewcomers ? 1 : 0)),
  )
  answers.forEach((answer, index) => (answer.TipAmount = sum(answer.TipAmount, tips[index])))

  line.credits = answers.map(({ UpdateFlag: _, Tag: __, ...credit }) => credit)
  const CreateDate = storeTime(caller.store)
  data.commissionChecks.push({
    PaperNO: newPaperNO(data, CreateDate),
    RelPaperNO: order.PaperNO,
    OrderIdx: line.Idx,
    TipAmount,
    CreateDate,
    answers: [...answers, ...gone.map((credit) => ({ ...credit, UpdateFlag: 'D' as const, Tag: 0 as const }))],
  })
}

const FIELDS = [
  ...['EmployeeID', 'WorkStationType', 'WorkCommissionItem', 'SaleCommission', 'SaleCommissionType'],
  ...['WorkCommission', 'WorkCommissionType', 'GEWorkCommission', 'GEWorkCommissionType'],
]

answerPost('App_V2OrderCommissionModify2', 'ModifyCommission', (form, data, caller) => {
  replaceCredits(form, rowsOf(form, FIELDS), data, caller)
})

// An older editor, whose lists begin with small letters.
answerPost('App_V2OrderCommissionModify', 'ModifyCommission', (form, data, caller) => {
  const lists = Object.fromEntries(
    Object.entries(form).map(([field, value]) => [field[0]!.toUpperCase() + field.slice(1), value]),
  )
  replaceCredits(form, rowsOf(lists, [...FIELDS, 'ExtWorkCommission']), data, caller)
})
