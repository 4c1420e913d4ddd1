/*
 * Browser tests of what the report screens share: paging, filters, retries, date ranges and the
 * way amounts are shown. Some run on the demo data, while others answer the query themselves to
 * fix the rows or the moment at which they arrive. Where the request matters as much as the
 * screen, a recorder collects the parameters sent, and the test polls it after each action.
 */
import { accounts } from '@/demo-backend/accounts'
import { expect, front, HOME, inPage, logInAs, loseRequest, open, post, tap, test, type Page } from '../support'

/** The parameters of each request for this query from now on. */
function asked(page: Page, name: string) {
  // The caller gets this array at once and it goes on filling, so recording has to begin before
  // the screen is opened and later entries have to be polled for.
  const queries: Array<Record<string, string>> = []
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url())
    // The slash makes the whole last part of the path match, not just a name with the same ending.
    if (pathname.endsWith(`/${name}`)) queries.push(Object.fromEntries(searchParams))
  })
  return queries
}

test('receipts turn page by page, and every filter starts again at the first', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const queries = asked(page, 'APP_Receive')
  const rows = front(page).locator('tbody tr')
  await open(page, 'report_store_index')
  await loseRequest(page, 'APP_PayDesc')
  await front(page).getByText('Payment reconciliation').click()
  await tap(page, 'Last month')
  // Waiting for the rows first gives the next check its meaning: a column is also absent while
  // nothing has loaded.
  await expect(rows).toHaveCount(10)
  await expect(front(page).getByRole('columnheader', { name: 'Card terminal' })).toHaveCount(0)
  await tap(page, 'Try again')
  await expect(front(page).getByRole('columnheader', { name: 'Card terminal' })).toHaveCount(1)
  // The table has the width of the page, so the amounts show without scrolling sideways.
  const amount = await front(page).getByRole('columnheader', { name: 'Amount' }).boundingBox()
  const table = await front(page).getByRole('table').locator('..').boundingBox()
  expect(table!.x + table!.width).toBeGreaterThan(amount!.x + amount!.width)

  // The second page fails here. Trying again has to ask for that same page, hence start 10 and not
  // 0, and EmployeeID is -1 as long as nobody is chosen.
  await loseRequest(page, 'APP_Receive')
  await tap(page, 'Next')
  await expect(rows).toHaveCount(0)
  await tap(page, 'Try again')
  await expect(rows).toHaveCount(10)
  expect(queries.at(-1)).toMatchObject({ start: '10', EmployeeID: '-1' })

  await front(page).getByText('Search', { exact: true }).click()
  await expect.poll(() => queries.at(-1)).toMatchObject({ start: '0' })
  await tap(page, 'Next')
  await expect.poll(() => queries.at(-1)).toMatchObject({ start: '10' })

  // The name comes from a row on the screen, so filtering by it is sure to leave at least one
  // receipt.
  const payee = await rows.first().locator('td').nth(1).innerText()
  await front(page).getByLabel('Received by').first().click()
  await front(page).getByRole('option', { name: payee }).click()
  await expect.poll(() => queries.at(-1)).toMatchObject({ start: '0', EmployeeID: expect.not.stringMatching('-1') })
  await expect(rows.first()).toContainText(payee)
  // Looks for rows that lack the name, which covers the whole page and not just its first row.
  await expect(rows.filter({ hasNotText: payee })).toHaveCount(0)

  await front(page).getByRole('searchbox').first().fill('nobody at all')
  await front(page).getByText('Search', { exact: true }).click()
  await expect(front(page).getByText('No payments found')).toBeVisible()
  await front(page).getByRole('searchbox').first().clear()
  await expect(rows.first()).toContainText(payee)

  // A text that stands in the field counts for the next range, also if it was never submitted.
  await front(page).getByRole('searchbox').first().fill('typed only')
  await tap(page, 'Today')
  await expect.poll(() => queries.at(-1)).toMatchObject({ UserName: 'typed only' })
})

test('a payment method without a name keeps its takings in the reconciliation', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await post(page, 'PC_PayDescModify', {})
  await open(page, 'report_store_receive_index')
  await tap(page, 'Last month')
  // With no name to show, the column is headed by a numbered fallback.
  await expect(front(page).getByRole('columnheader', { name: 'Payment method 1' })).toHaveCount(1)
  await expect(front(page).getByRole('columnheader', { name: 'Payment method 8' })).toHaveCount(0)
  await expect(
    front(page)
      .getByText(/^Payment method 1/)
      .first(),
  ).toBeVisible()
})

test('a report follows its opener’s range, and never shows a late answer under another', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  // The promise runs its callback at once, so release already holds the real resolver when the
  // route below is set up.
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/APP_PerformanceEmployee?*', async (route) => {
    const BegDate = new URL(route.request().url()).searchParams.get('BegDate')
    // Only the answer for the first range is held back; later ones go out immediately. Each row
    // carries the date it was asked for, which tells on the screen whose answer is shown. The
    // comparison also needs the request to send the date without the time given on opening.
    if (BegDate === '2024-03-05') await held
    const data = { StdQuery: [{ EmployeeName: `From ${BegDate}` }], StdQuerySum: { RowsCount: 1 } }
    await route.fulfill({ json: { success: true, data } })
  })
  await open(page, 'report_employee_performance_index', { BegDate: '2024-03-05 08:00:00', EndDate: '2024-03-09' })
  await expect(front(page).getByText('2024-03-05 ~ 2024-03-09')).toBeVisible()

  // The second event has no dates and must leave the range of the first one in place.
  await inPage(page, HOME, (shell) => {
    shell.events.send('report_employee_performance_date_change', { BegDate: '2024-04-01', EndDate: '2024-04-02' })
    shell.events.send('report_employee_performance_date_change', {})
  })
  await expect(front(page).getByText('From 2024-04-01')).toBeVisible()
  // Listening starts before the release, or the answer could pass unnoticed. The checks after it
  // then run with the outdated answer already delivered.
  const late = page.waitForResponse(/BegDate=2024-03-05/)
  release()
  await late
  await expect(front(page).getByText('2024-04-01 ~ 2024-04-02')).toBeVisible()
  await expect(front(page).locator('tbody tr')).toHaveText([/From 2024-04-01/])
})

test('pay is shown by month, without the parts that are zero', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const queries = asked(page, 'APP_EmployeeBonus')
  // Amounts arrive as numbers or as text with thousands separators. The tip of 0.004 rounds to
  // 0.00 and has to be left out, whereas the negative -5 stays: 1250.50 - 5.00 = 1245.50.
  const StdQuery = [
    { EmployeeID: 1, UserName: 'Busy', TotalAmount: '1,245.5', SaleAmount: '1,250.5', WorkCash: -5, TipAmount: 0.004 },
    { EmployeeID: 2, UserName: '', TotalAmount: 0 },
  ]
  await page.route('**/APP_EmployeeBonus?*', (route) => route.fulfill({ json: { success: true, data: { StdQuery } } }))
  await open(page, 'report_employee_bonus_index')
  await expect(front(page).locator('article')).toHaveText([
    /^BusyCommission pay\s*1245.50Sales commission1250.50Service cash commission-5.00$/,
    /^Unnamed employeeNo commission this month/,
  ])
  // Confirming the month that is already set asks once more with the same parameters, so exactly
  // two equal requests are expected.
  await front(page).getByLabel('Month').first().click()
  await tap(page, 'Confirm')
  await expect
    .poll(() => queries)
    .toEqual([expect.objectContaining({ Month: expect.stringMatching(/^\d{4}-\d\d$/) }), queries[0]])
})
