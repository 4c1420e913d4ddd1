import { isCode, type Code } from '@/core/values/codes'
import { toNumber, type Amount } from '@/core/values/money'
import { hasValue } from '../../frame/reportNumbers'
import type { ReportText } from '../../frame/reportTexts'

interface Paid {
  MemberID?: Code
  ChargeDay: string
  SalePrice?: Amount
  /** Charged by other means than cards, arrears included. */
  CashAmount?: Amount
  CardAmount?: Amount
  Arrears?: Amount
}

export interface NewMember extends Paid {
  RowID?: Code
  UserName?: string
  Mobile?: string
  Mobile2?: string
  CreateDate?: string
  SignaturePicUrl?: string
}

export interface NewMemberLine extends Paid {
  PaperNO: string
  Idx: Code
  Type: Code
  RelContentName?: string | null
  OrigPrice?: Amount
  Number?: Amount
  CardDesc?: string
  /** 20: awaiting payment. */
  Tag?: Code
  /** A surcharge, or a reduction below 0. */
  Extracharge?: Amount
  /** Per cent of the list price. Without it there is no discount. */
  Discount?: Amount
  Memo?: string
}

export interface LineEmployee {
  PaperNO: string
  OrderIdx: Code
  UserName: string
  WorkCommission?: Amount
  WorkCommissionType?: Code
  CashWorkCommission?: Amount
  SaleCommission?: Amount
  SaleCommissionType?: Code
}

export interface NewMemberOrders {
  $1?: NewMember[]
  $2?: NewMemberLine[]
  $3?: LineEmployee[]
}

export const isPositive = (value: Amount) => toNumber(value) > 0

const FILTERS = {
  all: () => true,
  // Of a package that a card has paid in part, the type is 15.
  times: (line) => isCode(line.Type, 15, 21) && isPositive(line.CashAmount),
  debitcard: (line) => isCode(line.Type, 14) && isPositive(line.CashAmount),
  single: (line) => isCode(line.Type, 2, 3, 41) && isPositive(line.CashAmount),
  consume: (line) => isPositive(line.CardAmount),
  timesQty: (line) => isCode(line.Type, 20, 22) && isPositive(line.Number),
  gift: (line) => isCode(line.Type, 10, 11) && isPositive(line.Number),
} satisfies Record<string, (line: NewMemberLine) => boolean>

export type LineFilter = keyof typeof FILTERS

/** Shops and restaurants have no filters for packages. */
export const filtersOf = (trade: string): LineFilter[] =>
  ['lingshou', 'fuzhuang', 'canyin'].includes(trade.toLowerCase())
    ? ['all', 'debitcard', 'single', 'consume', 'gift']
    : ['all', 'times', 'debitcard', 'single', 'consume', 'timesQty', 'gift']

/** Gives each member the lines of that day, and each line its employees. The filter hides lines, never members. */
export const joinOrders = ({ $1, $2, $3 }: NewMemberOrders, filter: LineFilter) =>
  ($1 ?? []).map((member) => {
    const own = ($2 ?? []).filter(
      (line) => isCode(line.MemberID, member.MemberID) && line.ChargeDay === member.ChargeDay,
    )
    const lines = own.filter(FILTERS[filter]).map((line) => ({
      ...line,
      employees: ($3 ?? []).filter(({ PaperNO, OrderIdx }) => PaperNO === line.PaperNO && isCode(OrderIdx, line.Idx)),
    }))
    const hasOrder = own.length > 0 || [member.SalePrice, member.CashAmount, member.CardAmount].some(hasValue)
    return { ...member, lines, hasOrder }
  })

export type JoinedMember = ReturnType<typeof joinOrders>[number]

export const isDiscounted = ({ Discount }: Pick<NewMemberLine, 'Discount'>) =>
  (Discount ?? '') !== '' && toNumber(Discount) < 100

/** What an employee earns on a line. Types 1 and 2 are commission, all others performance. */
export function earningsOf(employee: LineEmployee) {
  const earnings: Array<[ReportText, Amount]> = [
    [
      isCode(employee.WorkCommissionType, 1, 2) ? 'workCommissionLabel' : 'workPerformanceLabel',
      employee.WorkCommission,
    ],
    ['cashCommissionLabel', employee.CashWorkCommission],
    [
      isCode(employee.SaleCommissionType, 1, 2) ? 'saleCommissionLabel' : 'salePerformanceLabel',
      employee.SaleCommission,
    ],
  ]
  return earnings.filter(([, amount]) => hasValue(amount))
}
