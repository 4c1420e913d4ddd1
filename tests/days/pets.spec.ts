/*
 * Follows pets through a shop's day: reminders that vanish once dealt with, a new pet groomed on a
 * prepaid card and handed to another member, and the first pet of a store registered abroad. The
 * lists show cards, which the tests find by a text on them: a number, an owner or the name of the
 * pet. The first test walks down from the reminders to a member and their pets and comes back the
 * same way, so each step back checks which window it has reached.
 */
import { accounts } from '@/demo-backend/accounts'
import { chooseCountry, fillStore, openRegistration, register, registration } from '../account/registrationForm'
import { expectInFront, field, save } from '../catalogue/steps'
import { answer, audit, control, expect, front, logInAs, pressBack, tap, test, today, type Page } from '../support'
import { backHome, fromWorkbench, openEntry } from './steps'

const cards = (page: Page) => front(page).getByRole('article')
const card = (page: Page, text: string) => cards(page).filter({ hasText: text })
/**
 * The click needs exactly one match, so the text has to single out one card, and that card may
 * have only one button of this name.
 */
const act = (page: Page, text: string, name: string) => card(page, text).getByRole('button', { name }).click()

async function back(page: Page, to: string) {
  await pressBack(page)
  await expectInFront(page, to)
}

test('a day with pets: reminders, a new pet, its grooming by card, and its new owner', async ({ page }) => {
  test.slow() // a whole day
  await logInAs(page, accounts.pets.owner, { locale: 'en-US' })
  await openEntry(page, 'Vaccination reminders')

  // A pet that has just been vaccinated leaves the list by itself.
  const vaccinated = (await cards(page).first().textContent())!.match(/\d{11}/)![0]
  await act(page, vaccinated, 'Pet profile')
  await front(page).getByRole('tab', { name: 'Vaccination & deworming' }).click()
  await field(page, 'Next vaccination').click()
  // With the next date in 2030 the pet is no longer due, which is what takes it off the list.
  await front(page).getByRole('combobox').last().selectOption('2030')
  await front(page)
    .getByRole('button', { name: /\b15, 2030/ })
    .click()
  await tap(page, 'Confirm')
  await save(page)
  await expectInFront(page, 'pet_remind_vaccine')
  // Waiting for the card to go also matters for the next step, which reads the names at once and
  // must not catch the one that is leaving.
  await expect(card(page, vaccinated)).toHaveCount(0)

  // The first two names left on the list become the two people of this test: the pet is created
  // for the first, and goes to the second later on.
  const [owner, newOwner] = await cards(page).locator('b').allTextContents()
  await act(page, owner!, 'Member profile')
  // Looked up anew at each use, so the same locator opens the pets and, after each return to the
  // member, tells whether Biscuit is still among them.
  const pets = front(page).getByRole('button', { name: 'Pet information' })
  await front(page).getByRole('tab', { name: 'Profile' }).click()
  await pets.click()
  await answer(page, 'Add pet')
  await field(page, 'Pet name').fill('Biscuit')
  await front(page).getByRole('radio', { name: 'Dog' }).click()
  await field(page, 'Weight (kg)').click()
  await page.keyboard.type('5.5')
  // The picture has to be ready before Camera is chosen.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await tap(page, 'Add image')
  await answer(page, 'Camera')
  await tap(page, 'Save')
  await answer(page)
  await expect(card(page, 'Biscuit')).toContainText('Dog')
  await back(page, 'member_detail_index')
  await expect(pets).toContainText('Biscuit')

  // The card bought here is the one that pays for the grooming right after it.
  await tap(page, 'Top up prepaid card')
  await front(page).getByRole('checkbox').first().click()
  for (const button of ['Next', 'Next', 'Submit']) await tap(page, button)
  await answer(page)
  await expectInFront(page, 'member_detail_index')
  await tap(page, 'Redeem card')
  await front(page).getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
  // Naming the pet ties the redemption to Biscuit. The end of the test looks for it among the
  // orders of the pet.
  await tap(page, 'Pet')
  await front(page).getByRole('checkbox', { name: 'Biscuit' }).click()
  await pressBack(page)
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('redeemed successfully')
  await answer(page)

  await pets.click()
  await act(page, 'Biscuit', 'Pet profile')
  await expect(field(page, 'Weight (kg)')).toHaveValue('5.5')
  // The owner is changed in the profile of the pet. The pet must then be missing both from the
  // list of the former owner and from the button on their page.
  await field(page, 'Customer name').click()
  await front(page).getByRole('searchbox').fill(newOwner!)
  await front(page).locator('.member').filter({ hasText: newOwner }).click()
  await tap(page, 'Save')
  await answer(page)
  await expectInFront(page, 'pet_info_list')
  await expect(card(page, 'Biscuit')).toHaveCount(0)
  await back(page, 'member_detail_index')
  await expect(pets).not.toContainText('Biscuit')

  // The pet takes its orders along.
  await back(page, 'pet_remind_vaccine')
  await act(page, newOwner!, 'Member profile')
  await front(page).getByRole('tab', { name: 'Profile' }).click()
  await pets.click()
  await act(page, 'Biscuit', 'Pet orders')
  // One order is the redemption. The top-up was made without naming a pet, and doesn't belong
  // here.
  await expect(cards(page)).toHaveCount(1)
  expect(await audit(page)).toEqual([])
})

test('a pet shop abroad reads all about its first pet in its own language', async ({ page }) => {
  test.slow() // with the registration
  await openRegistration(page)
  await chooseCountry(page, 'United States')
  await fillStore(page, { industry: 'Pet Services', type: 'Pet store', name: 'Happy Paws', owner: 'Ann' })
  await registration(page).getByRole('button', { name: 'Email' }).click()
  await register(page, 'ann@paws.example')

  await openEntry(page, 'Add member')
  await field(page, 'Member name').fill('Bob Stone')
  await field(page, 'Mobile number').fill('2025550147')
  await save(page)
  await answer(page, 'Cancel') // no card yet
  await fromWorkbench(page, 'My customers')
  await front(page).getByText('Bob Stone').click()
  await front(page).getByRole('tab', { name: 'Profile' }).click()
  await front(page).getByText('Pet information').click()
  await answer(page, 'Add pet')
  await field(page, 'Pet name').fill('Rex')
  await front(page).getByRole('radio', { name: 'Dog' }).click()
  await front(page).getByRole('tab', { name: 'Vaccination & deworming' }).click()
  await field(page, 'Next rabies vaccination').click()
  // No day is picked, so Confirm takes the one the calendar opens at. This also makes the
  // vaccination due today, which puts Rex on the list of reminders further down.
  await tap(page, 'Confirm')
  // The calendar opens at the store's today, which may be another day than the phone's.
  await expect(field(page, 'Next rabies vaccination')).toHaveValue(await today(page, 'America/New_York'))
  await save(page)
  await expect(card(page, 'Rex')).toContainText('Dog')
  // The range covers the common Chinese characters, so a single one left untranslated on the card
  // is enough to fail.
  await expect(card(page, 'Rex')).not.toContainText(/[\u4e00-\u9fff]/)

  await backHome(page)
  await openEntry(page, 'Rabies reminders')
  await act(page, 'Rex', 'Mark reminded')
  await answer(page)
  // Marking the reminder is enough to take the card off; the date of the vaccination stays as it
  // was.
  await expect(card(page, 'Rex')).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})
