// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePaymentWatcher } from './paymentWatcher'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** An acquirer whose answers come when the test says so. */
function setUp() {
  // Kept in the order of asking, so an index picks out one question and a test can answer them
  // late or out of turn.
  const questions: Array<{ answer: (paySuccess: boolean) => void; fail: () => void }> = []
  // Takes the place of a page: stopping the scope is what leaving the page does to the watcher.
  const scope = effectScope()
  const watcher = scope.run(() =>
    usePaymentWatcher(
      () =>
        new Promise((resolve, reject) => {
          questions.push({ answer: (paySuccess) => resolve({ paySuccess }), fail: () => reject(new Error('away')) })
        }),
    ),
  )!
  const events: string[] = []
  const note = (event: string) => () => void events.push(event)
  const reactions = { answered: note('answered'), paid: note('paid'), expired: note('expired') }
  return { ...watcher, scope, questions, events, note, reactions }
}

/**
 * The async form also lets promise callbacks run. `seconds(0)` therefore moves no time but
 * delivers the answers just given.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

it('acts on one payment once, however many answers tell of it', async () => {
  const { check, watch, questions, events, note, reactions } = setUp()
  watch('S1', { every: 1000, ...reactions })
  // Two questions of the watch are open now, and the check below adds a third for the same order.
  await seconds(2)
  const checked = check('S1', note('paid by check'))
  questions[1]!.answer(true)
  await seconds(0)
  questions[0]!.answer(true)
  questions[2]!.answer(true)
  await expect(checked).resolves.toBe(true)
  await seconds(5)
  // The check resolves to `true` as well, but its own callback stays silent because the watch has
  // already reported the payment.
  expect(events).toEqual(['answered', 'paid'])
  // Still three after five more seconds, so the payment has ended the watch.
  expect(questions).toHaveLength(3)

  const next = check('S2', note('S2 paid'))
  questions[3]!.answer(true)
  await next
  expect(events.at(-1)).toBe('S2 paid')
})

it('goes on watching an order when a late answer settles an earlier one', async () => {
  const { check, watch, questions, events, note, reactions } = setUp()
  // Question 0 belongs to S1 and is still open when the watch of S2 begins. Its answer must settle
  // S1 without stopping that watch, whose first question is number 1.
  void check('S1', note('S1 paid'))
  watch('S2', { every: 1000, ...reactions })
  questions[0]!.answer(true)
  await seconds(1)
  questions[1]!.answer(true)
  await seconds(0)
  expect(events).toEqual(['S1 paid', 'answered', 'paid'])
})

it('keeps asking after failures, few at a time while no answer comes', async () => {
  const { watch, questions, events, reactions } = setUp()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  watch('S1', { every: 3000, ...reactions })
  await seconds(30)
  // Thirty seconds would allow ten questions at this interval, but no more than three may wait for
  // an answer at once.
  expect(questions).toHaveLength(3)
  // The failures make room for question 3 at the next interval. They are not noted as answered.
  questions.forEach(({ fail }) => fail())
  await seconds(3)
  questions[3]!.answer(true)
  await seconds(0)
  expect(events).toEqual(['answered', 'paid'])
})

it.each(['unpaid', 'failed', 'missing'])('gives up at the limit when the answers are %s', async (kind) => {
  const { check, watch, questions, events, note, reactions } = setUp()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const asked: number[] = []
  watch('S1', { every: 1000, limit: 3, asked: (count) => asked.push(count), ...reactions })
  for (let second = 0; second < 3; second++) {
    await seconds(1)
    if (kind === 'unpaid') questions[second]!.answer(false)
    if (kind === 'failed') questions[second]!.fail()
  }
  // Leaves time for a fourth question, which must not come, and for the watch to expire.
  await seconds(10)
  expect(asked).toEqual([1, 2, 3])
  // Unpaid answers are noted too, while failed and missing ones are not. Leaving them out gives
  // all three kinds the same expectation.
  expect(events.filter((event) => event !== 'answered')).toEqual(['expired'])

  // The customer paid after all: the next question finds out.
  if (kind === 'missing') questions[0]!.answer(true)
  const late = check('S1', note('paid late'))
  questions[3]!.answer(true)
  await late
  // `paid` must be absent: once the watch has expired, the payment is reported by the check, and
  // once only.
  expect(events.filter((event) => event !== 'answered')).toEqual(['expired', 'paid late'])
})

it('ends with its page and with the watch that follows', async () => {
  const { watch, scope, questions, events, reactions } = setUp()
  watch('S1', { every: 1000, ...reactions })
  await seconds(1)
  // The second watch replaces the first although the order is the same. Question 0 was asked by
  // the first, so its answer must no longer be noted.
  watch('S1', { every: 1000, ...reactions })
  questions[0]!.answer(false)
  await seconds(1)
  // One question from each watch. If the first were still running, there would be three.
  expect(questions).toHaveLength(2)
  expect(events).toEqual([])
  scope.stop()
  await seconds(5)
  expect(questions).toHaveLength(2)
})
