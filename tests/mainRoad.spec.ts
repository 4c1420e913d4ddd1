import { accounts } from '../demo-backend/accounts'
import { ask } from './askBackend'
import { homePage, logInAs, openTab, tabPage } from './logIn'
import { expect, test, type Page } from './test'
import { answer, audit, cardOwner, control, front, open, pickMember, tap, windows } from './till'

const beauty = accounts[0]!
const abroad = accounts[4]!
const CUSTOMER_CODE = '134567890123456789'

let last = 0
const t = (what: string) => { console.log(what, Date.now() - last); last = Date.now() }

const isBack = (page: Page) => expect.poll(() => windows(page)).toEqual(['root'])
const openFromHome = (page: Page, name: string) => tabPage(page).getByRole('button', { name, exact: true }).click()

/** A figure of the home tab, as it is now. */
async function figure(page: Page, label: string) {
  const loaded = page.waitForResponse('**/App_V2HomeRole1Data*')
  await openTab(page, 'Home')
  await tabPage(page).locator('body').press('F5')
  await loaded
  const text = await tabPage(page).getByRole('button', { name: new RegExp(`^${label}`) }).locator('.price, strong').textContent()
  return Number(text!.replace(/[^\d.]/g, ''))
}

/** A service and goods, paid in cash. Answers what they cost. */
async function sellToMember(page: Page, { MemberID, UserName, Mobile }: Record<string, string>) {
  await open(page, 'order_outsider_add_index', { MemberID, UserName, Mobile })
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).first().click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  const due = Number(await sale.getByLabel('Cash').inputValue())
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Order created')).toBeVisible()
  await answer(page)
  await isBack(page)
  return due
}

/** An amount for some service: the member's card pays all that is on it, and 50 are paid in cash. */
async function takeFromCard(page: Page, { member, card }: Awaited<ReturnType<typeof cardOwner>>) {
  await open(page, 'order_quickOrder_index')
  const sale = front(page)
  await sale.getByText('Customer name').click()
  await pickMember(page, member)
  await sale.getByRole('switch').click()
  await sale.getByLabel('Payment amount').fill(String(card.Amount + 50))
  await tap(page, 'Submit')
  await answer(page)
  await isBack(page)
  expect(await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })).toMatchObject([{ Amount: 0 }])
}

test('a day in a beauty shop', async ({ page }) => {
  test.setTimeout(120000)
  last = Date.now()
  await logInAs(page, beauty.owner)
  t('log in')
  const owner = await cardOwner(page, 20)
  t('owner')
  const before = await figure(page, 'Store revenue')
  t('figure')
  const a = await sellToMember(page, owner.member)
  t('sell')
  await takeFromCard(page, owner)
  t('card')
  console.log(before, a, await figure(page, 'Store revenue'))
  t('figure')
  expect(await audit(page)).toEqual([])
  t('audit')
})
