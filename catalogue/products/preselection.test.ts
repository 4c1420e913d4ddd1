import { expect, it } from 'vitest'
import { preselected } from './preselection'

it.each([
  { names: [], chosen: undefined },
  { names: ['Hair'], chosen: 'Hair' },
  { names: ['Hair', 'Nails'], chosen: undefined },
  { names: ['Hair', 'Default'], chosen: 'Default' },
  { names: ['Default', 'Hair', 'Default'], chosen: undefined },
])('preselects $chosen among $names', ({ names, chosen }) => {
  expect(preselected(names, (name) => name === 'Default')).toBe(chosen)
})
