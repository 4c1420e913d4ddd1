import type { Versions } from '@/core/values/versions'

/** A merchant can name up to ten measurements. */
export const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const
export type Slot = (typeof SLOTS)[number]

export type Value = string | number | null | undefined
type BySlot<Prefix extends string, Content> = Partial<Record<`${Prefix}${Slot}`, Content>>

export type Names = BySlot<'BodyDesc', string | null>
/** The values of one day as the history and the write have them. */
export type HistoryRecord = BySlot<'Body', Value> & { ChargeDay: string }

/** One day's values. Here they have the same keys as the names. */
export interface BodyReply {
  $1: Names[]
  $2: Array<BySlot<'BodyDesc', Value> & { ChargeDay: string }>
}

export interface HistoryReply {
  $1: Names[]
  $2: HistoryRecord[]
}

export interface Field {
  slot: Slot
  name: string
}

/** The measurements of one day. `ChargeDay` is empty if nothing was recorded. */
export interface MeasuredDay {
  ChargeDay: string
  fields: Array<Field & { value: string | number }>
}

/** The measurements that the merchant has named, in order. */
export const fieldsOf = ([names]: Names[]): Field[] =>
  SLOTS.map((slot) => ({ slot, name: names?.[`BodyDesc${slot}`] ?? '' })).filter(({ name }) => name)

/** Several records don't say which one is meant, so they count as none. */
export function measuredDayOf({ $1, $2 }: BodyReply): MeasuredDay {
  const record = $2.length === 1 ? $2[0] : undefined
  return {
    ChargeDay: record?.ChargeDay ?? '',
    fields: fieldsOf($1).map((field) => ({ ...field, value: record?.[`BodyDesc${field.slot}`] ?? '' })),
  }
}

/** Keeps what a colleague has measured that day. The values are compared as texts: 0 is one, and an empty field has none. */
export function mergeMeasurements({ opened, edited, stored }: Versions<MeasuredDay>): MeasuredDay {
  const textsOf = ({ fields }: MeasuredDay) => new Map(fields.map(({ slot, value }) => [slot, String(value)]))
  const [before, here] = [textsOf(opened), textsOf(edited)]
  const typed = new Map(edited.fields.map((field) => [field.slot, field]))
  const fields = stored.fields.map((field) =>
    here.get(field.slot) === before.get(field.slot) ? field : (typed.get(field.slot) ?? field),
  )
  return { ...edited, fields }
}

/** What is posted. Empty fields are left out, but 0 is a value. */
export function recordOf({ ChargeDay, fields }: MeasuredDay): HistoryRecord {
  const filled = fields.filter(({ value }) => value !== '')
  return { ChargeDay, ...Object.fromEntries(filled.map(({ slot, value }) => [`Body${slot}`, value])) }
}

/** A value that wasn't measured is a gap in the line, not a drop to 0. */
const pointOf = (value: Value) => (String(value ?? '').trim() && Number.isFinite(Number(value)) ? Number(value) : null)

const DAYS_IN_VIEW = 8

/**
 * The history as a chart, with a line for each measurement. Time runs from left to right, whichever way the records
 * come. `view` holds the positions of the days shown at first: those of the first records.
 */
export function trendOf(fields: Field[], history: HistoryRecord[]) {
  const isNewestFirst = (history[0]?.ChargeDay ?? '') > (history.at(-1)?.ChargeDay ?? '')
  const records = isNewestFirst ? [...history].reverse() : history
  const inView = Math.min(records.length, DAYS_IN_VIEW)
  const min = isNewestFirst ? records.length - inView : 0
  return {
    days: records.map(({ ChargeDay }) => ChargeDay),
    lines: fields.map(({ slot, name }) => ({ name, points: records.map((record) => pointOf(record[`Body${slot}`])) })),
    view: { min, max: min + inView - 1 },
  }
}

export type Trend = ReturnType<typeof trendOf>
