/*
 * Turns the credits that employees hold on order lines into performance records, summaries, tips
 * and monthly pay. The reports narrow their scope with earnerOf before any lines are picked.
 * creditsIn flattens lines into one entry per credit for the detailed reports, while staffIn keeps
 * whole lines per employee and so also yields people without any. For pay, staffIn settles who is
 * listed and salaryOf then computes each person's month afresh from the ledger figures.
 */
import { groupsOf } from '@/core/values/records'
import type { CreditRecord, EmployeeTip, EmployeeTotal, Salary } from '@/reports/employees/employeeReports'
import { multiply, percent, sum } from '../amounts'
import { passes } from '../filters'
import { countedLines, figures, figuresOf, netPriceOf, worthOf, type CountedLine, type Scope } from '../ledger/figures'
import { type Credit, type Employee, type MerchantData, type OrderLine } from '../model'
import { customerOf } from '../orders/rows'
import { answerQuery } from '../server'
import { employeeName } from '../staff/names'
import { addDays, addMonths } from '../storeTime'
import { wordsOf } from '../words'
import { averageOf, earnerOf, scopeOf, totalOf, written } from './grouping'

/** One entry for each employee on each line, the latest order first. */
const creditsIn = (data: MerchantData, scope: Scope) =>
  countedLines(data, scope)
    .reverse()
    .flatMap((item) => item.credits.map((credit, place) => ({ ...item, credit, place })))

/** The card or package of a line, with what it costs. */
function cardOf({ cardProducts, packageProducts }: MerchantData, { CardID, CardIdx }: OrderLine) {
  // A stored-value card is priced by its tier, and a package by its single SalePrice. A price of 0
  // is still written, because only undefined turns into an empty text. Lines that match neither
  // product get two empty texts.
  const card = cardProducts.find((item) => item.CardID === CardID)
  const product = packageProducts.find((item) => item.CardID === CardID)
  const price = card?.tiers.find((tier) => tier.CardIdx === CardIdx)?.CardSalePrice ?? product?.SalePrice
  return { CardDesc: (card ?? product)?.CardDesc ?? '', CardSalePrice: price === undefined ? '' : written(price) }
}

/** The figures count extra work and surcharges as work. This report shows the three apart. */
function partsOf(credit: Credit) {
  // Parts are separated by zeroing the others before worthOf runs. With WorkCommission 80,
  // GEWorkCommission 20 and ExtWorkCommission 10, plain sees only the 80, extra only the 20, and
  // the 10 is written straight from the credit.
  const plain = worthOf({ ...credit, GEWorkCommission: 0, ExtWorkCommission: 0 })
  // The sale fields are still in this copy, so only its work results may be read. Its sale results
  // would repeat those of plain.
  const extra = worthOf({ ...credit, WorkCommission: 0, AssignWorkCommission: 0, ExtWorkCommission: 0 })
  return {
    SaleCommission34Money: written(plain.salePerformance),
    SaleCommission12Money: written(plain.saleCash),
    WorkCommission34Money: written(plain.workPerformance),
    WorkCommission12Money: written(plain.workCash),
    GEWorkCommission34Money: written(extra.workPerformance),
    GEWorkCommission12Money: written(extra.workCash),
    ExtWorkCommissionMoney: written(credit.ExtWorkCommission),
    WorkCommissionItem: written(credit.WorkCommissionItem),
  }
}

answerQuery<CreditRecord>('APP_PerformanceEmployee', 'staff', (parameters, data, caller) => {
  const text = wordsOf(data)
  const scope = { ...scopeOf(parameters, caller), EmployeeID: earnerOf(parameters, caller) }
  // A line can appear again for its repayments, so their RowID also carries CreateDate. Without
  // it, a sale and its repayment would share one id for the same credit.
  return creditsIn(data, scope).map(({ order, line, credit, place, isRepayment, ...item }) => ({
    RowID: [order.PaperNO, line.Idx, place, ...(isRepayment ? [item.CreateDate] : [])].join('-'),
    AssignDesc: credit.IsAssign ? text('指定', 'Requested') : '',
    EmployeeName: employeeName(data, credit.EmployeeID),
    MemberName: customerOf(data, order).UserName || order.NonMemberUserName || text('散客', 'Walk-in'),
    CreateDate: item.CreateDate,
    OrderRelContentDesc: (isRepayment ? text('还款：', 'Repayment: ') : '') + line.RelContentName,
    ...cardOf(data, line),
    OrderType: line.Type,
    ...partsOf(credit),
  }))
})

