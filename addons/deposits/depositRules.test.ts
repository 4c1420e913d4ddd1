import { expect, it } from 'vitest'
import { canCollect, getLikeValue, isCollected, isCount, signed } from './depositRules'

it.each([
  { Tag: 0, Qtys: 2, offered: true },
  { Tag: '0', Qtys: '1', offered: true },
  { Tag: 0, Qtys: 0, offered: false },
  { Tag: '', Qtys: 2, offered: false },
  { Tag: 1, Qtys: 2, offered: false },
  { Tag: 2, Qtys: 2, offered: false },
])('state $Tag with $Qtys left can be collected: $offered', ({ offered, ...order }) => {
  expect(canCollect(order)).toBe(offered)
})

it('takes only whole quantities from 1 to what is left', () => {
  expect([1, '3', 4, '50', '', 0, -1, 1.5, 'x'].filter((typed) => isCount(typed, '3'))).toEqual([1, '3'])
})

it('wraps a search text, and leaves a blank one empty', () => {
  expect([' red wine ', '  '].map(getLikeValue)).toEqual(['%red wine%', ''])
})

it('writes a movement with its sign', () => {
  expect([3, '-2', 0, ''].map(signed)).toEqual(['+3', '-2', '0', '0'])
})

it.each([
  ['nobody has collected', ['E1 5'], false],
  ['the user has', ['E1 5', 'E1 -1'], true],
  ['a colleague has', ['E1 5', 'E2 -1'], false],
  ['both have', ['E1 5', 'E1 -1', 'E2 -1'], true],
  ['the user has, but before', ['E1 6', 'E1 -1', 'E2 -1'], false],
])('finds a collection of 1 out of 5 whose answer was lost: %s', (_case, log, found) => {
  const movements = log.map((entry, index) => {
    const [CreateUser = '', Qty = ''] = entry.split(' ')
    return { Idx: index + 1, CreateUser, Qty }
  })
  expect(isCollected(movements, { before: 5, quantity: 1, user: ['E1', 'Jo'] })).toBe(found)
})
