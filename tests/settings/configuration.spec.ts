/*
 * Drives the settings screens in a browser against the demo backend, each test logged in as a
 * different owner. A test first puts the stored values into a known state or reads them. It then
 * makes its changes through the screens, and finally compares what the backend holds, which posts
 * were sent or what a later screen shows. Recorders and waits for requests are set up before the
 * tap that causes them, because they would miss anything sent earlier.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  currentSession,
  expect,
  front,
  homePage,
  logInAs,
  loseRequest,
  open,
  openTab,
  post,
  postsOf,
  pressBack,
  pull,
  restart,
  tabPage,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

/**
 * Needs a logged-in page that shows the home tabs, since the settings are reached from the Me tab.
 */
async function openSettings(page: Page) {
  await openTab(page, 'Me')
  await tabPage(page).getByRole('button', { name: 'Data settings' }).click()
}

/**
 * Saves, confirms the question, and returns only once the root window is the last one left, the
 * home tabs are visible and no launch element remains. Callers open their next screen straight
 * away, so dropping one of these waits would let them act in the middle of the restart.
 */
async function saveAndRestart(page: Page) {
  await tap(page, 'Save')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
  await expect(page.locator('.launch')).toHaveCount(0)
}

/** Goes through a walk-in sale up to its payment. */
async function openTill(page: Page) {
  await open(page, 'order_outsider_add_index')
  const sale = front(page)
  // Takes whichever product is listed first, so the account needs at least one product but no
  // particular name.
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
}

/**
 * The match is exact, so a name that is merely part of another option's label does not select that
 * option.
 */
const radio = (page: Page, name: string) => front(page).getByRole('radio', { name, exact: true })

test('renames a payment method and switches tips on, and finds both at the till', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  // Turns tips off first, whatever the account starts with, so that the missing "Add tip" below is
  // a known starting point. Code and Value are parallel arrays: the first value belongs to the
  // first code.
  await post(page, 'PC_MerchantConfigModify', { Code: ['OrderTipEnabled'], Value: ['0'] })
  // One locator serves the whole test. Playwright resolves it again at each use, so it finds the
  // window that is in front at that moment.
  const screen = front(page)
  await openTill(page)
  await expect(screen.getByLabel('Card terminal')).toBeVisible()
  await expect(screen.getByText('Add tip')).toHaveCount(0)
  await restart(page)

  await openSettings(page)
  await tap(page, 'Payment methods')
  await screen.getByLabel('Payment method 1').fill('')
  // Types key by key, where fill would set the whole text at once, so the input has to cope with a
  // leading space and with every intermediate text.
  await screen.getByLabel('Payment method 1').pressSequentially(' Tap to pay ')
  await tap(page, 'Save')
  await expect(screen.getByText('Done')).toBeVisible()
  await pressBack(page)

  await tap(page, 'System parameters')
  await radio(page, 'Collect').click()
  await tap(page, 'Manage')
  await tap(page, 'Add quick tip')
  const added = screen.getByRole('dialog', { name: 'Add quick tip' })
  await added.getByRole('textbox').fill('12')
  await added.getByRole('button', { name: 'Save' }).click()
  await expect(added).toBeHidden()
  // Cancel closes the outer dialog, yet the tip saved in the inner one must stay: 12 was typed,
  // and the main area shows 12.00%. The restart below still has to carry it to the till.
  await tap(page, 'Cancel')
  await expect(screen.getByRole('dialog')).toHaveCount(0)
  await expect(screen.getByRole('main').getByText('12.00%')).toBeVisible()
  await saveAndRestart(page)

  await openTill(page)
  await expect(screen.getByLabel('Tap to pay')).toBeVisible()
  await screen.getByText('Add tip').click()
  await expect(screen.getByText(/12(\.00)?%/)).toBeVisible()
})

