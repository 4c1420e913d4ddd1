/*
 * Lists the batches in stock and the log of their changes, and lets staff correct the number or
 * dates of a batch. Since these belong to the key of a batch, a correction is booked as a move:
 * the whole quantity leaves the old key and enters the new one in the same warehouse. Both moves
 * and the log entry carry the same ModifyNO, which ties them together.
 */
import type { BatchChangeForm, BatchChangeLogRow, BatchStockRow } from '@/stock/batches/batches'
import { requireStore } from '../access'
import { finds, isSame } from '../filters'
import { findBatch, moveStock, sameBatch } from '../ledger/stock'
import { STOCK_MOVE, type Batch, type BatchKey, type MerchantData } from '../model'
import { newPaperNO } from '../numbers'
import { answerPost, answerQuery, Refusal } from '../server'
import { employeeName } from '../staff/names'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE, storeTime } from '../storeTime'
import { goodsIn, isInPeriod, newestFirst } from './listRows'
import { placeOf, warehouseOf, warehousesIn } from './warehouses'

answerQuery<BatchStockRow>('APP_StockBatchInfoStd', 'staff', (query, data) => {
  const own = warehousesIn(data, query)
  // Empty batches are left out only if the query sends HasStockQty as 1. A quantity below zero
  // still counts as stock here.
  const batches = data.batches.filter(
    ({ StockNO, BatchNO, StockQty }) =>
      own.has(StockNO) && finds(query.BatchNO, BatchNO) && (StockQty !== 0 || !isSame(query.HasStockQty, 1)),
  )
  // Goes through the goods first, so the rows of one product stay together.
  return [...goodsIn(data, query).values()].flatMap(
    ({ GoodsID, GoodsDesc, SpecType, ExpireManageTag, ShelfLifeDays }) =>
      batches
        .filter((batch) => batch.GoodsID === GoodsID)
        .map(({ StockNO, BatchNO, ProduceDate, ExpireDate, StockQty }) => ({
          ...placeOf(data, StockNO),
          RowID: [StockNO, GoodsID, BatchNO, ProduceDate, ExpireDate].join('|'),
          GoodsID,
          GoodsDesc,
          SpecType,
          ExpireManageTag,
          ShelfLifeDays,
          BatchNO,
          ProduceDate,
          ExpireDate,
          StockQty,
        })),
  )
})

answerQuery<BatchChangeLogRow>('APP_StockBatchModifyLogStd', 'staff', (query, data) => {
  const own = warehousesIn(data, query)
  const goods = goodsIn(data, query)
  return newestFirst(data.batchChanges)
    .filter((change) => own.has(change.StockNO) && goods.has(change.GoodsID) && isInPeriod(change, query))
    .filter(({ OldBatchNO, NewBatchNO }) => finds(query.BatchNO, OldBatchNO, NewBatchNO))
    .map((change) => ({
      ...change,
      GoodsDesc: goods.get(change.GoodsID)?.GoodsDesc,
      StoreStockDesc: placeOf(data, change.StockNO).StoreStockDesc,
      CreateEmployeeName: employeeName(data, change.EmployeeID),
    }))
})

/**
 * An empty date becomes the constant for no date, as does a missing one, so that a batch without
 * dates is found by the same key in either case.
 */
const keyOf = (form: BatchChangeForm, side: 'Old' | 'New'): BatchKey => ({
  GoodsID: String(form.GoodsID),
  BatchNO: String(form[`${side}BatchNO`] ?? ''),
  ProduceDate: String(form[`${side}ProduceDate`] || NO_PRODUCTION_DATE),
  ExpireDate: String(form[`${side}ExpireDate`] || NO_EXPIRY_DATE),
})

/**
 * A text that is no date gives null, and a day that rolls over, such as 30 February read as 1
 * March, no longer equals its own text.
 */
const isCalendarDay = (day: string) => new Date(`${day}T00:00Z`).toJSON()?.slice(0, 10) === day

function checkChange(data: MerchantData, batch: Batch, next: BatchKey) {
  if (![next.ProduceDate, next.ExpireDate].every(isCalendarDay)) {
    throw new Refusal('This date does not exist.')
  }
  if (next.ExpireDate < next.ProduceDate) throw new Refusal('The expiry date is before the production date.')
  // A draft would later book its quantity against a batch that has gone, or that has grown meanwhile.
  const draft = data.stockDocuments.find(
    ({ Tag, StockNO, lines }) =>
      Tag === 0 && StockNO === batch.StockNO && lines.some((line) => sameBatch(line, batch) || sameBatch(line, next)),
  )
  if (draft) throw new Refusal(`This batch is in the draft ${draft.PaperNO}. Approve or delete that first.`)
}

answerPost<BatchChangeForm>('APP_StockBatchInfoModify', 'staff', (form, data, caller) => {
  const { StockNO, StoreID } = warehouseOf(data, form.StockNO)
  requireStore(caller, { StoreID })
  const batch = findBatch(data, StockNO, keyOf(form, 'Old'))
  const next = keyOf(form, 'New')
  if (!batch) throw new Refusal('This batch no longer exists.')
  // Without this, a form that changes nothing would still book two moves and a log entry.
  if (sameBatch(batch, next)) return
  checkChange(data, batch, next)

  // Read before the first move, so that both moves and the log use the same quantity: 12 pieces
  // are booked as -12 and then as 12.
  const { GoodsID, StockQty } = batch
  const { EmployeeID } = caller.employee
  // The time is that of the warehouse's store; the caller's store steps in if no store has that
  // id.
  const CreateDate = storeTime(data.stores.find((store) => store.StoreID === StoreID) ?? caller.store)
  const ModifyNO = newPaperNO(data, CreateDate)
  const reason = { Type: STOCK_MOVE.batchRenamed, RelPaperNO: ModifyNO, EmployeeID, CreateDate }
  moveStock(data, StockNO, batch, -StockQty, reason)
  // Unless it joins another batch, the batch keeps its cost and its place in the order in which batches are sold.
  const successor = findBatch(data, StockNO, next) ? [] : [{ ...batch, ...next }]
  // Puts the successor in the very place of the old batch. When the new key already exists, the
  // list is empty and the old batch just goes.
  data.batches.splice(data.batches.indexOf(batch), 1, ...successor)
  // Follows the swap, so that the batch with the new key is already in the list when the quantity
  // arrives.
  moveStock(data, StockNO, next, StockQty, reason, batch.CostPrice)

  data.batchChanges.push({
    ModifyNO,
    StockNO,
    GoodsID,
    OldBatchNO: batch.BatchNO,
    OldProduceDate: batch.ProduceDate,
    OldExpireDate: batch.ExpireDate,
    NewBatchNO: next.BatchNO,
    NewProduceDate: next.ProduceDate,
    NewExpireDate: next.ExpireDate,
    StockQty,
    EmployeeID,
    CreateDate,
  })
})
