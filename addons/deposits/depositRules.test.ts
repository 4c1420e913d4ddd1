import { expect, it } from 'vitest'
import { canCollect, getLikeValue, isCount, signed } from './depositRules'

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