test('saves nothing before the configuration has loaded, and then only what was changed', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  // Neither entry is edited on the screen later. One is a text with an unusual character and the
  // other a number, so a save that rewrote untouched entries could show up in the comparisons with
  // `before`.
  await post(page, 'PC_MerchantConfigModify', { Code: ['ServiceTag', 'ATVMultipleDay'], Value: ['a☷b', 500] })
  const stored = () => ask(page, 'APP_MerchantConfig')
  const before = await stored()
  const posts = postsOf(page, 'APP_MerchantConfigModify')
  const screen = front(page)

  // Must come before the screen opens, because opening it is what requests the configuration.
  await loseRequest(page, 'APP_MerchantConfig')
  await open(page, 'data_setting_systemConfig_index')
  const retry = screen.getByRole('button', { name: /try again|retry/i })
  await expect(retry).toBeVisible()
  for (const place of [page, screen]) await expect(place.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await retry.click()
  // Saves without touching a field, after which the stored list must still equal `before`.
  await saveAndRestart(page)
  expect(await stored()).toEqual(before)

  await open(page, 'data_setting_systemConfig_index')
  const days = screen.getByLabel('logs can be edited for')
  // 1.5 is above 0 but not whole, so it is refused with a message; the 3 filled in next is
  // accepted.
  await days.fill('1.5')
  await answer(page, 'Save')
  await expect(screen.getByText('Enter a whole number of days above 0')).toBeVisible()
  await days.fill('3')
  await screen.getByRole('button', { name: 'Appointment interval' }).click()
  await screen.getByRole('option', { name: '30' }).click()
  await radio(page, 'Retail').click()
  await expect(screen.getByText('Rebates', { exact: true })).toHaveCount(0)
  await saveAndRestart(page)

  // Two calls of saveAndRestart account for two posts, so the refused 1.5 must not have added a
  // third.
  expect(posts).toHaveLength(2)
  // Three edits on the screen change four entries, as choosing Retail changes both SysVersion and
  // PromoterShareholderRule. Entries are compared by position, which relies on the backend
  // returning the same codes in the same order as before.
  expect((await stored()).filter(({ Value }, index) => Value !== before[index].Value)).toEqual([
    { Code: 'SysVersion', Value: 'lingshou' },
    { Code: 'PromoterShareholderRule', Value: '1' },
    { Code: 'ServiceLogModifyDays', Value: '3' },
    { Code: 'ReserveTime', Value: '30' },
  ])
  expect((await currentSession(page)).sysVersion).toBe('lingshou')
})

test('sets the backup up, tests what was typed, keeps the code, and turns it off', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const posts = postsOf(page, 'PC_SaveExportConfig')
  // A function rather than a list, so each call filters the posts recorded up to then.
  const saves = () => posts.filter(Boolean) // the read has the same name, and no body
  const screen = await open(page, 'data_setting_backup_index')
  const [mailbox, code] = [screen.getByLabel('QQ Mail address'), screen.getByLabel('Authorization code')]
  await screen.getByRole('switch').click()
  // An address whose domain has no dot must be refused before anything is saved; the single save
  // expected further down proves it.
  await mailbox.fill('books@shop')
  await tap(page, 'Send test email')
  await expect(screen.getByText('Enter a valid email address')).toBeVisible()

  await mailbox.fill(' books@shop.example ')
  await code.fill('secret')
  await tap(page, 'Send test email')
  await expect(screen.getByText('The email settings are correct')).toBeVisible()
  await expect(code).toHaveValue('')
  // The test button itself saves what was typed, with the spaces around the address removed. The
  // code is sent once and its field is then emptied.
  expect(saves()).toEqual([{ ExportMail: 'books@shop.example', ExportMailCode: 'secret' }])

  await pressBack(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  await open(page, 'data_setting_backup_index')
  await mailbox.fill('office@shop.example')
  await page.request.post('/demo/mailbox', { data: { answer: 'refused' } })
  await tap(page, 'Send test email')
  await expect(toast(page, 'did not accept')).toBeVisible()
  // The address is stored although the mailbox refused the test email, so saving does not depend
  // on the outcome of the test.
  expect((await askRecord(page, 'PC_SaveExportConfig')).ExportMail).toBe('office@shop.example')

  await screen.getByRole('switch').click()
  await tap(page, 'Save settings')
  await expect(screen.getByText('Done')).toBeVisible()
  // Turning the backup off is saved as two empty texts. Only the last post is examined because the
  // earlier saves are still in the list.
  expect(saves().at(-1)).toEqual({ ExportMail: '', ExportMailCode: '' })
  await screen.getByRole('switch').click()
  await expect(mailbox).toHaveValue('')
})

