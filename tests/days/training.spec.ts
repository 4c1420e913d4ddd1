/*
 * Follows one pupil from prospect to first lesson on a teacher's phone, while the manager's phone
 * checks the outcome. The figures of both homes are read first, and later checks expect them to
 * grow by exactly what the test does: 300 paid at the sale, 100 as an instalment and 33 for the
 * lesson. The steps share the pupil and these starting figures, so they work only in their order,
 * and the three on the teacher's phone each return to the home for the next one.
 */
import { accounts } from '@/demo-backend/accounts'
import { acknowledge, chooseFromMenu, edit, row } from '../cards/steps'
import { field, saveAndConfirm } from '../members/editing'
import { answer, audit, colleague, control, expect, front, logInAs, pressBack, restart } from '../support'
import { tap, test, WORKING_HOURS, type Page } from '../support'
import { amountIn, backHome, entry, figure, fromWorkbench, money, openEntry } from './steps'

// The school's own time: "This month" on the home then holds what is sold now.
test.use({ timezoneId: 'America/New_York', moment: WORKING_HOURS })

/**
 * Looks in whichever window is in front when it is used, so the same helper finds the pupil among
 * members, opportunities and the customers to choose from.
 */
const pupil = (page: Page) => front(page).getByRole('article').filter({ hasText: 'Priya Nolan' })
const openPupil = (page: Page) => pupil(page).getByRole('button', { name: 'Priya Nolan' }).click()

async function takePicture(page: Page) {
  // The callback runs in the page, where `document` exists, and makes the picture from an empty
  // canvas. It has to be set before the camera is chosen, because the app asks for the picture at
  // that moment.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await front(page).getByRole('button', { name: 'Add image' }).last().click()
  await answer(page, 'Camera')
  // Without this wait the log could be saved before the picture has been added to it.
  await expect(front(page).locator('section img')).toHaveCount(1)
}

