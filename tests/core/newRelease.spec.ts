/*
 * Plays a release that happens while a page is open, by answering 404 for a script or naming
 * another script in `pages.json`. A page that misses a file may load itself anew, but not once
 * somebody has typed in it, as that would lose the text.
 */
import { accounts } from '@/demo-backend/accounts'
import { agreeToPolicies, ask, enterAccount, expect, front, logInAs, loginPage, open } from '../support'
import { tabPage, test, toast, type Page } from '../support'

/** From now on the server has another script for this page. */
const release = (page: Page, name: string) =>
  page.route('**/pages.json', async (route) => {
    const pages = await (await route.fetch()).json()
    // 'a.js' becomes 'a-new.js', which is enough for the page to count as released again.
    pages[name].script = pages[name].script.replace(/\.js$/, '-new.js')
    await route.fulfill({ json: pages })
  })

test('somebody signs in on a page that was left open before a release', async ({ page }) => {
  await page.goto('./')
  await agreeToPolicies(page)
  // Only the login page misses this file. Other frames still get it, so the home can open after
  // the sign-in.
  await page.route(/\/app\/storeTimeZoneRules-/, (route) =>
    route.request().frame().url().includes('/login_index.html') ? route.fulfill({ status: 404 }) : route.continue(),
  )
  await enterAccount(page, accounts.salon.owner)
  await expect(tabPage(page).getByText('Store revenue')).toBeVisible()
})

test('a page that misses a file after a release starts anew', async ({ page, expectFailure }) => {
  expectFailure(/Failed to fetch dynamically imported module/)
  await logInAs(page, accounts.salon.owner)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  await release(page, 'member_detail_index')
  // Fails once only, so the page that starts anew finds the file.
  await page.route(/\/app\/phoneNumbers-/, (route) => route.fulfill({ status: 404 }), { times: 1 })
  await open(page, 'member_detail_index', { MemberID: member.MemberID })
  const isAnew = () => page.frames().some((frame) => frame.url().endsWith('member_detail_index.html?anew'))
  await expect.poll(isAnew).toBe(true)
  await expect(front(page).getByText(member.UserName).first()).toBeVisible()
})

test('a page in which somebody has typed keeps it when it misses a file after a release', async ({
  page,
  expectFailure,
}) => {
  expectFailure(/Failed to load the language de-DE/)
  await page.goto('./')
  const number = loginPage(page).getByPlaceholder('Enter mobile number')
  await number.fill('13800001001')
  await release(page, 'login_index')
  await page.route(/\/app\/de-DE-/, (route) => route.fulfill({ status: 404 }))
  await loginPage(page).getByRole('button', { name: 'Language' }).click()
  // Listens before the click that causes the request. Waiting for the miss keeps the check below
  // from passing too early.
  const missed = page.waitForResponse(/\/app\/de-DE-/)
  await loginPage(page).getByRole('option', { name: 'Deutsch' }).click()
  await missed
  await page.waitForTimeout(1000) // by then it would have started anew
  await expect(number).toHaveValue('13800001001')
  await expect(toast(page, 'Operation failed')).toHaveCount(0)
})
