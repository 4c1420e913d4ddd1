/*
 * Checks how granted items become entries with unique keys, how a search finds them, and how the
 * uses left before and after an order show whether it was counted. `gift` builds the items, and
 * `giftEntries` turns them into the entries that the other functions take.
 */
import { expect, it, vi } from 'vitest'
import { areUsesCounted, giftEntries, matchesGift, type GiftItem } from './giftEntries'

const gift = (PaperNO: string, GroupNO: GiftItem['GroupNO'], ContentID: number, more: Partial<GiftItem> = {}) => ({
  ...{ PaperNO, GroupNO, ContentID, Number: 1, NumberEnabled: 0, EndDays: 1, EndDaysType: 3, EndDaysEnabled: 0 },
  ...more,
})

it('lists the groups sale by sale, then the single items, each with the terms of its first item', () => {
  // The group numbers 9 and '9' are one group, and 0 is a group too, while '' and null leave an
  // item single. B_9 has 3 uses, from its first item, not 4 from its second.
  const { service } = giftEntries([
    gift('B', '', 5),
    gift('B', 9, 6, { Number: 3 }),
    gift('A', 9, 6),
    gift('B', 0, 7),
    gift('B', '9', 8, { Number: 4 }),
    gift('A', null, 5),
  ])
  expect(service.map(({ RowID, Number, children }) => [RowID, Number, children.map((item) => item.ContentID)])).toEqual(
    [
      ['B_9', 3, [6, 8]],
      ['B_0', 1, [7]],
      ['A_9', 1, [6]],
      ['B_5', 1, [5]],
      ['A_5', 1, [5]],
    ],
  )
})

it('gives a group, a service and a product with the same number a line key each', () => {
  // All three would be A_1, so the later ones get underscores: A_1, A_1_ and A_1__.
  const { service, goods } = giftEntries([gift('A', 1, 7), gift('A', '', 1)], [gift('A', 1, 2)])
  const keys = [...service, ...goods].map(({ RowID }) => RowID)
  expect(new Set(keys).size).toBe(3)
  expect(keys.map((key) => key.split('_')[1])).toEqual(['1', '1', '1'])
})

it.each([
  ['', true],
  ['按摩', true],
  ['SPA', true],
  ['am', true],
  ['hlam', true],
  ['ma', false],
  ['修眉', false],
])('searching a group for "%s" finds it: %s', async (search, isFound) => {
  // The initials join across names, so "hlam" runs from the first into the second, but "ma" occurs
  // nowhere.
  const names = ['面部护理', '按摩', 'Spa'].map((ProjectDesc, id) => gift('A', 1, id, { ProjectDesc }))
  const [entry] = giftEntries(names).service
  // The pinyin dictionary loads on first use.
  await vi.waitUntil(() => matchesGift(entry!, 'mb'), { timeout: 20_000 })
  expect(matchesGift(entry!, search)).toBe(isFound)
})

it.each([
  { left: [2, 1], unlimited: 0, isCounted: true },
  { left: [3, 1], unlimited: 0, isCounted: false }, // the other one was used on another phone
  { left: [3, 2], unlimited: 0, isCounted: false },
  { left: [3, 2], unlimited: 1, isCounted: false }, // nothing tells
])('finds uses counted by what is left: $left', ({ left, unlimited, isCounted }) => {
  const entries = (...numbers: number[]) =>
    giftEntries(numbers.map((Number, index) => gift('A', '', index, { Number, NumberEnabled: unlimited })))
  // Each line takes 1, so 3 and 2 must become 2 and 1. Unlimited entries are left out, and with
  // none to compare the result is false.
  expect(areUsesCounted({ A_0: { qty: 1 }, A_1: { qty: 1 } }, entries(3, 2), entries(...left))).toBe(isCounted)
})
