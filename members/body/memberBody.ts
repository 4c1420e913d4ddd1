/*
 * Loads and saves a member's body measurements through `$frame`. The functions imported from
 * `measurements` turn a reply into named fields and those fields back into a record.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { measuredDayOf, recordOf, type BodyReply, type HistoryReply, type MeasuredDay } from './measurements'

/** The measurements of that day. Without a day, the latest ones. */
export const loadMeasurements = async (MemberID: Code, ChargeDay?: string) =>
  measuredDayOf(await $frame.getDataObjectData<BodyReply>('App_MemberBody', { MemberID, ChargeDay }))

export const loadHistory = (query: { MemberID: Code; start: number; length: number }) =>
  $frame.getDataObjectData<HistoryReply>('App_MemberBodyReport', query)

/**
 * Fields left empty are missing from the post, not sent as empty text.
 */
export const saveMeasurements = (MemberID: Code, day: MeasuredDay) =>
  $frame.postBusiness('App_MemberBodyModify', { MemberID, ...recordOf(day) })
