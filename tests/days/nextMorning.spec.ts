/*
 * Takes an open table from 21:30 to 09:30 of the next day and pays it then. Revenue is read before
 * and after the change of clock, so that the evening's sales can be told from those of the
 * morning.
 */
import { accounts } from '@/demo-backend/accounts'
import { tableCard } from '../catering/tables'
import { answer, audit, expect, front, logInAs, restart, setClock, tap, test, type Page } from '../support'
import { amountIn, backHome, figure, money, openEntry } from './steps'

test.use({ moment: '2026-10-14T21:30:00+08:00' })

async function revenueToday(page: Page) {
  // Only works while the home page shows the month, as it does after signing in and after a
  // restart. The choice of today then stays in place.
  await figure(page, 'This month').click()
  const calendar = page.frameLocator('iframe[title^=CalendarClass_]')
  await calendar.getByRole('button', { name: 'Today' }).click()
  await calendar.getByRole('button', { name: 'Confirm' }).click()
  await expect(figure(page, 'Today')).toBeVisible()
  return amountIn(figure(page, 'Store revenue'))
}

test('a table that was still open in the evening is paid in the morning, and counts for the new day', async ({
  page,
}) => {
  await logInAs(page, accounts.restaurant.manager)
  expect(await revenueToday(page)).toBeGreaterThan(0)

  // The clock moves before the restart, so the app comes up on the new day, and revenue starts at
  // 0.
  await setClock(page.context(), '2026-10-15T09:30:00+08:00')
  await restart(page)
  expect(await revenueToday(page)).toBe(0)
  await openEntry(page, 'Table order')
  await tableCard(page, 'A1').click()
  const owed = await amountIn(front(page).getByText(/^¥.*Amount due/))
  await tap(page, 'Settle bill')
  // Set to 0 so that cash alone covers the bill.
  await front(page).getByLabel('Scan to pay').fill('0')
  await front(page).getByLabel('Cash').fill(String(owed))
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)
  await expect(tableCard(page, 'A1')).toContainText('Available')
  await backHome(page)
  await expect(figure(page, 'Store revenue')).toContainText(money(owed))
  expect(await audit(page)).toEqual([])
})
