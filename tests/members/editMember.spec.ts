/*
 * Changes existing members and their logs through the pages and compares the result with what the
 * backend returns. Most tests add a member of their own, open one page with its parameters, save,
 * and then look the record up again. Failures are part of the plan: pages that could not load must
 * not offer saving, lost answers and requests must leave the data whole, and a colleague's change
 * must survive. Dates are tried in time zones at both ends of the day.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, control, expect, front, logInAs, loseAnswer, loseRequest, open, post } from '../support'
import { askRecord, postsOf, pressBack, tap, test, toast, windows, type Page } from '../support'
import { field, membersNamed, newMember, pickDay, recentServiceLog, saveAndConfirm } from './editing'

/**
 * The search may return other members with "Mary" in their record; the blank after the name picks
 * the one from newMember. It still fits after the change to "Mary Jo Lee".
 */
const stored = async (page: Page) =>
  (await membersNamed(page, 'Mary')).find(({ UserName }) => UserName.startsWith('Mary '))
/**
 * The exact match matters: "Delete" must not find "Delete 1", which belongs to a picture.
 */
const button = (page: Page, name: string) => front(page).getByRole('button', { name, exact: true })
const expectClosed = (page: Page) => expect.poll(() => windows(page)).toEqual(['root'])

/**
 * Uses a blank canvas as the camera's picture and takes the first free place for it. It returns
 * only when the picture can be deleted again, so a following save includes it.
 */
async function addPicture(page: Page) {
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await button(page, 'Add image').first().click()
  await answer(page, 'Camera')
  await expect(button(page, 'Delete 1').first()).toBeVisible()
}

test('in China, store, owner and notes change, and the name and the hidden number stay', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const posts = postsOf(page, 'APP_MemberModify')
  const screen = await open(
    page,
    'member_detail_modify',
    await newMember(page, { Mobile: '13912345678', MemberNO: 'A 1' }),
  )
  // Leaves the form without an account owner, which the save must then refuse.
  await tap(page, 'Clear')
  await tap(page, 'Save')
  await expect(screen.getByText('Select an account owner')).toBeVisible()

  await field(page, 'Account owner').click()
  await screen.getByRole('tab').last().click()
  const owner = screen.getByRole('option').last()
  // The name is read before the click, because the options disappear with the dialog.
  const EmpUserName = (await owner.innerText()).trim()
  await owner.click()
  await expect(screen.getByRole('dialog')).toBeHidden()
  await field(page, 'Home store').click()
  await screen.getByRole('option').last().click()
  const StoreDesc = await field(page, 'Home store').inputValue()
  await field(page, 'Notes').pressSequentially('Likes tea')
  await saveAndConfirm(page)
  await expect(page.getByText('Saved successfully. Return to the previous page?')).toBeVisible()
  await answer(page)

  await expectClosed(page)
  const unchanged = { UserName: 'Mary Ann Lee', MemberNO: 'A 1', Mobile: '13912345678' }
  expect(await stored(page)).toMatchObject({ ...unchanged, EmpUserName, StoreDesc, Memo: 'Likes tea' })
  // The request must not mention a mail address at all in this shop.
  expect(posts[0]).not.toHaveProperty('Mail')
})

test('abroad, the address can be cleared, and the form can be saved again after staying', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await open(page, 'member_detail_modify', await newMember(page, { Mobile: '14155550199', Mail: 'mary@mail.example' }))
  await expect(field(page, 'Mobile number')).toHaveValue('(415) 555-0199')
  // Two rounds on the same open form: answering Cancel stays on the page, so the second save
  // starts from the state the first one left. The blanks around the name must not be stored.
  for (const [name, typed] of [
    ['Email', ''],
    ['Member name', ' Mary Jo Lee '],
  ] as const) {
    await field(page, name).fill(typed)
    await saveAndConfirm(page)
    await expect(page.getByText('Saved successfully.')).toBeVisible()
    await answer(page, 'Cancel')
  }
  expect(await stored(page)).toMatchObject({ UserName: 'Mary Jo Lee', Mail: '', Mobile: '14155550199' })
})

