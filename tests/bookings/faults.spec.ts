/*
 * Runs the tills from `tills.ts` through lost requests, lost answers, restarts, edits and double
 * taps. `prepare` signs in, tells the backend how to treat a repeated `SubmitNO`, fills the till
 * in, counts what is booked so far, and returns helpers bound to that page. A typical case arms a
 * fault, submits, answers the dialog that follows, and compares the new count with the first one.
 * The fault has to be armed before `submit`, because a route catches just the requests made after
 * it is set.
 */
import type { Route } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  control,
  currentSession,
  expect,
  expireAt,
  front,
  HOME,
  inPage,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  restart,
  tap,
  tellAcquirer,
  test,
  windows,
  type Page,
} from '../support'
import { openArrears, openOwingOrder, reviewPackage, scanAndCheckOut, TILLS, type Till } from './tills'

// Each case makes a post go wrong, and compares what the screen says with what the backend has recorded.

const UNKNOWN = 'Check whether it was saved before you try again'
/**
 * Met when a till is opened later, after a restart or a new sign-in. `UNKNOWN` is the answer to
 * the submit itself.
 */
const UNKNOWN_EARLIER = 'The server never confirmed what was submitted at'
/**
 * Asked before anything is sent: after "Cancel" the number of posts is unchanged.
 */
const CHANGED = 'This differs from what you submitted before'
/**
 * The number differs with each booking, so the pattern fixes its place in the text and not its
 * value.
 */
const RECORDED = /Your change was not saved\.\s*Number: \w+\s*No QR payment is open/
/**
 * Expected from a backend in mode `repeat` or `ignore`, whose answer doesn't tell the screen which
 * version was recorded.
 */
const UNSURE = 'the earlier version may have been saved instead of it, or as well'

/** What the backend does with a `SubmitNO` that it knows: see `demo-backend/repeats.ts`. */
type Mode = 'compare' | 'repeat' | 'ignore'

const dialog = (page: Page) => page.getByRole('alertdialog')

/**
 * Checks the text before it answers, so that an unexpected dialog fails the test instead of being
 * tapped away.
 */
async function acknowledge(page: Page, text: string | RegExp, button = 'OK') {
  await expect(dialog(page)).toContainText(text)
  await answer(page, button)
}

/**
 * Asks the backend directly with the token of the session. Requests made through `page.request`
 * don't pass the routes of the page, so an armed fault can't disturb the count.
 */
async function countPapers(page: Page) {
  const headers = { Authorization: (await currentSession(page)).token }
  return (await (await page.request.get('/demo/papers', { headers })).json()).data as number
}

/** Signs in and fills the till in. */
async function prepare(page: Page, till: Till, mode: Mode = 'compare') {
  await logInAs(page, till.account ?? accounts.shop.owner)
  await page.request.post('/demo/repeats', { data: { mode } })
  await till.fill(page)
  const count = till.count ?? countPapers
  // Counted after `fill`, because some fills book something themselves: `refund request` makes a
  // sale first, and `card redemption` tops a card up. Counted earlier, these would add to the
  // result of `expectBooked`.
  const before = await count(page)
  // The locator is looked up anew at each click, so it still works after the page has redrawn. For
  // a till with `send`, `submit` doesn't use it.
  const button = front(page).getByRole('button', { name: till.button, exact: true }).first()
  // With `times: 1` the fault hits one post, and a retry after it reaches the backend.
  const onNextPost = (act: (route: Route) => unknown) => page.route(`**/${till.posts}`, act, { times: 1 })
  return {
    button,
    posts: postsOf(page, till.posts),
    onNextPost,
    // Does the last step of the till, and confirms it where the till asks. It doesn't wait for the
    // outcome, so a case can act while the post is under way.
    async submit() {
      await (till.send?.(page) ?? button.click())
      if (till.asks) await answer(page)
    },
    /** The backend books the next post, and its answer is held back. `arrived` resolves once it is booked. */
    async holdAnswer() {
      // The promise runs its function at once, so `resolve` is set before the route can call it.
      let resolve: (route: Route) => void
      const arrived = new Promise<Route>((done) => (resolve = done))
      await onNextPost(async (route) => {
        // Sends the post on to the backend without answering the page, which goes on waiting until
        // the test aborts or fulfils the route.
        await route.fetch()
        resolve(route)
      })
      // Wrapped in an object, because an async function that returned the promise itself would
      // make its caller wait for a post that hasn't been submitted yet.
      return { arrived }
    },
    // `expected` counts from the moment `prepare` finished, not from the last call. With 0 the
    // poll can pass at its first look, so call it when the outcome is already on the screen.
    async expectBooked(expected: number) {
      await expect.poll(async () => (await count(page)) - before).toBe(expected)
      expect(await audit(page)).toEqual([])
    },
  }
}

