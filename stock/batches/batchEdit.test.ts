import { expect, it } from 'vitest'
import { batchChangeOf, typeBatchKey, typedBatchOf, type BatchField } from './batchEdit'

const place = { StoreID: 'S1', StockNO: 'H1', GoodsID: 'G1' }
const blank = { BatchNO: '', ProduceDate: '', ExpireDate: '' }
const batch = { ...place, ...blank, GoodsDesc: 'Tea', ExpireManageTag: 1, ShelfLifeDays: 30 }

it.each<{ from: string; field: BatchField; keys: string[]; typed: object }>([
  { from: 'B12', field: 'BatchNO', keys: ['backspace', '7'], typed: { BatchNO: 'B17' } },
  { from: '1'.repeat(49), field: 'BatchNO', keys: ['2', '3'], typed: { BatchNO: `${'1'.repeat(49)}2` } },
  { from: 'B1', field: 'ProduceDate', keys: [...'20260301'], typed: { BatchNO: 'B1', ExpireDate: '2026-03-31' } },
])('types $keys into $field', ({ from, field, keys, typed }) => {
  const start = typedBatchOf({ ...batch, BatchNO: from })
  expect(keys.reduce((form, key) => typeBatchKey(form, field, key, batch), start)).toMatchObject(typed)
})

it('posts missing dates as the two days that stand for none', () => {
  expect(batchChangeOf(batch, { ...blank, BatchNO: '7', ExpireDate: '2026-12-01' })).toEqual({
    ...place,
    OldBatchNO: '',
    OldProduceDate: '1900-01-01',
    OldExpireDate: '9999-12-31',
    NewBatchNO: '7',
    NewProduceDate: '1900-01-01',
    NewExpireDate: '2026-12-01',
  })
})
