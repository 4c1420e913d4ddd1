// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { setLanguage } from '@/core/language/language'
import { localeContract } from '@/core/language/localeContract'
import {
  formatNotificationSettingsText,
  notificationSettingsDescription,
  notificationSettingsText,
} from '@/core/language/notificationSettingsTexts'
import { buildNotificationSettingsViewModel } from './notificationSettings'

// Only 'sound', 'badge' and 'banner' make it into the view. The setting that does not apply, the
// entry without an id, the null and the plain text are dropped.
it('shows the settings that apply, whatever the phone reports', () => {
  const items = [
    { id: ' sound ', status: 'enabled', action: ' open ' },
    { id: 'badge', status: 'odd', detectable: 1 },
    { id: 'banner', status: 'disabled' },
    { id: 'light', status: 'notApplicable', action: 'open' },
    { status: 'disabled' },
    null,
    'text',
  ]
  // The function given for the texts returns its key, so the view shows keys where the page would
  // show words.
  const view = buildNotificationSettingsViewModel({ platform: 'Android', items }, (key) => key)
  // The one issue is 'banner': the disabled entry without an id is gone before the counting. The
  // one recommendation is 'badge', whose unknown status 'odd' turns into 'recommended'.
  expect(view).toMatchObject({ platform: 'android', manufacturer: '', issueCount: 1, recommendationCount: 1 })
  expect(view.items.map(({ id, status, canOpen }) => [id, status, canOpen])).toEqual([
    ['sound', 'enabled', true],
    ['badge', 'recommended', false],
    ['banner', 'disabled', false],
  ])
  // The spaces around ' sound ' and ' open ' are trimmed before the id becomes part of a text key.
  expect(view.items[0]).toMatchObject({ title: 'item.sound.title', statusText: 'status.enabled', action: 'open' })
})

// The first two are no objects, and in the third the items are no array; each has to give an empty
// list instead of an error.
it.each([undefined, 'text', { items: {} }])('shows nothing for the report %j', (report) => {
  expect(buildNotificationSettingsViewModel(report, String)).toMatchObject({ items: [], issueCount: 0 })
})

it.each(localeContract.supportedLocales)('has its own texts in %s', async (locale) => {
  await setLanguage(locale)
  const summary = formatNotificationSettingsText(locale, 'summary.issues', { count: 3 }, 'CN')
  expect(summary).toMatch(/3/)
  // A locale that fell back to the English sentence would be equal to it and fail here; only en-US
  // may be equal.
  expect(summary === formatNotificationSettingsText('en-US', 'summary.issues', { count: 3 }, 'CN')).toBe(
    locale === 'en-US',
  )
})

it('words a setting by device and merchant, and one without words in general', async () => {
  await setLanguage('en-US')
  const describe = (id: string, platform: string, country: string) =>
    notificationSettingsDescription('en-US', id, { platform }, country)
  expect(describe('notifications', 'web', 'CN')).toMatch(/^Qilan Puji .* browser/)
  expect(describe('notifications', 'ios', 'US')).toMatch(/^Lumra .* closed/)
  // An id without words of its own gets the general sentence, and below the general title, even
  // when asked for in nl-NL.
  expect(describe('vibration', 'ios', 'US')).toBe('Check it in the settings of your device.')
  expect(notificationSettingsText('nl-NL', 'item.vibration.title', '')).toBe('Other notification setting')
})