// The type argument gives all rows the type `Till`. Otherwise optional fields such as `reloads`
// couldn't be read from rows that leave them out.
for (const [name, till] of Object.entries<Till>(TILLS)) {
  test(`${name}: booked once through a cut connection, the back key, a lost answer and a retry`, async ({ page }) => {
    const { submit, posts, holdAnswer, expectBooked } = await prepare(page, till)
    const openWindows = await windows(page)
    const { arrived } = await holdAnswer()
    await submit()
    const route = await arrived
    await route.fetch() // a browser sends the post again by itself when its connection is cut

    // Neither the back key nor the left button of the bar may close the page during the post. The
    // comparison with `openWindows` below checks that.
    await pressBack(page)
    await control(page, (controls) => controls.tapBar('left'))
    // The page now sees a failed request, although the backend has booked it.
    await route.abort()
    await acknowledge(page, UNKNOWN)
    expect(await windows(page)).toEqual(openWindows)
    await expectBooked(1)
    // Two requests reached the backend, but the page itself may have posted just once, and with a
    // `SubmitNO` by which the backend can recognise a repeat.
    expect(posts).toEqual([expect.objectContaining({ SubmitNO: expect.any(String) })])
    // Such a page already shows the booking after its reload, so there is no filled-in form left
    // to submit again.
    if (till.reloads) return

    await submit()
    await expect(page.getByText('Nothing was recorded twice')).toBeVisible()
    // The retry has to carry the same data, `SubmitNO` included. With a new one the backend would
    // have no sign that this is the same booking.
    expect(posts[1]).toEqual(posts[0])
    await expectBooked(1)
  })

  // Tills without `change` get the first test and skip this one.
  const { change } = till
  if (!change) continue
  test(`${name}: a change after a lost answer is not shown as saved`, async ({ page }) => {
    const { submit, expectBooked } = await prepare(page, till)
    await loseAnswer(page, till.posts)
    await submit()
    await acknowledge(page, UNKNOWN)
    await change(page)
    await submit()
    await acknowledge(page, CHANGED, 'Submit anyway')
    // The first version was booked and its answer lost, so the backend in mode `compare` turns the
    // changed one down. The count stays at 1, and the till closes down to the root window.
    await acknowledge(page, RECORDED)
    await expect.poll(() => windows(page)).toEqual(['root'])
    await expectBooked(1)
  })
}

const barcode = TILLS['barcode sale']
const emptyCart = (page: Page) => front(page).getByText('No products yet')

async function expectSold(page: Page) {
  await expect(front(page).getByText('Order created')).toBeVisible()
  await expect(emptyCart(page)).toBeVisible()
}

/**
 * Goes back from the checkout to the cart, which must still hold its one line, and adds the second
 * article of the list. The cart then differs from what was submitted.
 */
async function addAnotherArticle(page: Page) {
  await pressBack(page)
  await expect(front(page).getByRole('listitem')).toHaveCount(1)
  await scanAndCheckOut(page, 1)
}

