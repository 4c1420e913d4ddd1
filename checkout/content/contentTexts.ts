/*
 * Puts the terms of a content entry into words: how many uses it has, how long it lasts and what
 * commission a use earns. The functions hold no wording themselves; the caller passes a set of
 * text keys, and `translate` turns the chosen key into words in the current language. Number and
 * word are then joined by `spaced`, because languages differ in whether a space belongs there. The
 * constants at the end supply the key sets for the different screens.
 */
import { translate } from '@/core/language/language'
import { isCode } from '@/core/values/codes'
import type { TextKey } from '@/core/language/textKeys'
import type { CardContentEntry, UseCount, UseCredit, UseTime } from './cardContent'

// Each screen has its own text keys for the same labels.

/** How often and for how long something can be used, in words. */
export interface LimitTexts {
  unlimited: TextKey
  usable: TextKey
  /**
   * Shown in place of a period when the validity flag is 1.
   */
  noTimeLimit: TextKey
  /** The texts for a validity in days, weeks, months and years. */
  within: [TextKey, TextKey, TextKey, TextKey]
}

/** What an entry grants, in words. */
export interface TermTexts extends LimitTexts {
  /**
   * Takes the limit as `count` and introduces the commission that follows it.
   */
  atMost: TextKey
  atLeast: TextKey
  cashCommission: TextKey
  performance: TextKey
}

/** Puts a space between two words. Chinese and Japanese have none, and a Korean counter sticks to its number. */
function spaced(before: string, after: string) {
  // A digit or punctuation mark is no letter, so it gets no space either. The lookahead has to
  // come first, since Han and kana characters are letters too and would match `\p{L}`.
  const startsWord = /^(?![\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}])\p{L}/u.test(after)
  // Hangul passes the test above, so it needs this exception: "3" and "일" give "3일", while Hangul
  // after a word still gets its space.
  const isCounter = /\d$/.test(before) && /^\p{sc=Hangul}/u.test(after)
  // Text that is empty or already ends in whitespace gets no further space.
  return /\S$/.test(before) && startsWord && !isCounter ? `${before} ${after}` : before + after
}

/**
 * The flag decides alone: with 1 the stored value is ignored, whatever it is.
 */
export const usesText = ({ NumberEnabled, value }: UseCount, texts: LimitTexts) =>
  isCode(NumberEnabled, 1) ? translate(texts.unlimited) : translate(texts.usable, { count: value })

export const isTimeless = ({ EndDaysEnabled }: UseTime) => isCode(EndDaysEnabled, 1)

export function validityText(time: UseTime, texts: LimitTexts) {
  if (isTimeless(time)) return translate(texts.noTimeLimit)
  // Types count from 1 and the array from 0, so type 4 reads index 3, the years. A type outside 1
  // to 4 finds no text, and only the number is returned.
  const unit = texts.within[Number(time.EndDaysType) - 1]
  return spaced(String(time.EndDays), unit ? translate(unit) : '')
}

function earned({ WorkCommission, WorkCommissionType }: UseCredit, texts: TermTexts) {
  // Types other than 1 and 3 leave `kind` false, so the amount stands without a label.
  const kind = isCode(WorkCommissionType, 1) ? texts.cashCommission : isCode(WorkCommissionType, 3) && texts.performance
  return `${kind ? `${translate(kind)} ` : ''}${WorkCommission}`
}

/** Describes the commission per use: up to a number of uses, and beyond it if that differs. */
export function creditText({ leWorkCommission: first, geWorkCommission: later }: CardContentEntry, texts: TermTexts) {
  // Goods carry no commission, so they yield an empty text.
  if (!first) return ''
  const text = spaced(translate(texts.atMost, { count: first.LENumber }), earned(first, texts))
  // The later commission is described only while its flag is 1; its numbers may stay filled in
  // when it is off.
  if (!later || !isCode(later.GEEnabled, 1)) return text
  // Nothing is put between the two parts here, so a separator such as "; " has to be part of the
  // `atLeast` text.
  return text + spaced(translate(texts.atLeast, { count: later.GENumber }), earned(later, texts))
}

export interface EditorTexts {
  service: TextKey
  goods: TextKey
  add: TextKey
  remove: TextKey
  removeQuestion: TextKey
  /** The labels of an entry's rows. */
  number: TextKey
  limit_day: TextKey
  workCommission: TextKey
  /**
   * The part to pass to the text functions above; the other keys label the editor itself.
   */
  terms: TermTexts
}

/**
 * Has the same shape as the set for sales, so an editor can take either one.
 */
export const CATALOGUE_EDITOR: EditorTexts = {
  service: 'componentGoods.tabs.serviceWithCount',
  goods: 'componentGoods.tabs.productWithCount',
  add: 'componentGoods.common.add',
  remove: 'componentGoods.common.delete',
  removeQuestion: 'componentGoods.group.deleteConfirm',
  number: 'componentGoods.common.times',
  limit_day: 'componentGoods.common.validity',
  workCommission: 'componentGoods.common.laborPerformance',
  terms: {
    unlimited: 'componentGoods.common.unlimitedTimesBracket',
    usable: 'componentGoods.common.usableTimes',
    noTimeLimit: 'componentGoods.common.noTimeLimitBracket',
    within: [
      'componentGoods.common.daysWithin',
      'componentGoods.common.weeksWithin',
      'componentGoods.common.monthsWithin',
      'componentGoods.common.yearsWithin',
    ],
    atMost: 'componentGoods.threshold.atMostTimes',
    atLeast: 'componentGoods.threshold.atLeastTimes',
    cashCommission: 'componentGoods.common.cashCommission',
    performance: 'componentGoods.common.laborPerformance',
  },
}

/** For the content of a card or package that is being sold. */
export const SALE_EDITOR: EditorTexts = {
  service: 'orderConfirmDetail001.tabs.serviceWithCount',
  goods: 'orderConfirmDetail001.tabs.productWithCount',
  add: 'orderConfirmDetail001.common.add',
  remove: 'orderConfirmDetail001.common.delete',
  removeQuestion: 'orderConfirmDetail001.group.deleteConfirm',
  number: 'orderConfirmDetail001.common.times',
  limit_day: 'orderConfirmDetail001.common.validity',
  workCommission: 'orderConfirmDetail001.common.laborPerformance',
  terms: {
    unlimited: 'orderConfirmDetail001.common.unlimitedTimes',
    usable: 'orderConfirmDetail001.common.usableTimes',
    noTimeLimit: 'orderConfirmDetail001.common.noTimeLimit',
    within: [
      'orderConfirmDetail001.common.daysWithin',
      'orderConfirmDetail001.common.weeksWithin',
      'orderConfirmDetail001.common.monthsWithin',
      'orderConfirmDetail001.common.yearsWithin',
    ],
    atMost: 'orderConfirmDetail001.threshold.atMostTimes',
    atLeast: 'orderConfirmDetail001.threshold.atLeastTimes',
    cashCommission: 'orderConfirmDetail001.common.cashCommission',
    performance: 'orderConfirmDetail001.common.laborPerformance',
  },
}

export interface PickerTexts {
  service: TextKey
  goods: TextKey
  searchService: TextKey
  searchGoods: TextKey
  loading: TextKey
}

export const CATALOGUE_PICKER: PickerTexts = {
  service: 'componentGoods.common.service',
  goods: 'componentGoods.common.product',
  searchService: 'componentGoods.search.service',
  searchGoods: 'componentGoods.search.product',
  loading: 'componentGoods.loading',
}
