import { expect, it } from 'vitest'
import { categoriesOf } from './categories'

it.each([
  { name: 'numbers by size and the others as they appear', inRowOrder: false, ids: ['3', '12', 'B7', 'A1', '03'] },
  { name: 'all as they appear', inRowOrder: true, ids: ['12', 'B7', '3', 'A1', '03'] },
])('lists each category once, $name', ({ inRowOrder, ids }) => {
  const rows = ['12', 'B7', '3', 'A1', '12', '03']
  const categories = categoriesOf(rows, (id) => ({ id, text: `No. ${id}` }), inRowOrder)
  expect(categories).toEqual(ids.map((id) => ({ id, text: `No. ${id}` })))
})
