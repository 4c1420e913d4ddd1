import { readCatalogues } from '../build/texts'
import { accounts } from '../demo-backend/accounts'
import type { TextGroups } from '../i18n/keys'
import { answer, audit, expect, front, logInAs, tabPage, tap, test, windows } from './support'

type Texts<Group extends keyof TextGroups> = Record<keyof TextGroups[Group], string>

const { common, toolbar, orderCore002 } = readCatalogues('i18n')['ar-SA'] as {
  common: Texts<'common'>
  toolbar: { apps: Texts<'toolbar.apps'> }
  orderCore002: { common: Texts<'orderCore002.common'>; outsider: Texts<'orderCore002.outsider'> }
}

test('a walk-in sale in Arabic runs from right to left, without an English word on its buttons', async ({ page }) => {
  await logInAs(page, accounts.salon.owner, { locale: 'ar-SA' })
  await tabPage(page).getByRole('button', { name: toolbar.apps.order_outsider_add_index, exact: true }).click()
  const sale = front(page)
  await expect(sale.locator('html')).toHaveAttribute('dir', 'rtl')
  await sale.getByRole('textbox').first().fill('ليلى')
  await sale.getByRole('textbox').last().fill('2025550123')
  await tap(page, orderCore002.common.next)
  await sale.getByRole('button', { name: '+' }).first().click()
  await tap(page, orderCore002.common.next)
  await tap(page, orderCore002.common.next)

  const submit = sale.getByRole('button', { name: orderCore002.common.submit, exact: true })
  await expect.poll(async () => (await submit.boundingBox())?.x).toBeLessThan(40)
  await expect(sale.getByRole('button', { name: /[a-z]{3}/i })).toHaveCount(0)
  await submit.click()
  await answer(page, common.confirm)
  await expect(page.getByText(orderCore002.outsider.walkInSuccess)).toBeVisible()
  await answer(page, common.confirm)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(await audit(page)).toEqual([])
})
