/*
 * Drives the store registration form for tests. The helpers share nothing but the page and find
 * the form anew through registration. They follow the order of the form: openRegistration,
 * chooseCountry where a store is abroad, fillStore up to its Next button, then register, which
 * proves a contact, sets the password and signs in with it. registerGermanShop runs that whole
 * path for one shop.
 */
import { agreeToPolicies, answer, enterAccount, expect, homePage } from '../support'
import { lastCode, loginPage, pictureCode, shown, type Page } from '../support'

export const registration = (page: Page) => shown(page, 'Register a store')
export const field = (page: Page, label: string) => registration(page).getByRole('textbox', { name: label })

export async function openRegistration(page: Page) {
  await page.goto('/')
  await loginPage(page).getByRole('button', { name: 'No store? Register one' }).click()
  // Waits for a value the form fills in by itself, so that callers start on a form that is ready.
  await expect(field(page, 'Time zone')).toHaveValue(/Asia\/Shanghai/)
}

export async function choose(page: Page, label: string, option: string) {
  await field(page, label).click()
  await registration(page).getByRole('option', { name: option }).click()
}

/**
 * Picking the option is not enough: the form then offers a button such as "Change to Germany",
 * which has to be pressed as well.
 */
export async function chooseCountry(page: Page, country: string) {
  await choose(page, 'Location', country)
  await registration(page)
    .getByRole('button', { name: `Change to ${country}`, exact: true })
    .click()
}

interface Store {
  industry: string
  type: string
  name: string
  owner: string
}

export async function fillStore(page: Page, { industry, type, name, owner }: Store) {
  const form = registration(page)
  await choose(page, 'Industry', industry)
  await form.getByRole('option', { name: type, exact: true }).click() // follows by itself
  await form.getByPlaceholder('Enter store name').fill(name)
  await form.getByPlaceholder('Enter your name').fill(owner)
  await form.getByRole('button', { name: 'Next' }).click()
}

/** Each try uses a picture up. Returns once the next one shows. */
export async function sendCode(page: Page, picture?: string) {
  const form = registration(page)
  const image = form.getByRole('button', { name: 'Enter the code in the picture' }).locator('img')
  // Read before sending, because a changed src is the sign that the next picture has arrived.
  const used = (await image.getAttribute('src'))!
  // A caller can pass its own text to try a wrong code; without one the right code is used.
  await form.getByPlaceholder('Enter the code in the picture').fill(picture ?? (await pictureCode(page)))
  await form.getByRole('button', { name: 'Send code' }).click()
  await expect(image).not.toHaveAttribute('src', used)
}

export async function finishRegistration(page: Page) {
  const form = registration(page)
  // Without exact this would also match "Enter password again", and Playwright refuses to fill two
  // fields at once.
  await form.getByPlaceholder('Enter password', { exact: true }).fill('secret1')
  await form.getByPlaceholder('Enter password again').fill('secret1')
  await form.getByRole('checkbox').click()
  await form.getByRole('button', { name: 'Register' }).click()
  await answer(page)
  await expect(page.getByText('Your store is registered')).toBeVisible()
  await answer(page)
}

export async function signInAs(page: Page, account: string) {
  await agreeToPolicies(page)
  // The password is the one finishRegistration sets, so both have to change together.
  await enterAccount(page, account, 'secret1')
  await expect(homePage(page).getByRole('tablist')).toBeVisible()
}

/** Proves the contact, by mobile number or mail, and signs in with it. */
export async function register(page: Page, contact: string) {
  const form = registration(page)
  const [account, code] = contact.includes('@') ? ['email address', 'email code'] : ['mobile number', 'SMS code']
  await form.getByPlaceholder(`Enter ${account}`).fill(contact)
  await sendCode(page)
  // The countdown to the next code may have run for some seconds, so 50 to 69 pass.
  await expect(form.getByText(/^[56]\d$/)).toBeVisible()
  await form.getByPlaceholder(`Enter ${code}`).fill(await lastCode(page))
  await finishRegistration(page)
  await signInAs(page, contact)
}

/** Registers a convenience store abroad by mail, and signs its owner in. */
export async function registerGermanShop(page: Page) {
  await openRegistration(page)
  await chooseCountry(page, 'Germany')
  await fillStore(page, { industry: 'Retail', type: 'Convenience store', name: 'Hofladen', owner: 'Eva Lang' })
  // Comes before register, which looks for the placeholders of the email fields.
  await registration(page).getByRole('button', { name: 'Email' }).click()
  await register(page, 'eva@hofladen.example')
}
