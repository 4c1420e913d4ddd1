/*
 * Changes accounts through the real pages and then signs in again, which proves that the backend
 * took the change. The tests sign in with demo accounts or register an owner of their own, open a
 * page by its name, fill in the form and confirm. Changes to a contact or password end in
 * `signInAnew`, while the last two tests cover the cancellation request and the notification
 * settings.
 */
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import {
  agreeToPolicies,
  answer,
  enterAccount,
  expect,
  front,
  homePage,
  lastCode,
  logInAs,
  open,
  shown,
  tap,
  test,
  toast,
  type Page,
} from '../support'

const { beauty } = accounts
const shop = accounts.shop

async function openAs(page: Page, account: string, url: string) {
  await logInAs(page, account)
  return open(page, url)
}

/**
 * Saving takes two clicks, because the page asks for confirmation first. Use it only where the
 * form is valid, as otherwise no Confirm button appears.
 */
async function save(page: Page, title: string) {
  await shown(page, title).getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
}

/** A change ends the sign-in. */
async function signInAnew(page: Page, account: string, password = DEMO_PASSWORD) {
  // The question before had a Confirm button too. Waiting for "Done" keeps the next click from
  // landing on that one.
  await expect(page.getByText('Done')).toBeVisible()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await agreeToPolicies(page)
  await enterAccount(page, account, password)
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
}

test('abroad, the e-mail address changes, even when the old one cannot be released', async ({ page }) => {
  const form = await openAs(page, shop.employee, 'mine_modify_mobile_index')
  // Without `exact`, the label would also match "New email address".
  await expect(form.getByLabel('Email address', { exact: true })).toHaveValue(shop.employee)
  const mail = form.getByLabel('New email address')
  // The domain has no dot, so the form refuses it before a code is sent.
  await mail.fill('ann@harbor')
  await form.getByRole('button', { name: 'Send code' }).click()
  await expect(form.getByText('Enter a valid email address')).toBeVisible()

  // The leading blank and the capitals are deliberate: the field has to show the cleaned address,
  // which is also the one used to sign in.
  await mail.fill(' Ann@Harbor.Example')
  await form.getByRole('button', { name: 'Send code' }).click()
  // Matches a bare number from 50 to 69, so the check doesn't depend on how quickly the page is
  // read.
  await expect(form.getByText(/^[56]\d$/)).toBeVisible()
  await expect(mail).toHaveValue('ann@harbor.example')
  await form.getByLabel('Verification code').fill('x')
  await save(page, 'mine_modify_mobile_index')
  await expect(toast(page, 'The verification code is wrong.')).toBeVisible()

  // From here on, releasing the old address fails with a server error. The change must still go
  // through.
  await page.route('**/userApi/removeAccountRoute', (route) => route.fulfill({ status: 500 }))
  // No new code is requested after the wrong one, so a failed try must not use up the code.
  await form.getByLabel('Verification code').fill(await lastCode(page))
  await save(page, 'mine_modify_mobile_index')
  await signInAnew(page, 'ann@harbor.example')
})

test('in China, an employee changes the mobile number, pasted with blanks, and signs in with it', async ({ page }) => {
  const form = await openAs(page, beauty.employee, 'mine_modify_mobile_index')
  const mobile = form.getByLabel('New mobile number')
  // Only the final "x" makes this number invalid. The blanks are accepted below.
  await mobile.fill('139 0000 999x')
  await form.getByRole('button', { name: 'Send code' }).click()
  await expect(form.getByText('Enter a valid mobile number')).toBeVisible()

  await mobile.fill('139 0000 9999')
  await form.getByRole('button', { name: 'Send code' }).click()
  await expect(mobile).toHaveValue('13900009999')
  await form.getByLabel('Verification code').fill(await lastCode(page))
  // The wait starts before the click that causes the request. Started after it, it could miss the
  // response.
  const release = page.waitForResponse('**/userApi/removeAccountRoute')
  await save(page, 'mine_modify_mobile_index')
  expect(await (await release).json()).toMatchObject({ success: true })
  // The login page has to accept the blanks as well.
  await signInAnew(page, '139 0000 9999')
})

test('in China, a new password is set with a code sent to the mobile number', async ({ page }) => {
  const form = await openAs(page, beauty!.manager, 'mine_modify_pwd_index')
  await expect(form.getByLabel('Mobile number')).toHaveValue(beauty!.manager)
  await form.getByRole('button', { name: 'Send code' }).click()
  await expect(form.getByText(/^[56]\d$/)).toBeVisible()
  await form.getByLabel('Verification code').fill(await lastCode(page))
  // Five characters here and a different repetition below break both rules at once, so a single
  // click must show both messages.
  await form.getByLabel('New password').fill('fresh')
  await form.getByLabel('Confirm password').fill('fresh1')
  // Clicked directly instead of through `save`, since an invalid form never gets as far as the
  // confirmation.
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByText('New password must be at least 6 characters')).toBeVisible()
  await expect(form.getByText('New password and confirm password do not match')).toBeVisible()

  // Correcting this one field settles both complaints: "fresh1" has exactly six characters and
  // equals the repetition.
  await form.getByLabel('New password').fill('fresh1')
  await save(page, 'mine_modify_pwd_index')
  await signInAnew(page, beauty!.manager, 'fresh1')
})

