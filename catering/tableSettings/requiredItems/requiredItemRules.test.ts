/*
 * Checks that readItems turns every answer shape into the same items, and that applyTicks and
 * columnsOf carry them into the posted columns. Tea has all its rule fields, while G8 has no name
 * or type and 0 portions, so it shows the defaults.
 */
import { expect, it } from 'vitest'
import { applyTicks, columnsOf, readItems, type ItemsAnswer } from './requiredItemRules'

const rows = [
  { GoodsID: 7, GoodsDesc: 'Tea', RuleType: '2', RuleQty: '3' },
  { GoodsID: 'G8', RuleQty: 0 },
]

it.each<[string, ItemsAnswer]>([
  ['rows', { StdQuery: rows }],
  ['a bare list', rows],
  ['a result set', { $1: rows }],
  ['arrays of different lengths', { GoodsID: [7, 'G8'], GoodsDesc: ['Tea'], RuleType: ['2'], RuleQty: ['3', 0] }],
])('reads the items from %s', (_, answer) => {
  expect(readItems(answer)).toMatchObject([
    { GoodsID: '7', GoodsDesc: 'Tea', RuleType: 2, RuleQty: 3 },
    { GoodsID: 'G8', GoodsDesc: '', RuleType: 1, RuleQty: 1 },
  ])
})

// `CateDesc` alone yields nothing, because recordsOf doesn't count that column when it works out
// the number of records.
it.each<ItemsAnswer>([null, {}, { CateDesc: ['Drinks'] }])('finds no items in %j', (answer) => {
  expect(readItems(answer)).toEqual([])
})

// Tea is no longer on sale, so the picker does not have it.
const onSale = [{ GoodsID: 'G8' }, { GoodsID: 9, GoodsDesc: 'Bread' }]

// Tea keeps rule 2 and 3 portions because applyTicks searches the existing items before the goods.
// An unknown key becomes an item with an empty GoodsID, which columnsOf drops.
it.each([
  { ticked: ['7', 'G8', '9'], GoodsID: ['7', 'G8', '9'], RuleType: [2, 1, 1], RuleQty: [3, 1, 1] },
  { ticked: ['9', '7'], GoodsID: ['9', '7'], RuleType: [1, 2], RuleQty: [1, 3] },
  { ticked: ['unknown', 'G8'], GoodsID: ['G8'], RuleType: [1], RuleQty: [1] },
  { ticked: [], GoodsID: [], RuleType: [], RuleQty: [] },
])('posts the ticks $ticked', ({ ticked, ...posted }) => {
  expect(columnsOf(applyTicks(ticked, readItems(rows), onSale))).toEqual(posted)
})

it('posts portions that are still being typed as numbers from 1 up', () => {
  const typed = readItems(rows).map((item, index) => ({ ...item, RuleQty: index ? '12' : '' }))
  expect(columnsOf(typed).RuleQty).toEqual([1, 12])
})
