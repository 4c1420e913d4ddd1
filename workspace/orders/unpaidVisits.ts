import type { EmployeeCredit } from '@/checkout/employees/creditFigures'
import type { VisitCustomer } from '@/checkout/records/visitCustomer'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { groupBy } from '@/core/values/records'

/** The customer has still to pay by phone. */
export const AWAITED = 20

interface VisitFields extends VisitCustomer {
  RowID: Code
  MemberID: Code
  ChargeDay: string
  /** 1 for a walk-in customer. */
  NonMember: number
  UserName: string
  CreateDate: string
  /** 0 paid, or `AWAITED`. */
  OrderTag: number
  CardAmount: Amount
  CashAmount: Amount
  QRCodePayAmount: Amount
}

interface LineFields {
  PaperID: Code
  RelContentName: string
  SalePrice: Amount
  CardDesc: string
  /** `AWAITED` while the line is not paid. */
  Tag: number
  Number: number
  /** A surcharge, or a discount below 0. */
  Extracharge: Amount
  /** Per cent of the price that is charged. */
  Discount: number | null
  Arrears: Amount
}

/** These are empty for a line that credits nobody. */
interface CreditFields extends Partial<EmployeeCredit> {
  EmployeeRowID?: Code | null
  EmployeeName?: string
}

/** The backend sends one record per employee credit, and repeats the line and the visit in each. */
export type UnpaidRecord = VisitFields & LineFields & CreditFields

export type UnpaidLine = LineFields & { credits: CreditFields[] }

/** All that one customer bought on one business day, with something still to collect. */
export type UnpaidVisit = VisitFields & { lines: UnpaidLine[] }

const isAwaited = ({ OrderTag }: UnpaidRecord) => isCode(OrderTag, AWAITED)

/** One record per key: the last, unless `keeps` holds on to an earlier one. Whole-number keys come in rising order. */
function onePer(
  records: UnpaidRecord[],
  key: 'RowID' | 'PaperID' | 'EmployeeRowID',
  keeps?: (earlier: UnpaidRecord) => boolean,
) {
  const pick = (earlier: UnpaidRecord | 0, record: UnpaidRecord) => (earlier && keeps?.(earlier) ? earlier : record)
  return Object.values(groupBy(records, [key], pick))
}

/** Turns the flat records of a reply into visits with their lines and credits. */
export function groupVisits(records: UnpaidRecord[]): UnpaidVisit[] {
  const credits = onePer(records, 'EmployeeRowID').filter(({ EmployeeRowID }) => (EmployeeRowID ?? '') !== '')
  const lines = onePer(records, 'PaperID').map((line) => ({
    ...line,
    credits: credits.filter(({ PaperID }) => isCode(PaperID, line.PaperID)),
  }))
  return onePer(records, 'RowID', isAwaited).map((visit) => ({
    ...visit,
    lines: lines.filter(({ MemberID, ChargeDay }) => isCode(MemberID, visit.MemberID) && ChargeDay === visit.ChargeDay),
  }))
}

/** What the foot of a visit's card shows: the sums that were paid, the amount to collect, or nothing. */
export function footerOf({ OrderTag, CardAmount, CashAmount }: UnpaidVisit, takesQrPayments: boolean) {
  if (![CardAmount, CashAmount].some((amount) => readAmount(amount).gt(0))) return undefined
  if (isCode(OrderTag, 0)) return 'paid'
  return takesQrPayments && isCode(OrderTag, AWAITED) ? 'awaited' : undefined
}
