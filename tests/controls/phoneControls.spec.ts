/*
 * Drives the phone fields of the gallery page in a browser and compares what they show with the
 * values that the page prints as JSON. A session and a locale are put into localStorage before the
 * gallery opens, and the country in that session decides how the fields behave. Shown text and
 * stored value are checked apart, because a field keeps the national form while the value can
 * carry the country code.
 */
import { expect, test, type Page } from '../support'

async function openAs(page: Page, session: object, locale = 'en-US') {
  const preferences = { session: JSON.stringify({ token: 'any', ...session }), app_locale: locale }
  // An init script runs before the page's own scripts, so the session is there when they first
  // read it.
  await page.addInitScript((entries) => {
    for (const [key, text] of Object.entries(entries)) localStorage.setItem(key, text)
  }, preferences)
  await page.goto('/control_gallery.html?only=phone')
}

const row = (page: Page, label: string) => page.locator('.van-field', { hasText: label })
const invalid = (page: Page) => page.getByText('Enter a valid mobile number')
const values = async (page: Page) =>
  JSON.parse(await page.getByTestId('phones').locator('.van-cell__value').innerText()) as Record<string, string>

test('abroad, a number is typed for its country and checked when the field is left', async ({ page }) => {
  await openAs(page, { registerCountry: 'MY' })
  const number = row(page, 'Empty').getByRole('textbox')
  await number.pressSequentially('01234')
  await number.blur()
  await expect(invalid(page)).toBeVisible()

  await number.fill('0123456789')
  await number.blur()
  await expect(invalid(page)).toHaveCount(0)
  await expect(number).toHaveValue('0123456789')
  // The leading 0 gives way to the country code in the value: 0123456789 becomes 60123456789,
  // while the field still shows what was typed.
  expect(await values(page)).toMatchObject({ empty: '60123456789', mobile: '60123456789', supplier: '60321234567' })

  // An emptied field passes the form, so a number is checked only when there is one.
  await number.fill('')
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Valid', { exact: true })).toBeVisible()
})

test('another country is picked by its name or code, or told by a pasted number', async ({ page }) => {
  await openAs(page, { registerCountry: 'MY' })
  const field = row(page, 'Empty')
  const country = field.getByRole('button', { name: 'Country code' })
  await field.getByRole('textbox').fill('91234567')
  await country.click()
  await page.getByRole('searchbox').fill('+65')
  await page.getByRole('option').click()
  await expect(country).toContainText('+65')
  // A number of a picked country is stored with its plus sign, unlike the MY number in the test
  // above.
  expect((await values(page)).empty).toBe('+6591234567')

  // The code moves to the button and the rest gets its national 0 back.
  await field.getByRole('textbox').fill('+44 20 7946 0018')
  await expect(country).toContainText('+44')
  await expect(field.getByRole('textbox')).toHaveValue('020 7946 0018')
})

for (const session of [{ registerCountry: 'CN' }, {}]) {
  test(`a plain field serves a merchant of ${JSON.stringify(session)}`, async ({ page }) => {
    await openAs(page, session)
    const number = row(page, 'Empty').getByRole('textbox')
    // The space and the short length are deliberate: here the text is neither checked nor
    // rewritten.
    await number.fill('138 0000')
    await page.getByRole('button', { name: 'Submit' }).click()
    await expect(page.getByText('Valid', { exact: true })).toBeVisible()
    await expect(row(page, 'Empty').getByRole('button')).toHaveCount(0)
    expect((await values(page)).empty).toBe('138 0000')
  })
}
