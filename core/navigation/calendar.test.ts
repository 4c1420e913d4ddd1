/*
 * Drives the calendar classes against a fake shell whose events run in memory. An event sent by
 * the code or by a test reaches the registered listener at once, so opening a calendar leads
 * straight to a recorded `frames.open` call. The tests read the popup's options from that call and
 * play the popup by sending its callback event. The clock is fixed shortly before midnight, which
 * makes the date ranges predictable.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { FrameOptions, ShellEvent } from '@/shell/types'
import { $calendar, CalendarClass } from './calendar'
import type { CalendarOptions } from '../values/dateRanges'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory returns has to be created in
 * `vi.hoisted`.
 */
const { shell, send } = vi.hoisted(() => {
  const listeners = new Map<string, (event: ShellEvent) => void>()
  const shell = {
    events: { on: (name: string, fn: (event: ShellEvent) => void) => listeners.set(name, fn) },
    frames: { open: vi.fn<(options: FrameOptions) => void>(), toFront: vi.fn(), hide: vi.fn() },
    ui: { alert: vi.fn() },
  }
  // An event without a listener is dropped, as happens here to the `changeCalendar…` event that
  // follows each opening.
  return { shell, send: (name: string, value?: unknown) => listeners.get(name)?.({ name, value }) }
})
vi.mock('../shell/shell', () => ({ getShell: () => shell, sendEvent: send }))

beforeEach(() => {
  vi.clearAllMocks()
  // Month 2 is March, so the clock starts at 23:50 on 31 March 2026. Vitest runs the returned
  // function after each test.
  vi.useFakeTimers({ now: new Date(2026, 2, 31, 23, 50) })
  return () => void vi.useRealTimers()
})

/** What the popup was given when it opened. */
const popupOptions = () => shell.frames.open.mock.lastCall![0].pageParam as CalendarOptions

it('takes the answers of its own popup only', () => {
  const changed = vi.fn()
  const birthday = new CalendarClass({ mode: 'single', defaultDate: '2000-01-01', maxDate: '2099-12-31' }, changed)
  const report = new CalendarClass({ quickType: 1 })

  birthday.openCalendar()
  expect(popupOptions()).toMatchObject({ mode: 'single', defaultDate: '2000-01-01', maxDate: '2099-12-31' })
  // Month 4 is May. The answer holds local midnight as a UTC time, which can fall on the day
  // before, and `getDate` must still give the local day.
  const answer = { mode: 'single', defaultDate: new Date(2001, 4, 6).toISOString() }
  send(popupOptions().callbackEvent!, answer)
  expect(changed).toHaveBeenCalledExactlyOnceWith(answer)
  expect(birthday.getDate()[0]).toBe('2001-05-06')
  expect(report.getDate()).toEqual(['2026-03-31', '2026-03-31'])

  // The answer has replaced the options, yet the popup is still found.
  birthday.openCalendar()
  // The answer carries neither `classID` nor `callbackEvent`. Both openings still use one frame
  // name, because it comes from the instance's id and not from the options.
  expect(new Set(shell.frames.open.mock.calls.map(([{ name }]) => name)).size).toBe(1)
})

it('counts a named period from the day on which it is asked for', () => {
  const report = new CalendarClass({ quickType: '30' })
  expect(report.getDate()).toEqual(['2026-03-01', '2026-03-31'])
  // Twenty minutes after 23:50 it is 00:10 on 1 April, so the same period now begins and ends on
  // that day.
  vi.advanceTimersByTime(20 * 60_000)
  expect(report.getDate()).toEqual(['2026-04-01', '2026-04-01'])
})

// Unlike a `CalendarClass`, the shared popup makes up no callback event, so the caller must name
// the one that is to receive the answer.
it('refuses to open the shared popup for nobody', () => {
  $calendar.addEventListener()
  $calendar.openCalendar({ quickType: 1 })
  expect(shell.ui.alert).toHaveBeenCalled()
  expect(shell.frames.open).not.toHaveBeenCalled()
  $calendar.openCalendar({ quickType: 1, callbackEvent: 'picked' })
  expect(popupOptions()).toMatchObject({ quickType: 1, callbackEvent: 'picked' })
})