/**
 * `mobileAbroad` starts with the calling code 44, while `mobile` has none.
 */
const ann = { mail: 'ann@corner.example', mobile: '13900009999', mobileAbroad: '447911123456' }

// Each owner registers with the contact that the password page of that country doesn't use: a
// mobile number in GB, an e-mail address in CN. The other one is therefore missing and has to be
// added.
for (const { where, zone, contact, missing, added } of [
  { where: 'GB', zone: 'Europe/London', contact: ann.mobileAbroad, missing: 'email address', added: ann.mail },
  { where: 'CN', zone: 'Asia/Shanghai', contact: ann.mail, missing: 'mobile number', added: ann.mobile },
]) {
  test(`in ${where}, an owner without ${missing} is led to adding one before the password can change`, async ({
    page,
  }) => {
    const byMail = contact === ann.mail
    const kind = byMail ? 'mail' : 'mobile'
    // Registers through the backend directly, as the registration form is not what is tested here.
    const sent = await page.request.get(byMail ? '/mail/sendValidateCode' : '/sms/sendValidateCode', {
      params: { [kind]: contact },
    })
    // The reply to the sending names the log entry, which must go back together with the code to
    // prove the contact.
    const proof = { [byMail ? 'MailLogNO' : 'SmsLogNO']: (await sent.json()).data, ValidateCode: await lastCode(page) }
    const store = { MerchantDesc: 'Corner Shop', SysVersion: 'lingshou', RegisterCountry: where, TimeZoneIana: zone }
    await page.request.post(byMail ? '/userApi/regMerchantMail' : '/userApi/regMerchant', {
      data: { ...store, ...proof, [byMail ? 'Mail' : 'Mobile']: contact, Password: DEMO_PASSWORD },
    })

    await openAs(page, contact, 'mine_modify_pwd_index')
    await tap(page, 'Add')
    await front(page).getByLabel(`New ${missing}`).fill(added)
    await tap(page, 'Send code')
    await expect(front(page).getByText(/^[56]\d$/)).toBeVisible()
    await front(page)
      .getByLabel('Verification code')
      .fill(await lastCode(page))
    await tap(page, 'Save')
    await answer(page)
    // Signs in with the contact just added, not the one registered with.
    await signInAnew(page, added)
    const form = await open(page, 'mine_modify_pwd_index')
    // The label is matched regardless of case, so "email address" finds "Email address".
    await expect(form.getByLabel(missing)).toHaveValue(added)
  })
}

test('a cancellation counts as submitted only once the backend has it', async ({ page }) => {
  const notice = await openAs(page, shop.owner, 'mine_cancel_account_index')
  await expect(notice.getByText(/Lumra account cannot be undone/)).toBeVisible()
  const request = async () => {
    await notice.getByRole('button', { name: 'Request cancellation' }).click()
    await page.getByRole('button', { name: 'Confirm' }).click()
  }
  const address = '**/APP_V2EmployeeCancelAccount'
  // The refusal comes with HTTP status 200, so only `success` in the body tells it from an
  // accepted request.
  await page.route(address, (route) => route.fulfill({ json: { success: false, message: 'Not now.' } }))
  await request()
  await expect(toast(page, 'Not now.')).toBeVisible()
  // Checked after the toast, when the reply has been handled. Any earlier, a count of 0 would
  // prove nothing.
  await expect(page.getByText('has been submitted')).toHaveCount(0)

  // With the route gone, the second request reaches the demo backend.
  await page.unroute(address)
  const reply = page.waitForResponse(address)
  await request()
  await expect(page.getByText('has been submitted')).toBeVisible()
  expect(await (await reply).json()).toMatchObject({ success: true })
})

test('the notification settings are read anew when the user comes back to the app', async ({ page, context }) => {
  const settings = await openAs(page, shop.owner, 'mine_notification_settings_index')
  await expect(settings.getByRole('heading')).toHaveText('Settings to check: 1')
  await expect(settings.getByRole('button', { name: 'Allow notifications' })).toBeEnabled()

  // Granting the permission alone isn't what the test relies on: the page reads it again on the
  // simulated return to the app below.
  await context.grantPermissions(['notifications'])
  await page.evaluate(() => (window as unknown as { shellTest: { resume(): void } }).shellTest.resume())
  await expect(settings.getByRole('heading')).toHaveText('No settings to change')
  await expect(settings.getByRole('button', { name: 'Allow notifications' })).toBeDisabled()
})
