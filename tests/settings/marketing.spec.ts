/*
 * Drives message campaigns, generated home pages and store links through the browser, with the
 * demo backend standing in for the outside providers. Many steps make a call fail on purpose and
 * then check that a retry works or that nothing is sent or charged twice. A lost request never
 * reaches the backend, whereas a lost answer means that the backend did the work and only the
 * reply is missing. Failures and recorders are therefore set up before the step they concern.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, audit, expect, front, logInAs, loseAnswer, loseRequest, open, post } from '../support'
import { postsOf, pressBack, pull, tap, tellAcquirer, test, toast, windows, type Page } from '../support'

/**
 * Sets how the demo providers answer from now on. A test that sets "refused" has to set "done"
 * before the try that should succeed.
 */
const tellProviders = (page: Page, answer: 'done' | 'refused') =>
  page.request.post('/demo/marketing', { data: { answer } })

/**
 * The last name in the window list is the front window. It is polled because a window may still be
 * opening or closing after a tap.
 */
const expectInFront = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

test('a campaign goes from a new template to the bill, and a top-up is credited', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  await open(page, 'sms_marketing_index')
  const screen = front(page)
  await tap(page, 'New Send Task')
  await screen.getByLabel('Send Template').click()
  await tap(page, 'New Message Template')
  await screen.getByPlaceholder('Please enter template name').fill('Autumn')
  await screen.getByPlaceholder('Please enter message content').fill('Autumn is here. \nCome in!')
  await tap(page, 'Submit for Review')
  // Found by its heading, so the same locator still fits after the refresh, when the template
  // changes from under review to selectable.
  const template = screen.locator('section', { has: screen.getByRole('heading', { name: 'Autumn' }) })
  await expect(template).toContainText('Under Review')
  await expect(template.getByRole('button', { name: 'Select Template' })).toBeDisabled()
  await tap(page, 'Refresh Templates')
  await template.getByRole('button', { name: 'Select Template' }).click()

  // Separators and blanks alone count as no number at all.
  await screen.getByLabel('Mobile Numbers').fill(' ; ')
  await tap(page, 'Save and Send')
  await expect(toast(page, 'Please enter mobile number')).toBeVisible()
  // Mixes a full-width semicolon with a line break. Both must separate numbers, which gives the
  // three rows expected in the report below.
  await screen.getByLabel('Mobile Numbers').fill('13800000001；13800000002\n13800000003')

  // The first try never arrives. The second one does, but the call that starts the delivery fails.
  await loseRequest(page, 'SMSLianLuTaskSend')
  await tap(page, 'Save and Send')
  await page.getByRole('alertdialog').getByRole('button').click()
  // Aborts one call only. The task itself has been accepted by then, so the app must return to the
  // list and show it as being sent, not offer it for sending again.
  await page.route('**/lianlu_sms/send_task*', (route) => route.abort(), { times: 1 })
  await tap(page, 'Save and Send')
  await expectInFront(page, 'sms_marketing_index')
  // Text matching folds whitespace, so the space and line break typed into the template match the
  // single space here.
  await expect(screen.locator('section', { hasText: 'Autumn is here. Come in!' })).toContainText('发送中')

  await pressBack(page)
  await open(page, 'sms_marketing_index')
  await expect.poll(() => ask(page, 'APP_SMSBalance')).toEqual([{ Balance: 857 }])
  await open(page, 'sms_report_index')
  await expect(screen.getByRole('row', { name: /Autumn is here/ })).toHaveCount(3)
  // Keeps the payment pending so that the QR code stays up long enough to be checked; the answer
  // "paid" then completes it.
  await tellAcquirer(page, 'waiting')
  await screen.getByText('857 msgs (Top up)').click()
  await tap(page, 'Confirm Top-up')
  await expect(screen.getByRole('img', { name: /Scan the QR code/ })).toBeVisible()
  await tellAcquirer(page, 'paid')
  await expect(page.getByText('Top-up successful.')).toBeVisible()
  await answer(page)
  // The balance goes from 857 to 3357, so the top-up credits 2500 messages, and credits them once.
  await expect(screen.getByText('3357 msgs (Top up)')).toBeVisible()
  expect(await audit(page)).toEqual([])
})

