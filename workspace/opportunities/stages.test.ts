/*
 * Checks the stage helpers on literal progress data: the stage bar, the checklist, the history and
 * the reading of an estimate. Codes appear both as numbers and as strings, since either form has
 * to match.
 */
import { expect, it } from 'vitest'
import { checklistOf, historyOf, readEstimate, stepsOf } from './stages'

// Stages 3 and 4 share the fourth step, as `active` is capped at 3. Stage 10 is not capped and
// points past its three names, so no step is current.
it.each([
  { stage: 1, last: 'result', current: 'paving' },
  { stage: 3, last: 'win', current: 'win' },
  { stage: 4, last: 'cannotDeal', current: 'cannotDeal' },
  { stage: 10, last: 'mature', current: undefined },
])('the bar of stage $stage ends with $last', ({ stage, last, current }) => {
  const { names, active } = stepsOf(stage)
  expect([names.at(-1), names[active]]).toEqual([last, current])
})

it.each([
  { StatusType: '0', done: [true, false, true] },
  { StatusType: 1, done: [false, false, false] },
  { StatusType: 2, done: [false, true] },
  { StatusType: 3, done: [] },
  { StatusType: 10, done: [] },
])('stage $StatusType shows only its own ticks', ({ StatusType, done }) => {
  const $1 = [
    { StatusType: 0, CheckIndex: 0, CreateDate: '' },
    { StatusType: 0, CheckIndex: '2', CreateDate: '' },
    { StatusType: '2', CheckIndex: 1, CreateDate: '' },
  ]
  expect(checklistOf({ StatusType, $1 }).map(({ tick }) => !!tick)).toEqual(done)
})

it('shows the tasks of an opportunity without any ticks', () => {
  expect(checklistOf({ StatusType: 2, $1: null }).map(({ tick }) => !!tick)).toEqual([false, false])
})

// The empty `Status0Date` drops the first stage. `toEqual` ignores the undefined memo of "mature".
it('leaves the stages that were skipped out of the history', () => {
  const progress = { StatusType: 3, $1: [], Status0Date: '', Status1Date: 'May', Status2Date: 'June', Memo1: 'Keen' }
  expect(historyOf(progress)).toEqual([
    { name: 'mature', date: 'June' },
    { name: 'paving', date: 'May', memo: 'Keen' },
  ])
})

// Reading stops where the number ends, so "12.50.3" gives 12.5.
it.each([
  [' 12abc', 12],
  ['0', 0],
  ['-.5', -0.5],
  ['12.50.3', 12.5],
  ['about 12', undefined],
  ['Infinity', undefined],
])('reads the estimate "%s"', (text, amount) => {
  expect(readEstimate(text)).toBe(amount)
})
