/*
 * Tests the sign-in page, password recovery, the direct login and the language of messages and
 * policies against the demo backend. A fresh load of the sign-in page precedes each test, and the
 * "Me" tab of the home page is the proof that a sign-in worked. Where a failure or an unusual
 * answer is needed, a test intercepts the request before the step that sends it. Some tests step
 * past the visible page, with direct requests to the backend or with calls into the app's shell.
 */
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import {
  agreeToPolicies,
  enterAccount,
  expect,
  homePage,
  inPage,
  lastCode,
  loginPage,
  loseAnswer,
  openTab,
  shown,
  tabPage,
  test,
  toast,
  type Page,
} from '../support'

const { beauty } = accounts
const shop = accounts.shop

test.beforeEach(async ({ page }) => {
  await page.goto('/')
  await expect(loginPage(page).getByRole('checkbox')).toBeVisible()
})

const signedIn = (page: Page) => homePage(page).getByRole('tab', { name: 'Me', exact: true })

test('a user agrees, corrects the password, signs in, stays signed in and signs out', async ({ page }) => {
  const login = loginPage(page)
  // The password is wrong too, but the missing consent is what gets reported first.
  await enterAccount(page, beauty!.owner, 'wrong')
  await expect(toast(page, /Agree to the User Agreement/)).toBeVisible()

  await agreeToPolicies(page)
  // Sends the same entries again. Since consent is the one thing that changed, the refusal is now
  // about the password.
  await login.getByRole('button', { name: 'Log in', exact: true }).click()
  await expect(toast(page, 'The account or the password is wrong.')).toBeVisible()
  await expect(login.getByPlaceholder('Enter mobile number')).toHaveValue(beauty!.owner)

  // Writes the number with blanks and a hyphen: 13812345678 would become " 138-1234 5678". The
  // sign-in has to strip them.
  await enterAccount(page, beauty!.owner.replace(/^(...)(....)/, ' $1-$2 '))
  await expect(signedIn(page)).toBeVisible()
  await page.reload()
  await expect(signedIn(page)).toBeVisible()

  await openTab(page, 'Me')
  await tabPage(page).getByRole('button', { name: 'Log out' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  // Signing out withdraws the consent, so the next user has to agree again.
  await expect(login.getByRole('checkbox')).not.toBeChecked()
})

test('signs in by e-mail address, however it is written, and changes the language', async ({ page }) => {
  await agreeToPolicies(page)
  // A leading blank and capital letters must not matter for an email address.
  await enterAccount(page, ` ${shop.manager.toUpperCase()}`)
  await expect(signedIn(page)).toBeVisible()
  await openTab(page, 'Me')
  await tabPage(page).getByRole('button', { name: 'Language' }).click()
  await tabPage(page).getByRole('option', { name: '简体中文' }).click()
  // The Chinese names are those of "Log out" and "Me". One is in the open tab, the other in the
  // tab bar, so both have to follow the new language.
  await expect(tabPage(page).getByRole('button', { name: '退出登录' })).toBeVisible()
  await expect(homePage(page).getByRole('tab', { name: '我的' })).toBeVisible()
})

test('a number abroad goes out behind the calling code that was chosen', async ({ page }) => {
  const login = loginPage(page)
  await agreeToPolicies(page)
  await login.getByRole('button', { name: 'Country code' }).click()
  // Part of a calling code is enough to search by: +85 also leads to +855, Cambodia.
  await login.getByPlaceholder('Search by country or code').fill('+85')
  await login.getByRole('option', { name: 'Cambodia' }).click()
  // Waiting starts before the sign-in; begun afterwards, it could miss the request. The promise is
  // awaited further down.
  const request = page.waitForRequest('**/userApi/loginMerchantApp')
  await enterAccount(page, '12 345 678')
  // The calling code loses its plus sign and the number its blanks: 855 and 12 345 678 become
  // 85512345678.
  expect((await request).postDataJSON()).toMatchObject({ mobile: '85512345678' })
})

test('a number abroad waits for its calling code, also if the countries failed at first', async ({ page }) => {
  let asked = 0
  await page.route('**/userApi/registrationCountries*', async (route) => {
    // Requests one and two fail. The third is held back for a second and then names Cambodia as
    // the detected country, so a login that did not wait would leave without 855.
    if (++asked <= 2) return route.abort()
    await new Promise((resolve) => setTimeout(resolve, 1000))
    const reply = await (await route.fetch()).json()
    return route.fulfill({ json: { ...reply, detectedCountryCode: 'KH' } })
  })
  // Collects the body of each login request. The comparison below also checks the length of the
  // list, so a login sent during the failed attempt would show up as a second entry.
  const logins: unknown[] = []
  page.on('request', (request) => request.url().endsWith('/loginMerchantApp') && logins.push(request.postDataJSON()))
  // The page had loaded before the route was set. Loading it again makes its first request for the
  // countries count as number 1.
  await page.reload()
  await expect.poll(() => asked).toBe(1)
  await agreeToPolicies(page)
  await enterAccount(page, '12 345 678')
  // Signing in asks for the countries again. This second failure ends the attempt with an error
  // instead of sending a number without its calling code.
  await expect.poll(() => asked).toBe(2)
  await expect(toast(page, 'Network error. Please retry later.')).toBeVisible()
  await enterAccount(page, '12 345 678')
  await expect.poll(() => logins).toMatchObject([{ mobile: '85512345678' }])
  expect(asked).toBe(3)
})

test('an account without a store stays on the page, and nothing is stored', async ({ page }) => {
  await page.route('**/userApi/loginMerchantApp', async (route) => {
    // Takes the backend's own answer and changes nothing but StoreID, so the login itself succeeds
    // and just the store is lacking.
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, StoreID: '' } } })
  })
  await agreeToPolicies(page)
  await enterAccount(page, beauty!.owner)
  await expect(toast(page, /No store is assigned/)).toBeVisible()
  // A stored session would outlast this page, although the user was turned away.
  expect(await inPage(page, 'login', (shell) => shell.prefs.get('session'))).toBeFalsy()
})

