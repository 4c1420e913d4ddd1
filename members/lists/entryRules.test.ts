/*
 * Checks the small rules behind an entry of a member list: cutting the name, offering the sale
 * shortcuts, comparing a visit with the average, and preparing the warning multiple. Each test is
 * a table of inputs and results, so another case is one more row.
 */
import { expect, it } from 'vitest'
import { formatUserName, maySell, multipleText, spentBelowAverage } from './entryRules'

// The limit is 15 characters. A flower takes two UTF-16 units, so cutting by string length would
// already shorten 15 of them.
it.each([
  [null, ''],
  ['Maria Gonzalez.', 'Maria Gonzalez.'],
  ['Maria Gonzalez-Ruiz', 'Maria Gonzalez-...'],
  ['🌸'.repeat(15), '🌸'.repeat(15)],
  ['🌸'.repeat(16), `${'🌸'.repeat(15)}...`],
])('shows the name %s as %s', (name, shown) => {
  expect(formatUserName(name)).toBe(shown)
})

it.each([
  [1, true],
  ['1', true],
  [undefined, true],
  [0, false],
  ['0', false],
])('MemberConsume %j offers the sale shortcuts: %s', (MemberConsume, offered) => {
  expect(maySell({ MemberConsume })).toBe(offered)
})

it.each([
  { last: 100, ATV: '100.00', below: false },
  { last: 99.99, ATV: 100, below: true },
  { last: '9', ATV: '10', below: true }, // as texts, "9" comes after "10"
  { last: null, ATV: 10, below: true },
  { last: 0, ATV: null, below: false },
])('a visit of $last with an average of $ATV is below it: $below', ({ last, ATV, below }) => {
  expect(spentBelowAverage({ LastDay_Consume_Amount: last, ATV })).toBe(below)
})

it.each([
  ['1.50', '1.5'],
  [2, '2'],
  ['20.00', '20'],
  [0.01, '0.01'],
  ['', undefined],
  [0, undefined],
  [-1, undefined],
  ['x', undefined],
])('the multiple %j is sent as %j', (typed, sent) => {
  expect(multipleText(typed)).toBe(sent)
})
