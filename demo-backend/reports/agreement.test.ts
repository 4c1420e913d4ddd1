import { describe, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { subtract, sum } from '../amounts'
import { PAY_CODES } from '../model'
import type { Parameters } from '../server'
import { addDays, addMonths } from '../storeTime'
import { TestClient } from '../testClient'

const total = (rows: Parameters[], ...fields: string[]) =>
  sum(...rows.flatMap((row) => fields.map((field) => row[field])))

const thisMonth = `${new Date().toISOString().slice(0, 7)}-01`

/** Reads a month's reports for the account's own store. */
async function reportsOf(account: string, BegDate: string) {
  const client = new TestClient()
  const { StoreID, EmployeeID } = (await client.signIn(account)).data
  const EndDate = addDays(addMonths(BegDate, 1), -1)
  const scope = { StoreID, BegDate, EndDate, beginDate: BegDate, endDate: EndDate, Month: BegDate.slice(0, 7) }
  async function query(name: string, more?: object): Promise<{ rows: Parameters[]; totals: Parameters }> {
    const { data, message } = await client.query(name, { ...scope, ...more })
    if (!data) throw new Error(message)
    return { rows: data.StdQuery, totals: data.StdQuerySum }
  }
  const object = async (name: string, more?: object) => (await client.object(name, { ...scope, ...more })).data
  return { query, object, EmployeeID, home: await object('APP_V2DataStore') }
}

const lastMonth = addMonths(thisMonth, -1)

describe.each([
  ['salon', lastMonth],
  ['beauty', thisMonth],
  ['restaurant', lastMonth],
  ['shop', lastMonth],
] as const)('the reports of the %s from %s', { timeout: 60_000 }, (trade, month) => {
  const reports = reportsOf(accounts[trade].owner, month)

  it('show the takings of the home in the receipts, beside the tips', async () => {
    const { query, home } = await reports
    const { rows, totals } = await query('APP_Receive')
    const methods = PAY_CODES.map((code) => `${code}Money`)
    for (const field of ['AmountMoney', 'RefundAmount', ...methods])
      expect(total(rows, field)).toBe(Number(totals[field]))
    expect(total([totals], 'RefundAmount', ...methods)).toBe(Number(totals.AmountMoney))

    const tips = await query('APP_StoreTipReport')
    expect(total(tips.rows, 'TipAmount')).toBe(tips.totals.TipAmount)
    expect(subtract(total([totals], ...methods), tips.totals.TipAmount)).toBe(
      sum(home.CashTotalAmount, home.ConsumeTotalAmount),
    )
    expect(Number(totals.DebitCardMoney)).toBe(home.ConsumeTotalAmount)
  })

  it('credit the employees with what the home shows', async () => {
    const { query, home } = await reports
    const [details, summary, tips, pay] = await Promise.all(
      ['APP_PerformanceEmployee', 'APP_PerformanceEmployeeSummary', 'APP_EmployeeTipReport', 'APP_EmployeeBonus'].map(
        async (name) => (await query(name)).rows,
      ),
    )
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
    for (const [figure, sums] of Object.entries(agreeing)) expect(sums, figure).toEqual(sums.map(() => home[figure]))
  })

  it('come to one gross profit by line, goods, day and store, on the goods that were sold', async () => {
    const { query, object, home } = await reports
    const goods = (await object('APP_ReportGoodsConsume')).$2
    for (const kind of ['Detail', 'Goods', 'Summary', 'Store']) {
      const { rows, totals } = await query(`APP_GoodsGrossProfit${kind}Std`)
      for (const field of ['NetQty', 'NetSaleAmount', 'NetCostAmount', 'GrossProfit']) {
        expect(total(rows, field), `${kind} ${field}`).toBe(totals[field])
      }
      expect([totals.NetQty, totals.NetSaleAmount]).toEqual([total(goods, 'Qtys'), total(goods, 'SumPrice')])
    }
    expect(total((await object('APP_ReportServiceConsume')).$2, 'Qtys')).toBe(home.Items)
  })
})

it('has takings, credits and costs in the seeded month that these tests compare', async () => {
  const { query, home } = await reportsOf(accounts.salon.owner, lastMonth)
  const { totals } = await query('APP_GoodsGrossProfitStoreStd')
  for (const figure of [home.CashTotalAmount, home.WorkCashTotalAmount, home.TipAmount, totals.NetCostAmount]) {
    expect(figure).toBeGreaterThan(0)
  }
})

it('keeps costs and the pay of colleagues from an employee, whoever he says that he is', async () => {
  const owner = await reportsOf(accounts.salon.owner, lastMonth)
  const { query } = await reportsOf(accounts.salon.employee, lastMonth)
  const profit = await query('APP_GoodsGrossProfitDetailStd', { MerchantOperatorID: owner.EmployeeID })
  expect(profit.rows.length).toBeGreaterThan(0)
  expect(JSON.stringify(profit)).not.toMatch(/NetCostAmount|Gross/)
  expect((await owner.query('APP_EmployeeBonus')).rows.length).toBeGreaterThan(1)
  expect((await query('APP_EmployeeBonus', { EmployeeID: '-1' })).rows).toHaveLength(1)
})