// What the cashier sees in these cases must not depend on whether the backend compares `SubmitNO`
// or ignores it, so both modes run the same tests with the same counts.
for (const mode of ['compare', 'ignore'] as const) {
  test.describe(`with a backend that ${mode}s SubmitNO`, () => {
    test('a lost request, error pages and a time-out each give the warning, and nothing is sent by itself', async ({
      page,
    }) => {
      // Installed before `prepare`, so that the timers of the till run on the clock that
      // `fastForward` moves.
      await page.clock.install()
      const { submit, posts, onNextPost, expectBooked } = await prepare(page, barcode, mode)
      // None of these lets the post reach the backend. The HTML page comes with status 200, so the
      // status alone doesn't show that something is wrong. The last one leaves the request
      // unanswered and moves the clock by 61 seconds, past the time-out of the page.
      const faults = [
        (route: Route) => route.abort(),
        (route: Route) => route.fulfill({ status: 502, body: 'Bad gateway' }),
        (route: Route) => route.fulfill({ contentType: 'text/html', body: '<h1>Sign in to this network</h1>' }),
        () => page.clock.fastForward('01:01'),
      ]
      for (const fault of faults) {
        await onNextPost(fault)
        await submit()
        await acknowledge(page, UNKNOWN)
      }
      await expectBooked(0)
      await submit()
      await expectSold(page)
      await expectBooked(1)
      // Four faults and one success make five posts, all equal to the first. A sixth would mean
      // that the page had sent something by itself, and a different one that a retry had lost its
      // `SubmitNO`.
      expect(posts).toEqual(Array(faults.length + 1).fill(posts[0]))
    })

    test('after an answer that is too late, the next customer’s equal cart is a sale of its own', async ({ page }) => {
      await page.clock.install()
      const { submit, holdAnswer, expectBooked } = await prepare(page, barcode, mode)
      const { arrived } = await holdAnswer()
      await submit()
      // The booking has to exist before the clock moves. Otherwise the case would test a lost
      // request and not a late answer.
      await arrived
      await page.clock.fastForward('01:01')
      await acknowledge(page, UNKNOWN)
      await expectBooked(1)

      await pressBack(page)
      // Taking out the only piece ends the doubtful sale. Scanning the same article again gives an
      // equal cart, and the count of 2 shows that it wasn't taken for a repeat of the first.
      await front(page).locator('.van-stepper__minus').click()
      await expect(emptyCart(page)).toBeVisible()
      await scanAndCheckOut(page)
      await submit()
      await expectSold(page)
      await expectBooked(2)
    })

    test('after a restart during the post, the next till warns, once', async ({ page }) => {
      const { submit, holdAnswer, expectBooked } = await prepare(page, barcode, mode)
      const { arrived } = await holdAnswer()
      await submit()
      await arrived
      await restart(page)
      // A different till from the one that posted: the warning has to outlast the restart and
      // appear wherever the cashier goes next.
      await open(page, 'order_quickOrder_index')
      await acknowledge(page, UNKNOWN_EARLIER)
      await expectBooked(1)
      await pressBack(page)
      await expect.poll(() => windows(page)).toEqual(['root'])
      await barcode.fill(page)
      await expect(dialog(page)).toHaveCount(0)
    })

    test('when the sign-in expires before the retry, the next till warns again', async ({ page }) => {
      const { submit, expectBooked } = await prepare(page, barcode, mode)
      await loseAnswer(page, barcode.posts)
      await submit()
      await acknowledge(page, UNKNOWN)
      // The retry ends at the sign-in and settles nothing, so the first post is still in doubt
      // although its warning was already acknowledged.
      await expireAt(page, barcode.posts)
      await submit()
      await expect(page.locator('iframe[title="login"]')).toHaveCount(1)
      await logInAs(page, accounts.shop.owner)
      await open(page, 'order_quick_goods_add_index')
      await acknowledge(page, UNKNOWN_EARLIER)
      await expectBooked(1)
    })

    test('two taps at once ask once and book once', async ({ page }) => {
      const { button, expectBooked } = await prepare(page, barcode, mode)
      // Both clicks run in one go inside the page, so it gets no chance to redraw or to disable
      // the button between them.
      await button.evaluate((element: HTMLElement) => [element.click(), element.click()])
      // The CSS selector also counts hidden dialogs, which `getByRole` would leave out, so a
      // second one underneath would be noticed.
      await expect(page.locator('[role=alertdialog]')).toHaveCount(1)
      await answer(page)
      await expectSold(page)
      await expectBooked(1)
    })
  })
}

