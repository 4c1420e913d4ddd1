import { groupsOf } from '@/core/values/records'
import type { NewMemberOrders } from '@/reports/visits/newMembers/newMemberRules'
import type { MemberOrder, MemberVisit, VisitDay, WalkInOrder } from '@/reports/visits/visits'
import { mobileFor } from '../access'
import { subtract, sum } from '../amounts'
import { isAll } from '../filters'
import {
  countedLines,
  figuresOf,
  netPriceOf,
  netQtyOf,
  newMembers,
  takingOf,
  type CountedLine,
  type Scope,
} from '../ledger/figures'
import { GOODS_LINES } from '../ledger/sales'
import { LINE, type MerchantData } from '../model'
import { creditRows, creditsFor, lineRow } from '../orders/rows'
import { answerObject, answerQuery, type Caller, type Parameters } from '../server'
import { earnerOf, pageOf, scopeOf, totalOf } from './grouping'
import {
  cashOf,
  itemName,
  itemSummary,
  latestFirst,
  numbered,
  orderHead,
  ordersOf,
  piecesOf,
  salesOf,
} from './orderRows'

/** A filled `ChargeDay` narrows a list to that day. */
function listScope(parameters: Parameters, caller: Caller): Scope {
  const { ChargeDay } = parameters
  return scopeOf(ChargeDay ? { ...parameters, BegDate: ChargeDay, EndDate: ChargeDay } : parameters, caller)
}

/** What was sold or paid here. What a debt that is repaid in another store still earns here is no visit. */
const visitLines = (data: MerchantData, scope: Scope) =>
  countedLines(data, scope).filter(({ isRepayment, CashAmount }) => !isRepayment || CashAmount)

const memberLines = (data: MerchantData, scope: Scope) =>
  visitLines(data, scope).filter(({ order }) => !order.NonMember)

/** With an `EmployeeID`, only those whom that employee has served. One's own may be those of all stores. */
function walkInLines(data: MerchantData, parameters: Parameters, caller: Caller) {
  const scope = listScope(parameters, caller)
  const EmployeeID = isAll(parameters.EmployeeID) ? undefined : earnerOf(parameters, caller)
  const StoreID = EmployeeID === caller.employee.EmployeeID ? parameters.StoreID : scope.StoreID
  return visitLines(data, { ...scope, StoreID, EmployeeID }).filter(({ order }) => order.NonMember)
}

function memberFigures(lines: CountedLine[]) {
  const all = figuresOf(lines)
  return {
    Qty: all.MemberCount,
    Total_MemberPay: all.Total_MemberPay,
    CashCardAmount: all.CashCardAmount,
    CashDebitCardAmount: all.CashDebitCardAmount,
    CashMemberSuppTotalAmount: all.CashMemberSuppTotalAmount,
    CashMemberTotalAmount: all.CashMemberTotalAmount,
    Total_MemberConsume: all.ConsumeTotalAmount,
    Total_TimesConsumeTotalQty: all.TimesConsume,
    ConsumeDebitCardGiftQty: all.ConsumeDebitCardGiftQty,
  }
}

function walkInFigures(lines: CountedLine[]) {
  const { NonMemberCount, CashTotalAmount, Items } = figuresOf(lines)
  const GoodsQty = piecesOf(lines.filter(({ line }) => GOODS_LINES.includes(line.Type)))
  return { Qty: NonMemberCount, Total_PayAmount: CashTotalAmount, ProjectQty: Items, GoodsQty }
}

/** One row for each day, the latest first, and the same figures over the whole range. */
function byDay<Item extends { ChargeDay: string }>(items: Item[], figures: (items: Item[]) => { Qty: number }) {
  const rows = groupsOf(items, ({ ChargeDay }) => ChargeDay)
    .map((day) => ({ ChargeDay: day[0].ChargeDay, ...figures(day) }))
    .sort((a, b) => b.ChargeDay.localeCompare(a.ChargeDay))
  const { Qty: TotalQty, ...totals } = figures(items)
  return { rows, totals: { TotalQty, ...totals } }
}

answerQuery<VisitDay>('APP_ReportMemberVisitSummary', 'staff', (parameters, data, caller) => {
  const lines = memberLines(data, scopeOf(parameters, caller))
  const { rows, totals } = byDay(lines, memberFigures)
  return { rows, totals: { ...totals, MemberDistinctCount: figuresOf(lines).MemberDistinctCount } }
})

answerQuery<MemberVisit>('APP_ReportMemberVisitList', 'staff', (parameters, data, caller) => {
  const keyOf = ({ ChargeDay, order }: CountedLine) => `${ChargeDay}-${order.MemberID}`
  return groupsOf(latestFirst(memberLines(data, listScope(parameters, caller))), keyOf).map((lines) => {
    const first = salesOf(lines)[0] ?? lines[0]
    const { ChargeDay: ReportDate, MemberID, UserName, Mobile2 } = orderHead(data, first, caller)
    const { ChargeDay } = first
    return { RowID: keyOf(first), ReportDate, ChargeDay, MemberID, UserName, Mobile2, ...memberFigures(lines) }
  })
})

answerQuery<VisitDay>('APP_ReportOutsiderVisitSummary', 'staff', (parameters, data, caller) =>
  byDay(walkInLines(data, parameters, caller), walkInFigures),
)

