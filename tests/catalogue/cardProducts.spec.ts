/*
 * Drives the editors of prepaid cards and session packages, logged in as the salon owner before
 * each test. The tests fill in tiers, benefits or contents, moving to further pages and back, and
 * wait for the title or a field before going on, as the same helpers act on whatever page is in
 * front. The outcome is checked in the recorded posts or in what the backend returns. The last two
 * tests run once for a card and once for a package.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, control, expect, front, logInAs, loseAnswer } from '../support'
import { loseRequest, open, post, postsOf, pressBack, tap, test, type Page } from '../support'
import { chooseInMenu, expectInFront, field, save } from './steps'

const CARDS = 'data_setting_goods_debitcard_list'
const PACKAGES = 'data_setting_goods_times_list'

const tab = (page: Page, name: string) => front(page).getByRole('tab', { name })
/**
 * Dialogs can lie on top of each other, and the last one is the one opened latest.
 */
const tick = (page: Page, name: string) =>
  front(page).getByRole('dialog').last().getByRole('checkbox', { name }).click()
/**
 * Windows open and close with a delay, so the title of the last one is polled; while there is none
 * it is undefined and the poll goes on.
 */
const expectTitle = (page: Page, title: string) =>
  expect.poll(() => control(page, (shell) => shell.windows().at(-1)?.title)).toBe(title)

async function chooseCategory(page: Page) {
  // A category that is already filled in is kept, so callers needn't know whether the editor came
  // with one.
  if (await field(page, 'Category').inputValue()) return
  await field(page, 'Category').click()
  await expectInFront(page, 'data_setting_goods_cate_select')
  await front(page).getByRole('button', { name: 'Select' }).first().click()
  // Without this wait the caller could go on while the category page is still in front.
  await expect(field(page, 'Category')).not.toHaveValue('')
}

test.beforeEach(({ page }) => logInAs(page, accounts.salon.owner))

test('a new card with two tiers, a discount and a gift is on sale at once', async ({ page }) => {
  const posts = postsOf(page, 'APP_V2MDebitcardModify')
  await open(page, CARDS)
  await chooseInMenu(page, 'Add prepaid card')
  // Two spaces count as no name: the top-up is refused and there is still one tab.
  await field(page, 'Stored-value card name').fill('  ')
  await tap(page, 'Add top-up')
  await expect(front(page).getByText('Enter a prepaid card name')).toBeVisible()
  await expect(front(page).getByRole('tab')).toHaveCount(1)

  await field(page, 'Stored-value card name').fill('Fern Card')
  await chooseCategory(page)
  await field(page, 'Top-up amount').fill('300')
  await tap(page, 'Add top-up')
  await expect(tab(page, 'Card 2')).toHaveAttribute('aria-selected', 'true')
  // The same amount as in the first tier can be typed, but leaving the tab is refused. Card 2
  // stays selected until the amount is changed to 1200.
  await field(page, 'Top-up amount').fill('300')
  await tab(page, 'Card 1').click()
  await expect(front(page).getByText('cannot match the top-up amount for card 1')).toBeVisible()
  await expect(tab(page, 'Card 2')).toHaveAttribute('aria-selected', 'true')
  await field(page, 'Top-up amount').fill('1200')
  await field(page, 'Bonus balance').fill('150')
  await expect(tab(page, 'Card 2')).toHaveText('Card 2: Top up 1,200')

  await tap(page, 'Purchase benefits')
  await expectTitle(page, 'Purchase benefits')
  await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)
  await tick(page, 'Massage')
  await front(page).getByRole('button', { name: '100%', exact: true }).last().click()
  await field(page, 'Value').fill('80')
  // The first press closes the value editor and the second leaves the page, hence the wait between
  // them.
  await pressBack(page)
  await expect(field(page, 'Value')).toBeHidden()
  await pressBack(page)
  await expectTitle(page, 'Add prepaid card')

  await tap(page, 'Bonus benefits')
  await tap(page, 'Add')
  await tick(page, 'Express peel')
  await pressBack(page)
  await expectTitle(page, 'Bonus benefits')
  await pressBack(page)
  await expect(front(page).getByText('Bonus benefits · 1 services selected')).toBeVisible()

  await chooseInMenu(page, 'Save')
  await answer(page)
  await answer(page, 'Add another')
  await expect(field(page, 'Stored-value card name')).toHaveValue('')
  await field(page, 'Stored-value card name').fill('Moss Card')
  await save(page)
  await answer(page, 'Cancel')
  await expectInFront(page, CARDS)
  await expect(front(page).getByText(/^(Fern|Moss) Card$/)).toHaveCount(2)

  // Each tier has four content rows, so the 80 in seventh place is the third row of the second
  // tier, with type 28. The gift also carries index 2, as it was added while that tier was in
  // front.
  expect(posts[0]).toMatchObject({
    UpdateFlag: 'I',
    CardDtl_SalePrice: [300, 1200],
    CardDtlContent_Type: [19, 29, 28, 39, 19, 29, 28, 39],
    CardDtlContent_Discount: [100, 100, 100, 100, 100, 100, 80, 100],
    GiveProject_CardIdx: ['2'],
  })
  // Adding another empties the name but keeps tiers, benefits and gift, so the second post repeats
  // the first. SubmitNO can't be predicted and may be any string.
  expect(posts[1]).toEqual({ ...posts[0], CardDesc: 'Moss Card', SubmitNO: expect.any(String) })
  // The answer groups the cards in several lists, which are joined so that the group doesn't
  // matter.
  const onSale = Object.values(await askRecord(page, 'App_V2DebitCardDos')).flat()
  expect(onSale).toContainEqual(expect.objectContaining({ CardDesc: 'Fern Card', SalePrice: 1200, GiveAmount: 150 }))
})

