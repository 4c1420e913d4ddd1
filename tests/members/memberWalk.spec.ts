/*
 * Drives one long member journey through the browser, once for a shop in China and once for a shop
 * abroad. Each entry of the table becomes its own test, whose steps share one page and build on
 * each other: the member added first is then edited, sold a card, served and finally looked up.
 * Sales are completed in other windows, so the hub is pulled down to reload before its balance is
 * read. A later step can't run alone, as its member and card wouldn't exist.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, audit, expect, front, logInAs, open, pressBack, pull, tabPage, tap, test, windows } from '../support'
import type { Page } from '../support'
import { field, saveAndConfirm } from './editing'

/**
 * The amounts of a sale depend on each other and must be changed together. What is left is the
 * topped-up balance less the charge: 2,200.00 - 70.40 = 2,129.60, and 210.00 - 76.50 = 133.50.
 */
const shops = [
  {
    where: 'in China',
    account: accounts.beauty,
    member: { name: '林知秋', mobile: '13912345678', grade: '金卡会员', category: '基本情况', tag: '学生' },
    sale: {
      card: '闺蜜共享卡',
      price: '¥2,000.00',
      topped: '¥2,200.00',
      service: '洗剪吹',
      charged: '¥70.40',
      left: '2,129.60',
    },
  },
  {
    where: 'abroad',
    account: accounts.salon,
    member: { name: 'Zoe Kim', mobile: '4155550199', grade: 'Gold', category: 'About the customer', tag: 'Student' },
    sale: {
      card: 'Willow Card',
      price: '$200.00',
      topped: '$210.00',
      service: 'Deep cleansing facial',
      charged: '$76.50',
      left: '133.50',
    },
  },
]

/**
 * A string matches any part of the accessible name, so 'Prepaid balance' still finds the button
 * when the amount belongs to its name.
 */
const button = (page: Page, name: string) => front(page).getByRole('button', { name })
const row = (page: Page, label: string) => front(page).locator('.fact').filter({ hasText: label })
/**
 * A window may still be opening or closing at the time of the call, so the last entry is polled
 * rather than read once.
 */
const expectOnTop = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

async function refreshHub(page: Page) {
  await expectOnTop(page, 'member_detail_index')
  // Playwright clicks only when the heading is visible, still and uncovered, so this also waits
  // for the window to settle before the pull.
  await front(page).getByRole('heading', { level: 1 }).click()
  await front(page)
    .locator('body')
    .evaluate(() => scrollTo(0, 0))
  // Listening starts before the pull, otherwise a quick answer could be missed. The question mark
  // in the pattern keeps out requests whose names merely begin the same way.
  await Promise.all([page.waitForResponse(/APP_V2MemberDetail\?/), pull(page, 80, 300)])
}

for (const { where, account, member, sale } of shops) {
  test(`${where}, a new member is edited and served, and the sales show in the hub and the logs`, async ({ page }) => {
    test.slow()
    await logInAs(page, account.owner)

    await test.step('add the member and find them', async () => {
      await tabPage(page).getByRole('button', { name: 'Add member' }).click()
      await field(page, 'Member name').fill(member.name)
      await field(page, 'Mobile number').fill(member.mobile)
      await saveAndConfirm(page)
      await expect(page.getByText('Open a card or package now?')).toBeVisible()
      await answer(page, 'Cancel')
      await expectOnTop(page, 'root')
      const list = await open(page, 'member_mine_index')
      await list.getByRole('searchbox').fill(member.name)
      // A single result shows that the search has taken effect; a click before that could meet the
      // unfiltered list.
      await expect(list.getByRole('article')).toHaveCount(1)
      await button(page, member.name).click()
      await expect(front(page).getByRole('heading', { name: member.name })).toBeVisible()
    })

    await test.step('edit profile, grade and tags', async () => {
      await tap(page, 'Edit profile')
      await field(page, 'Notes').fill('Likes green tea')
      await saveAndConfirm(page)
      await expect(page.getByText('Saved successfully.')).toBeVisible()
      await answer(page)
      await front(page).getByRole('tab', { name: 'Profile' }).click()
      await expect(row(page, 'Notes')).toContainText('Likes green tea')

      await row(page, 'Member benefits').click()
      await field(page, 'Member benefits').click()
      await front(page).getByRole('option', { name: member.grade }).click()
      await saveAndConfirm(page)
      await expect(row(page, 'Member benefits')).toContainText(member.grade)

      await row(page, 'Customer profile').click()
      await front(page).getByText(member.category).click()
      await front(page).getByRole('checkbox', { name: member.tag }).click()
      await expect(front(page).getByText('Done')).toBeVisible()
      await pressBack(page)
      // The first press only leads back to the tags. Waiting here keeps the second press from
      // falling into the transition of the first.
      await expectOnTop(page, 'member_detail_tags')
      await pressBack(page)
    })

    await test.step('sell a card', async () => {
      await tap(page, 'Top up prepaid card')
      await front(page).getByRole('checkbox', { name: sale.price }).last().click()
      for (const name of ['Next', 'Next', 'Submit']) await tap(page, name)
      await expect(page.getByRole('alertdialog')).toContainText('Top-up completed')
      await answer(page)
      await refreshHub(page)
      await expect(button(page, 'Prepaid balance')).toContainText(sale.topped)
      // The last step looks for the visit without choosing a tab first, so it relies on this one
      // being selected.
      await expect(front(page).getByRole('tab', { name: 'Order history' })).toHaveAttribute('aria-selected', 'true')
    })

    await test.step('redeem the only card, without the chooser', async () => {
      // The member owns just the card sold above. With a second one, this step would have to
      // expect the chooser.
      await tap(page, 'Redeem card')
      await front(page).getByRole('searchbox').fill(sale.service)
      await front(page)
        .locator('.row')
        .filter({ hasText: sale.service })
        .getByRole('button', { name: '+' })
        .first()
        .click()
      for (const name of ['Next', 'Submit']) await tap(page, name)
      await answer(page)
      await expect(page.getByText('prepaid card was redeemed successfully')).toBeVisible()
      await answer(page)
      await refreshHub(page)
      await expect(button(page, 'Prepaid balance')).toContainText(sale.left)
    })

    await test.step('find it all', async () => {
      // The text checks below need exactly one match, so the top-up and the redemption must appear
      // in the same visit.
      const visit = front(page).locator('.visit')
      await expect(visit).toContainText(sale.service)
      await expect(visit).toContainText(`Card deduction: ${sale.charged}`)
      await expect(visit).toContainText(`Amount received: ${sale.price}`)
      await front(page).getByRole('tab', { name: 'Profile' }).click()
      await expect(row(page, 'Customer profile')).toContainText(member.tag)
      await button(page, 'Remaining sessions').click()
      await expect(front(page).getByRole('heading', { name: sale.card })).toBeVisible()
      await tap(page, 'Balance transactions')
      // A list of texts is matched in order, so the balance after the redemption has to come
      // before the one after the top-up: 133.50, then 210.00.
      await expect(front(page).getByRole('article')).toContainText([sale.left, sale.topped])
      expect(await audit(page)).toEqual([])
    })
  })
}
