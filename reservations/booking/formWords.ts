/*
 * Collects the translated words that the booking forms show, so that one form can serve several
 * groups of texts. `wordsOf` reads them from a group with matching keys, and `employeeWords` fills
 * the same shape from keys with other names. `durationText` words a length in minutes.
 */
import { textsOf, translate } from '@/core/language/language'
import { splitMinutes } from '../board/reserveRules'

type DurationTexts = 'workerCore001.reserve' | 'workerCore002.reserve' | 'workerCore005.timeline'

/**
 * Leaves out a part that is zero: 120 minutes give hours alone, 45 give minutes alone, and 90 give
 * both. A total of 0 still reads as 0 minutes.
 */
export function durationText(total: number, group: DurationTexts) {
  const t = textsOf(group)
  const { hours, minutes } = splitMinutes(total)
  if (!hours) return t('minutes', { minutes })
  return minutes ? t('hoursMinutes', { hours, minutes }) : t('hours', { hours })
}

/**
 * A group added here needs each key that `wordsOf` looks up.
 */
type FormTexts = 'workerCore001.reserve' | 'workerCore002.reserve' | 'memberCore003.reserve'

/** The labels and messages of the fields that the booking forms share. */
export function wordsOf(group: FormTexts) {
  const t = textsOf(group)
  return {
    customer: t('customer'),
    customerRequired: t('customerRequired'),
    time: t('time'),
    timeRequired: t('timeRequired'),
    service: t('service'),
    duration: t('duration'),
    durationRequired: t('durationRequired'),
    hour: t('hour'),
    consume: t('consume'),
    consumeRequired: t('consumeRequired'),
    performance: t('performance'),
    performanceRequired: t('performanceRequired'),
    memo: t('memo'),
  }
}

/**
 * Taken from `wordsOf`, so a label added there fails to compile until `employeeWords` has it too.
 */
export type FormWords = ReturnType<typeof wordsOf>

/** The same for an employee's guest form and for the arrival after a reminder. */
export function employeeWords(): FormWords {
  const t = textsOf('member')
  return {
    customer: t('customerName'),
    customerRequired: t('inputCustomerName'),
    time: t('reserveTime'),
    timeRequired: translate('memberCore003.reserve.timeRequired'),
    service: t('reserveService'),
    duration: t('estimateOccupy'),
    durationRequired: t('inputEstimateOccupy'),
    hour: t('hourUnit'),
    consume: t('estimateConsume'),
    consumeRequired: t('inputEstimateConsume'),
    performance: t('estimatePerformance'),
    performanceRequired: t('inputEstimatePerformance'),
    memo: translate('common.remark'),
  }
}
