/*
 * Checks the three jobs of the push helpers without a phone: building the registration for the
 * backend, reading a notice out of an event, and following a tap. The window module is replaced by
 * a mock, so a page that would open is only recorded.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openTabLayout } from '@/core/ui/windows'
import {
  buildMobRegistration,
  buildPushRegistration,
  createClickScriptDispatcher,
  getMobPushPayload,
  performClickAction,
} from './pushHelpers'

// Vitest lifts this call above the imports, so `pushHelpers` already receives the mock.
vi.mock('@/core/ui/windows', () => ({ openTabLayout: vi.fn() }))
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}))

/**
 * The blanks and capitals are there to be cleaned away. The empty system version is allowed,
 * because only the ids, the locale and the time zone are required.
 */
const phone = { systemType: ' iOS ', deviceId: ' d1 ', appVersion: '1.2', systemVersion: '' }

it('describes the phone to the backend', () => {
  // The app id is read at each call, so a stub that is set after the import still takes effect.
  vi.stubEnv('VITE_APP_ID_IOS', 'com.example.till')
  expect(buildMobRegistration(phone, ' r1 ', 'zh-CN', 'Asia/Shanghai')).toEqual({
    installId: 'd1',
    platform: 1,
    provider: 1,
    registrationId: 'r1',
    appId: 'com.example.till',
    appVersion: '1.2',
    osVersion: '',
    locale: 'zh-CN',
    timeZone: 'Asia/Shanghai',
  })
  // Provider 2 is accepted on Android only; the table below has it refused on iOS.
  const android = { ...phone, systemType: 'Android' }
  expect(buildPushRegistration(android, 2, 'r1', 'en-US', 'UTC')).toMatchObject({ platform: 2, provider: 2 })
})

// Each row spoils a registration that would otherwise pass. A device id of one blank counts as
// missing, since values are trimmed before the check.
it.each([
  { case: 'a browser', device: { ...phone, systemType: 'web' } },
  { case: 'no device id', device: { ...phone, deviceId: ' ' } },
  { case: 'no registration id', id: '' },
  { case: 'no time zone', timeZone: '' },
  { case: 'an unknown provider', device: { ...phone, systemType: 'android' }, provider: 3 },
  { case: 'the other provider on iOS', provider: 2 },
])('refuses $case', ({ device = phone, provider = 1, id = 'r1', timeZone = 'UTC' }) => {
  expect(() => buildPushRegistration(device, provider, id, 'en-US', timeZone)).toThrow()
})

// In the first row the empty title of the extras still wins over `T`, because `??` passes over
// only null and undefined. It is then dropped for having no value, so the payload has no title at
// all. The number 5 keeps its type, and the text `1` matches the action 1.
it.each([
  {
    case: 'extras before the message, also when they are empty',
    event: {
      action: '1',
      onNotifyMessageReceive: { title: 'T', content: 'C', messageId: 5, extrasMap: { title: '', type: 'order' } },
    },
    payload: { content: 'C', messageId: 5, type: 'order' },
  },
  { case: 'the common field', event: { action: 1, result: { title: 'T', other: 1 } }, payload: { title: 'T' } },
  { case: 'nothing in a list', event: { action: 1, result: [{ title: 'T' }] } },
  { case: 'nothing in a tap', event: { action: 2, result: { title: 'T' } } },
  { case: 'nothing without a value', event: { action: 1, result: { title: ' ', content: null } } },
  { case: 'nothing in nothing', event: undefined },
])('reads from an arrived notice $case', ({ event, payload }) => {
  expect(getMobPushPayload(event, 1)).toEqual(payload)
})

it('keeps taps in their order until the home can follow them', () => {
  const followed: string[] = []
  // `push` returns the new length, which is above 0, so this handler reports each tap as followed.
  const taps = createClickScriptDispatcher(({ title }, home: string) => followed.push(`${title} in ${home}`) > 0)
  // False means that the tap was put aside, not that it failed.
  expect([taps.dispatch({ title: 'a' }), taps.dispatch({ title: 'b' })]).toEqual([false, false])
  taps.markReady('first')
  expect(taps.dispatch({ title: 'c' })).toBe(true)
  taps.markNotReady()
  taps.dispatch({ title: 'd' })
  // `d` was sent while no home was ready, so it is followed with the context of the second home,
  // not the first.
  taps.markReady('second')
  expect(followed).toEqual(['a in first', 'b in first', 'c in first', 'd in second'])
})

// A row without `opens` or `tab` must do nothing and return false. The address fails because a
// page name may hold only letters, digits and underscores, and the list fails because page
// parameters must be a plain object.
it.each([
  {
    script: '{"action":"openPage","name":"order_detail_index","title":"Sale","pageParam":{"PaperNO":"7"}}',
    opens: { name: 'order_detail_index', title: 'Sale', pageParam: { PaperNO: '7' } },
  },
  {
    script: '{"action":"openPage","name":"help_index"}',
    opens: { name: 'help_index', title: '', pageParam: {} },
  },
  { script: '{"action":"openPage","name":"https://example.com"}' },
  { script: '{"action":"openPage","name":"help_index","pageParam":["7"]}' },
  { script: '{"action":"switchTab","href":"homeTabs2_order_index"}', tab: 'homeTabs2_order_index' },
  { script: '{"action":"switchTab"}' },
  { script: '{"action":"eval","code":"alert(1)"}' },
  { script: 'alert(1)' },
  { script: undefined },
])('follows of a tapped notice only what it may name: $script', ({ script, opens, tab }) => {
  // All rows share the one mock, so the calls of the row before must go first.
  vi.mocked(openTabLayout).mockClear()
  const switchTab = vi.fn()
  expect(performClickAction({ clickScript: script }, { switchTab })).toBe(!!(opens || tab))
  expect(vi.mocked(openTabLayout).mock.calls).toEqual(opens ? [[opens]] : [])
  expect(switchTab.mock.calls).toEqual(tab ? [[tab]] : [])
})
