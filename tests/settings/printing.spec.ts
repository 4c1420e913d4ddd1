/*
 * Drives the printer settings through the user interface and compares what the screens show with
 * what was posted or stored. The steps of the first test depend on their order: the printer added
 * first gets the soup, the template is changed next, and the last step reads both in one logged
 * ticket. The other tests start from their own login. Failures are staged by aborting, losing or
 * faking single requests, after which the same action is tried again.
 */
import { accounts } from '@/demo-backend/accounts'
import { seatGuests } from '../catering/tables'
import {
  answer,
  ask,
  askRecord,
  currentSession,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

/**
 * A string name also matches as part of a longer one, so several buttons may fit; the first is
 * taken.
 */
const openEntry = (page: Page, name: string | RegExp) => front(page).getByRole('button', { name }).first().click()
const card = (page: Page, text: string) => front(page).getByRole('article').filter({ hasText: text })

/**
 * Presses back until `window` is on top. After each press it waits until the stack equals the old
 * one less its last entry, so that two presses cannot overlap. The window must be in the stack
 * already, as reaching it is the loop's normal end.
 */
async function backTo(page: Page, window: string) {
  for (let open = await windows(page); open.at(-1) !== window; open = await windows(page)) {
    await pressBack(page)
    await expect.poll(() => windows(page)).toEqual(open.slice(0, -1))
  }
}

test('a new kitchen printer prints its dish by the changed template', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  const { storeID: StoreID, token } = await currentSession(page)
  // The store lists label their buttons with this description, so it serves to find the store's
  // entry in the steps below.
  const { StoreDesc } = (await ask(page, 'APP_V2MStore')).find((store) => store.StoreID === StoreID)!
  const screen = front(page)
  const logged: string[] = []
  // Listens before the first step, so that the later search for the printer key covers what the
  // page logs while saving.
  page.on('console', (message) => logged.push(message.text()))

  await test.step('add the printer, at the second try', async () => {
    await open(page, 'data_setting_print_index')
    await openEntry(page, 'Cloud printers')
    await openEntry(page, StoreDesc)
    await tap(page, 'Add printer')
    await screen.getByRole('radio', { name: 'FEIE' }).click()
    await screen.getByLabel('Printer name').clear()
    // Typed key by key with a space at the end. The post is expected to carry the name without it.
    await screen.getByLabel('Printer name').pressSequentially('Soup station ')
    await screen.getByLabel('Printer ID').fill('4711')
    await screen.getByRole('radio', { name: 'Kitchen ticket printing' }).click()
    await tap(page, 'Save')
    await expect(toast(page, 'Enter the printer key')).toBeVisible()
    await screen.getByLabel('Printer key').fill('top-secret')

    // Counting starts after the attempt that was refused for its missing key, so the list below
    // holds the two real tries.
    const saves = postsOf(page, 'PC_PrintDeviceModify')
    // The device record is posted, but the request that follows it is lost. The second try must
    // therefore update that record ('U') instead of inserting another ('I').
    await loseRequest(page, 'addDevice')
    // The wait is set up along with the tap; started afterwards, it could miss a failure that
    // comes quickly.
    await Promise.all([page.waitForEvent('requestfailed'), tap(page, 'Save')])
    // Until the spinner is gone, the button still belongs to the first save, and a second tap
    // might do nothing.
    await expect(screen.locator('.van-button--loading')).toHaveCount(0)
    await tap(page, 'Save')
    await expect(card(page, 'Soup station')).toContainText('Online')
    expect(saves).toMatchObject([{ UpdateFlag: 'I', PrintDeviceDesc: 'Soup station' }, { UpdateFlag: 'U' }])
    expect(logged.join()).not.toContain('top-secret')
    await backTo(page, 'data_setting_print_cloudPrint_storelist')
    await expect(screen.getByRole('button', { name: StoreDesc })).toContainText('4 printers')
  })

  await test.step('route the soup', async () => {
    await backTo(page, 'data_setting_print_index')
    await openEntry(page, 'Kitchen printing by item')
    await openEntry(page, StoreDesc)
    await openEntry(page, 'Soup station')
    await screen.getByRole('checkbox').first().click()
    // Going back drops the tick without saving it. That is why Save, after the printer is opened
    // again, reports no changes.
    await pressBack(page)
    await openEntry(page, 'Soup station')
    await answer(page, 'Save')
    await expect(toast(page, 'There are no changes to save')).toBeVisible()
    await screen.getByRole('searchbox').fill('Tomato')
    // An array must match in number and order: the search leaves one group and one dish, whose
    // existing link to another printer is shown.
    await expect(screen.getByRole('checkbox')).toHaveText(['Starters', 'Tomato soup (linked to Kitchen printer)'])
    await screen.getByRole('checkbox', { name: 'Starters' }).click() // not the starters that the search hides
    await tap(page, 'Save')
    await expect(screen.getByRole('button', { name: 'Soup station' })).toContainText('1 products linked')
    await backTo(page, 'data_setting_print_index')
  })

  await test.step('change the template, once it has loaded', async () => {
    await open(page, 'data_setting_print_template_index')
    // Aborts the first load and lets the next through, so "Try again" succeeds. Meanwhile there
    // must be no Save button, or a template that was not loaded could replace the stored one.
    await page.route('**/PC_PrintTemplate?*', (route) => route.abort(), { times: 1 })
    await openEntry(page, 'Kitchen ticket templates')
    await expect(screen.getByRole('button', { name: 'Try again' })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
    await tap(page, 'Try again')
    await screen.getByRole('tab', { name: 'Basic' }).click()
    // These two clicks decide what the ticket shows in the last step: "Guests: 3" has to appear
    // and "Served by" has to be absent.
    await screen.getByRole('checkbox', { name: 'Guests' }).click()
    await screen.getByRole('checkbox', { name: 'Operator' }).click()
    // Angle brackets and Chinese characters show whether the text survives storing, printing and
    // display unchanged.
    await screen.getByRole('textbox').fill('Hot <pass> 出菜')
    await answer(page, 'Save')
    await expect(page.getByText('Saved', { exact: true })).toBeVisible()
    await backTo(page, 'data_setting_print_index')
  })

  await test.step('read the ticket', async () => {
    const { TableNO, TableDesc, PaperNO } = await seatGuests(page, 3)
    const { GoodsID, Price } = (await ask(page, 'APP_V2MGoods')).find(({ GoodsDesc }) => GoodsDesc === 'Tomato soup')!
    // The arrays run in parallel, with index 0 of each describing the same line. For one piece,
    // the amount equals the price.
    const line = { RelContentID: [GoodsID], Number: [1], Price: [Price], Amount: [Price] }
    const { Idx } = await post(page, 'APP_TableAddGoods_v2', { PaperNO, TableNO, ...line })
    // This request bypasses the page's own code, so the session's token has to be put into the
    // header by hand.
    await page.request.post('/cloudPrint/printKitchenByIdx', {
      data: { PaperNO, Idx },
      headers: { Authorization: token },
    })
    // The log asks for the phone's day, and the store's clock may be on another.
    await page.route('**/PC_PrintLog?*', (route) =>
      route.continue({
        url: route
          .request()
          .url()
          .replace(/BegDate=\d+/, 'BegDate=2000')
          .replace(/EndDate=\d+/, 'EndDate=3000'),
      }),
    )
    // The route has to be in place before this window asks for the log. Its patterns stop at the
    // first character that is not a digit, so in a date such as 2024-05-01 just the year is
    // replaced.
    await openEntry(page, 'Print log')
    const ticket = card(page, 'Soup station')
    // The pattern also fixes the order on the ticket: table, custom text, guests, then the dish.
    await expect(ticket).toContainText(new RegExp(`${TableDesc}.*Hot <pass> 出菜.*Guests: 3.*Tomato soup`))
    await expect(ticket).not.toContainText('Served by')
  })
})

test('a printer is tested, cleared and deleted, whatever the status of the others', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  const { storeID: StoreID } = await currentSession(page)
  // One of the three status requests fails. Its printer shows the error while the other two still
  // say Online, so one failure must not spread.
  await page.route('**/cloudPrint/status?*', (route) => route.abort(), { times: 1 })
  const screen = await open(page, 'data_setting_print_cloudPrint_index', { StoreID })
  await expect(screen.getByText('Could not retrieve status')).toHaveCount(1)
  await expect(screen.getByText('Online')).toHaveCount(2)

  // Delete comes last, because the two other actions need the card that it removes.
  for (const [action, path, notice] of [
    ['Test print', 'testLabel', 'Test print sent'],
    ['Clear queue', 'clear', 'Print queue cleared'],
    ['Delete', 'removeDevice', 'Printer deleted'],
  ] as const) {
    await card(page, 'Label printer').getByRole('button', { name: action }).click()
    // Listens for the request before the question is answered, so it cannot slip past.
    await Promise.all([page.waitForRequest(`**/cloudPrint/${path}*`), answer(page)])
    await expect(toast(page, notice)).toBeVisible()
  }
  await expect(screen.getByRole('article')).toHaveCount(2)
})

