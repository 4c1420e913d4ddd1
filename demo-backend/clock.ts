import { AsyncLocalStorage } from 'node:async_hooks'

/** How far the clock of the request's world is ahead of the real time, in milliseconds. */
const ahead = new AsyncLocalStorage<number>()

/** What time it is in the world of the browser that asks. */
export const now = () => new Date(Date.now() + (ahead.getStore() ?? 0))

/** Answers a request by the clock of its world. A cookie `demo_clock` sets it, and without one it shows the real time. */
export function byClockOf<Result>(cookie = '', answer: () => Result) {
  return ahead.run(Number(/(?:^|;\s*)demo_clock=(-?\d+)/.exec(cookie)?.[1] ?? 0), answer)
}
