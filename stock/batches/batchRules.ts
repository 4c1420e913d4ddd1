import dayjs from 'dayjs'
import { isCode, type Code } from '@/core/values/codes'

// Batch dates are handled as texts. Passed through a time zone, "1900-01-01" could become the day before.

export const NO_PRODUCTION_DATE = '1900-01-01'
export const NO_EXPIRY_DATE = '9999-12-31'

type DateText = string | null | undefined

/** What tells one batch from another, as the backend sends it. An empty number is the goods' default batch. */
export interface BatchIdentity {
  GoodsID: Code
  BatchNO?: string | null
  ProduceDate?: DateText
  ExpireDate?: DateText
}

/** Returns the date part, or `empty` for no value. With the default "-", the two "no date" days give "-" too. */
export function formatDate(value: DateText, empty = '-') {
  if (!value) return empty
  const [day = ''] = value.split(/[T ]/)
  return empty === '-' && (day === NO_PRODUCTION_DATE || day === NO_EXPIRY_DATE) ? empty : day
}

/** Returns the date part, or an empty text for no date: for fields and page parameters. */
export function dateOrEmpty(value: DateText) {
  const day = formatDate(value)
  return day === '-' ? '' : day
}

/** Returns the number and dates of a batch as they are compared and posted. */
export const normalizeBatch = ({ BatchNO, ProduceDate, ExpireDate }: Omit<BatchIdentity, 'GoodsID'>) => ({
  BatchNO: BatchNO ?? '',
  ProduceDate: formatDate(ProduceDate, NO_PRODUCTION_DATE),
  ExpireDate: formatDate(ExpireDate, NO_EXPIRY_DATE),
})

export function getGoodsBatchKey(batch: BatchIdentity | null | undefined) {
  if (!batch) return ''
  const { BatchNO, ProduceDate, ExpireDate } = normalizeBatch(batch)
  return [batch.GoodsID, BatchNO, ProduceDate, ExpireDate].join('|')
}

const DATE_DIGITS = 8

export const dateDigits = (text: DateText) => (text ?? '').replace(/\D/g, '').slice(0, DATE_DIGITS)

const withDashes = (digits: string) => digits.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')

/** Applies a key of the number keyboard to a date. The result is bare digits, or "YYYY-MM-DD" once there are eight. */
function typeDateKey(text: DateText, key: string) {
  const digits = dateDigits(text)
  return withDashes(key === 'backspace' ? digits.slice(0, -1) : dateDigits(digits + key))
}

/** Whether the text has eight digits that name a day of the calendar. */
export function isRealDate(text: DateText) {
  const digits = dateDigits(text)
  return digits.length === DATE_DIGITS && dayjs(withDashes(digits)).format('YYYYMMDD') === digits
}

/** Returns what is wrong with a typed date, or `undefined` if it is real or empty. */
export function dateFault(text: DateText) {
  const { length } = dateDigits(text)
  if (!length || isRealDate(text)) return undefined
  return length < DATE_DIGITS ? 'incomplete' : 'impossible'
}

export type DateField = 'ProduceDate' | 'ExpireDate'

export interface TypedDates extends Record<DateField, string> {
  /** The date that was filled in from the shelf life and has not been edited since. */
  derived?: DateField
}

export interface ShelfLife {
  ExpireManageTag?: Code | null
  ShelfLifeDays?: Code | null
}

/**
 * Applies a key to one of a batch's two dates. A completed date fills in the other one from the shelf life, unless that
 * one was typed or loaded: a real pair may differ from the shelf life.
 */
export function typeBatchDate(dates: TypedDates, field: DateField, key: string, goods: ShelfLife): TypedDates {
  const { ProduceDate, ExpireDate, derived } = dates
  const typed = typeDateKey(dates[field], key)
  const next = { ProduceDate, ExpireDate, derived }
  if (typed === dates[field]) return next
  next[field] = typed
  if (derived === field) next.derived = undefined

  const other = field === 'ProduceDate' ? 'ExpireDate' : 'ProduceDate'
  const days = isCode(goods.ExpireManageTag, 1) ? Number(goods.ShelfLifeDays) : 0
  if (!(days > 0) || !isRealDate(typed) || (dates[other] && derived !== other)) return next
  const result = dayjs(typed).add(field === 'ProduceDate' ? days : -days, 'day')
  return { ...next, [other]: result.format('YYYY-MM-DD'), derived: other }
}