/** The store's own staff, and whoever else earned there: somebody who helped out, or who has left since. */
export function staffIn(data: MerchantData, scope: Scope) {
  const lines = countedLines(data, scope)
  // Anyone with lines in the scope is kept, whatever their Tag or store. Without lines, only
  // employees with Tag 0 whose store passes the filter remain, with figures drawn from no lines.
  return data.employees
    .filter(({ EmployeeID }) => passes(EmployeeID, scope.EmployeeID))
    .map((employee) => {
      // Each employee gets copies of the lines that hold just their own credits, so figuresOf
      // can't count a colleague's share. The shared lines stay unchanged for the next employee.
      const own = lines
        .map((item): CountedLine => ({
          ...item,
          credits: item.credits.filter(({ EmployeeID }) => EmployeeID === employee.EmployeeID),
        }))
        .filter(({ credits }) => credits.length)
      return { employee, lines: own, own: figuresOf(own) }
    })
    .filter(
      ({ employee, lines }) => lines.length > 0 || (employee.Tag === 0 && passes(employee.StoreID, scope.StoreID)),
    )
}

/** What the customers of these lines spent on average, paid or still owed. */
export function averageTransaction(lines: CountedLine[]) {
  // The full net price already counts at the sale, so a repayment would add to it a second time.
  // Sales of 800 to three members and one non-member average 200.
  const sales = lines.filter(({ isRepayment }) => !isRepayment)
  const { MemberCount, NonMemberCount } = figuresOf(sales)
  return averageOf(totalOf(sales, netPriceOf), MemberCount + NonMemberCount)
}

answerQuery<EmployeeTotal>('APP_PerformanceEmployeeSummary', 'staff', (parameters, data, caller) => {
  // This request names its range beginDate and endDate. They are passed on as BegDate and EndDate,
  // the names under which the monthly report also hands its range to scopeOf.
  const { beginDate: BegDate, endDate: EndDate } = parameters
  const scope = { ...scopeOf({ ...parameters, BegDate, EndDate }, caller), EmployeeID: earnerOf(parameters, caller) }
  // Work decides the order, and sales settle it only between equal work figures.
  return staffIn(data, scope)
    .map(({ employee: { EmployeeID, UserName }, own }) => ({
      EmployeeID,
      UserName,
      SaleCommission3_4: own.SaleCommissionTotalAmount3_4,
      WorkCommission3_4: own.WorkCommissionTotalAmount3_4,
      Cash: own.WorkCashTotalAmount,
      WorkCommissionItem: own.WorkCommissionItem,
      Qtys: own.Items,
      TipAmount: own.TipAmount,
    }))
    .sort((a, b) => b.WorkCommission3_4 - a.WorkCommission3_4 || b.SaleCommission3_4 - a.SaleCommission3_4)
})

answerQuery<EmployeeTip>('APP_EmployeeTipReport', 'staff', (parameters, data, caller) => {
  const scope = { ...scopeOf(parameters, caller), EmployeeID: earnerOf(parameters, caller) }
  // A tip that was returned in full has no TipAmount left, but its ReturnTipAmount keeps it in the
  // report.
  const tipped = creditsIn(data, scope).filter(({ credit }) => credit.TipAmount || credit.ReturnTipAmount)
  const tipsOf = (items: typeof tipped) => {
    const TipAmount = totalOf(items, ({ credit }) => credit.TipAmount)
    const ReturnTipAmount = totalOf(items, ({ credit }) => credit.ReturnTipAmount)
    // TipAmount is what remains after returns, so the original is the sum of both: 30 kept and 20
    // returned were 50.
    return { OrigTipAmount: sum(TipAmount, ReturnTipAmount), ReturnTipAmount, TipAmount }
  }
  // Tips on several lines of one order become one row per employee.
  const keyOf = ({ order, credit }: (typeof tipped)[number]) => `${order.PaperNO}-${credit.EmployeeID}`
  const rows = groupsOf(tipped, keyOf).map((items) => ({
    RowID: keyOf(items[0]),
    EmployeeName: employeeName(data, items[0].credit.EmployeeID),
    ChargeDay: items[0].ChargeDay,
    PaperNO: items[0].order.PaperNO,
    ...tipsOf(items),
  }))
  return { rows, totals: tipsOf(tipped) }
})

