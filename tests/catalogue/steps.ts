import { answer, expect, front, tap, windows, type Page } from '../support'

export const field = (page: Page, name: string) => front(page).getByRole('textbox', { name, exact: true })

export const expectInFront = (page: Page, name: string) =>
  expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

export async function chooseInMenu(page: Page, entry: string) {
  // While a window slides in, the button of the one below can still be seen.
  await expect(page.getByRole('button', { name: 'More', exact: true })).toHaveCount(1)
  await answer(page, 'More')
  await page.getByText(entry, { exact: true }).click()
}

export async function save(page: Page, button = 'Save') {
  await tap(page, button)
  await answer(page)
}

/** Taps the button that chooses this row of a picker. */
export const pick = (page: Page, name: string) =>
  front(page)
    .getByRole('group', { name, exact: true })
    .getByRole('button', { name: /^Select/ })
    .click()