// After a lost request nothing is recorded, so the edited cart is an ordinary sale. After a lost
// answer, `compare` turns the edit down, `repeat` keeps the count at 1, and `ignore` books both
// versions, which makes 2. The screen can't tell the last two apart, so they share one text.
for (const { mode, lose, says, booked } of [
  { mode: 'compare', lose: loseRequest, says: undefined, booked: 1 },
  { mode: 'compare', lose: loseAnswer, says: RECORDED, booked: 1 },
  { mode: 'repeat', lose: loseAnswer, says: UNSURE, booked: 1 },
  { mode: 'ignore', lose: loseAnswer, says: UNSURE, booked: 2 },
] as const) {
  test(`an edit after ${lose.name}, with a backend that ${mode}s, is reported as it ended`, async ({ page }) => {
    const { submit, posts, expectBooked } = await prepare(page, barcode, mode)
    await lose(page, barcode.posts)
    await submit()
    await acknowledge(page, UNKNOWN)
    await addAnotherArticle(page)
    await submit()
    await acknowledge(page, CHANGED, 'Cancel')
    // "Cancel" sends nothing, and the next submit asks again.
    expect(posts).toHaveLength(1)
    await submit()
    await acknowledge(page, CHANGED, 'Submit anyway')
    if (says) {
      await acknowledge(page, says)
      await expect(emptyCart(page)).toBeVisible()
      // The cart is emptied, but the edited version must not be announced as a new order.
      expect(await front(page).getByText('Order created').count()).toBe(0)
    } else await expectSold(page)
    await expectBooked(booked)

    // The next sale must go through as usual, without leftovers of the doubtful one. With `ignore`
    // that gives 2 + 1 = 3.
    await scanAndCheckOut(page)
    await submit()
    await expectBooked(booked + 1)
  })
}

for (const [name, reach] of Object.entries({ 'quick package': reviewPackage, arrears: openArrears })) {
  test(`${name}: a double tap on Next does not submit`, async ({ page }) => {
    await logInAs(page, accounts.beauty.owner)
    await reach(page)
    const before = await countPapers(page)
    // The second tap may land after the page has moved on, at the place where "Submit" now is.
    await front(page).getByRole('button', { name: 'Next' }).dblclick({ delay: 40 })
    // A trial click waits until the button could be clicked, but doesn't click it. It shows that
    // the first tap did lead to the next step.
    await front(page).getByRole('button', { name: 'Submit' }).click({ trial: true })
    expect(await countPapers(page)).toBe(before)
  })
}

for (const { name, field, typed } of [
  { name: 'refund request', field: 'Current refund amount', typed: '5' },
  { name: 'arrears', field: 'Cash', typed: '30' },
] as const) {
  test(`${name}: what was typed stays until the post is found booked`, async ({ page }) => {
    const till = TILLS[name]
    const { submit, onNextPost, expectBooked } = await prepare(page, till)
    const input = front(page).getByLabel(field)

    // A plain refusal has a known outcome, so its message appears without the warning.
    await onNextPost((route) => route.fulfill({ json: { success: false, message: 'Not today.' } }))
    await submit()
    await expect(page.getByText('Not today.')).toBeVisible()
    await expect(input).toHaveValue(typed)

    // Blocks every call to the API and not just the post, so the page can't look up what was
    // booked either. It must then keep what was typed.
    await page.route('**/fastApi/**', (route) => route.abort())
    await submit()
    await acknowledge(page, UNKNOWN)
    await expect(page.getByText('Network error')).toBeVisible()
    await expect(input).toHaveValue(typed)
    await page.unroute('**/fastApi/**')

    // This time the post is booked and the page can ask afterwards, so it finds the booking by
    // itself. The count of 1 also shows that the two earlier attempts left nothing behind.
    await loseAnswer(page, till.posts)
    await submit()
    await acknowledge(page, UNKNOWN)
    await expect(page.getByText('It was saved.')).toBeVisible()
    await expectBooked(1)
  })
}

