/*
 * Feeds stored quick-tip texts to the parser and compares the accepted tips as short strings, in
 * which a trailing "%" marks type 2.
 */
import { expect, it } from 'vitest'
import { parseTipChoiceString } from './tipChoices'

// `12.345,1` and ` 12.35 , 1 ` both become 12.35 of type 1, so they count as one tip, while 10 %
// and a fixed 10 stay apart.
it.each([
  ['5☷10,1☷10,2☷abc☷150☷1,2,3☷5,2', ['5 %', '10', '10 %']],
  ['12.345,1☷ 12.35 , 1 ☷100,2☷100.01,2', ['12.35', '100 %']],
  ['0,1☷-5,1☷5,3☷5,☷,1', []],
  [' ', []],
  [undefined, []],
])('reads the quick tips %s', (text, expected) => {
  const choices = parseTipChoiceString(text)
  expect(
    choices.map(({ SaleCommission, SaleCommissionType }) => `${SaleCommission}${SaleCommissionType === 2 ? ' %' : ''}`),
  ).toEqual(expected)
})