test('a prospect is won for a term of lessons, pays in instalments, and has the first lesson', async ({ page }) => {
  test.slow() // a whole day, on two phones
  await logInAs(page, accounts.training.employee)
  const manager = await colleague(page, accounts.training.manager)
  const revenue = await amountIn(figure(manager, 'Store revenue'))
  const sold = await amountIn(figure(page, 'Sales performance'))
  const taught = await amountIn(figure(page, 'Labor performance'))
  const debtors = parseInt(await entry(page, 'Arrears orders').innerText()) || 0

  await test.step('the newcomer stands in the list at once, and goes through the stages', async () => {
    await openEntry(page, 'Member sale')
    // Waits for the ten members of the loaded list, so that the newcomer has to be added to a list
    // already on screen.
    await expect(front(page).getByRole('article')).toHaveCount(10)
    await tap(page, 'Add Member')
    await field(page, 'Member name').fill('Priya Nolan')
    await field(page, 'Mobile number').fill('4155550188')
    await saveAndConfirm(page)
    // Declines what is offered after saving, which leads back to the list where the newcomer has
    // to show without a reload.
    await answer(page, 'Cancel')
    await expect(pupil(page)).toBeVisible()
    await backHome(page)

    await fromWorkbench(page, 'Opportunities')
    await expect(front(page).getByRole('article').first()).toBeVisible()
    await chooseFromMenu(page, 'Add opportunity')
    await field(page, 'Member').click()
    await pupil(page).click()
    await field(page, 'Opportunity type').click()
    await row(page, 'Session package').click()
    await tap(page, 'Done')
    await field(page, 'Stage').click()
    await front(page).getByRole('option', { name: 'Ready to close' }).click()
    await field(page, 'Estimated deal value').click()
    await front(page).getByRole('textbox').fill('590')
    await tap(page, 'Done')
    await saveAndConfirm(page)
    await acknowledge(page, 'Opportunity added')
    await pupil(page).click()
    await tap(page, 'Won')
    await answer(page)
    await expect(front(page).getByText('What won this deal?')).toBeVisible()
    // The question about the reason is left unanswered on purpose: the deal counts as won all the
    // same, and has to be gone from the open opportunities.
    await pressBack(page)
    // Makes sure that the list has other entries again before the pupil's absence is checked.
    await expect(front(page).getByRole('article').first()).toBeVisible()
    await expect(pupil(page)).toHaveCount(0)
    await backHome(page)
  })

  await test.step('a term is sold with arrears, and an instalment is paid', async () => {
    await openEntry(page, 'Member sale')
    await pupil(page).getByRole('button', { name: 'Sell Session Package' }).click()
    await row(page, 'Piano term, 12 lessons').click()
    await tap(page, 'Next')
    // The term costs 590, so with 290 owed the pupil pays 300 now. That is the amount her row
    // shows, and the amount by which the sales performance grows.
    await edit(page, 'Piano term, 12 lessons', 'Amount owed', '290')
    await tap(page, 'Next')
    await tap(page, 'Submit')
    await acknowledge(page, 'Session package opened successfully')
    await expect(pupil(page)).toContainText('$300.00')
    await backHome(page)
    await expect(figure(page, 'Sales performance')).toContainText(money(sold + 300))
    // Compares the whole name and not a part of it: with 2 debts before it must read "3 Arrears
    // orders", so 13 would not pass.
    await expect(entry(page, 'Arrears orders')).toHaveAccessibleName(`${debtors + 1} Arrears orders`)

    await openEntry(page, 'Arrears orders')
    await front(page).getByRole('button', { name: 'View original order' }).first().click()
    await tap(page, 'Pay balance')
    await front(page).getByLabel('Payment amount').fill('100')
    await tap(page, 'Next')
    await tap(page, 'Submit')
    await acknowledge(page, 'Payment received')
    // 290 owed less the 100 just paid leaves 190. It is checked here and again in the window
    // below, which was opened before the payment and has to show the new balance too.
    await expect(front(page).getByText('$190.00')).toBeVisible()
    await pressBack(page)
    await expect(front(page).getByText('$190.00')).toBeVisible()
    await backHome(page)
  })

  await test.step('a lesson comes off the package, and its log has a picture', async () => {
    await openEntry(page, 'Member sale')
    await openPupil(page)
    await tap(page, 'Redeem card')
    await row(page, /Piano lesson.*x 12 uses/).click()
    await tap(page, 'Next')
    await tap(page, 'Submit')
    await answer(page)
    await acknowledge(page, 'session package redeemed')
    await expect(front(page).getByText('33.00')).toBeVisible()
    await front(page).getByRole('tab', { name: 'Cards & packages' }).click()
    await expect(front(page).getByText('Total: 12 sessions, used: 1')).toBeVisible()
    await backHome(page)
    await expect(figure(page, 'Labor performance')).toContainText(money(taught + 33))

    await openEntry(page, 'Workbench')
    // The pattern asks for a number in front, so the tile is found only with its badge. As a lazy
    // locator it can be used again after the log has been closed.
    const tile = front(page).getByRole('button', { name: /^\d+ Service log$/ })
    const due = parseInt(await tile.innerText())
    await tile.click()
    await front(page).getByRole('button', { name: 'Priya Nolan' }).click()
    await front(page).getByRole('textbox').fill('Scales in C, hands together')
    await takePicture(page)
    await saveAndConfirm(page)
    await acknowledge(page, 'Service care log saved')
    await expect(front(page).getByText('Priya Nolan')).toHaveCount(0)
    await pressBack(page)
    // The lesson just given had put a log on the list of those due, and saving it takes one off:
    // with 4 due before, the badge shows 3.
    await expect(tile).toHaveAccessibleName(`${due - 1} Service log`)
    await backHome(page)
  })

  await test.step('the manager reads the log and adds to it, and finds the same figures everywhere', async () => {
    await openEntry(manager, 'Member sale')
    await openPupil(manager)
    await tap(manager, 'Edit')
    // Waits for the saved text to arrive before it is replaced. Filled in too early, the addition
    // could be overwritten by the text that loads.
    await expect(front(manager).getByRole('textbox')).toHaveValue('Scales in C, hands together')
    await front(manager).getByRole('textbox').fill('Scales in C, hands together. Well done!')
    await saveAndConfirm(manager)
    await acknowledge(manager, 'Service care log saved')
    await expect(front(manager).getByText('Well done!')).toBeVisible()
    await backHome(manager)

    // The manager's home was loaded before the sale, so the app starts again to fetch its figures
    // anew. The revenue then holds both payments, 300 and 100.
    await restart(manager)
    await expect(figure(manager, 'Store revenue')).toContainText(money(revenue + 400))
    // The home and the page behind its figure must agree, so the expected sum is taken from the
    // home and not calculated here.
    const packages = await amountIn(figure(manager, 'Times-card revenue'))
    await figure(manager, 'Times-card revenue').click()
    await expect(
      front(manager)
        .getByText(`$${money(packages)}`)
        .first(),
    ).toBeVisible()
    await backHome(manager)

    await fromWorkbench(manager, 'Employee report')
    await front(manager).getByText('Employee performance summary', { exact: true }).click()
    const teacher = front(manager).getByRole('article').filter({ hasText: 'Lily Corwin' })
    // `toFixed` and not `money`, because this report writes amounts without separators: 1234.5 is
    // "1234.50" here and "1,234.50" on the home.
    await expect(teacher).toContainText((sold + 400).toFixed(2))
    await expect(teacher).toContainText((taught + 33).toFixed(2))
  })

  expect(await audit(page)).toEqual([])
  await manager.context().close()
})
