import type { BatchChangeForm, EditedBatch } from './batches'
import { dateOrEmpty, normalizeBatch, typeBatchDate } from './batchRules'
import type { DateField, ShelfLife, TypedDates } from './batchRules'

const LONGEST_NUMBER = 50

export type BatchField = 'BatchNO' | DateField
export type TypedBatch = TypedDates & { BatchNO: string }

export const typedBatchOf = ({ BatchNO, ProduceDate, ExpireDate }: EditedBatch): TypedBatch => ({
  BatchNO: BatchNO ?? '',
  ProduceDate: dateOrEmpty(ProduceDate),
  ExpireDate: dateOrEmpty(ExpireDate),
})

/** Applies a digit or "backspace" to one field. */
export function typeBatchKey(typed: TypedBatch, field: BatchField, key: string, goods: ShelfLife): TypedBatch {
  if (field !== 'BatchNO') return { ...typed, ...typeBatchDate(typed, field, key, goods) }
  if (key === 'backspace') return { ...typed, BatchNO: typed.BatchNO.slice(0, -1) }
  return typed.BatchNO.length < LONGEST_NUMBER ? { ...typed, BatchNO: typed.BatchNO + key } : typed
}

export function batchChangeOf(batch: EditedBatch, typed: TypedBatch): BatchChangeForm {
  const { StoreID, StockNO, GoodsID } = batch
  const [before, after] = [normalizeBatch(batch), normalizeBatch(typed)]
  return {
    StoreID,
    StockNO,
    GoodsID,
    OldBatchNO: before.BatchNO,
    OldProduceDate: before.ProduceDate,
    OldExpireDate: before.ExpireDate,
    NewBatchNO: after.BatchNO,
    NewProduceDate: after.ProduceDate,
    NewExpireDate: after.ExpireDate,
  }
}
