import type { BodyReply, HistoryRecord, HistoryReply } from '@/members/body/measurements'
import type { MerchantData } from '../model'
import { takePage } from '../orders/paging'
import { answerObject, answerPost, Refusal } from '../server'
import { findMember } from './members'

const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const

/** The latest day first. */
function historyOf(data: MerchantData, id: unknown) {
  const { MemberID } = findMember(data, id)
  return data.measurements
    .filter((record) => record.MemberID === MemberID)
    .sort((a, b) => b.ChargeDay.localeCompare(a.ChargeDay))
}

answerObject<BodyReply>('App_MemberBody', 'staff', ({ MemberID, ChargeDay }, data) => {
  const record = historyOf(data, MemberID).find((record) => !ChargeDay || record.ChargeDay === ChargeDay)
  const values = Object.fromEntries(SLOTS.map((slot) => [`BodyDesc${slot}`, record?.[`Body${slot}`]]))
  return { $1: [data.bodyDesc], $2: record ? [{ ...values, ChargeDay: record.ChargeDay }] : [] }
})

answerObject<HistoryReply>('App_MemberBodyReport', 'staff', (parameters, data) => ({
  $1: [data.bodyDesc],
  $2: takePage(parameters, historyOf(data, parameters.MemberID)),
}))

// The post replaces the whole day. A day without any value is removed.
answerPost<HistoryRecord & { MemberID: string }>('App_MemberBodyModify', 'staff', (form, data) => {
  const { MemberID } = findMember(data, form.MemberID)
  const { ChargeDay } = form
  if (!/^\d{4}-\d\d-\d\d$/.test(ChargeDay)) throw new Refusal('Please choose a date.')
  const values = SLOTS.map((slot) => [`Body${slot}`, String(form[`Body${slot}`] ?? '')]).filter(([, value]) => value)
  if (values.some(([, value]) => !Number.isFinite(Number(value)))) throw new Refusal('Please enter a number.')
  data.measurements = data.measurements.filter(
    (record) => record.MemberID !== MemberID || record.ChargeDay !== ChargeDay,
  )
  if (values.length) data.measurements.push({ MemberID, ChargeDay, ...Object.fromEntries(values) })
})
