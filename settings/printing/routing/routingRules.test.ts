/*
 * Checks how goods are grouped into a tree for one printer, and how ticks in that tree become link
 * changes.
 */
import { expect, it } from 'vitest'
import { buildGoodsTree, changesOf, linkedKeys } from './routingRules'

const bar = { PrintDeviceNO: 7, PrintDeviceDesc: 'Bar' }
/**
 * Printer 7 occurs as text and as a number, and both must count as linked to `bar`.
 */
const goods = [
  { GoodsID: 1, GoodsDesc: 'Tea', CateNO: '01', CateDesc: 'Drinks', PrintDeviceNO: '7' },
  { GoodsID: 2, GoodsDesc: 'Bread', PrintDeviceNO: null },
  { GoodsID: 3, GoodsDesc: 'Steak', CateNO: 10, CateDesc: 'Mains', PrintDeviceNO: 8, PrintDeviceDesc: 'Grill' },
  { GoodsID: 4, GoodsDesc: 'Soup', CateNO: '9', CateDesc: 'Starters', PrintDeviceNO: 7 },
]

// '9' and '10' are whole-number keys and sort by value. '01' is not, because of its zero, so it
// follows in order of arrival.
it('groups goods, numbered categories first, and names other printers', () => {
  const tree = buildGoodsTree(goods, bar, { uncategorized: 'Other', linkedTo: (name) => ` (${name})` })
  expect(tree.map(({ text, children }) => `${text}: ${children.map((leaf) => leaf.text)}`)).toEqual([
    'Starters: Soup',
    'Mains: Steak (Grill)',
    'Drinks: Tea',
    'Other: Bread',
  ])
})

// In the second case 2 and 3 move to printer 7, while 1 and 4 lose their link.
it.each([
  { ticked: linkedKeys(goods, bar), GoodsID: [], PrintDeviceNO: [] },
  { ticked: ['2', '3'], GoodsID: [2, 3, 1, 4], PrintDeviceNO: [7, 7, null, null] },
  { ticked: ['4'], GoodsID: [1], PrintDeviceNO: [null] },
])('posts only the changes for $ticked', ({ ticked, ...changes }) => {
  expect(changesOf(goods, bar, ticked)).toEqual(changes)
})