test('edits the delivery fees of one of several stores', async ({ page }) => {
  await logInAs(page, accounts.restaurant.owner)
  const [{ StoreID, StoreDesc }] = await ask(page, 'APP_V2MStore')
  const screen = front(page)
  // Fees are found by kind and position, such as "Pickup fee 2" for the second pickup fee.
  const rule = (name: string) => screen.getByRole('group', { name })
  await openSettings(page)
  await tap(page, 'Delivery fees')
  await screen.getByText(StoreDesc).click()

  await screen.getByLabel('Minimum order amount').fill('25.5')
  await radio(page, 'Tomorrow').click()
  await rule('Local delivery fee 1').getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  await screen.getByRole('region', { name: 'Pickup fee' }).getByRole('button', { name: 'Add fee' }).click()
  await answer(page, 'Save')
  // The added fee is still blank, so saving stops with a message naming its position.
  await expect(screen.getByText('Pickup fee 2: enter a fee name')).toBeVisible()
  await rule('Pickup fee 2').getByLabel('Fee name').fill('Cool bag')
  await rule('Pickup fee 2').getByLabel('Fee', { exact: true }).fill('0.8')
  await answer(page, 'Save')
  await answer(page)

  // The detail window closing is the sign that the save went through; asking the backend earlier
  // could return the old fees.
  await expect.poll(() => windows(page)).not.toContain('data_setting_catering_fee_detail')
  expect(await askRecord(page, 'APP_V2MStore', { StoreID })).toMatchObject({
    DistributionOrderAmount: 25.5,
    DistributionDay: 1,
  })
  // toMatchObject ignores fields that are not listed, but an array must have the same length.
  // Exactly three fees may remain, so the deleted one is gone and the new one was added once.
  expect(await ask(page, 'StoreCateringFee', { StoreID })).toMatchObject([
    { FeeType: 1, Fee: 1, RuleType: 2 },
    { FeeType: 2, Fee: 1 },
    { FeeType: 2, FeeDesc: 'Cool bag', Fee: 0.8, RuleType: 1 },
  ])
})

test('connects the only store to the delivery aggregator, and disconnects it', async ({ page, context }) => {
  await logInAs(page, accounts.pets.owner)
  const [{ StoreDesc }] = await ask(page, 'APP_V2MStore')
  const tell = (answer: string) => page.request.post('/demo/aggregator', { data: { answer } })
  await openSettings(page)
  await tap(page, 'Set up local delivery')
  await expect(page.getByText(`${StoreDesc} Local delivery`)).toBeVisible()

  await radio(page, 'Flowers').click()
  // The wait starts before the tap, and is awaited after it, so a fast request cannot slip past.
  const asked = page.waitForRequest(/getOAuthUrl/)
  await tap(page, 'Connect to Maiyatian')
  expect((await asked).url()).toContain('category=xianhua')
  // The link opens another browser page, so the wait for it and the click run together.
  const [outside] = await Promise.all([context.waitForEvent('page'), page.getByRole('link').click()])
  await outside.getByRole('button', { name: 'Authorize the store' }).click()
  await expect(outside.getByText('The store is connected')).toBeVisible()
  await outside.close()
  await pressBack(page)
  await radio(page, 'Flowers').click()
  // The store was authorized in another browser page, so this one is pulled before the store is
  // looked for.
  await pull(page, 120, 300)
  await expect(front(page).getByText(StoreDesc).first()).toBeVisible()

  // A refused disconnect must leave the button usable, since the same button is tapped again once
  // the answer is changed.
  await tell('refused')
  await tap(page, 'Disconnect')
  await answer(page)
  await expect(toast(page, 'not available')).toBeVisible()
  await tell('accepted')
  await tap(page, 'Disconnect')
  await answer(page)
  // The category options are back after disconnecting, with the earlier choice still selected.
  await expect(radio(page, 'Flowers')).toBeChecked()
})
