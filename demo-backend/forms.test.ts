import { expect, it } from 'vitest'
import { rowsOf } from './forms'

it('makes rows of the columns that a form has, and of no others', () => {
  const form = { StoreID: 'S1', TimesID: ['a', 'b'], TimesMemo: ['red'], GoodsID: ['c'] }
  expect(rowsOf(form, ['ID', 'Memo'], 'Times')).toEqual([{ ID: 'a', Memo: 'red' }, { ID: 'b' }])
  // @ts-expect-error -- Goods have no memo.
  for (const kind of ['Times', 'Goods'] as const) rowsOf(form, ['ID', 'Memo'], kind)
})