test('a printer whose answer was lost is added once, and shows in the list', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  await open(page, 'data_setting_print_cloudPrint_index')
  const screen = front(page)
  await tap(page, 'Add printer')
  await screen.getByLabel('Printer ID').fill('SN-4711')
  // Here the page sees a failure although the printer may be stored already. Saving again must not
  // leave two cards with this number.
  await loseAnswer(page, 'PC_PrintDeviceModify')
  await Promise.all([page.waitForEvent('requestfailed'), tap(page, 'Save')])
  await expect(screen.locator('.van-button--loading')).toHaveCount(0)
  await tap(page, 'Save')
  // Waits for the list to be on top again, so that the card is counted there and not while the
  // form is still open.
  await expect.poll(async () => (await windows(page)).at(-1)).toBe('data_setting_print_cloudPrint_index')
  await expect(card(page, 'SN-4711')).toHaveCount(1)
})

test('the log shows a ticket’s formatting and nothing else', async ({ page, expectFailure }) => {
  expectFailure(/inline event handler violates/) // while the ticket is cleaned
  await logInAs(page, accounts.bistro.owner)
  // One harmless tag carries a handler and a style, and is followed by elements that load or run
  // something. Just the bare tag and its text may remain.
  const PrintData =
    '<b onclick="alert(1)" style="position:fixed">Tea</b><img src="/x"><script>alert(1)</script><iframe></iframe>'
  await page.route('**/PC_PrintLog?*', (route) =>
    route.fulfill({ json: { success: true, data: { StdQuery: [{ LogID: 1, PrintData }] } } }),
  )
  const screen = await open(page, 'data_setting_print_cloudPrint_printLog')
  // Compares the markup and not the visible text, because a leftover attribute or an empty element
  // would not show in the text.
  await expect(screen.locator('.ticket')).toHaveJSProperty('innerHTML', '<b>Tea</b>')
})

