// @vitest-environment happy-dom
import { beforeAll, expect, it } from 'vitest'
import { giftEntries, type GiftItem } from '@/checkout/gifts/giftEntries'
import { initLocale, textsLoaded } from '@/core/language/language'
import { giftItem, goodsItem, serviceItem } from './cardTexts'

// The cases compare finished texts, so these must have loaded before the first one runs.
beforeAll(async () => {
  initLocale()
  await textsLoaded()
})

/**
 * Unless a case says otherwise, a gift has two uses and no period.
 */
const gift = (fields: Partial<GiftItem>): GiftItem => ({
  ...{ PaperNO: 'A', ContentID: 1, Number: 2, NumberEnabled: 0, EndDays: 0, EndDaysType: 1, EndDaysEnabled: 0 },
  ...fields,
})
/**
 * Passes through `giftEntries` first, so grouping and order are tested together with the wording.
 */
const shown = (...gifts: GiftItem[]) => giftEntries(gifts, []).service.map(giftItem)

it('joins the alternatives of one top-up, and lists them before single gifts', () => {
  // Cut and Shave share both order and group, so they are joined. Dye has the same group number
  // but another order and stays apart. The gift without a name adds no empty piece between the
  // slashes, and Wash, which has no group, comes last although it was passed first.
  const names = shown(
    gift({ ProjectDesc: 'Wash' }),
    gift({ ProjectDesc: 'Cut', GroupNO: '1' }),
    gift({ ProjectDesc: 'Dye', GroupNO: '1', PaperNO: 'B' }),
    gift({ ProjectDesc: '', GroupNO: '1' }),
    gift({ ProjectDesc: 'Shave', GroupNO: '1' }),
  ).map(({ name }) => name)
  expect(names).toEqual(['Cut / Shave', 'Dye', 'Wash'])
})

// An enabled flag overrides the figure beside it: 3 days with `EndDaysEnabled` 1 reads as no
// expiry. Type 2 counts weeks, and the unknown type 7 counts as days. With -1 days no period is
// shown.
it.each([
  { terms: { NumberEnabled: '1', EndDaysEnabled: 1, EndDays: 3 }, counts: 'Unlimited uses · No expiry' },
  { terms: { EndDays: 3, EndDaysType: '2' }, counts: '2 uses · 3 weeks' },
  { terms: { EndDays: 3, EndDaysType: 7 }, counts: '2 uses · 3 days' },
  { terms: { Number: null, EndDays: -1 }, counts: '0 uses' },
])('a gift with $terms has $counts', ({ terms, counts }) => {
  expect(shown(gift(terms))[0]?.counts).toBe(counts)
})

// The state appears only for a tag other than 0, and then replaces the counts. A total of 0 shows
// no counts, even with 4 used.
it.each([
  { Tag: 0, Number: 10, ConsumeNumber: 0, counts: 'Total: 10 sessions' },
  { Tag: '0', Number: 10, ConsumeNumber: 4, counts: 'Total: 10 sessions, used: 4' },
  { Tag: 0, Number: 0, ConsumeNumber: 4, counts: '' },
  { Tag: 2, Number: 10, ConsumeNumber: 4, counts: '', state: 'Expired' },
])('a service in state $Tag with $ConsumeNumber of $Number used', ({ counts, state, ...row }) => {
  const item = serviceItem({ CardPaperNO: 'A', ProjectDesc: 'Cut', TagDesc: 'Expired', ...row })
  // `toEqual` treats an undefined `state` like a missing one, so cases without a state can leave
  // it out.
  expect(item).toEqual({ name: 'Cut', counts, state })
})

// Once all 3 are taken, "Completed" takes the place of the used count. A total of 0 is not
// mentioned, but what was used still is.
it.each([
  { Number: 3, ConsumeNumber: 0, counts: '3 items total' },
  { Number: 3, ConsumeNumber: 2, counts: '3 items total · 2 items used' },
  { Number: 3, ConsumeNumber: 3, counts: '3 items total', state: 'Completed' },
  { Number: 0, ConsumeNumber: 2, counts: '2 items used' },
])('goods with $ConsumeNumber of $Number taken', ({ counts, state, ...row }) => {
  expect(goodsItem({ CardPaperNO: 'A', GoodsDesc: 'Oil', ...row })).toEqual({ name: 'Oil', counts, state })
})
