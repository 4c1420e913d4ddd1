/*
 * Adds members through the form and checks both what the backend stores and which window follows.
 * Names, numbers and mail addresses are tried in a Chinese and a foreign shop, and the top-up, the
 * QR payment, the picker and the plate photo each have a test of their own. Lost requests and
 * answers are arranged before the step they are to hit. After saving, the tests ask the backend
 * for the member by number instead of relying on the form.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, audit, expect, front, logInAs, loseAnswer, open, postsOf, tap, test, toast } from '../support'
import { control, loseRequest, now, tellAcquirer, windows, type Page } from '../support'
import { field, membersNamed, pickDay, saveAndConfirm } from './editing'

const ADD = 'App_V2MemberAdd'
const WITH_TOP_UP = { MemberAddPageAddDebitCard: '1' }

/**
 * The name is typed key by key, so the field handles it as it grows; the number is set in one go.
 */
async function fillIn(page: Page, name: string, mobile: string) {
  await field(page, 'Member name').pressSequentially(name)
  await field(page, 'Mobile number').fill(mobile)
}

// The same steps run in both shops with different expected results. The China case drops the space
// from the name and from the number; abroad, "(415) 555-0199" is stored as digits with a leading
// 1.
for (const { where, timezoneId, account, mobile, stored } of [
  {
    where: 'in China',
    timezoneId: 'Asia/Shanghai',
    account: accounts.beauty,
    mobile: '139 1234 5678',
    stored: { UserName: 'ZoeKim', Mobile: '13912345678' },
  },
  {
    where: 'abroad',
    timezoneId: 'America/Los_Angeles',
    account: accounts.salon,
    mobile: '(415) 555-0199',
    stored: { UserName: 'Zoe Kim', Mobile: '14155550199' },
  },
]) {
  test.describe(where, () => {
    test.use({ timezoneId })

    test('a member is added with the picked birthday, and a card sale follows', async ({ page }) => {
      await logInAs(page, account.owner)
      const posts = postsOf(page, ADD)
      await open(page, 'member_add_index')
      await fillIn(page, 'Zoe Kim', mobile)
      await field(page, 'Birthday').click()
      const opensAt = await front(page).locator('[data-day][aria-pressed=true]').getAttribute('data-day')
      // With a precision of -0.5 the allowed difference is half the square root of 10, about 1.58.
      // So 19, 20 and 21 years pass and 22 fails.
      expect((await now(page)).getFullYear() - Number(opensAt!.slice(0, 4))).toBeCloseTo(20, -0.5)
      // Takes the first day of the month already on show, because pickDay does not turn pages:
      // 2005-06-17 gives 2005-06-01.
      const Birth = `${opensAt!.slice(0, 7)}-01`
      await pickDay(page, Birth)
      await field(page, 'Membership tier').click()
      await front(page).getByRole('option').nth(2).click()
      await saveAndConfirm(page)
      await answer(page, 'Open prepaid card')

      await expect.poll(() => windows(page)).toEqual(['root', 'order_debitcard_add_index'])
      // Index 2 is the same third entry that was picked from the options above, so both lists must
      // keep the same order.
      const { GradeDesc } = (await ask(page, 'MemberGradeStd'))[2]
      expect(await membersNamed(page, stored.Mobile)).toMatchObject([{ ...stored, Birth, GradeDesc }])
      expect(posts).toMatchObject([{ GradeDesc }])
      // The mail address may be part of the request only abroad; in China even an empty one must
      // be left out.
      expect('Mail' in posts[0]!).toBe(where === 'abroad')
    })
  })
}

test('abroad, a missing or bad number and a bad address keep the form from being saved', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const screen = await open(page, 'member_add_index')
  // This field appears only once its settings have loaded, and saving earlier would test an
  // unfinished form.
  await field(page, 'Mobile number').waitFor()
  await tap(page, 'Save')
  await expect(screen.getByText('Enter a mobile number')).toBeVisible()
  await field(page, 'Mobile number').fill('123')
  await field(page, 'Email').fill('zoe@home')
  await tap(page, 'Save')
  // An array asks for exactly these two messages in this order, so a further message would fail
  // the test as well.
  await expect(screen.locator('.van-field__error-message')).toHaveText([/valid.*number/, 'Enter a valid email address'])
  await expect(page.getByRole('button', { name: 'Confirm' })).toHaveCount(0)
})

