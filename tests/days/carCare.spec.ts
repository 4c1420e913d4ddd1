/*
 * Plays days of a car workshop through the app's own screens: a work order changed on two phones,
 * a session package sold and used by photographs of a plate, and a store registered abroad that
 * starts with nothing. Each test signs in or registers first, and then lives on the records it has
 * just made, so its steps can't change places. The helpers leave the app where the next step goes
 * on: startWorkOrder in the form of a new car, photographPlate one window above the home page.
 * Each test ends with an audit that has to come back empty.
 */
import { accounts } from '@/demo-backend/accounts'
import { chooseCountry, fillStore, openRegistration, register, registration } from '../account/registrationForm'
import { expectInFront, field, save } from '../catalogue/steps'
import { answer, audit, colleague, control, expect, front, logInAs, openTab, tabPage, tap, test } from '../support'
import { windows, WORKING_HOURS, type Page } from '../support'
import { amountIn, backHome, figure, fromWorkbench, money, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

/**
 * The name matches any part of a button's label, so a plate or a customer's name is enough. Where
 * several rows match, the first one counts; without that, a click on two matches would fail.
 */
const row = (page: Page, text: string) => front(page).getByRole('button', { name: text }).first()

async function typePlate(page: Page, plate: string) {
  // Spreading the text gives one key per character: 京B12345 takes seven taps and Done the eighth.
  // The caller has to tap a plate field first, as the keys are looked up on the page.
  for (const key of [...plate, 'Done']) await tap(page, key)
}

/** Opens a new work order, and a new car for it. */
async function startWorkOrder(page: Page) {
  await fromWorkbench(page, 'New work order')
  // This field belongs to the work order and leads to the cars. After Add Vehicle, the callers
  // fill in the field of the same name in the form of the new car.
  await field(page, 'Plate Number').click()
  await tap(page, 'Add Vehicle')
}

/**
 * Cash is never typed here: the form has to propose the full amount itself. The value is compared
 * as a whole, so 45.5 is passed without a currency sign or a closing zero.
 */
async function settle(page: Page, amount: string) {
  await tap(page, 'Generate Settlement')
  await expect(front(page).getByLabel('Cash')).toHaveValue(amount)
  await tap(page, 'Submit')
  await answer(page)
}

async function photographPlate(page: Page, entry: string) {
  // The picture has to lie ready before the camera asks for it. It is an untouched canvas, so
  // there is no plate on it to be read.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await openEntry(page, entry)
  await answer(page, 'Camera')
  // Two windows are the home page and the one opened for the car. The count only tells this if the
  // caller starts from the home page.
  await expect.poll(() => windows(page)).toHaveLength(2)
}

test('a new customer’s car is worked on by two people, settled, handed over and found in all figures', async ({
  page,
}) => {
  test.slow() // a whole day, on two phones
  const PLATE = '京B12345'
  await logInAs(page, accounts.carCare.owner)
  // Read before anything is sold, as the store may have taken money already; the check at the end
  // adds 123 to it.
  const revenue = await amountIn(figure(page, 'Store revenue'))

  // The plate is typed with the new customer, and again with the car: it stays one car.
  await startWorkOrder(page)
  await field(page, 'Plate Number').click()
  await typePlate(page, PLATE)
  await field(page, 'Customer Name').click()
  await tap(page, 'Add member')
  await field(page, 'Member name').fill('张三')
  await field(page, 'Mobile number').fill('13712345678')
  await field(page, 'License plate').click()
  await typePlate(page, PLATE)
  await save(page)
  await answer(page, 'Cancel') // no card yet
  // Saving the new customer only brings them into the list; the tap on the row puts them into the
  // form of the car.
  await row(page, '张三').click()
  await field(page, 'Current Mileage').click()
  // The keys go to whatever the tap before has focused, so the two lines belong together.
  await page.keyboard.type('5200')
  await save(page)
  await row(page, PLATE).click()
  // The mileage was entered with the car, and has to come along when the car is picked for the
  // work order.
  await expect(field(page, 'Latest Mileage')).toHaveValue('5200')
  await tap(page, 'Select Item')
  await front(page).getByText('标准洗车').click()
  await tap(page, 'Done')
  await save(page)

  await tap(page, 'Work orders')
  await row(page, PLATE).click()
  // The note stays unsaved while the colleague opens the same order, adds a second service and
  // saves. From here on the two phones hold different states of one order.
  await field(page, 'Notes').fill('Scratch on the door')
  const other = await colleague(page, accounts.carCare.employee)
  await fromWorkbench(other, 'Work orders')
  await row(other, PLATE).click()
  await tap(other, 'Select Item')
  await front(other).getByText('精致洗车').click()
  await tap(other, 'Done')
  await save(other)
  await expectInFront(other, 'qmei_construction_list')
  await other.context().close()

  // The owner saves last, from a screen opened before the colleague's change. Neither side may be
  // lost: the note is checked below, and the amount of 123 would come out differently if the added
  // service were gone.
  await save(page)
  await expectInFront(page, 'qmei_construction_list')
  await row(page, PLATE).click()
  await expect(field(page, 'Notes')).toHaveValue('Scratch on the door')
  await settle(page, '123')
  await front(page).getByRole('tab', { name: 'Settlement Generated' }).click()
  await row(page, PLATE).click()
  await tap(page, 'Handover')
  await answer(page)
  await expectInFront(page, 'qmei_construction_list')

  await backHome(page)
  await expect(figure(page, 'Store revenue')).toContainText(money(revenue + 123))
  await openEntry(page, 'Vehicles')
  await row(page, PLATE).click()
  // The note typed into the work order is what identifies the visit in the history of the car.
  await row(page, 'Service History').click()
  await expect(front(page).getByText('Scratch on the door')).toBeVisible()
  await backHome(page)
  await openTab(page, 'Orders')
  await expect(tabPage(page).locator('section', { hasText: '张三' })).toContainText('¥123.00')
  expect(await audit(page)).toEqual([])
})

test('a package is sold to the owner of a photographed car, and used by the plate on the same day', async ({
  page,
}) => {
  await logInAs(page, accounts.carCare.owner)
  await photographPlate(page, 'Find member by plate')
  await tap(page, 'Open session package')
  await front(page).getByRole('checkbox', { name: '标准洗车20次卡' }).click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await answer(page)
  // The purchase has to show on the page of the same member before the app goes home, which the
  // next photograph needs.
  await expect(row(page, 'Remaining sessions')).toContainText('1 packages')
  await backHome(page)

  await photographPlate(page, 'Redeem by plate')
  await front(page).getByRole('checkbox', { name: '标准洗车' }).click()
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('session package redeemed')
  await answer(page)
  await expectInFront(page, 'root')
  await photographPlate(page, 'Redeem by plate')
  // The package is named for 20 uses and one has been redeemed, which leaves 19.
  await expect(front(page).getByText('x 19 uses')).toBeVisible()
  expect(await audit(page)).toEqual([])
})

test('a workshop abroad takes any plate, and creates its first service on the work order', async ({ page }) => {
  test.slow() // with the registration
  await openRegistration(page)
  await chooseCountry(page, 'United States')
  await fillStore(page, { industry: 'Auto Detailing', type: 'Auto detailing', name: 'Shiny Wheels', owner: 'Ann' })
  // Email has to be chosen before register is called, as that is given an email address here
  // instead of a mobile number.
  await registration(page).getByRole('button', { name: 'Email' }).click()
  await register(page, 'ann@shiny.example')

  await startWorkOrder(page)
  // Filled in as plain text, with a space, where the Chinese store has its plate typed key by key.
  await field(page, 'Plate Number').fill('IRON 1')
  await field(page, 'Customer Name').click()
  await tap(page, 'Add member')
  await field(page, 'Member name').fill('Bob Stone')
  await field(page, 'Mobile number').fill('2025550147')
  await save(page)
  await answer(page, 'Cancel')
  await row(page, 'Bob Stone').click()
  await save(page)
  await row(page, 'IRON 1').click()
  await tap(page, 'Add Item')
  await field(page, 'Service name').fill('Hand wash')
  await field(page, 'Sale price').fill('45.5')
  // The first save stores the service, Cancel turns down the question that follows, and the save
  // after that stores the work order itself.
  await save(page)
  await answer(page, 'Cancel')
  await save(page)
  await tap(page, 'Work orders')
  await row(page, 'IRON 1').click()
  await settle(page, '45.5')

  await backHome(page)
  // The store is new, so its revenue is this one order, and no earlier amount has to be added.
  await expect(figure(page, 'Store revenue')).toContainText('$45.50')
  expect(await audit(page)).toEqual([])
})