test('the receipt template is stored, read again and reset', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  // Asks the backend afresh at each call. The template is stored as escaped JSON, so it is
  // unescaped before it is parsed.
  const stored = async () => JSON.parse(unescape((await askRecord(page, 'PC_PrintTemplate', { Type: 2 })).TemplateJSON))
  const screen = await open(page, 'data_setting_print_template_receipt')
  await screen.getByRole('radio', { name: 'XX-large' }).click()
  await screen.getByRole('tab', { name: 'Other' }).click()
  await screen.getByLabel('Custom text').fill('See you')
  await tap(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  // The choice XX-large is stored as size 4; after the reset below, the stored size is 1.
  expect(await stored()).toMatchObject({ base: { Seq: { size: 4 } }, other: { Text: 'See you' } })

  // Goes back to the root first, so that the window opens anew and has to read the stored template
  // instead of showing what was typed.
  await backTo(page, 'root')
  await open(page, 'data_setting_print_template_receipt')
  await expect(screen.getByRole('radio', { name: 'XX-large' })).toBeChecked()
  await tap(page, 'Reset layout')
  await answer(page)
  await expect(toast(page, 'Receipt layout reset')).toBeVisible()
  await expect(screen.getByRole('radio', { name: 'XX-large' })).not.toBeChecked()
  // No Save was tapped since the reset, so this proves that the reset itself reaches the backend.
  expect(await stored()).toMatchObject({ base: { Seq: { size: 1 } } })
})