test('an employee who is no manager reads the campaigns, and can neither start nor send one', async ({ page }) => {
  await logInAs(page, accounts.beauty.employee)
  const screen = await open(page, 'sms_marketing_index')
  const draft = screen.locator('section', { hasText: 'Draft' })
  await expect(draft.first()).toBeVisible()
  await expect(screen.getByRole('button', { name: 'New Send Task' })).toBeHidden()
  await expect(draft.getByRole('button', { name: 'Delete' })).toBeHidden()
  // Playwright refuses to click when several elements match, so this also requires the first draft
  // to offer a single button, the one that opens it.
  await draft.first().getByRole('button').click()
  await expect(front(page).getByText('This task is view-only')).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Save and Send' })).toBeHidden()
})

test('a task whose answer is lost is shown as sent, and cannot be sent again', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const screen = await open(page, 'sms_marketing_index')
  await screen.locator('section', { hasText: 'Draft' }).click()
  const sent = postsOf(page, 'SMSLianLuTaskSend')
  // The backend receives the task but its reply is dropped, so the screen cannot tell from the
  // reply whether it was sent.
  await loseAnswer(page, 'SMSLianLuTaskSend')
  await tap(page, 'Save and Send')
  await page.getByRole('alertdialog').getByRole('button').click()
  // The screen must settle on the sent state, without a Save button that could send the task a
  // second time.
  await expect(front(page).getByText('This task is view-only')).toBeVisible()
  await expect(front(page).getByRole('button', { name: /Save/ })).toHaveCount(0)
  expect(sent).toHaveLength(1)
  expect(await ask(page, 'APP_SMSBalance')).toEqual([{ Balance: 835 }])
})

test('a draft that was sent from another phone meanwhile is neither saved over nor sent again', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const screen = await open(page, 'sms_marketing_index')
  await screen.locator('section', { hasText: 'Draft' }).click()
  // Waits until the draft is loaded as a draft. If it were sent before that, the screen would open
  // it as sent already and the conflict would not arise.
  await expect(front(page).getByText('You can save as draft')).toBeVisible()
  const tasks = await ask(page, 'MerchantSMSLianLuStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
  // Sends the task straight through the backend while the screen still shows it as a draft. The
  // wide date range above keeps the search from depending on the task's date.
  await post(page, 'SMSLianLuTaskSend', { PaperNO: tasks.find(({ Tag }) => Tag === 0)?.PaperNO })
  const saved = postsOf(page, 'SMSLianLuTaskModify')
  await tap(page, 'Save and Send')
  await expect(front(page).getByText('Sent', { exact: true })).toBeVisible()
  // No modification may be posted, as it would overwrite a task that has already gone out. The
  // balance of 835 equals that after the single send in the previous test, so nothing was charged
  // twice.
  expect(saved).toEqual([])
  expect(await ask(page, 'APP_SMSBalance')).toEqual([{ Balance: 835 }])
})

test('an empty reply is no task to save over, and a bill without entries still shows the balance', async ({
  page,
  expectFailure,
}) => {
  expectFailure(/The reply holds no task/)
  // Answers every matching request until the test ends, reporting success whatever the data is.
  const replyWith = (name: string, data: object | null) =>
    page.route(`**/${name}?*`, (route) => route.fulfill({ json: { success: true, data } }))
  await logInAs(page, accounts.beauty.owner)
  // A successful reply without data must lead to "Try again", not to an empty form that could be
  // saved over the real task.
  await replyWith('SMSLianLuTaskDos', null)
  await open(page, 'sms_marketing_detail_index', { UpdateFlag: 'U', PaperNO: '1' })
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(front(page).getByRole('button', { name: /Save/ })).toHaveCount(0)

  // The entries are null but the balance is present, so the bill must still show 0 messages.
  await replyWith('APP_SMSLog', { Balance: 0, RowsCount: 0, $1: null })
  await open(page, 'sms_report_index')
  await expect(front(page).getByText('0 msgs (Top up)')).toBeVisible()
})