test('when the answer comes to a page that is being reloaded, the next till warns', async ({ page }) => {
  const { submit, holdAnswer, expectBooked } = await prepare(page, barcode)
  const { arrived } = await holdAnswer()
  await submit()
  const route = await arrived
  const response = await route.fetch()
  // The old page runs on for a moment, until the new one has arrived.
  await front(page)
    .locator('body')
    .evaluate(() => dispatchEvent(new Event('beforeunload')))
  await route.fulfill({ response })
  // Gives the old page time to handle the answer. If it then took the post for settled, the
  // warning after the restart would be missing.
  await page.waitForTimeout(500)
  await restart(page)
  await open(page, 'order_quickOrder_index')
  await acknowledge(page, UNKNOWN_EARLIER)
  await expectBooked(1)
})

test('code payment: after a restart while the customer pays, the next till warns', async ({ page }) => {
  const { submit } = await prepare(page, TILLS['code payment'])
  // Told before the scan, so that the payment is still being confirmed when the restart comes.
  await tellAcquirer(page, 'waiting')
  await submit()
  await expect(front(page).getByText('Confirming payment')).toBeVisible()
  await restart(page)
  await open(page, 'order_quick_goods_add_index')
  await acknowledge(page, UNKNOWN_EARLIER)
})

test('code payment: a charge whose answer is lost is found paid, and leaves no warning behind', async ({ page }) => {
  const { submit, expectBooked } = await prepare(page, TILLS['code payment'])
  // The charge reaches the backend, but its answer is lost, and so is the first question about it.
  // One `submit` must still end with the sale booked and no error on the screen.
  await loseAnswer(page, 'reverseScan')
  await loseRequest(page, 'queryTag') // the next question is asked without a tap
  await submit()
  await expect(emptyCart(page)).toBeVisible()
  expect(await page.getByText('Network error').count()).toBe(0)
  await expectBooked(1)
  await restart(page)
  await barcode.fill(page)
  await expect(dialog(page)).toHaveCount(0)
})

test('a booking whose next step fails is reported as saved, and its form ends', async ({ page, expectFailure }) => {
  // The page fails on the `null` below, and this error is expected. The post was booked before
  // that, so the message has to say "saved".
  expectFailure(/TypeError/)
  const { submit, onNextPost, expectBooked } = await prepare(page, TILLS['quick top-up'])
  await onNextPost(async (route) => {
    await route.fetch()
    await route.fulfill({ json: { success: true, data: null } })
  })
  await submit()
  await acknowledge(page, 'This is saved, but the next step failed')
  await expect.poll(() => windows(page)).toEqual(['root'])
  await expectBooked(1)
})

test('void: after a lost answer and a rejected refund, the order can be voided anew', async ({ page }) => {
  const { submit, expectBooked } = await prepare(page, TILLS.void)
  await loseAnswer(page, TILLS.void.posts)
  await submit()
  await acknowledge(page, UNKNOWN)
  await expect(front(page).getByRole('button', { name: 'Void order' })).toHaveCount(0)
  // The span from 2000 to 3000 takes in any date that the test may run at.
  const [{ PaperNO }] = await ask(page, 'PC_TradReturnStd', { Tag: 0, BegDate: '2000', EndDate: '3000' })
  await post(page, 'App_V2MemberOrderReturnDel', { PaperNO })
  // The rejection was posted past the page, so the open order has to be told to load again before
  // its button comes back.
  await inPage(page, HOME, (shell) => shell.events.send('event_reload_OrderDetail'))
  await submit()
  // The first void still counts after its rejection, so the second makes 2.
  await expectBooked(2)
})

