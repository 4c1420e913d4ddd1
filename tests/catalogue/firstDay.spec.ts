/*
 * Walks two newly registered merchants from an empty account to their first sales, using the
 * screens for nearly every step. The studio adds a product, a service, a stored-value card and a
 * session package, then sells them to a walk-in guest and to a member. The restaurant adds a dish,
 * links an option group to it and sells it with an extra charge. Order matters throughout, because
 * each sale and each link needs what an earlier step created. Both tests end by expecting an empty
 * list from the backend's audit.
 */
import { DEMO_PASSWORD } from '@/demo-backend/accounts'
import { answer, askRecord, ask, audit, currentSession, expect, front, logInAs, open, post } from '../support'
import { pressBack, tap, test, windows, type Page } from '../support'
import { cartButton, tapIn, tile } from '../catering/menu'
import { expectInFront, field, pick, save } from './steps'

const OWNER = 'anna@studio.example'

/**
 * Registers through plain requests and then logs in as the new owner. The code has to be requested
 * first, since it is then read back as the last entry of the demo's list of codes, and MailLogNO
 * ties the registration to that request.
 */
async function register(page: Page, SysVersion: string) {
  const get = async (path: string, params = {}) => (await (await page.request.get(path, { params })).json()).data
  const MailLogNO = await get('/mail/sendValidateCode', { mail: OWNER })
  const data = {
    Mail: OWNER,
    MailLogNO,
    ValidateCode: (await get('/demo/codes')).at(-1).code,
    Password: DEMO_PASSWORD,
    UserName: 'Anna',
    MerchantDesc: 'Anna’s Studio',
    SysVersion,
    RegisterCountry: 'US',
    TimeZoneIana: 'America/New_York',
    TimeZoneMssql: 'Eastern Standard Time',
  }
  await page.request.post('/userApi/regMerchantMail', { data })
  await logInAs(page, OWNER)
}

/** Fills in a new product from its list, saves it and returns to the home. */
async function addProduct(page: Page, list: string, name: string, fill: () => Promise<void>) {
  await open(page, list)
  // The add button is found by either of two labels, the word plus or the sign itself, because the
  // lists do not name it alike.
  await front(page)
    .getByRole('button', { name: /plus|\+/ })
    .click()
  await fill()
  await save(page)
  // After the save comes a question; the goods editor offers 'Add another' there. Cancel declines
  // and leads back to the list, where the new name must show up.
  await answer(page, 'Cancel')
  await expectInFront(page, list)
  await expect(front(page).getByText(name, { exact: true })).toBeVisible()
  await pressBack(page)
}

/** Adds an entry in the picker that is open, and chooses it. */
async function addAndPick(page: Page, picker: string, label: string, name: string) {
  await expectInFront(page, picker)
  await expect(front(page).getByRole('button', { name: 'Rename' })).toBeVisible()
  // The new entry is saved in an editor above the picker. Saving returns to the picker, which must
  // then list the name for pick to choose it.
  await answer(page, 'Add')
  await field(page, label).fill(name)
  await save(page)
  await pick(page, name)
}

async function pay(page: Page, amount: string) {
  // The amount due must already be filled in as cash. It is compared as text, so '58.5' is right
  // and '58.50' would fail.
  await expect(front(page).getByLabel('Cash')).toHaveValue(amount)
  await tap(page, 'Submit')
}

