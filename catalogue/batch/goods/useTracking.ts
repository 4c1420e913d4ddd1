/*
 * Builds the goods list for a tracking editor on top of the general batch state, with its own
 * query and a status filter.
 */
import { ref, watch } from 'vue'
import { isCode } from '@/core/values/codes'
import { listTrackedGoods, type TrackedGoodsRow } from '../batchWrites'
import { useBatch } from '../useBatch'
import { goodsBatch } from './goodsBatch'

export const STATUS_FILTERS = ['all', 'enabled', 'disabled'] as const

export type Tracking = ReturnType<typeof useTracking>

/** The goods of the editor for batch or expiry tracking, filtered by whether that is on. */
export function useTracking(flag: 'BatchManageTag' | 'ExpireManageTag') {
  const statusFilter = ref<(typeof STATUS_FILTERS)[number]>('all')
  // A missing flag counts as off.
  const isOn = (row: TrackedGoodsRow) => isCode(row[flag], 1)

  // The filter compares two booleans, so `disabled` keeps the rows whose flag isn't on.
  const batch = useBatch<TrackedGoodsRow>(
    { ...goodsBatch, fetch: listTrackedGoods },
    (row) => statusFilter.value === 'all' || isOn(row) === (statusFilter.value === 'enabled'),
  )
  // Another filter shows other rows, so the batch starts over.
  watch(statusFilter, batch.startOver)

  return { batch, statusFilter, isOn }
}