test('saving the profile keeps what a colleague has changed in the meantime', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const member = await newMember(page, { Mobile: '14155550199' })
  await open(page, 'member_detail_modify', member)
  // The form must hold the old number before the colleague changes it. Otherwise it would load the
  // new one and the test would prove nothing.
  await expect(field(page, 'Mobile number')).toHaveValue('(415) 555-0199')
  // Goes straight to the backend, so the open form does not hear of it. Saving the notes must not
  // write the old number back.
  await post(page, 'APP_MemberModify', { MemberID: member.MemberID, Mobile: '14155550123' })
  await field(page, 'Notes').fill('Likes tea')
  await saveAndConfirm(page)
  await expect(page.getByText('Saved successfully.')).toBeVisible()
  expect(await stored(page)).toMatchObject({ Mobile: '14155550123', Memo: 'Likes tea' })
})

for (const [name, request, save] of [
  ['member_detail_modify', 'APP_V2MemberModify', 'Save'],
  ['member_detail_grade_index', 'APP_V2MemberDetailGrade', 'Save'],
  ['member_detail_platenum_platenum', 'APP_V2MemberDetailPlatenum', 'Add License Plate'],
] as const) {
  test(`${name} cannot save until it has loaded`, async ({ page }) => {
    await logInAs(page, accounts.carCare.owner)
    await loseRequest(page, request)
    await open(page, name, await newMember(page))
    const retry = front(page).getByRole('button', { name: 'Try again' })
    await expect(retry).toBeVisible()
    // Saving a form that never loaded could overwrite the record with empty values, so the button
    // has to be missing until the retry succeeds.
    await expect(button(page, save)).toHaveCount(0)
    await retry.click()
    await expect(button(page, save)).toBeVisible()
  })
}

test('a reply without a record counts as failed, and a merchant without grades sees that there are none', async ({
  page,
}) => {
  await logInAs(page, accounts.salon.owner)
  // Each request takes the next record. The null makes the page offer another try although the
  // reply says success; the second has an empty list of grades.
  const records = [null, { GradeNO: null, GradeBegDate: null, GradeEndDate: null, $1: [] }]
  await page.route(/APP_V2MemberDetailGrade/, (route) =>
    route.fulfill({ json: { success: true, data: records.shift() } }),
  )
  const screen = await open(page, 'member_detail_grade_index', await newMember(page))
  await tap(page, 'Try again')
  await field(page, 'Member benefits').click()
  await expect(screen.getByRole('dialog').getByText('No data')).toBeVisible()
})

// These zones lie 14 hours ahead of UTC and 11 behind it. Midnight on 2024-03-01 in the first is
// still February 29 in UTC, and midnight UTC is still February 29 in the second, so a detour
// through UTC would shift a picked day.
for (const timezoneId of ['Pacific/Kiritimati', 'Pacific/Pago_Pago']) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId })

    test('a grade is saved with the picked days, and cannot end before it begins', async ({ page }) => {
      await logInAs(page, accounts.salon.owner)
      const member = await newMember(page)
      // The grade begins on March 10, so an end on March 1 must be refused. Once the start is
      // moved to March 1 as well, the same day for both is allowed.
      await post(page, 'App_V2ModifyMember', { ...member, GradeBegDate: '2024-03-10', GradeEndDate: '2030-01-01' })
      await open(page, 'member_detail_grade_index', member)
      await field(page, 'Member benefits').click()
      await front(page).getByRole('option', { name: 'Gold' }).click()
      await field(page, 'end date').click()
      await pickDay(page, '2024-03-01')
      await tap(page, 'Save')
      await expect(page.getByText('The end date cannot be earlier than the start date')).toBeVisible()
      await answer(page)

      await field(page, 'start date').click()
      await pickDay(page, '2024-03-01')
      await saveAndConfirm(page)
      await expectClosed(page)
      const days = { GradeBegDate: '2024-03-01', GradeEndDate: '2024-03-01' }
      expect(await stored(page)).toMatchObject({ GradeDesc: 'Gold', ...days })
    })
  })
}

