/*
 * Checks that flags, lengths and counts of mixed types become usable items and numbers.
 */
import { expect, it } from 'vitest'
import { figuresOf, itemsToWrite, type Summary, type SummaryConfig } from './summaryItems'

it('asks only for the items in use, and takes a broken minimum length as none', () => {
  const config = {
    SummaryContentEnabled: '1',
    SummaryContentMinLen: '5',
    SummaryContent1Enabled: 0,
    SummaryContent2Enabled: 2,
    SummaryContent3Enabled: 1,
    SummaryContent3MinLen: 'many',
  } as SummaryConfig
  // The flags 0 and 2 both drop their item, and 'many' becomes NaN, then 0.
  expect(itemsToWrite(config)).toMatchObject([
    { field: 'Content', minLength: 5 },
    { field: 'Content3', minLength: 0 },
  ])
})

it('adds up customers that come as texts or not at all', () => {
  const summary = { MemberMonth: '3', NonMemberMonth: '2', MemberDay: 1, NonMemberDay: null } as Summary
  // '3' and '2' are converted before adding, giving 5 and not '32', and null counts as 0.
  expect(figuresOf(summary).customers).toMatchObject({ month: 5, day: 1 })
})
