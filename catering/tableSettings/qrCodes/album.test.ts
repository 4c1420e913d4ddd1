/*
 * Runs saveToAlbum against a fake shell with one part broken per case, and checks the text that
 * failureText makes of the rejection. Each case replaces `phone.shell`, which the mocked getShell
 * reads only when called. Fake timers bring the cases that never answer to the time limit without
 * real waiting.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { failureText, saveToAlbum } from './album'

const phone = vi.hoisted(() => ({ shell: {} }))
vi.mock('@/core/shell/shell', () => ({ getShell: () => phone.shell }))
vi.mock('@/core/language/language', () => ({ translate: (key: string) => key }))
afterEach(() => vi.useRealTimers())

const answering = (...answer: object[]) => ({
  saveBase64: (_: object, done: (...answer: object[]) => void) => done(...answer),
})
const working = { trans: answering({ status: true }), album: async () => ({ status: true }), data: 'cGlj' }

it.each([
  { trans: undefined, failure: 'pic.transUnavailable' },
  { data: '', failure: 'pic.base64Empty' },
  { trans: answering({ status: false }, { msg: 'Disk full' }), failure: 'Disk full' },
  { trans: answering({ status: false }), failure: 'save image failed' },
  { trans: { saveBase64() {} }, failure: 'pic.saveFileTimeout' },
  { album: async () => ({ status: false }), failure: 'save to album failed: cache/' },
  { album: () => new Promise(() => {}), failure: 'pic.writeAlbumTimeout' },
])('fails with "$failure"', async ({ failure, ...broken }) => {
  vi.useFakeTimers()
  // An explicit `trans: undefined` still overrides the working module, because spreading copies
  // keys whose value is undefined.
  const { trans, album, data } = { ...working, ...broken }
  phone.shell = { modules: { get: () => trans }, files: { cacheFolder: 'cache', saveToAlbum: album } }

  // The catch is attached before the clock moves, so a rejection during the advance is already
  // handled.
  const outcome = saveToAlbum(`data:image/png;base64,${data}`, 'dataSettingCore004.pic').catch(failureText)
  await vi.advanceTimersByTimeAsync(8000)
  expect(await outcome).toContain(failure)
})

it.each([
  ['Denied', 'Denied'],
  [{ msg: 'Denied', message: 'Other' }, 'Denied'],
  [{ code: 3 }, '{"code":3}'],
  [undefined, ''],
])('explains the failure %j', (failure, text) => {
  expect(failureText(failure)).toBe(text)
})