test('a card is not saved with a repeated amount, a discount that is empty or too high, or no tier', async ({
  page,
}) => {
  const posts = postsOf(page, 'APP_V2MDebitcardModify')
  await open(page, CARDS)
  await front(page).getByText('Willow Card').click()
  // The first tier of this card already has 1000, so the amount is a repeat.
  await field(page, 'Top-up amount').fill('1000')
  await tap(page, 'Save')
  await expect(tab(page, 'Card 3')).toHaveAttribute('aria-selected', 'true')
  await expect(front(page).getByText('cannot match the top-up amount for card 1')).toBeVisible()
  await tap(page, 'Delete top-up')
  await answer(page)

  // Both values can be left with the back key, and only the save finds fault with them. The
  // refused value stays until the next round types over it.
  for (const { value, fault } of [
    { value: '', fault: 'Enter a value' },
    { value: '900', fault: 'A percentage cannot exceed 100' },
  ]) {
    await front(page)
      .getByRole('button', { name: /^All services/ })
      .click()
    await field(page, 'Value').fill(value)
    await pressBack(page)
    await expect(field(page, 'Value')).toBeHidden()
    await tap(page, 'Save')
    await expect(page.getByRole('alertdialog')).toContainText(fault)
    await answer(page)
  }

  // The card had three tiers and the repeated one is gone, so these deletions leave one and then
  // none.
  for (const left of [1, 0]) {
    await tap(page, 'Delete top-up')
    await answer(page)
    await expect(front(page).getByRole('tab')).toHaveCount(left)
  }
  await tap(page, 'Save')
  await expect(page.getByText('Add at least one top-up option')).toBeVisible()
  await answer(page)
  await pressBack(page)
  // Leaving with unsaved edits asks first. The empty list of posts then proves that each refusal
  // came before anything was sent.
  await answer(page)
  await expectInFront(page, CARDS)
  expect(posts).toEqual([])
})

test('a new top-up whose first save got no answer stays one when its amount is changed', async ({ page }) => {
  const [{ CardID }] = await ask(page, 'APP_V2MDebitCard', { Tag: 0 })
  // Reads the record anew at each call, so that it can be polled.
  const amounts = async () =>
    (await askRecord(page, 'APP_V2MDebitCard', { CardID })).$1.map(
      (tier: { CardSalePrice: number }) => tier.CardSalePrice,
    )
  const before = await amounts()
  await open(page, 'data_setting_goods_debitcard_detail', { UpdateFlag: 'U', CardID })
  await tap(page, 'Add top-up')
  await field(page, 'Top-up amount').fill('4321')
  // The backend carries out this save and only the answer is lost, which is why 4321 turns up in
  // the record.
  await loseAnswer(page, 'APP_V2MDebitcardModify')
  await tap(page, 'Save')
  await answer(page)
  await expect.poll(amounts).toEqual([...before, 4321])
  await field(page, 'Top-up amount').fill('4322')
  await tap(page, 'Save')
  await answer(page)
  // The second save must change the stored tier. If the page took the first one for undone and
  // added a tier again, both 4321 and 4322 would be listed.
  await expect.poll(amounts).toEqual([...before, 4322])
})

