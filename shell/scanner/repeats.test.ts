import { expect, it } from 'vitest'
import { createRepeatFilter } from './repeats'

// One letter per picture of the camera, a blank for one without a code.
it.each([
  { what: 'a code held still for a moment', pictures: 'a'.repeat(15), counted: [0] },
  { what: 'a code held still for longer', pictures: 'a'.repeat(45), counted: [0, 20, 40] },
  { what: 'a code that some blurred pictures miss', pictures: 'aaa      aaa', counted: [0] },
  { what: 'a code taken away and shown again', pictures: 'aaa       aaa', counted: [0, 10] },
  { what: 'a slow phone', every: 900, pictures: 'a a a', counted: [0, 4] },
  { what: 'two codes side by side', pictures: 'abababababab', counted: [0, 1] },
])('$what', ({ pictures, every = 100, counted }) => {
  const counts = createRepeatFilter()
  const places = [...pictures].flatMap((code, place) => (counts(code.trim(), place * every) ? [place] : []))
  expect(places).toEqual(counted)
})
