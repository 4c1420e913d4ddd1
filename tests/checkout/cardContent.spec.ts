/*
 * Edits the contents of cards and packages, during a sale and in the control gallery, and checks
 * what the editor keeps and what the sale finally posts. The tested page runs in a window above a
 * signed-in one, and front finds its controls in the topmost visible frame. The title bar lies
 * outside that frame, so it is read and tapped through control. Going back leads from a field or
 * the picker to the editor, and from there to the sale, and the changes are kept on the way, so
 * the tests depend on the order of these steps.
 */
import { control, expect, inPage, openTestWindow, pressBack, signIn, test, type Page } from '../support'

const CONTENT = 'Edit card contents'

/** Opens a page for somebody who is signed in. */
async function openSale(page: Page, url: string, pageParam: object) {
  // The lower window has to exist and be signed in first, because its shell opens the one under
  // test.
  await openTestWindow(page, 'below')
  await signIn(page, 'below')
  await inPage(
    page,
    'below',
    (shell, { url, title, pageParam }) =>
      shell.windows.openWithBar({ name: 'tested', title, url, pageParam, navigationBar: {} }),
    { url, title: 'Sale', pageParam },
  )
}

/** The window on top, whatever its title is by then. */
const front = (page: Page) => page.frameLocator('iframe:not(.gone, .covered, .hidden)').last()

/**
 * Gives undefined while there is no window, so a poll goes on instead of failing.
 */
const barTitle = (page: Page) => control(page, (shellTest) => shellTest.windows().at(-1)?.title)
const tapBack = (page: Page) => control(page, (shellTest) => shellTest.tapBar('left'))

/** What the picker's catalogue calls by these names. */
const idsOf = (items: Array<Record<string, string>>, names: string[]) =>
  names.map((name) => items.find((item) => [item.ProjectDesc, item.GoodsDesc].includes(name))!.RowID!.split('_')[1])

test('what is changed in a card during the sale is what is sent', async ({ page }) => {
  await openSale(page, 'test_card_sale', { type: 'debitcard' })
  const app = front(page)
  await app.getByText(CONTENT).click()
  await app.getByLabel('Top-up amount').fill('1200')
  await app.getByRole('button', { name: 'Add or edit complimentary benefits' }).click()

  const editor = app.getByRole('dialog', { name: CONTENT })
  // The service that the card gives from the start. Its name is needed later to tell it from the
  // one that is added.
  const given = await editor.getByRole('checkbox').innerText()
  await editor.getByText('Uses', { exact: true }).click()
  await app.getByLabel('Uses', { exact: true }).fill('3')
  // Going back closes just the field. The editor stays open and already shows the 3.
  await pressBack(page)
  await expect(app.getByLabel('Uses', { exact: true })).toBeHidden()
  await expect(editor.getByText('3 uses available')).toBeVisible()

  // Starts to listen before the tap that loads the catalogue. The test takes its names and IDs
  // from this answer, so it doesn't depend on fixed items.
  const catalogue = page.waitForResponse('**/APP_V2MTimes_Select*')
  await editor.getByRole('button', { name: 'Add', exact: true }).click()
  const { $1: services, $2: goods } = (await (await catalogue).json()).data
  const picker = app.getByRole('dialog', { name: 'Select complimentary services' })
  await expect(picker.getByRole('checkbox', { name: given })).toBeChecked()
  // It has to be another service, because the given one is ticked already and a tap would remove
  // it.
  const service = services.find(({ ProjectDesc }: { ProjectDesc: string }) => ProjectDesc !== given).ProjectDesc
  await picker.getByRole('checkbox', { name: service }).click()
  await picker.getByRole('tab', { name: 'Products' }).click()
  await picker.getByRole('checkbox', { name: goods[0].GoodsDesc }).click()

  // The title follows the layer that is open, perhaps with a delay, so the test waits for it
  // before it taps the bar.
  await expect.poll(() => barTitle(page)).toBe('Select complimentary services or products')
  await tapBack(page)
  await expect.poll(() => barTitle(page)).toBe(CONTENT)
  await expect(editor.getByRole('tab')).toHaveText(['Services (2)', 'Products (1)'])
  await tapBack(page)
  await expect(editor).toBeHidden()
  await tapBack(page)
  await expect(app.getByText('1,200.00')).toBeVisible()

  // The second time, nothing is loaded over the changes.
  await app.getByText(CONTENT).click()
  await expect(app.getByText('2 services selected')).toBeVisible()
  await tapBack(page)

  // Not awaited yet: the wait has to be in place before Submit sends the request.
  const post = page.waitForRequest('**/test_sale')
  await app.getByRole('button', { name: 'Submit' }).click()
  // The lists run in parallel. Position 0 is the service that was there, with the 3 uses typed
  // above, and position 1 is the added one, with 1 use.
  expect((await post).postDataJSON()).toMatchObject({
    ProjectID: idsOf(services, [given, service]),
    Project_IsCustom: [1, 1],
    Project_NumberEnabled: [0, 0],
    Project_Number: [3, 1],
    Project_LENumber: [expect.any(Number), 8],
    GoodsID: idsOf(goods, [goods[0].GoodsDesc]),
    Goods_Number: [1],
    Goods_EndDaysEnabled: [1],
  })
})