test('a new merchant sets up goods, a service, a card and a package, and sells each', async ({ page }) => {
  // Triples the time limit, as the test goes through many screens.
  test.slow()
  await register(page, 'mei')
  // Clicks and does not check, so a second call with the same name would take the tick away again.
  const tick = (name: string) => front(page).getByRole('checkbox', { name }).click()

  await addProduct(page, 'data_setting_goods_goods_list', 'Argan oil', async () => {
    // A new account already has a category to start from, and the form proposes it. Waiting for it
    // also shows that the form has loaded before anything is typed.
    await expect(field(page, 'Category')).toHaveValue('Default')
    await field(page, 'Product name').fill('Argan oil')
    await field(page, 'Category').click()
    await addAndPick(page, 'data_setting_goods_cate_select', 'Product category', 'Hair care')
    await field(page, 'Specification').fill('100')
    await tap(page, 'Select unit')
    await addAndPick(page, 'data_setting_goods_spec_select', 'Specification name', 'ml')
    await field(page, 'Sale price').fill('18.5')
  })
  const [{ GoodsID }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  const goods = await askRecord(page, 'APP_V2MGoods', { GoodsID })
  expect(goods).toMatchObject({ CateDesc: 'Hair care', Spec: '100', SpecDesc: 'ml' })

  // With more to choose from, a service still starts with the category and the template of the first day.
  await post(page, 'APP_V2MCateModify', { UpdateFlag: 'I', Type: 2, CateDesc: 'Nails' })
  const stage = { Day: [1], Content: ['Hello'], NonMemberContent: ['Hello'] }
  await post(page, 'APP_V2TrackModify', { UpdateFlag: 'I', TrackTemplateDesc: 'Next day', ...stage })
  await addProduct(page, 'data_setting_goods_service_list', 'Haircut', async () => {
    await field(page, 'Service name').fill('Haircut')
    await field(page, 'Introductory price').fill('30')
    await field(page, 'Sale price').fill('40')
    // The commission opens its own value entry, and the step back returns to the form with the 60
    // kept.
    await front(page).getByText('Requested-provider commission').click()
    await field(page, 'Value').fill('60')
    await pressBack(page)
  })
  const [{ ProjectID }] = await ask(page, 'APP_V2MService', { Tag: 0 })
  const service = await askRecord(page, 'APP_V2MService', { ProjectID })
  // Only the commission for a requested provider was edited, so the ordinary one must still be
  // 100.
  expect(service).toMatchObject({ WorkCommission: 100, AssignWorkCommission: 60, TrackTemplateDesc: 'No follow-up' })

  await addProduct(page, 'data_setting_goods_debitcard_list', 'Studio Card', async () => {
    await field(page, 'Stored-value card name').fill('Studio Card')
    await field(page, 'Top-up amount').fill('200')
    await tap(page, 'Add top-up')
    // Adding a top-up opens a second tab. Without this wait the next fill could still land on the
    // first tab and overwrite the 200.
    await expect(front(page).getByRole('tab', { name: 'Card 2' })).toHaveAttribute('aria-selected', 'true')
    await field(page, 'Top-up amount').fill('500')
    await field(page, 'Bonus balance').fill('50')
  })

  await addProduct(page, 'data_setting_goods_times_list', 'Cut pass', async () => {
    await field(page, 'Session package name').fill('Cut pass')
    await field(page, 'Sale price').fill('35')
    await tap(page, 'Edit package contents')
    await tap(page, 'Add')
    await tick('Haircut')
    await pressBack(page)
    // Two dialogs lie on top of each other here. Waiting until one is left makes sure that the
    // second step back closes the package contents and not the picker again.
    await expect(front(page).getByRole('dialog')).toHaveCount(1)
    await pressBack(page)
  })

  await open(page, 'order_outsider_add_index')
  await front(page).getByPlaceholder('Name', { exact: true }).fill('Ben')
  await front(page).getByPlaceholder('Mobile number').fill('2025550142')
  await tap(page, 'Next')
  // Adds the haircut on the tab that opens first. Together with the oil the order comes to 40 +
  // 18.5 = 58.5, so the guest pays the sale price and not the introductory 30.
  await tap(page, '+')
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await tick('Argan oil')
  for (let step = 0; step < 2; step++) await tap(page, 'Next')
  await pay(page, '58.5')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  await answer(page)
  // The order windows must have closed by themselves before the next till is opened.
  await expect.poll(() => windows(page)).toEqual(['root'])

  const { storeID: StoreID } = await currentSession(page)
  const { MemberID, UserName } = await post(page, 'App_V2MemberAdd', { UserName: 'Cleo', StoreID })
  // The card is chosen by its top-up amount, as the two tiers of Studio Card differ in that; the
  // package is chosen by name.
  for (const { till, product, price } of [
    { till: 'order_debitcard_add_index', product: '$500.00', price: '500' },
    { till: 'order_times_add_index', product: 'Cut pass', price: '35' },
  ]) {
    await open(page, till, { MemberID, UserName })
    await tick(product)
    for (let step = 0; step < 2; step++) await tap(page, 'Next')
    await pay(page, price)
    await answer(page)
    await expect.poll(() => windows(page)).toEqual(['root'])
  }
  // The 500 paid and the bonus of 50 from the second tier make 550.
  expect(await ask(page, 'APP_MemberDebitCard', { MemberID })).toMatchObject([{ Amount: 550 }])
  expect(await audit(page)).toEqual([])
})

test('a new restaurant sets up a dish with options, and sells it', async ({ page }) => {
  test.slow()
  await register(page, 'canyin')
  // Taken once and used for every later window. A Playwright locator is looked up again at each
  // use, so it need not be fetched anew after opening or closing one.
  const screen = front(page)
  const templates = 'data_setting_goods_goods_saleSkuTemplate_list'

  await addProduct(page, 'data_setting_goods_goods_list', 'Ramen', async () => {
    await field(page, 'Product name').fill('Ramen')
    await field(page, 'Sale price').fill('12')
  })

  await open(page, templates)
  await answer(page, 'Create option group template')
  await field(page, 'Group name').fill('Size')
  await screen.getByRole('radio', { name: 'Single select' }).click()
  await screen.getByRole('button', { name: 'Add option' }).click()
  // One press on 'Add option' is enough for both options, as the group already has a first row.
  // The index picks the row to fill.
  for (const [index, { name, charge }] of [
    { name: 'Small', charge: '0' },
    { name: 'Large', charge: '2.5' },
  ].entries()) {
    await field(page, 'Option name').nth(index).fill(name)
    await field(page, 'Extra charge').nth(index).fill(charge)
  }
  await save(page)
  await expectInFront(page, templates)
  // Products are linked on a screen of their own, after the group itself is saved. Ramen has to
  // exist by then to be offered.
  await tap(page, 'Link products')
  await screen.getByRole('button', { name: 'Add products' }).click()
  await screen.getByRole('checkbox', { name: 'Ramen' }).click()
  await tap(page, 'Done')
  await expect(screen.getByRole('button', { name: 'Delete Ramen' })).toBeVisible()
  await save(page)
  await expectInFront(page, templates)
  await pressBack(page)

  await open(page, 'order_catering_kuaican_index')
  await screen.getByRole('searchbox').fill('Ramen')
  await tile(screen, 'Ramen').click()
  // Large adds 2.5 to the dish at 12. The cart shows this as 14.50, while the cash field checked
  // below holds 14.5.
  await tapIn(screen, 'Ramen', 'Large', 'Add and close')
  await expect(cartButton(screen)).toContainText('14.50')
  await tap(page, 'Next')
  await tap(page, 'Checkout')
  await pay(page, '14.5')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  expect(await audit(page)).toEqual([])
})