// Runs the same steps twice. In the second run the backend changes the password but its answer
// never arrives, so the message has to be more careful while the new password works all the same.
for (const isLost of [false, true]) {
  test(`a forgotten password is changed with a code${isLost ? ', whose answer is lost' : ''}, and the new one signs in`, async ({
    page,
  }) => {
    await loginPage(page).getByRole('button', { name: 'Forgot password?' }).click()
    const recovery = shown(page, 'Recover password')
    const mobile = recovery.getByPlaceholder('Enter mobile number')
    const code = recovery.getByPlaceholder('Enter SMS code')
    const sendCode = recovery.getByRole('button', { name: 'Send code' })
    const change = recovery.getByRole('button', { name: 'Change password' })

    // A number without an account starts no countdown, so the button can be used again at once for
    // the next number.
    await mobile.fill('13900000000')
    await sendCode.click()
    await expect(toast(page, 'No account has this mobile number')).toBeVisible()
    await mobile.fill(beauty!.employee)
    await sendCode.click()
    await expect(recovery.getByText(/^[56]\d$/)).toBeVisible()
    // While the seconds run, the button is gone and no further code can be asked for.
    await expect(sendCode).toHaveCount(0)

    // The last character is an Arabic-Indic digit one. The form has to read it as 1: "fresh1"
    // matches it in the second field below and signs in at the end.
    await recovery.getByPlaceholder('Enter password', { exact: true }).fill('fresh١') // as another keyboard writes it
    await recovery.getByPlaceholder('Enter password again').fill('fresh2')
    await change.click()
    await expect(toast(page, 'The two passwords do not match')).toBeVisible()

    await recovery.getByPlaceholder('Enter password again').fill('fresh1')
    // The passwords match by now, so the request goes out and the code is what gets refused.
    await code.fill('x')
    await change.click()
    await page.getByRole('button', { name: 'Confirm' }).click()
    await expect(toast(page, 'The verification code is wrong.')).toBeVisible()

    await code.fill(await lastCode(page))
    // Set up just before the second change, so that the refused attempt above still gets its
    // answer.
    if (isLost) await loseAnswer(page, 'forgetMerchantApp')
    await change.click()
    await page.getByRole('button', { name: 'Confirm' }).click()
    await expect(
      page.getByText(isLost ? 'your password may have been changed' : 'Your password has been changed'),
    ).toBeVisible()
    await page.getByRole('button', { name: 'Confirm' }).click()

    await agreeToPolicies(page)
    await enterAccount(page, beauty!.employee, 'fresh1')
    await expect(signedIn(page)).toBeVisible()
  })
}

