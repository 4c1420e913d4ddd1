/*
 * Compares reports that reach the same figure by different ways: totals with the sum of their
 * rows, summaries with their lists, and both with the home page. reportsOf signs in once for an
 * account and a month and returns functions that ask for that period, together with the home
 * figures. A set of comparisons runs for several trades and months. As two empty reports would
 * also agree, further tests demand that important figures are above zero. The last tests check
 * what an employee gets to see.
 */
import { describe, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { subtract, sum } from '../amounts'
import { figures } from '../ledger/figures'
import { paymentsLeft } from '../ledger/refunds'
import { ORDER, PAY_CODES } from '../model'
import { amountsOf } from '../orders/rows'
import { seedMerchants } from '../seeds'
import type { Parameters } from '../server'
import { addDays, addMonths } from '../storeTime'
import { TestClient } from '../testClient'
import { amountsOf as receiptTotals, receiptsIn } from './receipts'

/**
 * Adds the named fields over all rows. Several fields give one joint sum, so [{ a: 1, b: 2 }, { a:
 * 3, b: 4 }] with both fields comes to 10.
 */
const total = (rows: Parameters[], ...fields: string[]) =>
  sum(...rows.flatMap((row) => fields.map((field) => row[field])))

/**
 * The first day of the current month by UTC, since toISOString does not use local time.
 */
const thisMonth = `${new Date().toISOString().slice(0, 7)}-01`

/** Reads a month's reports for the account's own store. */
async function reportsOf(account: string, BegDate: string) {
  const client = new TestClient()
  const { StoreID, EmployeeID } = (await client.signIn(account)).data
  // The last day of the month, whatever its length: from 2025-02-01 a month ahead is 2025-03-01,
  // and a day back is 2025-02-28.
  const EndDate = addDays(addMonths(BegDate, 1), -1)
  // Reports name their period differently, so the scope carries each spelling and a query picks
  // the one it knows. Values in `more` override these.
  const scope = { StoreID, BegDate, EndDate, beginDate: BegDate, endDate: EndDate, Month: BegDate.slice(0, 7) }
  async function query(name: string, more?: object): Promise<{ rows: Parameters[]; totals: Parameters }> {
    const { data, message } = await client.query(name, { ...scope, ...more })
    // Without this, a refused query would surface as an unreadable property instead of the
    // backend's own message.
    if (!data) throw new Error(message)
    return { rows: data.StdQuery, totals: data.StdQuerySum }
  }
  const object = async (name: string, more?: object) => (await client.object(name, { ...scope, ...more })).data
  return { query, object, EmployeeID, home: await object('APP_V2DataStore') }
}

/**
 * A month that has ended, so its figures do not depend on how many days of it have passed.
 */
const lastMonth = addMonths(thisMonth, -1)

/**
 * The order is fixed, because the card test takes the five entries apart by position: set, total,
 * card, list row, home.
 */
const salesOf = (homeField: string) => ['$2', 'TotalSalePrice', 'SumPrice', 'SalePrice', homeField]
const usesOf = (rowField: string, homeField: string) => ['$1', 'TotalConsume', 'TotalConsume', rowField, homeField]

/** A report, its list, its set of cards, and the figure's name in the total, on a card, in the list and on the home. */
const CARD_REPORTS: Array<[string, string, string[]]> = [
  ['APP_ReportDebitCardSale', 'APP_ReportMemberDebitcardBuyList', salesOf('CashDebitCardAmount')],
  ['APP_ReportTimesCateSale', 'APP_ReportMemberTimesBuyList', salesOf('CashCardAmount')],
  ['APP_ReportDebitCardConsume', 'APP_ReportMemberDebitcardConsumeList', usesOf('ConsumeAmount', 'ConsumeTotalAmount')],
  ['APP_ReportTimesConsume', 'APP_ReportMemberTimesConsumeList', usesOf('Number', 'TimesConsume')],
  ['APP_ReportGiftConsume', 'APP_ReportMemberGiftConsume', usesOf('Number', 'ConsumeDebitCardGiftQty')],
]

/** The figures of the member visits, and their names on the home. */
const VISIT_FIGURES = {
  Total_MemberPay: 'Total_MemberPay',
  CashCardAmount: 'CashCardAmount',
  CashDebitCardAmount: 'CashDebitCardAmount',
  CashMemberSuppTotalAmount: 'CashMemberSuppTotalAmount',
  CashMemberTotalAmount: 'CashMemberTotalAmount',
  Total_MemberConsume: 'ConsumeTotalAmount',
  Total_TimesConsumeTotalQty: 'TimesConsume',
  ConsumeDebitCardGiftQty: 'ConsumeDebitCardGiftQty',
}

/**
 * The trades sell different things, so no single month needs to contain every figure. A test
 * further down checks that together they do.
 */
const MONTHS = [
  ['salon', lastMonth],
  ['beauty', thisMonth],
  ['restaurant', lastMonth],
  ['shop', lastMonth],
  ['beauty', lastMonth],
  ['pets', lastMonth],
] as const

describe.each(MONTHS)('the reports of the %s from %s', { timeout: 60_000 }, (trade, month) => {
  // The promise is made once for the whole group, and each test awaits the same one, so they share
  // one sign-in and one reading of the home.
  const reports = reportsOf(accounts[trade].owner, month)

  it('split the receipts and the tips into rows that add up', async () => {
    const { query } = await reports
    const { rows, totals } = await query('APP_Receive')
    // Each payment method has its own column, named after its code with Money added.
    const methods = PAY_CODES.map((code) => `${code}Money`)
    for (const field of ['AmountMoney', 'RefundAmount', ...methods])
      expect(total(rows, field)).toBe(Number(totals[field]))
    // Within the totals, the refunds and the payment methods together must make up the whole
    // amount.
    expect(total([totals], 'RefundAmount', ...methods)).toBe(Number(totals.AmountMoney))

    const tips = await query('APP_StoreTipReport')
    expect(total(tips.rows, 'TipAmount')).toBe(tips.totals.TipAmount)
  })

  it('credit the employees with what the home shows', async () => {
    const { query, home } = await reports
    // The queries run side by side, but Promise.all keeps their order, so the four names on the
    // left must follow the list of reports.
    const [details, summary, tips, pay] = await Promise.all(
      ['APP_PerformanceEmployee', 'APP_PerformanceEmployeeSummary', 'APP_EmployeeTipReport', 'APP_EmployeeBonus'].map(
        async (name) => (await query(name)).rows,
      ),
    )
    // Each key is a field of the home, and its list holds the same figure as added up from
    // different reports.
    const agreeing = {
      SaleCommissionTotalAmount3_4: [total(details, 'SaleCommission34Money'), total(summary, 'SaleCommission3_4')],
      WorkCommissionTotalAmount3_4: [
        total(details, 'WorkCommission34Money', 'GEWorkCommission34Money', 'ExtWorkCommissionMoney'),
        total(summary, 'WorkCommission3_4'),
      ],
      WorkCashTotalAmount: [
        total(details, 'SaleCommission12Money', 'WorkCommission12Money', 'GEWorkCommission12Money'),
        total(summary, 'Cash'),
        total(pay, 'SalesCash', 'WorkCash'),
      ],
      WorkCommissionItem: [
        total(details, 'WorkCommissionItem'),
        total(summary, 'WorkCommissionItem'),
        total(pay, 'WorkItemAmount'),
      ],
      TipAmount: [total(tips, 'TipAmount'), total(summary, 'TipAmount'), total(pay, 'TipAmount')],
    }
    // Repeats the home's figure once for each sum, so that a failure shows which of the reports
    // deviates.
    for (const [figure, sums] of Object.entries(agreeing)) expect(sums, figure).toEqual(sums.map(() => home[figure]))
  })

  it('come to one gross profit by line, goods, day and store, on the goods that were sold', async () => {
    const { query, object, home } = await reports
    const goods = (await object('APP_ReportGoodsConsume')).$2
    for (const kind of ['Detail', 'Goods', 'Summary', 'Store']) {
      // The four reports group the same sales differently, so each one must add up to its own
      // totals and agree with the goods sold.
      const { rows, totals } = await query(`APP_GoodsGrossProfit${kind}Std`)
      for (const field of ['NetQty', 'NetSaleAmount', 'NetCostAmount', 'GrossProfit']) {
        expect(total(rows, field), `${kind} ${field}`).toBe(totals[field])
      }
      // Ties the profit reports to the separate report of goods sold. Agreement among the four
      // alone could hide sales that all of them miss.
      expect([totals.NetQty, totals.NetSaleAmount]).toEqual([total(goods, 'Qtys'), total(goods, 'SumPrice')])
    }
    expect(total((await object('APP_ReportServiceConsume')).$2, 'Qtys')).toBe(home.Items)
  })

  it.each(CARD_REPORTS)('show in %s what the home shows, card by card and row by row', async (name, list, fields) => {
    const { query, object, home } = await reports
    const [set, sumField, cardField, rowField, homeField] = fields
    const summary = await object(name)
    // Two ways to the home's figure: the report's own total, and the sum over its cards.
    expect([summary[sumField], total(summary[set], cardField)]).toEqual([home[homeField], home[homeField]])
    for (const card of summary[set]) {
      expect(card.CardDesc).toBeTruthy()
      // The list is asked for one card at a time, so a row booked on the wrong card shows up even
      // if the overall sum is right.
      expect(total((await query(list, { CardID: card.CardID })).rows, rowField)).toBe(card[cardField])
    }
    // Only the reports that count uses carry a second breakdown in $2, which must reach the same
    // total.
    if (rowField === 'Number') expect(total(summary.$2, cardField)).toBe(summary[sumField])
    // Only the two sales reports have SalePrice as their row field. Their number of cards is
    // compared with the home's count for that kind of card.
    if (rowField === 'SalePrice')
      expect(summary.Qtys).toBe(homeField === 'CashCardAmount' ? home.TimesCount : home.DebitCount)
  })

  it('divide the takings and customers of the home among members and walk-ins, day by day', async () => {
    const { query, home } = await reports
    const members = await query('APP_ReportMemberVisitSummary')
    const visits = await query('APP_ReportMemberVisitList')
    for (const [field, homeField] of Object.entries(VISIT_FIGURES)) {
      // The totals, the rows by day and the single visits must each come to the home's figure.
      const sums = [members.totals[field], total(members.rows, field), total(visits.rows, field)]
      expect(sums, field).toEqual(sums.map(() => home[homeField]))
    }
    expect(members.totals.MemberDistinctCount).toBe(home.MemberDistinctCount)
    expect([members.totals.TotalQty, total(members.rows, 'Qty')]).toEqual([home.MemberCount, home.MemberCount])
    // Tries the list for single days too, on the first three rows only, as each day costs another
    // query.
    for (const { ChargeDay, Total_MemberPay } of members.rows.slice(0, 3)) {
      const { rows } = await query('APP_ReportMemberVisitList', { ChargeDay })
      expect(total(rows, 'Total_MemberPay')).toBe(Total_MemberPay)
    }
    for (const [name, field] of [
      ['APP_ReportMemberSingleConsume', 'CashMemberTotalAmount'],
      ['APP_ReportMemberCashSupp', 'CashMemberSuppTotalAmount'],
    ]) {
      const { rows, totals } = await query(name)
      expect([totals[field], total(rows, field)]).toEqual([home[field], home[field]])
    }

    const { rows: days, totals: walkIns } = await query('APP_ReportOutsiderVisitSummary')
    const orders = await query('APP_ReportOutsiderVisitList')
    // Members and walk-ins are separate groups, so their payments together are the whole takings,
    // with nobody counted twice or left out.
    expect(sum(walkIns.Total_PayAmount, members.totals.Total_MemberPay)).toBe(home.CashTotalAmount)
    const paid = [total(days, 'Total_PayAmount'), total(orders.rows, 'CashAmount'), orders.totals.CashAmount]
    expect(paid).toEqual(paid.map(() => walkIns.Total_PayAmount))
    expect([walkIns.TotalQty, total(days, 'Qty')]).toEqual([home.NonMemberCount, home.NonMemberCount])
    // Items on the orders are services and goods together, while the daily rows count the two
    // apart.
    expect(total(orders.rows, 'ItemQty')).toBe(total(days, 'ProjectQty', 'GoodsQty'))
  })

  it('list the new members of the home with what they paid on their first day', async () => {
    const { query, object, home } = await reports
    const { rows, totals } = await query('APP_ReportMemberNewSummary')
    const { $1: members, $2: lines } = await object('APP_ReportMemberNewOrderList')
    // The report's total, its daily rows and the list of members must give one and the same number
    // of new members.
    const counts = [totals.TotalQty, total(rows, 'Qty'), members.length]
    expect(counts).toEqual(counts.map(() => home.NewMemberCount))
    for (const held of [members, lines]) {
      // What is still owed is taken off first: with 100 charged and 30 in arrears, 70 counts as
      // paid. Both the members and their order lines must come to this.
      expect(subtract(total(held, 'CashAmount'), total(held, 'Arrears'))).toBe(totals.Total_MemberPay)
      expect(total(held, 'CardAmount')).toBe(totals.Total_MemberConsume)
    }
  })

  it.each(['Goods', 'Service'])('rank the %s sales of the store, by item and by category', async (kind) => {
    const { query, object } = await reports
    const sold = (await object(`APP_Report${kind}Consume`)).$2
    const categories = await object(`APP_ReportSalesRank${kind}Cate`)
    // The ranking by item and the one by category cover the same sales, so both are held against
    // the goods or services sold, and then against their own rows.
    for (const { TotalSalePrice, Qtys, $1 } of [await object(`APP_ReportSalesRank${kind}`), categories]) {
      expect([TotalSalePrice, Qtys]).toEqual([total(sold, 'SumPrice'), total(sold, 'Qtys')])
      expect([total($1, 'SumPrice'), total($1, 'Qtys')]).toEqual([TotalSalePrice, Qtys])
    }
    for (const { CateNO, SumPrice } of categories.$1) {
      // Opens each category and checks that its details add up to the amount it was ranked by.
      const { rows } = await query(`APP_ReportSalesRank${kind}CateDetail`, { CateNO })
      expect(total(rows, 'SumPrice')).toBe(SumPrice)
    }
  })
})

it('shows the takings of the home in the receipts of all days, beside tips and what is still to go back', () => {
  // Wide enough to hold every seeded order, so that no payment falls outside the period on one
  // side of the comparison only.
  const always = { BegDate: '2000-01-01', EndDate: '2999-12-31' }
  // The seeds are made for a fixed moment, so this test gives the same result whenever it runs.
  for (const [merchant, data] of seedMerchants(new Date('2025-08-31T16:05:00Z'))) {
    const { CashTotalAmount, ConsumeTotalAmount } = figures(data, always)
    const orders = data.orders.map((order) => ({ ...order, ...amountsOf(data, order) }))
    // Tips are counted for paid orders only. Money on unpaid orders comes in below, through the
    // payments that are left.
    const tips = orders.filter(({ Tag }) => Tag === ORDER.paid).map(({ TipAmount }) => TipAmount)
    // Orders whose payments the takings leave out although the receipts contain them: unpaid ones,
    // and cancelled ones with a refund on record.
    const open = data.orders.filter(({ Tag, PaperNO }) => {
      const isAskedBack = data.refunds.some((refund) => refund.PaperNO === PaperNO)
      return Tag === ORDER.unpaid || (Tag === ORDER.cancelled && isAskedBack)
    })
    const held = open.flatMap((order) => Object.values(paymentsLeft(data, order)))
    const { AmountMoney, RefundAmount } = receiptTotals(receiptsIn(data, always))
    // Receipts less refunds must equal takings, use of credit, tips and the money held on open
    // orders. The merchant's name labels a failure.
    expect(subtract(AmountMoney, RefundAmount), merchant).toBe(
      sum(CashTotalAmount, ConsumeTotalAmount, ...tips, ...held),
    )
  }
})

it('has takings, credits and costs in the seeded month that these tests compare', async () => {
  const { query, home } = await reportsOf(accounts.salon.owner, lastMonth)
  const { totals } = await query('APP_GoodsGrossProfitStoreStd')
  // Guards the comparisons above: if a figure were 0 everywhere, reports that returned nothing
  // would still agree.
  for (const figure of [home.CashTotalAmount, home.WorkCashTotalAmount, home.TipAmount, totals.NetCostAmount]) {
    expect(figure).toBeGreaterThan(0)
  }
})

it(
  'has every figure of the member reports in one of the months that these tests compare',
  { timeout: 60_000 },
  async () => {
    const homes = await Promise.all(
      MONTHS.map(async ([trade, month]) => (await reportsOf(accounts[trade].owner, month)).home),
    )
    for (const field of [...Object.values(VISIT_FIGURES), 'NewMemberCount', 'NonMemberCount']) {
      // Adds the figure over the tested months, so one month with a value above zero is enough.
      expect(total(homes, field), field).toBeGreaterThan(0)
    }
  },
)

it('keeps costs and the pay of colleagues from an employee, whoever he says that he is', async () => {
  const owner = await reportsOf(accounts.salon.owner, lastMonth)
  const { query } = await reportsOf(accounts.salon.employee, lastMonth)
  // Sends the owner's ID along with the employee's sign-in. The reply must follow the sign-in and
  // not the ID in the query.
  const profit = await query('APP_GoodsGrossProfitDetailStd', { MerchantOperatorID: owner.EmployeeID })
  expect(profit.rows.length).toBeGreaterThan(0)
  // Searches the whole reply as text, so that the fields may appear neither in a row nor in the
  // totals.
  expect(JSON.stringify(profit)).not.toMatch(/NetCostAmount|Gross/)
  // Shows first that the store has pay for more than one person. Otherwise the single row expected
  // below would prove nothing.
  expect((await owner.query('APP_EmployeeBonus')).rows.length).toBeGreaterThan(1)
  expect((await query('APP_EmployeeBonus', { EmployeeID: '-1' })).rows).toHaveLength(1)
})

it('lists the walk-in customers whom an employee has served, as many as the home of the employees counts', async () => {
  const { query, object, EmployeeID } = await reportsOf(accounts.training.employee, lastMonth)
  const { NonMember } = await object('App_V2HomeR3Dos2')
  // Replaces the store of the scope and adds the employee, so that the report covers the same
  // visits as this employee's home.
  const own = { StoreID: '-1', EmployeeID }
  const { rows: days, totals } = await query('APP_ReportOutsiderVisitSummary', own)
  expect([totals.TotalQty, total(days, 'Qty')]).toEqual([NonMember, NonMember])
  expect((await query('APP_ReportOutsiderVisitList', own)).totals.RowsCount).toBe(NonMember)
  // Without the employee, the report must count more walk-ins, which proves that the filter took
  // effect above.
  expect((await query('APP_ReportOutsiderVisitSummary')).totals.TotalQty).toBeGreaterThan(NonMember)
})