test('a discount on a service that is off sale survives a save of its card', async ({ page }) => {
  const [{ CardID, CateNO }] = await ask(page, 'APP_V2MDebitCard', { Tag: 0 })
  // Tag 1 picks a service that is off sale.
  const [{ ProjectID }] = await ask(page, 'APP_V2MService', { Tag: 1 })
  // Posted directly, without the editor. The discount belongs to the tier through its index, 1 in
  // both lists.
  await post(page, 'APP_V2MDebitcardModify', {
    ...{ UpdateFlag: 'U', CardID, CateNO, CardDesc: 'Sun Card', CardDtl_CardIdx: [1], CardDtl_SalePrice: [50] },
    ...{ CardDtlContent_CardIdx: ['1'], CardDtlContent_ContentID: [ProjectID], CardDtlContent_Type: [2] },
  })
  // An array in toMatchObject must have the same length, so exactly this one discount may be
  // there.
  expect((await askRecord(page, 'APP_V2MDebitCard', { CardID })).$4).toMatchObject([{ ContentID: ProjectID }])
})

test('a new package needs contents, and a free one a configured commission', async ({ page }) => {
  await open(page, PACKAGES)
  await chooseInMenu(page, 'Add session package')
  await field(page, 'Session package name').fill('Trial visit')
  await chooseCategory(page)
  await tap(page, 'Save')
  await expect(page.getByText('The sale price is 0.')).toBeVisible()
  await answer(page)
  // Answering the notice about the price leaves this choice checked, so the next save gets past it
  // and stops at the missing contents.
  await expect(front(page).getByRole('radio', { name: 'Allocate using' })).toBeChecked()
  await tap(page, 'Save')
  await expect(page.getByText('Add at least one service or product')).toBeVisible()
  await answer(page)

  await field(page, 'Sale price').fill('99.5')
  await tap(page, 'Edit package contents')
  await tap(page, 'Add')
  await tick(page, 'Foot ritual')
  await pressBack(page)
  await expectTitle(page, 'Add or edit package contents')
  await pressBack(page)
  await expectTitle(page, 'Add session package')
  await save(page)
  await answer(page, 'Add another')
  // Adding another resets the price to 0 but keeps the contents, so the services tab still counts
  // one item.
  await expect(field(page, 'Sale price')).toHaveValue('0')
  await expect(tab(page, 'Services')).toHaveText('Services · 1 items')

  const onSale = Object.values(await askRecord(page, 'App_V2TimesCardDos')).flat()
  expect(onSale).toContainEqual(expect.objectContaining({ CardDesc: 'Trial visit', SalePrice: 99.5 }))
})

// The same request name serves list and editor: with Tag it gives the list, with CardID one
// record.
for (const { list, record, name } of [
  { list: CARDS, record: 'APP_V2MDebitCard', name: 'Willow Card' },
  { list: PACKAGES, record: 'APP_V2MTimes', name: 'Nails for a season' },
]) {
  test(`${name} can't be saved before it has loaded, and a plain save changes nothing`, async ({ page }) => {
    const { CardID } = (await ask(page, record, { Tag: 0 })).find(({ CardDesc }) => CardDesc === name)
    const before = await askRecord(page, record, { CardID })
    await open(page, list)
    await expect(front(page).getByText(name)).toBeVisible()
    // Lost only once the list is on screen, so it is the record's own request that fails.
    await loseRequest(page, record)
    await front(page).getByText(name).click()
    await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
    // With no record loaded there is no way to save, so an empty form can't overwrite the stored
    // one.
    await expect(front(page).getByRole('button', { name: 'Save' })).toHaveCount(0)
    await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)

    await front(page).getByRole('button', { name: 'Try again' }).click()
    await save(page)
    await expectInFront(page, list)
    // Fields may be added, but each one read before must have the same value.
    expect(await askRecord(page, record, { CardID })).toMatchObject(before)
  })

  test(`${name} is taken off sale, and then deleted`, async ({ page }) => {
    // Resolved at each use, so it finds the row in the list on sale and later in the one off sale.
    const row = front(page).getByText(name, { exact: true })
    await open(page, list)
    await row.click()
    // The menu is missing until the record has loaded, so the form is awaited first.
    await expect(field(page, 'Category')).toBeVisible()
    await chooseInMenu(page, 'Take off sale')
    await answer(page)
    await expectInFront(page, list)
    await expect(row).toHaveCount(0)

    await tab(page, 'Off sale').click()
    await row.click()
    await expect(field(page, 'Category')).toBeVisible()
    await answer(page, 'More')
    // An item off sale offers the opposite action, which is only looked at before the deletion.
    await expect(page.getByText('Put on sale')).toBeVisible()
    await page.getByText('Delete', { exact: true }).click()
    await answer(page)
    await expectInFront(page, list)
    await expect(row).toHaveCount(0)
  })
}
