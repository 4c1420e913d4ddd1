import { expect, it } from 'vitest'
import { categoriesOf } from './categories'

it('lists each category once, numbers by size and the others as they come', () => {
  const rows = ['12', 'B7', '3', 'A1', '12', '03']
  expect(categoriesOf(rows, (id) => ({ id, text: `No. ${id}` }))).toEqual(
    ['3', '12', 'B7', 'A1', '03'].map((id) => ({ id, text: `No. ${id}` })),
  )
})
