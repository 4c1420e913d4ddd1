/*
 * Derives day ranges from the clock at each call and turns a pair into query fields.
 */
import { quickRanges, type DateRange, type DayRange } from '@/core/values/dateRanges'

export const thisMonth = (): DateRange => quickRanges(new Date())[30]

export const sinceLastMonth = (): DateRange => [quickRanges(new Date())[31][0], thisMonth()[1]]

export const daysOf = ([BegDate, EndDate]: DateRange): DayRange => ({ BegDate, EndDate })