test('fields whose settings failed to load can be asked for again, and what was typed stays', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  // Has to be set before the page opens, since the settings are asked for on opening.
  await loseRequest(page, 'MemberNOEnabled')
  const screen = await open(page, 'member_add_index')
  await field(page, 'Member name').fill('Zoe')
  await tap(page, 'Try again')
  await expect(field(page, 'Mobile number')).toBeVisible()
  await expect(field(page, 'Member name')).toHaveValue('Zoe')
  await expect(screen.getByRole('button', { name: 'Try again' })).toHaveCount(0)
})

test('an opening top-up must be paid in full, and a lost answer books it once', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  await open(page, 'member_add_index', WITH_TOP_UP)
  await field(page, 'Member name').fill('Zoe')
  await field(page, 'Top-up amount').fill('300')
  await field(page, 'Services: % to pay').fill('80')
  // One short of the top-up of 300, so the form must refuse it before anything is sent.
  await field(page, 'Cash').fill('299')
  await field(page, 'Mobile number').fill('13912345678')
  await tap(page, 'Save')
  await expect(toast(page, 'The amount received must be exactly 300')).toBeVisible()

  await field(page, 'Cash').fill('300')
  // The first save reaches the backend but its answer is lost. The user closes the message and
  // saves again, and the checks below still expect one member with one card of 300.
  await loseAnswer(page, ADD)
  await saveAndConfirm(page)
  await page.getByRole('alertdialog').getByRole('button').click()
  await saveAndConfirm(page)
  await expect(page.getByText('Zoe’s prepaid card was topped up successfully')).toBeVisible()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root', 'order_debitcard_consume_index'])

  const members = await membersNamed(page, '13912345678')
  expect(members).toHaveLength(1)
  const cards = await ask(page, 'APP_MemberDebitCard', { MemberID: members[0].MemberID })
  // Only the rate for services was filled in, so goods stay at 100 percent.
  expect(cards).toMatchObject([{ Amount: 300, ProjectDiscount: 80, GoodsDiscount: 100 }])
  expect(await audit(page)).toEqual([])
})

test('a QR part is collected, even if the opener waits for the member', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  await tellAcquirer(page, 'waiting')
  await open(page, 'member_add_index', { ...WITH_TOP_UP, addAfterCallback: 1 })
  await fillIn(page, 'Zoe', '13912345678')
  await field(page, 'Top-up amount').fill('50')
  await field(page, 'Cash').fill('20')
  // Together with the 20 in cash this makes up the 50. As the acquirer is still waiting, the
  // window that collects the code must be open after the form has closed.
  await field(page, 'QR').fill('30')
  await saveAndConfirm(page)
  await expect.poll(() => windows(page)).not.toContain('member_add_index')
  expect(await windows(page)).toContain('order_qrcode_pay_reverseScan')
})

test('a member who is added from the picker goes into the sale, after a taken number was refused', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  // Borrows the number of an existing member, so the first save is bound to be refused.
  const taken = (await membersNamed(page, '1390000'))[0].Mobile
  const sale = await open(page, 'order_quickDebitCardAdd_index')
  await sale.getByText('Member name').click()
  await tap(page, 'Add member')
  await fillIn(page, 'Zoe', taken)
  await saveAndConfirm(page)
  await expect(toast(page, `Another member has the number ${taken}.`)).toBeVisible()

  // Only the number is changed; the name typed before the refusal must still be there, as the sale
  // shows it below.
  await field(page, 'Mobile number').fill('13912345678')
  await saveAndConfirm(page)
  await expect(sale.getByText('Zoe - 13912345678')).toBeVisible()
  // The picker and the form must both have closed, leaving the sale on top.
  expect(await windows(page)).toEqual(['root', 'order_quickDebitCardAdd_index'])
})

test('a car’s plate is read from a photo, without opening the keyboard', async ({ page }) => {
  await logInAs(page, accounts.carCare.owner)
  const screen = await open(page, 'member_add_index')
  await fillIn(page, 'Zoe', '13912345678')
  // A blank canvas serves as the photo. It is made inside the page, because document exists only
  // there.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await tap(page, 'Scan automatically')
  await answer(page, 'Camera')
  await expect(field(page, 'License plate')).toHaveValue(/^江A/)
  await expect(screen.getByRole('dialog', { name: 'Plate no.' })).toHaveCount(0)
  // The rest of the plate is not known beforehand, so the value shown is remembered and compared
  // with the stored one.
  const PlateNum = await field(page, 'License plate').inputValue()
  await saveAndConfirm(page)
  await expect(page.getByText('Open a card or package now?')).toBeVisible()
  await answer(page, 'Cancel')
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(await membersNamed(page, '13912345678')).toMatchObject([{ PlateNum }])
})
