/*
 * Runs four checks on the texts of each locale: how a discount rate is put, how pieces of a line
 * join up, the order of a date, and the brand in the policies. The catalogues are read once and
 * shared. `find` looks a text up by its dotted key and `read` fills its placeholders, so the
 * checks judge the text as a user would see it.
 */
import { describe, expect, it } from 'vitest'
import { readCatalogues } from '../build/texts'
import { localizeMerchantBrandContent } from '../core/region/merchantBrandRules'
import { dayjs } from '../core/values/dates'
import policies from './privacy-content.json'
import type { Catalogue } from './merge'

/**
 * Read while the module loads, because `describe.each` needs the locale names before a test runs.
 */
const catalogues = readCatalogues('i18n')
/**
 * Walks down one name at a time. A missing group ends in undefined instead of throwing.
 */
const find = (locale: string, key: string) =>
  key.split('.').reduce<unknown>((group, name) => (group as Catalogue | undefined)?.[name], catalogues[locale])

/** The text with every placeholder filled by the value of its name, or else by the one value given. */
const read = (locale: string, key: string, values: Record<string, number> | number = {}) =>
  String(find(locale, key)).replace(/\{(\w+)\}/g, (_, name) =>
    String(typeof values === 'number' ? values : values[name]),
  )

/** The screens pass the share of the price that is paid. */
const SHARES_PAID = [
  'homeTabs.order.discountOff',
  'memberCore003.orders.rate',
  'memberCore004.history.rate',
  'order-home.discountRate',
  'order.discountRate',
  'orderCore003.quickOrder.discount',
  'report.discountRate',
  'workerCore004.pay.rate',
]
/** Fields for such a share, and what is said when it is out of range. */
const SHARE_FIELDS = [
  'memberCore001.add.serviceDiscount',
  'memberCore001.add.goodsDiscount',
  'memberCore001.message.serviceDiscountRange',
  'memberCore001.message.goodsDiscountInvalid',
  'orderCore007.discount.discount',
  'orderQuickDebitcard.fields.serviceDiscount',
  'orderQuickDebitcard.fields.goodsDiscount',
  'orderQuickDebitcard.validation.serviceDiscountRange',
  'orderQuickDebitcard.validation.goodsDiscountAllowed',
]
/**
 * The word boundaries keep "offer" from counting as "off". 折 is not listed, since it states the
 * share that is paid.
 */
const TAKEN_OFF =
  /\boff\b|discount|rabatt|desc|remise|réduction|diskon|diskaun|bawas|giảm|خصم|割引|オフ|할인|ลด|បញ្ចុះ|\/10|× 10/i

describe.each(Object.keys(catalogues))('%s', (locale) => {
  const isChinese = locale.startsWith('zh')
  const usesBlanks = !/^(zh|ja|ko)/.test(locale)

  it('shows 85 per cent of a price as what is paid, not as what is taken off', () => {
    for (const key of SHARES_PAID) {
      // Chinese may write 85折 or 85%. Elsewhere the full-width and the Arabic per cent sign pass
      // too.
      expect(read(locale, key, 85), key).toMatch(isChinese ? /85 ?[折%]/ : /85 ?[%％٪]/)
      expect(read(locale, key, 85), key).not.toMatch(TAKEN_OFF)
    }
    // No number matters here, so a placeholder would simply be filled with 0.
    for (const key of SHARE_FIELDS) expect(read(locale, key), key).not.toMatch(TAKEN_OFF)
  })

  it('keeps the pieces of a line apart', () => {
    const pager = ['totalRows', 'totalPages', 'currentPage'].map((name) =>
      read(locale, `globalComp007.pagination.${name}`, 3),
    )
    // The last piece is left out because nothing follows it.
    for (const piece of pager.slice(0, -1)) expect(piece).toMatch(/[ ，、]$/)
    // Joined without adding blanks, so the texts must bring their own: "Total " + 3 + " portions"
    // contains " 3 ".
    const total = read(locale, 'kuaicanConfirm.totalPrefix') + 3 + read(locale, 'kuaicanConfirm.portion')
    const validity = 30 + read(locale, 'orderCore003.times.withinDays')
    if (usesBlanks) expect([total, validity]).toEqual([expect.stringContaining(' 3 '), expect.stringMatching(/^30 \S/)])
  })

  it('writes dates in its own order', () => {
    const expected = /^(zh|ja|ko)/.test(locale) ? [2025, 2, 3] : /^(en|fil)/.test(locale) ? [2, 3, 2025] : [3, 2, 2025]
    for (const key of ['workerCore006.schedule.date', 'workerCore008.reserve.date']) {
      const numbers = read(locale, key, { year: 2025, month: 2, day: 3 }).match(/\d+/g)?.map(Number)
      // Year first is accepted in every locale beside its own order. A text without digits gives
      // undefined and fails.
      expect([expected, [2025, 2, 3]], key).toContainEqual(numbers)
    }
    // This one is a pattern, whose letters must not be translated.
    expect(dayjs('2025-02-03').format(read(locale, 'report.monthFormat'))).toMatch(/^(?=.*2025)(?=.*(February|\b0?2))/)
  })

  it('names the overseas brand in both policies for a merchant abroad', () => {
    for (const policy of [find(locale, 'policy.user'), policies[locale as keyof typeof policies]]) {
      // As one string, a nested policy can be searched in a single step.
      const shown = JSON.stringify(localizeMerchantBrandContent(policy, 'US'))
      expect(shown).toContain('Lumra')
      expect(shown).not.toMatch(/Qilan|[栖棲][岚嵐]/)
    }
  })
})
