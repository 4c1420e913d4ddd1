/*
 * Drives the option choices of a burger and the variant choices of a tea by label. A burger's taps
 * end in a selection with text, key and extra charge, and a tea's labels in the matching variant,
 * if there is one. Each case starts from a new draft, so nothing carries over.
 */
import { expect, it } from 'vitest'
import { variantsOf } from './menu'
import { chosenGoodsOf, countOption, selectionOf, startOptions, tapLabel, tapOption } from './options'
import { burger, menu, tea } from './testMenu'

/** Each tap is an option's label, or that label after "+" or "-" for its stepper. */
function choose(taps: string[]) {
  const draft = startOptions(burger)
  for (const tap of taps) {
    const label = tap.replace(/^[+-]/, '')
    // Takes the first group with that label, so labels have to be unique across the burger's
    // groups.
    const group = draft.groups.find(({ item }) => item!.some((option) => option.label === label))!
    const option = group.item!.find((option) => option.label === label)!
    if (tap === label) tapOption(draft, group, option)
    else countOption(draft, group, option, tap.startsWith('+') ? 1 : -1)
  }
  return selectionOf(draft)
}

// With no taps, White and Mayo are already chosen, and tapping either as its group's only choice
// doesn't remove it. Mayo does go once Chili is there too. Charges add up per piece: 0.5 for Mayo
// and 3 × 1.1 for the eggs make 3.8.
it.each([
  { taps: [], text: 'White、Mayo', amount: 0.5 },
  { taps: ['White', 'Mayo', 'Odd'], text: 'White、Mayo', amount: 0.5 },
  { taps: ['Rye', 'Chili'], text: 'Rye、Mayo、Chili', amount: 1.5 },
  { taps: ['Chili', 'Mayo'], text: 'White、Chili', amount: 0 },
  { taps: ['Card', 'Box'], text: 'White、Mayo、Card、Box', amount: 0.8 },
  { taps: ['Egg', 'Egg', '+Egg', '+Egg'], text: 'White、Mayo、Eggx3', amount: 3.8 },
  // A group that is emptied by a tap keeps its place, and one that is emptied with the minus button loses it.
  { taps: ['Box', 'Box', 'Egg', 'Card'], text: 'White、Mayo、Card、Eggx1', amount: 1.8 },
  { taps: ['Egg', '-Egg', 'Box', 'Egg'], text: 'White、Mayo、Box、Eggx1', amount: 1.7 },
])('$taps gives $text for $amount', ({ taps, text, amount }) => {
  expect(choose(taps)).toMatchObject({ text, amount })
})

it('names the group and the quantity in the key', () => {
  expect(choose(['Egg', '+Egg']).kv).toBe('Bun=White;Sauce=Mayo;Extras=Eggx2')
})

// A variant is found only once both attributes have a label. A later label replaces the earlier
// one of its attribute, so S after L gives `goods_4`, while tapping "hot" twice keeps it.
it.each([
  { labels: [], RowID: undefined },
  { labels: ['L'], RowID: undefined },
  { labels: ['hot', 'L'], RowID: 'goods_5' },
  { labels: ['L', 'hot', 'S'], RowID: 'goods_4' },
  { labels: ['L', 'hot', 'hot'], RowID: 'goods_5' },
  { labels: ['L', 'hot', 'cold'], RowID: undefined }, // there is no large cold tea
])('the labels $labels select $RowID', ({ labels, RowID }) => {
  const draft = startOptions(tea, variantsOf(menu, tea))
  // Sizes are the one-letter labels, so the length tells which attribute a label belongs to.
  for (const label of labels) tapLabel(draft, label.length === 1 ? 0 : 1, label)
  // Without a `RowID` the `&&` yields `undefined`, which then is the expected result.
  expect(chosenGoodsOf(draft)).toEqual(RowID && expect.objectContaining({ RowID, GoodsDesc: 'Tea' }))
})
