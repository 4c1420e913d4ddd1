/*
 * Plays through putting a combo together on a draft: taps on group dishes, pieces of required
 * dishes, and the selection that results. The combo itself costs 20, so whatever a case expects
 * above that is extra charges. Outcomes are those of the last tap, while dishes and prices cover
 * the whole draft.
 */
import { expect, it } from 'vitest'
import { addChosenPiece, addRequiredPiece, chosenOf, comboSelectionOf, lacksPieces, startCombo, tapDish } from './combo'
import { NO_OPTIONS } from './options'
import { HONEY, lunch, menu, RYE } from './testMenu'

/** Each tap is "group dish". A tea is taken with honey. Returns the outcome of the last tap too. */
function choose(taps: string[]) {
  const draft = startCombo(menu, lunch)
  let outcome
  for (const [name, dishName] of taps.map((tap) => tap.split(' '))) {
    const group = draft.groups.find(({ desc }) => desc === name)!
    const dish = group.data.find(({ GoodsDesc }) => GoodsDesc === dishName)!
    outcome = tapDish(draft, group, dish)
    // `tapDish` adds nothing when it asks for options, so the piece has to be added here, as a
    // caller would do.
    if (outcome === 'needsOptions') addChosenPiece(draft, group, dish, HONEY)
  }
  return { outcome, selection: comboSelectionOf(draft) }
}

it("offers the groups in the combo's order, without those that have no dishes", () => {
  expect(startCombo(menu, lunch).groups.map(({ desc, repeat }) => [desc, repeat])).toEqual([
    ['Three', true],
    ['Two', false],
    ['One', false],
  ])
})

// "One" takes a single dish, so a tap clears it first and a second tap on Fries leaves Fries
// chosen. "Two" doesn't repeat, so tapping Fries again removes it even when the group is full,
// leaving 20 + 0.1 for Rice. Teas have options and stay separate entries: 20 + 3 × 3.5 = 30.5.
it.each([
  { taps: ['One Rice', 'One Fries'], dishes: ['Fries 1'], price: 21, outcome: 'done' },
  { taps: ['One Fries', 'One Fries'], dishes: ['Fries 1'], price: 21, outcome: 'done' },
  { taps: ['One Fries', 'One Tea'], dishes: ['Tea 1'], price: 23.5, outcome: 'needsOptions' },
  { taps: ['Two Fries', 'Two Rice', 'Two Soup'], dishes: ['Rice 1', 'Fries 1'], price: 20.3, outcome: 'full' },
  { taps: ['Two Fries', 'Two Rice', 'Two Fries'], dishes: ['Rice 1'], price: 20.1, outcome: 'done' },
  { taps: Array(4).fill('Three Fries'), dishes: ['Fries 3'], price: 23.3, outcome: 'full' },
  { taps: Array(4).fill('Three Tea'), dishes: ['Tea 1', 'Tea 1', 'Tea 1'], price: 30.5, outcome: 'full' },
])('$taps gives $dishes for $price', ({ taps, ...expected }) => {
  const { outcome, selection } = choose(taps)
  const dishes = chosenOf(selection).map(({ goodsDesc, qty }) => `${goodsDesc} ${qty}`)
  expect({ dishes, price: selection.SalePrice, outcome }).toEqual(expected)
})

it('gives the same dishes the same key in whichever order they are chosen', () => {
  const taps = ['Two Fries', 'One Rice', 'Two Soup']
  // Integer-like keys are iterated in ascending order, so group 10 precedes 20, and dish 1
  // precedes 7, whatever was tapped first. Each part ends with its quantity.
  const key = 'goods_9_must_1_1_group_10_6_1_group_20_1_1_group_20_7_1'
  expect([taps, taps.toReversed()].map((order) => choose(order).selection.RowID)).toEqual([key, key])
})

// The burger needs two pieces, so a third is refused: 20 + 2 × 1 = 22. Equal pieces merge into one
// entry here, and the soup comes first because dishes without options are counted before the
// pieces.
it.each([
  { pieces: [RYE], entries: ['Soup 1', 'Burger 1'], price: 21, lacks: true },
  { pieces: [RYE, NO_OPTIONS], entries: ['Soup 1', 'Burger 1', 'Burger 1'], price: 21, lacks: false },
  { pieces: [RYE, RYE, RYE], entries: ['Soup 1', 'Burger 2'], price: 22, lacks: false },
])('required pieces make $entries', ({ pieces, ...expected }) => {
  const draft = startCombo(menu, lunch)
  const burger = draft.required[0]!
  for (const piece of pieces) addRequiredPiece(draft, burger, piece)
  const { must, SalePrice: price } = comboSelectionOf(draft)
  const entries = must.map(({ goodsDesc, qty }) => `${goodsDesc} ${qty}`)
  expect({ entries, price, lacks: lacksPieces(draft, burger) }).toEqual(expected)
})
