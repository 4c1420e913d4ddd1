/*
 * Tries the translation checks on small samples. `faultFinder` must name exactly the one fault of
 * a text or none, and `doubts` must list the right keys.
 */
import { expect, it } from 'vitest'
import { doubts, faultFinder, readGlossary } from './localeChecks'

/**
 * Only characters that occur in these texts can be reported as simplified.
 */
const SIMPLIFIED = ['会员设置', '删除']

// The same `会员` gives two results: Big5 lacks both characters, while Shift_JIS has the first, so
// only `员` is reported for Japanese. `WeChat` passes in Korean because a word with a capital
// inside is not counted as a word to translate.
it.each([
  ['km-KH', 'Delete member', 'Delete member', /script of its language/],
  ['ar-SA', 'Alipay', 'Alipay', undefined],
  ['ko-KR', 'WeChat {count}', 'WeChat {count}', undefined],
  ['de-DE', 'Delete', '删除', /another script/],
  ['th-TH', 'Delete', 'ลบ 삭제', /another script/],
  ['zh-TW', 'Member', '会员', /simplified characters 会员/],
  ['zh-TW', 'Member settings', '會員設置', /mainland/],
  ['zh-HK', 'Member settings', '會員設定', undefined],
  ['ja-JP', 'Member', '会员', /simplified characters 员$/],
  ['ja-JP', ' days', '日間', undefined],
  ['de-DE', ' days', 'Tage', /lost a blank/],
  ['fr-FR', 'Loading...', 'Chargement…', /"…"/],
])('%s: "%s" as "%s"', (locale, english, text, fault) => {
  const faults = faultFinder(locale, SIMPLIFIED)({ key: 'some.key', text, english, chinese: '删除' })
  expect(faults).toEqual(fault ? [expect.stringMatching(fault)] : [])
})

// Case, soft hyphens and a closing colon are ignored, so both sums become `summe` and are not
// listed. The two words for `经手人` remain different.
it('lists the labels that are one in Chinese and several in a translation', () => {
  const all = [
    ['home.staff', '经手人', 'Staff member', 'Verantwortlicher'],
    ['home.sum', '合计', 'Total', 'Summe'],
    ['order.sum', '合计：', 'Total: ', 'Sum\u00adme: '],
    ['order.staff', '经手人：', 'Handler: ', 'Zuständig: '],
  ].map(([key, chinese, english, text]) => ({ key, chinese, english, text }))
  const found = doubts('de-DE', all, new Map())['One Chinese text with several translations']
  expect(found.map(({ key }) => key)).toEqual(['home.staff', 'order.staff'])
})

it('lists left-overs, other terms, other numbers and labels that do not exist', () => {
  // The first two table rows are the heading and its rule and are skipped, which leaves `member`
  // with the word `mitglied`.
  const glossary = readGlossary('| English | Word |\n| --- | --- |\n| member | Mitglied |')
  const all = [
    ['fine', 'Tap [Manage] for 6 members', 'Für 6 Mitglieder auf „Verwalten“ tippen'],
    ['label', 'Manage', 'Verwalten'],
    ['copied', 'Try again', 'Try again'],
    ['term', 'New member', 'Neuer Kunde'],
    ['number', 'At least 6', 'Mindestens 8'],
    ['cited', 'Tap [Manage]', 'Auf „Bearbeiten“ tippen'],
  ].map(([key, english, text]) => ({ key, english, text, chinese: '' }))
  // The keys come in the order of the lists, not of the rows. `fine` stays out because the row
  // `label` supplies the `Verwalten` that it cites.
  const found = Object.values(doubts('de-DE', all, glossary)).flat()
  expect(found.map(({ key }) => key)).toEqual(['copied', 'term', 'number', 'cited'])
})
