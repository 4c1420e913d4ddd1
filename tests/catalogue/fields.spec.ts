/*
 * Tries input controls of the catalogue editors on their own, in the control gallery, as the
 * beauty owner. The first test follows the discounts of a card with two top-up tiers, where the
 * selection is shared and the rate is not. The second enters a commission that is out of range,
 * then fills a category through the event its picker sends. Results are read from the gallery's
 * own output.
 */
import { accounts } from '@/demo-backend/accounts'
import { control, expect, front, inPage, logInAs, open, pressBack, test, type Page } from '../support'

/**
 * Presses the left button of the title bar through the shell, a different way back from pressBack.
 */
const tapBack = (page: Page) => control(page, (shell) => shell.tapBar('left'))

test.beforeEach(({ page }) => logInAs(page, accounts.beauty.owner))

test('what a card makes cheaper is the same for each top-up amount, by how much is not', async ({ page }) => {
  await open(page, 'control_gallery', { only: 'benefits' })
  const app = front(page)
  await app.getByText('What the card makes cheaper').click()
  const tree = app.getByRole('dialog', { name: 'Discounts' })
  await tree.getByRole('tab', { name: 'Products' }).click()
  const all = tree.getByRole('checkbox').first()
  await all.click()
  await tree.getByRole('button', { name: '100%' }).click()
  // Everything together has no price.
  await expect(app.getByRole('radio')).toHaveText('%')
  await app.getByLabel('Value').fill('80')
  await expect(app.getByText('80% of the original price', { exact: true })).toBeVisible()
  // The first step back leaves the value entry and the second leaves the discount tree, so the new
  // rate can be checked in between.
  await pressBack(page)
  await expect(tree.getByRole('button', { name: '80%' })).toBeVisible()
  await pressBack(page)
  // Ticking everything counts as one selected entry, however many products there are. Tier 1 has
  // that entry too, but stays at 100% while Tier 2 moves to 80%.
  await expect(app.getByRole('region', { name: 'Tier 1' })).toContainText('Products selected: 1')
  await expect(app.getByRole('region', { name: 'Tier 1' })).toContainText('100%')
  await expect(app.getByRole('region', { name: 'Tier 2' })).toContainText('80%')
})

test('a commission stays in its bounds, and a category comes from its picker', async ({ page }) => {
  const app = await open(page, 'control_gallery', { only: 'catalogueFields' })
  const values = app.getByTestId('values')
  await app.getByText('Sales commission').click()
  await app.getByLabel('Value').fill('150')
  await tapBack(page)
  await expect(app.getByText('A percentage cannot exceed 100')).toBeVisible()
  // Clicks the choice just before the percent radio. The 150 that was refused as a percentage is
  // then accepted unchanged and stored with type 1.
  await app.getByRole('radio', { name: '%' }).locator('xpath=preceding-sibling::*').click()
  await tapBack(page)
  await expect(app.getByLabel('Value')).toBeHidden()
  await expect(values).toContainText('{"SaleCommission":150,"SaleCommissionType":1}')

  await app.getByRole('button', { name: 'Check' }).click()
  await expect(app.getByText('Select a category')).toBeVisible()
  // Stands in for the picker by sending the event from inside the gallery window. The field has to
  // take both the number and the name from it, and drop its error message.
  await inPage(page, 'control_gallery', (shell) =>
    shell.events.send('change_select_cate', { CateNO: 7, CateDesc: 'Hair care' }),
  )
  await expect(app.getByLabel('Category')).toHaveValue('Hair care')
  await expect(app.getByText('Select a category')).toBeHidden()
  await expect(values).toContainText('"CateNO":7,"CateDesc":"Hair care"')
})
