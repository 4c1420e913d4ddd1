// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { $pay } from '@/core/orders/pay'
import { useCodePayment } from './useCodePayment'

/**
 * One key serves for all five texts, because the tests compare events and `notify` here drops the
 * message.
 */
const TEXT = 'common.loading'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

/** A till whose acquirer answers when the test says so. */
function setUp() {
  const cart = reactive(['tea'])
  const events: string[] = []
  // `check` and `watch` below replace these with the callbacks of their latest call. Read them
  // from `tell` at the moment of use, since one taken out earlier would stay the old one.
  const tell = { paid: () => {}, expired: () => {}, answer: (_isPaid: boolean) => {} }
  const charges: Array<(error?: Error) => void> = []
  vi.spyOn($pay, 'reverseScan').mockImplementation(
    (PaperNO, code) =>
      new Promise((resolve, reject) => {
        events.push(`charge ${PaperNO} ${code}`)
        // Keeps each charge open until the test settles it by its index: with an error it is
        // refused, without one it succeeds.
        charges.push((error) => (error ? reject(error) : resolve({ success: true, message: '', data: null })))
      }),
  )
  let orders = 0
  const payment = effectScope().run(() =>
    useCodePayment({
      cart: () => cart,
      isEmpty: () => !cart.length,
      paidEarlier: (PaperNO) => events.push(`earlier ${PaperNO}`),
      // A tag other than 0 leaves the order to be paid; with 0, `charge` would finish it without
      // using the code.
      post: async () => ({ OrderPaperNO: `S${++orders}`, OrderTag: 20 }),
      paid(PaperNO) {
        events.push(`paid ${PaperNO}`)
        cart.length = 0
      },
      notify: (_message, type) => type === 'fail' && events.push('fail'),
      texts: { starting: TEXT, confirming: TEXT, paid: TEXT, failed: TEXT, expired: TEXT },
      watcher: {
        check: (_PaperNO, paid) =>
          new Promise((resolve) => {
            tell.answer = (isPaid) => {
              // `paid` runs before the promise resolves, so `takePayment` has dealt with the cart
              // by the time `charge` goes on.
              if (isPaid) paid()
              resolve(isPaid)
            }
          }),
        watch: (_PaperNO, { paid, expired }) => void Object.assign(tell, { paid, expired }),
        stop: () => {},
      },
    }),
  )!
  return { ...payment, cart, events, tell, charges }
}

/**
 * Runs the pending promise callbacks without moving the clock, so that no time limit runs out.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

it('charges the next code to the order that is still open, and a changed cart to a new one', async () => {
  const { pay, cart, events, tell, charges, payCodeing } = setUp()
  void pay('a')
  await settle()
  void pay('b')
  tell.expired()
  expect(payCodeing.value).toBe(false)

  void pay('c')
  await settle()
  tell.answer(false)
  await settle()
  // The first charge fails at last; the second one is under way.
  charges[0]!(new Error('late'))
  await settle()
  // The late refusal belongs to payment 1 while `payments` is 2, so `pay` only logs it and code c
  // stays under way.
  expect(payCodeing.value).toBe(true)
  charges[1]!(new Error('refused'))
  await settle()

  cart.push('milk')
  void pay('d')
  await settle()
  tell.answer(false)
  await settle()
  tell.paid()
  expect(events).toEqual(['charge S1 a', 'fail', 'charge S1 c', 'fail', 'charge S2 d', 'paid S2'])
})

it('goes on without an acquirer that does not answer, whose late word changes no other cart', async () => {
  const { pay, isPaidAlready, cart, events, tell } = setUp()
  void pay('a')
  await settle()
  tell.expired()
  const asked = isPaidAlready()
  await vi.advanceTimersByTimeAsync(5000)
  await expect(asked).resolves.toBe(false)
  // Swapping one piece for another never empties the cart, so only its content tells that S1 was
  // for something else. The length check below would find 0 if `paid` had been called.
  cart.splice(0, 1, 'the next customer’s coffee')
  tell.answer(true)
  expect(events).toEqual(['charge S1 a', 'fail', 'earlier S1'])
  expect(cart).toHaveLength(1)
})

it('lets the next order for a cart replace the open one, until the cart is emptied', async () => {
  const { pay, mayPayOtherwise, orderToReplace, cart, tell } = setUp()
  void pay('a')
  await settle()
  tell.expired()
  cart.push('milk')
  const mayPay = mayPayOtherwise()
  // This needs no `settle` first, because `mayPayOtherwise` gets as far as `check` before it
  // pauses.
  tell.answer(false)
  await expect(mayPay).resolves.toBe(true)
  expect(orderToReplace()).toBe('S1')
  // The watcher of `isEmpty` is synchronous, so S1 is given up right here, and filling the cart
  // again doesn't bring it back.
  cart.length = 0
  cart.push('the next customer’s coffee')
  expect(orderToReplace()).toBeUndefined()
})

it.each([
  { cart: 'changed and changed back', steps: [['tea', 'tea'], ['tea']], told: ['paid S1'] },
  { cart: 'changed', steps: [['tea', 'milk']], told: ['earlier S1', 'fail'] },
  { cart: 'emptied and filled alike', steps: [[], ['tea']], told: ['earlier S1', 'fail'] },
])('charges no second code when the open order is paid and the cart was $cart', async ({ steps, told }) => {
  const { pay, cart, events, tell, payCodeing } = setUp()
  void pay('a')
  await settle()
  tell.expired()
  // Content is compared when the answer comes: a cart that is back to one tea matches S1 again,
  // unless it was empty in between, which clears the stored content.
  for (const step of steps) cart.splice(0, cart.length, ...step)
  void pay('b')
  await settle()
  tell.answer(true)
  await settle()
  expect(events).toEqual(['charge S1 a', 'fail', ...told])
  expect(payCodeing.value).toBe(false)
})