test('an item added to a package during the sale has a number of uses, and it has to be there', async ({ page }) => {
  await openSale(page, 'test_card_sale', { type: 'times' })
  const times = front(page)
  await times.getByText(CONTENT).click()
  await times.getByRole('button', { name: 'Edit package contents' }).click()
  const editor = times.getByRole('dialog', { name: 'Add or edit package contents' })
  await editor.getByRole('tab', { name: 'Products' }).click()
  await editor.getByRole('button', { name: 'Add', exact: true }).click()
  const picker = times.getByRole('dialog', { name: 'Select services or products' })
  // The picker opens on the kind of item whose tab was showing in the editor.
  await expect(picker.getByRole('tab', { name: 'Products' })).toHaveAttribute('aria-selected', 'true')
  // A box without a tick belongs to an item that the package doesn't have yet.
  await picker.getByRole('checkbox', { checked: false }).first().click()
  await pressBack(page)

  await editor.getByText('8 uses available').click()
  const uses = times.getByLabel('Uses', { exact: true })
  // Half a second after opening, the field selects its number. That must not swallow a digit of somebody who is quicker.
  await uses.fill('1')
  // Waits until the field's own selection is certainly over. If it had selected the 1, the next
  // key would replace it and leave 2 instead of 12.
  await page.waitForTimeout(700)
  await page.keyboard.press('2')
  await expect(uses).toHaveValue('12')
  await expect(times.getByRole('switch')).toHaveCount(0)
  await uses.fill('')
  // With an empty field, going back is refused with a message, and the field stays open for the
  // next lines.
  await tapBack(page)
  await expect(times.getByText('Enter the number of uses')).toBeVisible()
  // Sends key after key, unlike fill. Neither the sign nor the fraction survives: once the field
  // loses the focus, -1.5 has become 1.
  await uses.pressSequentially('-1.5')
  await uses.blur()
  await expect(uses).toHaveValue('1')
  await pressBack(page)
  await expect(uses).toBeHidden()
  await expect(editor.getByText('1 uses available')).toBeVisible()
  await expect.poll(() => barTitle(page)).toBe('Add or edit package contents')
})

test('items of a package are joined, and taken apart again', async ({ page }) => {
  await openSale(page, 'control_gallery', { only: 'content' })
  const product = front(page)
  await product.getByText('Package', { exact: true }).click()
  const editor = product.getByRole('dialog', { name: 'What the package contains' })
  const guide = editor.getByRole('region', { name: 'How to set up a package' })
  // The guide shows while the package is empty, and goes away with the first items.
  await expect(guide).toBeVisible()
  const button = (name: string) => editor.getByRole('button', { name, exact: true })
  // Questions are shown outside the frame, so their buttons are looked up in the page and not in
  // the editor.
  const answer = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await button('Add').click()
  const picker = product.getByRole('dialog', { name: 'Select services or products' })
  const names: string[] = []
  for (const index of [0, 1]) {
    const item = picker.getByRole('checkbox').nth(index)
    // The label can run over several lines. The first is the name under which the editor lists the
    // item.
    names.push((await item.innerText()).split('\n')[0]!.trim())
    await item.click()
  }
  await pressBack(page)
  await expect(guide).toBeHidden()

  const entry = (name: string) => editor.getByRole('checkbox', { name, exact: true })
  // One item is too few for a group. Its tick survives the refusal, so the second attempt needs
  // just the other one.
  await entry(names[1]!).click()
  await button('Group').click()
  await expect(page.getByText('Select at least two items to create a group')).toBeVisible()
  await answer('Confirm')
  await entry(names[0]!).click()
  await button('Group').click()
  await answer('Confirm')
  // The group is named in the order of ticking, which was the reverse of the picker's.
  const group = entry(`${names[1]},${names[0]}`)
  await group.click()
  // The two items count as one as long as they are joined.
  await expect(editor.getByRole('tab').first()).toHaveText('Services (1)')
  await button('Ungroup').click()
  await answer('Confirm')
  // Taken apart, they keep the order they had in the group.
  await expect(editor.getByRole('checkbox')).toHaveText([names[1]!, names[0]!])

  // What the picker takes away is no longer ticked.
  await entry(names[0]!).click()
  await button('Add').click()
  // This is the item ticked in the editor just above. It is in the package, so the tap takes it
  // out. If its tick were left behind, Delete would stay enabled for an item that is gone.
  await picker.getByRole('checkbox').first().click()
  await pressBack(page)
  await expect(editor.getByRole('checkbox')).toHaveText([names[1]!])
  await expect(button('Delete')).toBeDisabled()
})
