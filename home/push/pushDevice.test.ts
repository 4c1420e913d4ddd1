// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { fakeBackend } from '@/core/testing/fakes'

const REGISTER = '/push/device/register'

/** A phone whose push module answers with these ids, one after the other; `undefined` never comes. */
async function setUp({ systemType = 'android', ids = ['r1'] as Array<string | undefined> } = {}) {
  // `pushDevice` keeps its receiver flag, the ids it has seen and the waiting taps at module
  // level. Without a fresh module for each test, the second `setUp` would find a receiver already
  // installed and `report` would never be filled.
  vi.resetModules()
  let report = (_event: object) => {}
  const push = {
    submitPolicyGrantResult: (_options: object, done: () => void) => done(),
    getRegistrationID: vi.fn((_options: object, done: (answer: { regId?: string }) => void) => {
      // A list that has run out gives `undefined` too, so a phone that is asked too often falls
      // silent instead of repeating its last id.
      const regId = ids.shift()
      if (regId !== undefined) done({ regId })
    }),
    addpushReceiver: vi.fn((_options: object, fn: typeof report) => (report = fn)),
  }
  const sent: Array<[string, { messageId?: string }]> = []
  const shell = {
    device: { systemType, deviceId: 'd1', appVersion: '1', systemVersion: '14' },
    modules: { get: () => push },
    prefs: { get: () => JSON.stringify({ token: 't' }) },
    events: { send: (name: string, payload: object) => sent.push([name, payload]) },
    refresh: { done() {} },
    ui: { toast() {} },
  }
  Object.defineProperty(window, 'parent', { configurable: true, value: { shellOf: () => shell } })
  const paths = fakeBackend({ [REGISTER]: null })
  const { registerPushSafely } = await import('./pushDevice')
  return { registerPushSafely, push, paths, sent, tell: (event: object) => report(event) }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// The time in `after` is the sum of the pauses: two empty answers cost 2 × 2000 = 4000, and five
// cost only 4 × 2000 = 8000, because no pause follows the last attempt. A missing answer costs the
// whole limit of 10,000 and ends the search, so the `r1` behind it is not asked for.
it.each([
  { case: 'at the first answer', ids: ['r1'], asked: 1, after: 0, registered: true },
  { case: 'as soon as the id is there', ids: ['', '', 'r1'], asked: 3, after: 4000, registered: true },
  {
    case: 'never, after five empty answers',
    ids: ['', '', '', '', '', 'r1'],
    asked: 5,
    after: 8000,
    registered: false,
  },
  { case: 'never, when no answer comes', ids: [undefined, 'r1'], asked: 1, after: 10_000, registered: false },
  { case: 'never in a browser', systemType: 'web', asked: 0, after: 0, registered: false },
])('registers the phone $case', async ({ asked, after, registered, ...phone }) => {
  const { registerPushSafely, push, paths } = await setUp(phone)
  // The promise is not awaited yet: with fake timers the pauses pass only when the next line moves
  // the clock, so awaiting here would hang.
  const result = registerPushSafely()
  await vi.advanceTimersByTimeAsync(after)
  expect(await result).toBe(registered)
  expect(push.getRegistrationID).toHaveBeenCalledTimes(asked)
  expect(paths).toEqual(registered ? [REGISTER] : [])
})

it('tells the pages once of each notice, with one receiver for all registrations', async () => {
  const { registerPushSafely, push, sent, tell } = await setUp({ ids: ['r1', 'r1'] })
  // Both registrations run at once, and each takes one id from the list.
  await Promise.all([registerPushSafely(), registerPushSafely()])
  expect(push.addpushReceiver).toHaveBeenCalledOnce()

  const arrive = (messageId?: string) => tell({ action: 1, result: { messageId, title: 'T' } })
  arrive('first')
  arrive('first')
  arrive()
  arrive()
  // `splice(0)` empties the list, so the count further down starts from zero. Notices without an
  // id can't be compared, so both of them get through.
  expect(sent.splice(0).map(([name, { messageId }]) => [name, messageId])).toEqual([
    ['push_message_received', 'first'],
    ['push_message_received', undefined],
    ['push_message_received', undefined],
  ])
  // The memory holds 200 ids. With `first` already in it, the id `200` is the 201st and pushes
  // `first` out, so `first` counts as new again: 200 + 1 = 201 events.
  for (let id = 1; id <= 200; id++) arrive(String(id))
  arrive('first')
  expect(sent).toHaveLength(201)

  // A tap is reported although its id was seen on arrival, since only arrivals are checked for
  // repeats.
  tell({ action: 2, result: { messageId: 'first' } })
  expect(sent.at(-1)).toEqual(['push_message_clicked', { messageId: 'first' }])
})