test('tags, a date, a text and a picture are saved one by one and show in the portrait', async ({ page }) => {
  await logInAs(page, accounts.salon.employee)
  const portrait = await open(page, 'member_detail_tags', await newMember(page))
  const tag = (name: string) => front(page).getByRole('checkbox', { name })
  const chips = portrait.locator('.chip')
  // Listens before clicking, so a quick response is not missed, and lets the next click come only
  // after the tags have been answered.
  async function toggle(name: string) {
    await Promise.all([page.waitForResponse(/APP_V2MemberTags\?/), tag(name).click()])
  }

  await portrait.getByText('About the customer').click()
  // Touching the explanation must only show it and leave the tag unticked.
  await tap(page, 'A customer for more than three years')
  await expect(toast(page, 'A customer for more than three years')).toBeVisible()
  await expect(tag('Known for years')).not.toBeChecked()
  // Student is set and taken back again, so only Online remains.
  for (const name of ['Student', 'Online', 'Student']) await toggle(name)
  await expect(button(page, 'Clear')).toHaveCount(0)
  await tap(page, 'Edit')
  const day = (await front(page).locator('[data-day]').first().getAttribute('data-day'))!
  await pickDay(page, day)
  await answer(page)
  await expect(button(page, 'Clear')).toBeVisible()
  await pressBack(page)
  // The tag and the date make two entries, which is also what the counter "2 / 10" below says.
  await expect(chips).toHaveText(['Online', day])
  await expect(portrait.getByText('2 / 10')).toBeVisible()

  await portrait.getByText('Likes and dislikes').click()
  await field(page, 'Enter To avoid').pressSequentially('No nuts ')
  await Promise.all([page.waitForResponse(/APP_V2MemberTags\?/), saveAndConfirm(page)])
  await Promise.all([page.waitForResponse(/APP_V2MemberTags\?/), addPicture(page)])
  // There is room for one picture here, so the button disappears once it is in.
  await expect(button(page, 'Add image')).toHaveCount(0)
  await pressBack(page)
  await expect(portrait.locator('dd img')).toHaveCount(1)

  await portrait.getByText('About the customer').click()
  await expect(tag('Online')).toBeChecked()
  await tap(page, 'Clear')
  await answer(page)
  await expect(button(page, 'Clear')).toHaveCount(0)
  await pressBack(page)
  // The cleared date is gone, while the tag and the note, without its trailing blank, remain.
  await expect(chips).toHaveText(['Online', 'No nuts'])
})

test('plates are added, changed and deleted, and none is lost after a lost answer', async ({ page }) => {
  await logInAs(page, accounts.carCare.employee)
  const screen = await open(page, 'member_detail_platenum_platenum', await newMember(page, { PlateNum: '京A12345' }))
  const keyboard = screen.getByRole('dialog', { name: 'Plate no.' })
  async function type(keys: string) {
    // The keys are pressed one by one and Done closes the keyboard. An empty text presses Done
    // alone.
    for (const name of [...keys, 'Done']) await keyboard.getByRole('button', { name, exact: true }).last().click()
    await expect(keyboard).toBeHidden()
  }
  async function addByHand(keys: string) {
    await tap(page, 'Add License Plate')
    await answer(page, 'Enter manually')
    await type(keys)
  }

  // The plate is saved but its answer is lost. The page must nevertheless show two plates, or the
  // next save could drop the new one.
  await loseAnswer(page, 'APP_V2MemberPlatenumModify')
  await addByHand('沪B888')
  await expect(screen.getByRole('heading')).toHaveCount(2)
  // Nothing new is typed, yet the message names 沪B888, so the keyboard must still hold the earlier
  // input.
  await addByHand('')
  await expect(toast(page, '沪B888 already exists and cannot be added again')).toBeVisible()
  await screen.getByRole('button', { name: '沪B888' }).click()
  // The keys are added to the plate that was opened: 沪B888 becomes 沪B88899.
  await type('99')
  // All plates share one field, separated by commas. It is polled because the page may still be
  // saving.
  await expect.poll(async () => (await stored(page)).PlateNum).toBe('京A12345,沪B88899')

  await button(page, 'Delete').first().click()
  await answer(page)
  await expect(screen.getByRole('heading')).toHaveCount(1)
  expect((await stored(page)).PlateNum).toBe('沪B88899')
})

