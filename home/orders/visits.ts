import { dedupeTipLines } from '@/checkout/tipRules'
import { dayjs } from '@/core/dates'
import { $frame } from '@/core/frame'
import { readAmount, type Amount } from '@/core/money'
import { $session, type Code } from '@/core/session'
import { parseJsonArray } from './jsonList'

/** What an employee is credited with on a line. Types 1 and 2 are commissions, all others performance. */
export interface EmployeeLine {
  EmployeeRowID: string
  EmployeeName: string
  /** 1: the customer asked for this employee. */
  IsAssign: number
  WorkCommission?: Amount
  WorkCommissionType?: number
  AssignWorkCommission?: Amount
  AssignWorkCommissionType?: number
  ExtWorkCommission?: Amount
  GEWorkCommission?: Amount
  GEWorkCommissionType?: number
  WorkCommissionItem?: Amount
  SaleCommission?: Amount
  SaleCommissionType?: number
  TipAmount?: Amount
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
export interface Visit {
  RowID: string
  MemberID: Code
  ChargeDay: string
  /** 1 for a walk-in customer. The older order tab knows it by the second name. */
  IsNonMember: number
  NonMember: number
  UserName: string
  MemberNO: string
  NickName: string
  NonMemberUserName: string
  NonMemberMobile: string
  IsNewMember: number
  PrevChargeDay: string
  DebitCardBalance: Amount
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
  const { storeID } = await $session.getSession()
  const { StdQuery } = await $frame.getStdQueryData<Omit<Visit, 'GoodsList'>>('App_OrderStd_v3', {
    start,
    length,
    StoreID: storeID,
  })
  return onePerVisit(normalizeOrderRows(StdQuery))
}

/** How long ago, for a day; after that, when. A text that is no date stays as it is. */
export function formatOrderCreateTime(value: string | undefined, now = new Date()) {
  const time = dayjs(value)
  if (!value || !time.isValid()) return value ?? ''
  return dayjs(now).diff(time, 'hour') < 24 ? time.from(now) : time.format('YYYY-MM-DD HH:mm')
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
}
export type VisitText = keyof typeof OLDER_TEXTS

export interface EmployeeFigure {
  /** Nothing for a surcharge's share that stands alone. */
  label?: VisitText | 'tip'
  amount: Amount
}

const isSet = (amount: Amount) => !readAmount(amount).isZero()
export const isAbove0 = (amount: Amount) => readAmount(amount).gt(0)

/** What an employee earns on a line, as far as there is anything. */
export function employeeFigures(employee: EmployeeLine): EmployeeFigure[] {
  const { IsAssign, WorkCommission, AssignWorkCommission, ExtWorkCommission, TipAmount } = employee
  const word = (type: number | undefined, commission: VisitText, performance: VisitText) =>
    type === 1 || type === 2 ? commission : performance
  const own: EmployeeFigure = IsAssign
    ? {
        label: word(employee.AssignWorkCommissionType, 'assignedLaborCommission', 'assignedLaborPerformance'),
        amount: AssignWorkCommission,
      }
    : { label: word(employee.WorkCommissionType, 'laborCommission', 'laborPerformance'), amount: WorkCommission }
  const figures: EmployeeFigure[] = [
    own,
    { label: isSet(WorkCommission) ? 'surchargeLaborPerformance' : undefined, amount: ExtWorkCommission },
    {
      label: word(employee.GEWorkCommissionType, 'extraLaborCommission', 'extraLaborPerformance'),
      amount: employee.GEWorkCommission,
    },
    { label: 'itemCommission', amount: employee.WorkCommissionItem },
    {
      label: word(employee.SaleCommissionType, 'salesCommission', 'salesPerformance'),
      amount: employee.SaleCommission,
    },
    { label: 'tip', amount: isAbove0(TipAmount) ? TipAmount : 0 },
  ]
  return figures.filter(({ amount }) => isSet(amount))
}
