/*
 * Fetches new members with their orders and joins them. The filter goes to the backend, `all` as
 * an empty string, and to `joinOrders`.
 */
import { $frame } from '@/core/backend/frame'
import type { DayQuery } from '../visits'
import { joinOrders, type LineFilter, type NewMemberOrders } from './newMemberRules'

export async function listNewMembers(query: DayQuery, filter: LineFilter) {
  const MetricType = filter === 'all' ? '' : filter
  const reply = await $frame.getDataObjectData<NewMemberOrders>('APP_ReportMemberNewOrderList', {
    ...query,
    MetricType,
  })
  return joinOrders(reply, filter)
}
