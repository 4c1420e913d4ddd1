import { expect, it } from 'vitest'
import { missingPictures } from './missingPictures'

const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => from + index)
const rows = [{ GoodsID: 99, Url0: 'has.png' }, ...range(0, 25).map((GoodsID) => ({ GoodsID, Url0: '' }))]

it.each([
  { run: 'the first run', searched: [], next: range(0, 10) },
  { run: 'after ten in vain', searched: range(0, 10), next: range(10, 20) },
  { run: 'the last few', searched: range(0, 20), next: range(20, 25) },
  { run: 'when all have been tried', searched: range(0, 25), next: range(0, 10) },
])('picks the goods for $run', ({ searched, next }) => {
  const missing = missingPictures(rows, new Set(searched))
  expect([missing.count, missing.next.map(({ GoodsID }) => GoodsID)]).toEqual([25, next])
})