test('an owner abroad recovers a password with the number as typed at the sign-in', async ({ page }) => {
  // Moves the salon owner to a Cambodian number by direct requests, so that the page itself stays
  // at the sign-in. The login supplies the token and the user, and the code sent to the new number
  // proves it.
  const account = { mobile: accounts.salon.owner, password: DEMO_PASSWORD }
  const signIn = await page.request.post('/userApi/loginMerchantApp', { data: account })
  const { Token, UserID } = (await signIn.json()).data
  const sent = await page.request.get('/sms/sendValidateCode', { params: { mobile: '85512345678' } })
  const proof = { SmsLogNO: (await sent.json()).data, ValidateCode: await lastCode(page) }
  const move = await page.request.post('/fastApi/apiPost/EmployeeModifyMobile', {
    headers: { Authorization: Token },
    data: { EmployeeID: UserID, Mobile: '85512345678', ...proof },
  })
  expect(await move.json()).toMatchObject({ success: true })

  const login = loginPage(page)
  await login.getByRole('button', { name: 'Country code' }).click()
  await login.getByRole('option', { name: 'Cambodia' }).click()
  await login.getByRole('button', { name: 'Forgot password?' }).click()
  const recovery = shown(page, 'Recover password')
  // The country chosen at the sign-in carries over to the recovery page.
  await expect(recovery.getByRole('button', { name: 'Country code' })).toHaveText('+855 KH')
  const mobile = recovery.getByPlaceholder('Enter mobile number')
  const sendCode = recovery.getByRole('button', { name: 'Send code' })
  // With +855 chosen, the owner's former number finds no account, and the refusal points users of
  // email addresses to support.
  await mobile.fill(accounts.salon.owner)
  await sendCode.click()
  await expect(toast(page, /If you log in by email address, contact support/)).toBeVisible()

  // Typed with the leading zero used inside the country. It has to reach the account 85512345678,
  // so the zero is dropped before 855 is put in front.
  await mobile.fill('012 345 678')
  await sendCode.click()
  await expect(recovery.getByText(/^[56]\d$/)).toBeVisible() // the seconds until the next one
  await recovery.getByPlaceholder('Enter SMS code').fill(await lastCode(page))
  await recovery.getByPlaceholder('Enter password', { exact: true }).fill('fresh1')
  await recovery.getByPlaceholder('Enter password again').fill('fresh1')
  await recovery.getByRole('button', { name: 'Change password' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Your password has been changed')).toBeVisible()
  await page.getByRole('button', { name: 'Confirm' }).click()

  await agreeToPolicies(page)
  await enterAccount(page, '12 345 678', 'fresh1')
  await expect(signedIn(page)).toBeVisible()
})

test('the direct login asks for no consent, and starts the app anew', async ({ page }) => {
  // The usual sign-in frame is closed first; the home page then opens login2_index under the same
  // name, "login". Nothing here agrees to the policies.
  await inPage(page, 'login', (shell) => shell.frames.close())
  await inPage(page, 'homeTabs2_index', (shell) => shell.frames.open({ name: 'login', url: 'login2_index' }))
  const login = loginPage(page)
  await login.getByPlaceholder('Enter mobile number').fill(beauty!.owner)
  await login.getByPlaceholder('Enter your password').fill('demo1234')
  await login.getByPlaceholder('Enter your password').press('Enter')
  await expect(signedIn(page)).toBeVisible()
})

test('a refusal speaks the language of the app', async ({ page }) => {
  await agreeToPolicies(page)
  await enterAccount(page, beauty!.owner, 'wrong')
  await expect(toast(page, 'The account or the password is wrong.')).toBeVisible()
  // Changes the language while the sign-in is open. The wrong password is still in its field, so
  // pressing the button, now labelled in Chinese, brings the same refusal in Chinese.
  await inPage(page, 'login', (shell) => shell.events.send('appLanguageChanged', { locale: 'zh-CN' }))
  await loginPage(page).getByRole('button', { name: '登录', exact: true }).click()
  await expect(toast(page, '账号或密码错误。')).toBeVisible()
})

test('the policies speak the language of the app, also when it changes', async ({ page }) => {
  await loginPage(page).getByRole('button', { name: 'Privacy Policy' }).click()
  const policy = shown(page, 'Privacy Policy')
  await expect(policy.getByRole('heading', { level: 1 })).toHaveText('Privacy Policy')
  // The policy is already open when the language changes, so its text has to be replaced in place.
  await inPage(page, 'Privacy Policy', (shell) => shell.events.send('appLanguageChanged', { locale: 'zh-CN' }))
  await expect(policy.getByRole('heading', { level: 1 })).toHaveText('隐私协议')
})