test('a home page is generated and made the default, and another is copied from a template', async ({ page }) => {
  await logInAs(page, accounts.restaurant.owner)
  await open(page, 'data_setting_miniapp_home_index')
  const screen = front(page)
  const cards = screen.getByRole('article')
  await screen.getByText('Create a home page with AI').click()
  await screen.getByLabel('Store name').fill('Corner Noodles')
  await tap(page, 'Cherry Red')
  await screen.getByRole('switch', { name: 'Gift Cards' }).click()
  await tellProviders(page, 'refused')
  await tap(page, 'Generate home page')
  await expect(screen.getByText('Could not submit the AI home page request')).toBeVisible()
  // Only the provider's answer changes here; the form is not filled in again, so it must have kept
  // its values through the refusal.
  await tellProviders(page, 'done')
  const request = page.waitForRequest('**/ai_miniapp_page/home_page*')
  await tap(page, 'Generate home page')
  // The colour is sent as its hex value rather than its name, and the chosen function is keyed by
  // its Chinese name with the displayed label as the value.
  expect((await request).postDataJSON()).toMatchObject({
    themeColor: '#D7263D',
    form: { shopName: 'Corner Noodles', dynamicFnNames: { 礼品卡: 'Gift Cards' } },
  })
  await expect(screen.getByText('AI home page request submitted')).toBeVisible()

  await pressBack(page)
  await expect(cards.first()).toContainText('Generating with AI')
  // A page that is still being generated cannot be deleted; after the pull it can be made the
  // default.
  await expect(cards.first().getByRole('button', { name: 'Delete' })).toBeDisabled()
  await pull(page, 120, 300)
  await cards.first().getByRole('button', { name: 'Set as default' }).click()
  await expect(cards.first().getByText('Default', { exact: true })).toBeVisible()
  // Exactly one default may exist, so the former one must have lost its mark. The exact match
  // keeps "Set as default" buttons out of the count.
  await expect(screen.getByText('Default', { exact: true })).toHaveCount(1)

  // The gallery works without its categories.
  await loseRequest(page, 'PC_MiniAppHomePageTemplateCate')
  await screen.getByText('Choose a home page template').click()
  await screen.getByRole('button', { name: 'Use template' }).first().click()
  await expectInFront(page, 'data_setting_miniapp_home_index')
  // The copied template makes five cards, and deleting one brings the list back to four.
  await expect(cards).toHaveCount(5)
  await cards.first().getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  await expect(cards).toHaveCount(4)
})

test('the store links come all or none, and a link leads to the store page', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  // Set before the screen opens, because the links are requested on opening.
  await tellProviders(page, 'refused')
  const screen = await open(page, 'overseas_online_store_index')
  await expect(screen.getByText('Could not load the links')).toBeVisible()
  await tellProviders(page, 'done')
  await screen.getByRole('button', { name: 'Try again' }).click()
  await expect(screen.getByRole('button', { name: 'Copy' })).toHaveCount(12)
  await screen.getByRole('button', { name: 'Copy' }).first().click()
  await expect(toast(page, 'Link copied')).toBeVisible()
  // Starts waiting before the click that opens the new page, and is awaited only afterwards.
  const opened = page.context().waitForEvent('page')
  await screen.getByRole('button', { name: 'Open' }).first().click()
  // The link must carry a merchant number of at least one character and name the store parameter,
  // whose value is left open.
  await expect((await opened).locator('body')).toContainText(/#\/pages\/index\/index\?MerchantNO=\w+&StoreID=/)
})