// `other` is what makes the second booking differ from the lost request, and `reloaded` is what
// the page shows once it has loaded again.
for (const { name, other, reloaded } of [
  { name: 'refund request', other: { XianJin: 3 }, reloaded: '$3.00' },
  { name: 'arrears', other: { Amount: 3, XianJin: 3 }, reloaded: 'Outstanding balance' },
] as const) {
  test(`${name}: what another phone booked is not taken for the lost request`, async ({ page }) => {
    const till = TILLS[name]
    const { submit, posts, expectBooked } = await prepare(page, till)
    await loseRequest(page, till.posts)
    await submit()
    await expect(dialog(page)).toContainText(UNKNOWN)
    // Posted while the dialog is still open, so the reload after "OK" finds a booking like the
    // lost one but with another amount. `SubmitNO` is undefined and so drops out of the JSON, as
    // this post isn't a repeat.
    await post(page, till.posts, { ...posts[0], ...other, SubmitNO: undefined })
    await answer(page, 'OK')
    await expect(front(page).locator('body')).toContainText(reloaded)
    expect(await control(page, (controls) => controls.toasts().join())).not.toContain('It was saved.')
    await expectBooked(1)
  })
}

test('arrears: while a repayment waits for the phone, the order shows the debt, which can be paid in cash', async ({
  page,
}) => {
  await logInAs(page, accounts.beauty.owner)
  const order = await openOwingOrder(page)
  await order.getByRole('button', { name: 'Pay balance' }).click()
  await tap(page, 'Next')
  await loseAnswer(page, TILLS.arrears.posts)
  await tap(page, 'Submit')
  await acknowledge(page, UNKNOWN)
  // One press may not be enough to leave the page, so it is repeated until the window is gone,
  // with up to two seconds of waiting each time.
  await expect(async () => {
    await pressBack(page)
    await expect.poll(() => windows(page), { timeout: 2000 }).not.toContain('order_arrears_pay_index')
  }).toPass()

  await order.getByRole('button', { name: 'Pay balance' }).click()
  await tap(page, 'Next')
  // Cash takes over the QR amount before that field is set to 0. The other way round, it would
  // read the 0.
  await front(page)
    .getByLabel('Cash')
    .fill(await front(page).getByLabel('QR payment').inputValue())
  await front(page).getByLabel('QR payment').fill('0')
  await tap(page, 'Submit')
  await acknowledge(page, 'Payment received', 'Confirm')
  await expect(order.getByRole('button', { name: 'Pay balance' })).toHaveCount(0)
  await order.getByRole('button', { name: 'View balance payment history' }).click()
  await expect(front(page).getByText('Payment time').first()).toBeVisible()
  await expect(front(page).getByText('Awaiting payment')).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})

test('quick top-up: a negative discount is refused, not saved without its minus', async ({ page }) => {
  const { button } = await prepare(page, TILLS['quick top-up'])
  const discount = front(page).getByLabel('Services: % to pay')
  await discount.clear()
  // Typed key by key, so that the field handles the minus as it would from a keyboard. The plain
  // `button` is used because the refusal comes before any question.
  await discount.pressSequentially('-10')
  await button.click()
  await expect(page.getByText('The % to pay for services must be between 0 and 100.')).toBeVisible()
})

test.describe('in the evening in China', () => {
  // 21:11 at +08:00 is 13:11 UTC, and 08:11 in a store five hours behind UTC. The pattern below
  // accepts 08:10 to 08:19, which leaves room for the time that filling in takes.
  test.use({ moment: '2026-03-02T21:11:00+08:00' })

  test('quick checkout: the order has the store’s time, not the phone’s', async ({ page }) => {
    const { submit, posts } = await prepare(page, TILLS['quick checkout'])
    await submit()
    await expect.poll(() => posts[0]?.OrderDate).toMatch(/^2026-03-02 08:1/)
  })
})

test('quick package: deleting the last line leads back to the items', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  // `reviewPackage` adds a single piece, so the deleted line is also the last one.
  await reviewPackage(page)
  await tap(page, 'Delete')
  await answer(page)
  await expect(front(page).getByRole('tab', { name: 'Products' })).toBeVisible()
})
