import { creditFigures, type EmployeeCredit } from '@/checkout/employees/creditFigures'
import type { VisitCustomer } from '@/checkout/records/visitCustomer'
import { dedupeTipLines } from '@/checkout/tips/tipRules'
import { dayjs } from '@/core/values/dates'
import { $frame } from '@/core/backend/frame'
import { readAmount, type Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import { storeNow } from '@/core/backend/storeClock'
import type { Code } from '@/core/values/codes'
import { parseJsonArray } from './jsonList'

export interface EmployeeLine extends EmployeeCredit {
  EmployeeRowID: string
  EmployeeName: string
}

export interface VisitLine {
  PaperID: string
  RelContentName: string
  SalePrice: Amount
  GiveAmount: Amount
  /** The kind of sale. */
  nType: number
  CardDesc: string
  /** `AWAITED` as long as the line is not paid. */
  Tag: number
  Number: number
  /** A surcharge, or a discount below 0. */
  Extracharge: Amount
  /** Per cent of the price that is charged. */
  Discount: number
  Arrears: Amount
  Memo: string
  /** The platform voucher that paid for the line. */
  DM_TypeDesc: string
  DM_Title: string
  EmployeeCommissionJSON?: unknown
  EmployeeList: EmployeeLine[]
}

/** All that one customer bought on one business day. */
export interface Visit extends VisitCustomer {
  RowID: string
  MemberID: Code
  ChargeDay: string
  /** 1 for a walk-in customer. The older order tab knows it by the second name. */
  IsNonMember: number
  NonMember: number
  UserName: string
  MemberNO: string
  CreateDate: string
  /** 0 paid, or `AWAITED`. */
  OrderTag: number
  CardAmount: Amount
  CashAmount: Amount
  TipAmount: Amount
  QRCodePayAmount: Amount
  PayMethodJSON?: unknown
  PaySuccessJSON?: unknown
  GoodsJSON?: unknown
  GoodsList: VisitLine[]
}

/** The customer has still to pay by phone. */
export const AWAITED = 20

export const normalizeOrderRows = (records: Array<Omit<Visit, 'GoodsList'>>): Visit[] =>
  records.map((record) => ({
    ...record,
    GoodsList: parseJsonArray<Omit<VisitLine, 'EmployeeList'>>(record.GoodsJSON).map((line) => ({
      ...line,
      EmployeeList: dedupeTipLines(parseJsonArray<EmployeeLine>(line.EmployeeCommissionJSON)),
    })),
  }))

/** Of several records of one visit, the one that awaits payment stands for it, else the last. */
export function onePerVisit(records: Visit[]) {
  const visits = new Map<string, Visit>()
  for (const record of records) {
    if (visits.get(record.RowID)?.OrderTag !== AWAITED) visits.set(record.RowID, record)
  }
  return [...visits.values()]
}

export async function listVisits(start: number, length: number) {
  const { storeID } = currentSession()
  const { StdQuery } = await $frame.getStdQueryData<Omit<Visit, 'GoodsList'>>('App_OrderStd_v3', {
    start,
    length,
    StoreID: storeID,
  })
  return onePerVisit(normalizeOrderRows(StdQuery))
}

/** How long ago, for a day; after that, when. A text that is no date stays as it is. */
export function formatOrderCreateTime(value: string | undefined, now = storeNow()) {
  const time = dayjs(value)
  if (!value || !time.isValid()) return value ?? ''
  return now.diff(time, 'hour') < 24 ? time.from(now) : time.format('YYYY-MM-DD HH:mm')
}

/** The texts below `order-home`, and what the older order tab calls the same below `homeTabs.order`. */
export const OLDER_TEXTS = {
  newCustomer: 'newCustomer',
  complimentary: 'gift',
  pendingPayment: 'pendingPay',
  surcharge: 'surcharge',
  discount: 'discount',
  discountRate: 'discountOff',
  arrears: 'arrears',
  laborCommission: 'workCommission',
  laborPerformance: 'workPerformance',
  assignedLaborCommission: 'assignWorkCommission',
  assignedLaborPerformance: 'assignWorkPerformance',
  surchargeLaborPerformance: 'extWorkPerformance',
  extraLaborCommission: 'extraWorkCommission',
  extraLaborPerformance: 'extraWorkPerformance',
  itemCommission: 'singleItemCommission',
  salesCommission: 'saleCommission',
  salesPerformance: 'salePerformance',
  cardDeduction: 'cardDeduction',
  amountReceived: 'actualReceived',
  pendingCollection: 'pendingCollection',
  collectPayment: 'collectPayment',
  orderDetails: 'orderDetail',
} as const
export type VisitText = keyof typeof OLDER_TEXTS

export const isAbove0 = (amount: Amount) => readAmount(amount).gt(0)

/** What an employee earns on a line. A surcharge's share that stands without one of the work has no name. */
export const employeeFigures = (employee: EmployeeLine) =>
  creditFigures(employee).map(({ label, amount }) => {
    const isAlone = label === 'surchargeLaborPerformance' && readAmount(employee.WorkCommission).isZero()
    return { label: isAlone ? undefined : label, amount }
  })
