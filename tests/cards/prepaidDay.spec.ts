/*
 * Plays one customer's day in a single long test: top up a card, buy a package, top up again, park
 * and resume an order, and spend both. Each stage builds on what the one before left in the
 * backend, so an amount changed early shifts the sums that follow. Pages are reached from the
 * tiles of the home, as a user would, and goHome closes the windows again in between.
 */
import { accounts } from '@/demo-backend/accounts'
import { newMember } from '../members/editing'
import { answer, ask, audit, expect, front, logInAs, pickMember, postsOf, pressBack } from '../support'
import { tabPage, tap, test, windows, type Page } from '../support'
import { acknowledge, bar, creditsOf, edit, park, plus, row, setUses, tab, ticked } from './steps'

const tile = (page: Page, name: string) => tabPage(page).getByRole('button', { name, exact: true }).click()

/** Waits until so many windows are open over the home, then closes them. */
async function goHome(page: Page, open: number) {
  // The home counts as a window too, hence `left + 1`. For open = 2 the loop waits for 3, 2 and 1
  // windows and goes back twice; the last round just checks that the home is alone.
  for (let left = open; left >= 0; left--) {
    await expect.poll(() => windows(page)).toHaveLength(left + 1)
    if (left) await pressBack(page)
  }
}

async function pay(page: Page) {
  await tap(page, 'Next')
  await tap(page, 'Submit')
}

test('from the home, a member buys a card and a package, tops up, and spends both to the last cent and use', async ({
  page,
}) => {
  test.slow()
  await logInAs(page, accounts.salon.owner)
  const { MemberID, UserName } = await newMember(page)
  const redemptions = postsOf(page, 'App_V2DebitCardConsume')
  const balances = async () => (await ask(page, 'APP_MemberDebitCard', { MemberID })).map(({ Amount }) => Amount)

  async function findMember() {
    await tile(page, 'Member sale')
    await front(page).getByRole('searchbox').fill(UserName)
    // One button left means that the list has narrowed to this member, so the taps that follow
    // can't hit someone else's.
    await expect(front(page).getByRole('button', { name: 'Redeem Card' })).toHaveCount(1)
  }

  await findMember()
  await tap(page, 'Savings Card Top-up')
  await row(page, '$500.00').click()
  await tap(page, 'Next')
  await front(page).getByText('Edit card contents').click()
  await front(page).getByLabel('Top-up amount').fill('100.10')
  await setUses(page, 'Add or edit complimentary benefits', '2')
  await pay(page)
  await acknowledge(page, `Top-up completed for ${UserName}`)

  await tap(page, 'Sell Session Package')
  await row(page, 'Six hydrating facials').click()
  await tap(page, 'Next')
  await front(page).getByText('Edit card contents').click()
  await setUses(page, 'Edit package contents', '2')
  await pay(page)
  await acknowledge(page, 'Session package opened successfully')
  await goHome(page, 1)

  await tile(page, 'Top up card')
  await front(page).getByText('Customer name').click()
  await pickMember(page, { UserName })
  await expect(front(page).getByText('150.10')).toBeVisible()
  await tap(page, 'Top up')
  await expect(ticked(page)).toContainText('$500.00')
  await tap(page, 'Next')
  await pay(page)
  await acknowledge(page, 'Top-up completed')
  await goHome(page, 1)
  // The first top-up gave 100.10 plus 50, the second 500 plus 50: 150.10 + 550 = 700.10.
  expect(await balances()).toEqual([700.1])

  // The two packages take 505 and the massage 117, which leaves 78.10 for a facial of 99.
  await findMember()
  await tap(page, 'Redeem Card')
  await front(page).getByText('Willow Card').click()
  await tab(page, 'Complimentary services')
  // Two gifts have this name, one from each top-up. The 2 uses pick the one whose number was
  // changed.
  await row(page, /Express peel.*x 2 uses/).click()
  await tab(page, 'Session packages')
  await row(page, 'Nails for a season').click()
  await row(page, 'Glow gift set').click()
  await tab(page, 'Services')
  await plus(page, 'Hot stone massage')
  await plus(page, 'Hydrating facial')
  await park(page)
  await goHome(page, 2)
  // Parking an order takes nothing from the card, whatever deduction the page showed.
  expect(await balances()).toEqual([700.1])

  await tile(page, 'Workbench')
  await tap(page, 'Parked orders')
  await tap(page, 'Resume')
  // 505 + 117 + 99 = 721, and the card pays 700.10 of it.
  await expect(bar(page)).toContainText(/Card deduction\s*\$700.10.*Amount due\s*\$20.90/)
  await tap(page, 'Next')
  await pay(page)
  await answer(page)
  await acknowledge(page, 'prepaid card was redeemed successfully')
  await expect(front(page).getByText('No parked orders')).toBeVisible()
  await goHome(page, 2)

  await findMember()
  await tap(page, 'Redeem Card')
  await front(page).getByText('Six hydrating facials').click()
  await row(page, /Hydrating facial.*x 2 uses/).click()
  await tap(page, 'Next')
  await edit(page, 'Hydrating facial', 'Quantity', '2')
  await tap(page, 'Submit')
  await answer(page)
  await acknowledge(page, 'session package redeemed')
  await expect(front(page).getByText('Glow gift set')).toBeVisible()
  await expect(front(page).getByText('Six hydrating facials')).toBeHidden()

  // The empty card is still offered, for one gift of each sale.
  await front(page).getByText('Willow Card').click()
  await tab(page, 'Complimentary services')
  await expect(row(page, 'Express peel')).toHaveText([/x 1 uses/, /x 1 uses/])
  expect(await balances()).toEqual([0])

  // The card earns 5 % and the package its price, but packages bought with the card earn nothing. A use earns 60 %.
  const work = redemptions[0]!.ServiceEmployeeWorkCommission as number[]
  expect(Math.min(...work)).toBeGreaterThan(0)
  // 5 and 25 are for the two top-ups, 550 for the package, and the zeros for the packages paid by
  // card. The two facials earn 2 x 66 = 132 and the peel 36. Both sides are sorted the same way,
  // so the order of the credits doesn't matter.
  expect((await creditsOf(page, MemberID)).sort()).toEqual([5, 25, 550, 0, 0, 36, 132, ...work].sort())
  expect(await audit(page)).toEqual([])
})
