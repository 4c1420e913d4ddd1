/*
 * Tests how body measurements are entered, listed and charted. `memberWeighed` logs in and creates
 * a member whose weights follow from the day, so a value on the page tells which day it belongs
 * to. `save` and `pickDay` then operate the form in the front window, while the recorded posts
 * show what was really sent.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  askRecord,
  currentSession,
  expect,
  front,
  logInAs,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  tap,
  test,
  windows,
  type Page,
} from '../support'

/** A new member who was weighed on the first days of May 2025: 51 kg on the 1st, 52 kg on the 2nd, and so on. */
async function memberWeighed(page: Page, days: number) {
  await logInAs(page, accounts.salon.owner)
  const member = {
    UserName: 'Ada Lane',
    Mobile: '+12025550199',
    MemberNO: 'A77',
    StoreID: (await currentSession(page)).storeID,
  }
  const { MemberID } = await post(page, 'App_V2MemberAdd', member)
  // With 0 days the loop posts nothing and the member has no history. Day 3 is padded to
  // 2025-05-03 and gets 53 kg; days beyond 31 would not be dates.
  for (let day = 1; day <= days; day++) {
    const ChargeDay = `2025-05-${String(day).padStart(2, '0')}`
    await post(page, 'App_MemberBodyModify', { MemberID, ChargeDay, Body1: 50 + day, Body4: 70 })
  }
  return { MemberID, UserName: member.UserName }
}

async function save(page: Page) {
  await tap(page, 'Save')
  // Waiting starts before the prompt is answered; otherwise a quick response could be missed.
  await Promise.all([page.waitForResponse(/App_MemberBodyModify/), answer(page)])
  await expect(front(page).getByText(/^Saving/)).toHaveCount(0) // until then the page ignores Back
}

async function pickDay(page: Page, day: number) {
  await front(page).getByLabel('Measurement date').click()
  // Without the exact match, 2 would also find 12 or 20.
  await front(page).getByRole('dialog').getByText(String(day), { exact: true }).click()
  await tap(page, 'Confirm')
}

test('records the first measurements of a member', async ({ page }) => {
  const member = await memberWeighed(page, 0)
  const posts = postsOf(page, 'App_MemberBodyModify')
  const latest = await open(page, 'member_detail_bodyDesc_index', member)
  await expect(latest.getByText('No body measurements recorded')).toBeVisible()
  await tap(page, 'Add measurement')
  await front(page).getByLabel('Weight (kg)').fill('52.5')
  // Typed key by key, so the field has to cope with a lone minus sign on the way to -3.
  await front(page).getByLabel('Waist (cm)').pressSequentially('-3')
  await front(page).getByLabel('Hips (cm)').fill('0')
  await save(page)

  // The Swedish format gives year-month-day, and evaluating it in the browser uses the page's time
  // zone.
  const ChargeDay = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  // A zero is a value and is posted, while fields left untouched are not sent.
  expect(posts).toEqual([{ MemberID: member.MemberID, ChargeDay, Body1: 52.5, Body4: -3, Body5: 0 }])
  expect(await windows(page)).toContain('member_detail_bodyDesc_modify')
  await pressBack(page)
  await expect(latest.getByRole('main')).toContainText(/Weight \(kg\)\s*52\.5/)
})

for (const timezoneId of ['Pacific/Auckland', 'America/Los_Angeles']) {
  test.describe(timezoneId, () => {
    // At this moment it is midnight at the start of 21 May in Auckland and 05:00 on 20 May in Los
    // Angeles, so a day shifted by the time zone would show up.
    test.use({ timezoneId, moment: '2025-05-20T12:00:00Z' }) // the calendar opens at today

    test('values are only ever saved under their own day', async ({ page }) => {
      const { MemberID } = await memberWeighed(page, 3)
      const posts = postsOf(page, 'App_MemberBodyModify')
      const form = await open(page, 'member_detail_bodyDesc_modify', { MemberID, ChargeDay: '2025-05-01' })
      const weight = form.getByLabel('Weight (kg)')
      await expect(weight).toHaveValue('51')

      await loseRequest(page, 'App_MemberBody')
      // Loading the 2nd fails, so the form must stay on the 1st: the save that follows posts 51
      // under 2025-05-01.
      await Promise.all([page.waitForEvent('requestfailed'), pickDay(page, 2)])
      await save(page)
      await pickDay(page, 3)
      await expect(weight).toHaveValue('53')
      await form.getByLabel('Waist (cm)').fill('')
      await save(page)

      expect(posts).toEqual([
        { MemberID, ChargeDay: '2025-05-01', Body1: '51', Body4: '70' },
        { MemberID, ChargeDay: '2025-05-03', Body1: '53' },
      ])
      const { $2: history } = await askRecord(page, 'App_MemberBodyReport', { MemberID })
      // The newest day comes first. The waist is gone from it, so a save replaces the day's record
      // instead of merging into it.
      expect(history[0]).toEqual({ MemberID, ChargeDay: '2025-05-03', Body1: '53' })
    })
  })
}

test('the history is a table and a chart of eight days at a time', async ({ page }) => {
  const member = await memberWeighed(page, 12)
  const latest = await open(page, 'member_detail_bodyDesc_index', member)
  await expect(latest.getByRole('main')).toContainText(/2025-05-12\s*Weight \(kg\)\s*62/)
  await tap(page, 'View trends')
  const report = front(page)
  // Twelve days and the header row.
  await expect(report.getByRole('row')).toHaveCount(13)
  await expect(report.getByText('No more results')).toBeVisible()

  await report.getByRole('tab', { name: 'Chart' }).click()
  const slider = report.getByRole('slider')
  // The chart opens on the latest eight of the twelve days, the 5th to the 12th; slider position 0
  // moves it to the first eight.
  await expect(slider).toHaveAttribute('aria-valuetext', '2025-05-05 – 2025-05-12')
  await slider.fill('0')
  await expect(slider).toHaveAttribute('aria-valuetext', '2025-05-01 – 2025-05-08')

  await report.getByRole('tab', { name: 'Table' }).click()
  // 54 kg was measured on the 4th, so this cell has to open the form for that day.
  await report.getByRole('cell', { name: '54', exact: true }).click()
  await expect(front(page).getByLabel('Measurement date')).toHaveValue('2025-05-04')
  const weight = front(page).getByLabel('Weight (kg)')
  await expect(weight).toHaveValue('54')
  await weight.fill('55.5')
  await save(page)
  await pressBack(page)
  // The table under the form must have taken up the new value by itself, without being opened
  // again.
  await expect(report.getByRole('cell', { name: '55.5' })).toBeVisible()
})