test('a service log must meet the merchant’s demands, survives a failed save, and shows in the list', async ({
  page,
}) => {
  await logInAs(page, accounts.salon.owner)
  const { MemberID, ChargeDay } = await recentServiceLog(page)
  // The text has 9 characters without its trailing blanks and 12 with them, so a minimum of 10
  // refuses it only if the blanks do not count.
  const short = { MemberID, ChargeDay, Memo: 'Too short   ', BeforePic: '%5B%5D', AfterPic: '%5B%5D' }
  await post(page, 'APP_MemberServiceLogModify', short)
  await open(page, 'member_service_log_modify', { ...short, AfterPics: 'none' })
  // Saving is repeated until the message appears, with one second for each attempt, because the
  // page may not know the merchant's demands at once.
  await expect(async () => {
    await tap(page, 'Save')
    await expect(toast(page, 'Enter at least 10 characters')).toBeVisible({ timeout: 1000 })
  }).toPass()

  await field(page, 'Enter service care notes').clear()
  await field(page, 'Enter service care notes').pressSequentially('Dry skin at the temples ')
  await addPicture(page)
  // Set after the picture was added. The first save fails, and the second must still send the
  // notes and the picture.
  await loseRequest(page, 'APP_MemberServiceLogModify')
  await saveAndConfirm(page)
  await saveAndConfirm(page)
  await expect(page.getByText('Service care log saved')).toBeVisible()
  await answer(page)
  await expectClosed(page)

  const [log] = await ask(page, 'App_V2MemberServiceLog', { MemberID })
  // The picture went into the first place, so the one for afterwards stays empty and the list
  // shows exactly one image.
  expect(log).toMatchObject({ Memo: 'Dry skin at the temples', AfterPic: '%5B%5D' })
  const list = await open(page, 'member_service_log_index', { MemberID })
  await expect(list.locator('.log').filter({ hasText: log.Memo }).locator('img')).toHaveCount(1)
})

test('a follow-up log may be emptied', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const followUps = async (MemberID: string): Promise<Array<Record<string, string>>> =>
    (await askRecord(page, 'App_MemberOrderList_v3', { MemberID, start: 0, length: 10 })).$5
  // Not every log may be changed, so this goes through the members until one has a log that can.
  // It throws when there is none, which tells missing demo data apart from a failing page.
  async function changeableLog() {
    for (const { MemberID } of await ask(page, 'App_V2AllMember')) {
      const log = (await followUps(MemberID)).find(({ CanModify }) => CanModify)
      if (log) return { MemberID, log }
    }
    throw new Error('The demo data has no recent follow-up.')
  }

  const { MemberID, log } = await changeableLog()
  await open(page, 'member_track_log_modify', log)
  await expect(field(page, 'Enter follow-up notes')).toHaveValue(log.TrackMemo!)
  await field(page, 'Enter follow-up notes').fill('  ')
  await saveAndConfirm(page)
  await expect(page.getByText('After-sales follow-up saved')).toBeVisible()
  await answer(page)
  await expectClosed(page)
  // Blanks alone are stored as an empty note. Every other field of the log must come back
  // unchanged, apart from the picture field, which is expected to hold no pictures.
  expect(await followUps(MemberID)).toContainEqual({ ...log, TrackMemo: '', Pic: '%5B%5D' })
})