answerQuery<WalkInOrder>('APP_ReportOutsiderVisitList', 'staff', (parameters, data, caller) => {
  const all = walkInLines(data, parameters, caller)
  const totalsOf = (lines: CountedLine[]) => ({ CashAmount: cashOf(lines), ItemQty: piecesOf(lines) })
  const rows = ordersOf(all).map((lines) => ({
    ...orderHead(data, lines[0], caller),
    ...totalsOf(lines),
    SalePrice: totalOf(salesOf(lines), netPriceOf),
    ItemSummary: itemSummary(data, lines),
  }))
  return { rows: numbered(rows), totals: totalsOf(all) }
})

function answerMemberOrders(name: string, taking: 'CashMemberTotalAmount' | 'CashMemberSuppTotalAmount') {
  answerQuery<MemberOrder>(name, 'staff', (parameters, data, caller) => {
    const all = memberLines(data, scopeOf(parameters, caller)).filter((item) => takingOf(item) === taking)
    const rows = ordersOf(all)
      .filter(cashOf)
      .map((lines) => ({
        ...orderHead(data, lines[0], caller),
        [taking]: cashOf(lines),
        ItemSummary: itemSummary(data, lines),
      }))
    const MemberCount = new Set(rows.map(({ MemberID }) => MemberID)).size
    return { rows: numbered(rows), totals: { [taking]: cashOf(all), MemberCount } }
  })
}

answerMemberOrders('APP_ReportMemberSingleConsume', 'CashMemberTotalAmount')
answerMemberOrders('APP_ReportMemberCashSupp', 'CashMemberSuppTotalAmount')

/** The members who joined in the range, the latest first, each with what counted on that first day. */
function joinersIn(data: MerchantData, scope: Scope) {
  const lines = memberLines(data, scope)
  return newMembers(data, scope)
    .map((member) => ({
      ...member,
      lines: lines.filter(
        ({ order, ChargeDay }) => order.MemberID === member.MemberID && ChargeDay === member.ChargeDay,
      ),
    }))
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
}

answerQuery<VisitDay>('APP_ReportMemberNewSummary', 'staff', (parameters, data, caller) =>
  byDay(joinersIn(data, scopeOf(parameters, caller)), (members) => ({
    ...memberFigures(members.flatMap(({ lines }) => lines)),
    Qty: members.length,
  })),
)

const METRICS: Record<string, keyof ReturnType<typeof memberFigures> | undefined> = {
  times: 'CashCardAmount',
  debitcard: 'CashDebitCardAmount',
  single: 'CashMemberTotalAmount',
  consume: 'Total_MemberConsume',
  timesQty: 'Total_TimesConsumeTotalQty',
  gift: 'ConsumeDebitCardGiftQty',
}

/** Here `CashAmount` includes the arrears that were still open at the end of the day. */
function chargesOf(lines: CountedLine[]) {
  const sales = salesOf(lines)
  const repaid = subtract(cashOf(lines), cashOf(sales))
  const owed = totalOf(sales, ({ line }) => line.Arrears)
  const Arrears = Math.max(0, subtract(owed, repaid))
  return {
    SalePrice: totalOf(sales, netPriceOf),
    CardAmount: totalOf(lines, ({ CardAmount }) => CardAmount),
    CashAmount: sum(cashOf(lines), Arrears),
    Arrears,
  }
}

function newMemberLine(data: MerchantData, item: CountedLine, ofDay: CountedLine[]) {
  const { order, line } = item
  const row = lineRow(data, order, line)
  // A top-up or a package is named like its card already.
  const namesCard = line.CardID && row.CardDesc !== line.RelContentName
  return {
    ...row,
    ...chargesOf(ofDay.filter((other) => other.line === line)),
    Type: line.Type === LINE.dish ? LINE.goods : line.Type,
    RelContentName: itemName(data, item),
    Number: netQtyOf(item),
    CardDesc: namesCard ? row.CardDesc : '',
  }
}

answerObject<NewMemberOrders>('APP_ReportMemberNewOrderList', 'staff', (parameters, data, caller) => {
  const metric = METRICS[parameters.MetricType]
  const members = joinersIn(data, listScope(parameters, caller))
  const page = pageOf(parameters, metric ? members.filter(({ lines }) => memberFigures(lines)[metric]) : members)
  return {
    $1: page.map(({ MemberID, ChargeDay, CreateDate, UserName, Mobile, lines }) => ({
      MemberID,
      ChargeDay,
      CreateDate,
      UserName,
      Mobile2: mobileFor(caller.employee, Mobile),
      SignaturePicUrl: lines.findLast(({ order }) => order.SignaturePicUrl)?.order.SignaturePicUrl,
      ...chargesOf(lines),
    })),
    $2: page.flatMap(({ lines }) => salesOf(lines).map((item) => newMemberLine(data, item, lines))),
    $3: page
      .flatMap(({ lines }) => salesOf(lines))
      .flatMap(({ order, line }) => creditsFor(caller.employee, creditRows(data, order, line)))
      .map((credit) => ({
        ...credit,
        WorkCommission: credit.IsAssign ? credit.AssignWorkCommission : credit.WorkCommission,
        WorkCommissionType: credit.IsAssign ? credit.AssignWorkCommissionType : credit.WorkCommissionType,
      })),
  }
})
