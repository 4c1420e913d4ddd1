/*
 * Tests amount fields and the on-screen keypad of the gallery. A field has two sides that may
 * differ while one types: the text it shows and the value it passes on. The tests read the first
 * from the input and the second from a list of values that the example prints as JSON.
 */
import { expect, test, type Page } from '../support'

const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })
/**
 * Reads once, without retries, so wait for the field to show its text before calling it. The
 * position in the list is the index used in the table below.
 */
const values = async (page: Page) =>
  JSON.parse(await page.getByTestId('values').locator('.van-cell__value').innerText()) as unknown[]

test.beforeEach(async ({ page }) => {
  await page.goto('/control_gallery.html?only=numbers')
})

test('a typed amount stays within its bounds and survives half typed text', async ({ page }) => {
  // Text may be unfinished while the value is already valid: '12.' counts as 12, and '1' in a
  // field from 10 counts as 10. Excess decimals are cut, so 12.509 becomes 12.50, and an upper
  // bound changes the text at once, from 1000 to 100.
  const typings = [
    { label: 'Price', index: 0, keys: '12.', shows: '12.', value: 12 },
    { label: 'Price', index: 0, keys: '12.509', shows: '12.50', value: 12.5 },
    { label: 'Price', index: 0, keys: '1,500x', shows: '1500', value: 1500 },
    { label: '0 to 100', index: 1, keys: '1000', shows: '100', value: 100 },
    { label: 'From -10', index: 2, keys: '-5.5', shows: '-5.5', value: -5.5 },
    { label: 'From 10', index: 3, keys: '1', shows: '1', value: 10 },
    { label: 'From 10', index: 3, keys: '15', shows: '15', value: 15 },
    { label: 'Reversed bounds', index: 4, keys: '4', shows: '3', value: 3 },
  ]
  for (const { label, index, keys, shows, value } of typings) {
    await field(page, label).fill('')
    // Typed key by key, since fill would set the whole text at once and skip the half typed
    // states.
    await field(page, label).pressSequentially(keys)
    await expect(field(page, label), `${label}: ${keys}`).toHaveValue(shows)
    expect((await values(page))[index]).toBe(value)
  }

  await field(page, 'From 10').fill('1')
  await field(page, 'From 10').blur()
  // The lower bound is written into the field only when it is left; earlier, it would make typing
  // 15 impossible.
  await expect(field(page, 'From 10')).toHaveValue('10')
})

test('a cleared amount stays empty and breaks the rule of its form', async ({ page }) => {
  await field(page, 'Price').fill('')
  await expect(page.getByText('Enter a price')).toBeVisible()
  // Empty is kept apart from 0: it is passed on as an empty string and breaks the rule, while 0
  // satisfies it.
  expect((await values(page))[0]).toBe('')
  await field(page, 'Price').fill('0')
  await expect(page.getByText('Enter a price')).toHaveCount(0)
})

test('the caret stays where one types', async ({ page }) => {
  const price = field(page, 'Price')
  await price.fill('1234')
  await price.evaluate((input: HTMLInputElement) => input.setSelectionRange(1, 1))
  // The x is refused and must not move the caret. The 9 then lands after the 1, which leaves the
  // caret at 2.
  await page.keyboard.type('x9')
  await expect(price).toHaveValue('19234')
  expect(await price.evaluate((input: HTMLInputElement) => input.selectionStart)).toBe(2)
})

test('a pasted amount is read with its thousands', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.evaluate(() => navigator.clipboard.writeText('RM 1,234.56'))
  await field(page, 'Price').click()
  await page.keyboard.press('ControlOrMeta+V')
  await expect(field(page, 'Price')).toHaveValue('1234.56')
})

test('the keypad types without taking the focus, and hides its touch moves from the page', async ({ page }) => {
  const keypad = page.locator('.number-soft-keyboard').first()
  await field(page, 'Price').focus()
  // The text goes 1, 1., 1.5, 1. and 1.-, and the 0 below makes it 1.-0. The keypad only passes on
  // keys and does not judge the result.
  for (const key of ['1', '.', '5', 'Delete', '-']) await keypad.getByRole('button', { name: key, exact: true }).tap()
  await keypad.getByRole('button', { name: '0' }).click()
  await expect(page.getByTestId('typed')).toContainText('1.-0')
  await expect(field(page, 'Price')).toBeFocused()

  const heard = await page.evaluate(() => {
    let moves = 0
    document.addEventListener('touchmove', () => moves++)
    const move = () => new TouchEvent('touchmove', { bubbles: true })
    document.querySelector('.number-soft-keyboard button')!.dispatchEvent(move())
    document.querySelector('.van-cell')!.dispatchEvent(move())
    return moves
  })
  // Both moves bubble, but only the one from the cell reaches the document; the keypad stops its
  // own.
  expect(heard).toBe(1)

  const small = page.locator('.number-soft-keyboard').last()
  await expect(small.getByRole('button', { name: '.' })).toHaveCount(0)
})