/** The rate of the highest step of a plan that is reached. Without a plan there is none. */
const rateOf = ({ commissionPlans }: MerchantData, plan: string, reached: number) =>
  commissionPlans.find(({ BonusNO }) => BonusNO === plan)?.steps.findLast(({ from }) => reached >= from)?.rate ?? 0

/**
 * What an employee earned in a month in the scope's store. The step of a plan is reached with the work in all stores,
 * so the stores' reports add up to the whole pay.
 */
export function salaryOf(data: MerchantData, employee: Employee, month: Scope) {
  const { EmployeeID, UserName, StoreID, StoreBonusNO } = employee
  const own = figures(data, { ...month, EmployeeID })
  // Clearing StoreID widens the figures to all stores. They serve to find the step and are not
  // paid out themselves.
  const overall = figures(data, { ...month, EmployeeID, StoreID: undefined })
  // With 6000 of work here and 4000 elsewhere, the rate is looked up for 10000 but applied to
  // 6000. rateOf takes the last step reached, so a plan's steps must be sorted by rising from.
  const share = (plan: string, figure: keyof typeof own) => percent(own[figure], rateOf(data, plan, overall[figure]))
  // A share of the takings is earned in one's own store only.
  const isAtHome = !!StoreBonusNO && passes(StoreID, month.StoreID)
  // This scope leaves out the employee on purpose, as the share is of the whole store's takings. A
  // month that already carries an EmployeeID would shrink them to one person's lines.
  const takings = isAtHome ? figures(data, { ...month, StoreID }).CashTotalAmount : 0
  // Object.values adds up everything in here for TotalAmount, so a new field raises the pay and
  // must be a number. The 1_2 amounts, item commission and tips go in whole, while the others
  // depend on a plan's rate.
  const parts = {
    SaleAmount: share(employee.SaleBonusNO, 'SaleCommissionTotalAmount3_4'),
    SalesCash: own.SaleCommissionTotalAmount1_2,
    WorkAmount: share(employee.WorkBonusNO, 'WorkCommissionTotalAmount3_4'),
    WorkCash: own.WorkCommissionTotalAmount1_2,
    ItemsAmount: multiply(own.Items, rateOf(data, employee.ItemBonusNO, overall.Items)),
    StoreAmount: percent(takings, rateOf(data, StoreBonusNO, takings)),
    WorkItemAmount: own.WorkCommissionItem,
    TipAmount: own.TipAmount,
  }
  return { RowID: EmployeeID, EmployeeID, UserName, ...parts, TotalAmount: sum(...Object.values(parts)) }
}

answerQuery<Salary>('APP_EmployeeBonus', 'staff', (parameters, data, caller) => {
  const BegDate = `${parameters.Month}-01`
  // The last day is found by going one month ahead and one day back, which suits months of any
  // length: February ends the day before the first of March.
  const month = scopeOf({ ...parameters, BegDate, EndDate: addDays(addMonths(BegDate, 1), -1) }, caller)
  // Only staffIn gets the narrowed scope. salaryOf receives the plain month and sets the employee
  // where it needs one.
  return staffIn(data, { ...month, EmployeeID: earnerOf(parameters, caller) })
    .map(({ employee }) => salaryOf(data, employee, month))
    .sort((a, b) => b.TotalAmount - a.TotalAmount)
})
