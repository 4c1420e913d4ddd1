/*
 * Checks how typed numbers are compared with loaded ones and gathered into lists for a post.
 */
import { expect, it } from 'vitest'
import { columnsOf, differs } from './numberEdits'

// Text and number forms of one value are equal, and so are empty, null and 0.
it.each([
  { loaded: { Price: '12.50' }, typed: { Price: 12.5 }, changed: false },
  { loaded: { Price: 0, OrigPrice: null }, typed: { Price: '', OrigPrice: 0 }, changed: false },
  { loaded: { Price: 12.5 }, typed: { Price: '' }, changed: true },
  { loaded: { Price: 5, OrigPrice: 8 }, typed: { Price: 5, OrigPrice: 8.01 }, changed: true },
])('$typed after $loaded: changed $changed', ({ loaded, typed, changed }) => {
  expect(differs(['OrigPrice', 'Price'], loaded, typed)).toBe(changed)
})

// Without the zeros, later values would move to another row's id.
it('keeps the lists parallel when fields are empty', () => {
  const rows = [{ Price: '9.90' }, { OrigPrice: 4, Price: '' }, { OrigPrice: null, Price: 3 }]
  expect(columnsOf(['OrigPrice', 'Price'], rows)).toEqual({ OrigPrice: [0, 4, 0], Price: [9.9, 0, 3] })
})
