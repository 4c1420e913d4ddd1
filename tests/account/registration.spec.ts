/*
 * Registers merchants through the two-step form, in China and abroad, by mobile number and by
 * mail, and signs in with each new account as proof. Every test starts on a freshly opened form,
 * and the helpers fill in the parts that the tests share. What the tests spell out themselves are
 * the mistakes, detours and lost answers along the way.
 */
import { accounts } from '@/demo-backend/accounts'
import { control, expect, lastCode, loseAnswer, pressBack, tap, test, toast } from '../support'
import {
  choose,
  chooseCountry,
  field,
  fillStore,
  finishRegistration,
  openRegistration,
  register,
  registration,
  sendCode,
  signInAs,
} from './registrationForm'

test.beforeEach(({ page }) => openRegistration(page))

/**
 * The store details common to all tests. Each test adds its own name.
 */
const shop = { industry: 'Retail', type: 'Convenience store', owner: 'Ann' }

test('a merchant in China registers by text message, after some mistakes, and signs in', async ({ page }) => {
  const form = registration(page)
  await form.getByRole('button', { name: 'Next' }).click()
  await expect(toast(page, 'Enter store name')).toBeVisible()
  await expect(form.getByPlaceholder('Enter store name')).toBeFocused()
  await fillStore(page, { ...shop, name: '街角小铺' })

  // The number is registered without a calling code, so no other one is offered.
  await form.getByRole('button', { name: 'Country code' }).click()
  // Given as an array, the expectation also demands that there is exactly one option.
  await expect(form.getByRole('option')).toHaveText([/\+86/])
  await form.getByRole('option').click()

  const mobile = form.getByPlaceholder('Enter mobile number')
  await mobile.fill(accounts.beauty.owner)
  // The number is already taken, yet the wrong verification code is what gets reported. The number
  // is judged only once that code is right.
  await sendCode(page, 'x')
  await expect(toast(page, 'The verification code is wrong.')).toBeVisible()
  await sendCode(page)
  await expect(toast(page, `${accounts.beauty.owner} is already registered`)).toBeVisible()

  await mobile.fill('13900001234')
  await sendCode(page)
  await expect(form.getByText(/^[56]\d$/)).toBeVisible()
  await form.getByPlaceholder('Enter SMS code').fill('x')
  await form.getByPlaceholder('Enter password', { exact: true }).fill('secret1')
  await form.getByPlaceholder('Enter password again').fill('secret1')
  // The SMS code is wrong too, but the missing agreement has to be reported first.
  await form.getByRole('button', { name: 'Register' }).click()
  await expect(toast(page, 'Agree to the User Agreement')).toBeVisible()
  await form.getByRole('checkbox').click()
  await form.getByRole('button', { name: 'Register' }).click()
  await expect(toast(page, 'The SMS code is wrong')).toBeVisible()
  await expect(form.getByPlaceholder('Enter SMS code')).toBeFocused()
  // Clicking again takes the agreement back, so `finishRegistration` starts with the box unticked.
  await form.getByRole('checkbox').click()

  await form.getByPlaceholder('Enter SMS code').fill(await lastCode(page))
  await finishRegistration(page)
  await signInAs(page, '13900001234')
})

test('a merchant abroad thinks the country over, registers by mail although the answer is lost, and signs in', async ({
  page,
}) => {
  const form = registration(page)
  await choose(page, 'Location', 'United States')
  // The button counts down in its own label and can't be clicked meanwhile.
  await expect(form.getByRole('button', { name: 'Change to United States (3s)' })).toBeDisabled()
  await form.getByRole('button', { name: 'Cancel' }).click()
  await expect(field(page, 'Location')).toHaveValue('China')
  await choose(page, 'Location', 'United States')
  // The exact name matches only once the countdown has left the label, so this click waits for it.
  await form.getByRole('button', { name: 'Change to United States', exact: true }).click()
  await choose(page, 'Time zone', 'America/Denver')
  await fillStore(page, { ...shop, name: 'Corner Shop' })

  await form.getByRole('button', { name: 'Email' }).click()
  const mail = form.getByPlaceholder('Enter email address')
  await mail.fill(' Ann@Corner.Example')
  await sendCode(page)
  await expect(form.getByText(/^[56]\d$/)).toBeVisible()
  await expect(mail).toHaveValue('ann@corner.example')
  await form.getByPlaceholder('Enter email code').fill(await lastCode(page))
  // Set up before the form is sent. The account must be usable even though the page never gets the
  // reply.
  await loseAnswer(page, 'regMerchantMail')
  await finishRegistration(page)
  await signInAs(page, 'ann@corner.example')
})

test('an owner abroad goes back and keeps what was typed, registers by mobile number, and signs in', async ({
  page,
}) => {
  const form = registration(page)
  const mobile = form.getByPlaceholder('Enter mobile number')
  await chooseCountry(page, 'United Kingdom')
  await fillStore(page, { ...shop, name: 'Corner Shop' })
  await mobile.fill('7911 123456')
  // Functions, so that each way back runs only in its turn. The double click must still go back
  // just one step, not leave the form.
  const waysBack = [
    () => pressBack(page),
    () => control(page, (controls) => controls.swipeBack()),
    () => page.getByRole('button', { name: 'Back', exact: true }).dblclick(),
  ]
  for (const goBack of waysBack) {
    await goBack()
    await expect(form.getByPlaceholder('Enter store name')).toHaveValue('Corner Shop')
    // Returns to the second step, from which the next way back starts.
    await tap(page, 'Next')
    await expect(mobile).toHaveValue('7911 123456')
  }
  // The login page starts with the calling code by now.
  await register(page, '7911 123456')
})
