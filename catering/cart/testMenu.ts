// A small menu for the tests of the cart's rules.

import { writeEncodedList } from '@/core/values/percentEscape'
import { addCombo, addDish, type Cart } from './cart'
import { addChosenPiece, addRequiredPiece, comboSelectionOf, startCombo } from './combo'
import type { Menu, MenuItem } from './menu'

/**
 * Turns a map of charges into options, so a label occurs once per group. With text labels like
 * these, the options keep the order they are written in.
 */
const group = (name: string, buyType: number, charges: Record<string, number | string>) => ({
  name,
  buyType,
  item: Object.entries(charges).map(([label, value]) => ({ label, value })),
})

/**
 * `more` is spread last, so what a dish brings itself replaces the defaults here.
 */
const dish = (GoodsID: number, GoodsDesc: string, SalePrice: number, more: Partial<MenuItem> = {}): MenuItem => ({
  RowID: `goods_${GoodsID}`,
  GoodsID,
  GoodsDesc,
  SalePrice,
  CateNO: 1,
  CateDesc: 'Food',
  SaleSkuAttrJSON: '%255B%255D',
  ...more,
})

const attribute = (name: string, ...labels: string[]) => ({ name, item: labels.map((label) => ({ label })) })

export const soup = dish(1, 'Soup', 9.9, { Barcode: ' 400 123 ', GoodsNO: 'SP1' })
/**
 * One group for each buy type from 1 to 4, and one with 9, so that the branches of `tapOption` can
 * be tried on a single dish.
 */
export const burger = dish(2, 'Burger', 17, {
  SaleSkuAttrJSON: writeEncodedList([
    group('Gift', 1, { Box: 0.1, Card: 0.2 }),
    group('Bun', 2, { White: '', Rye: 1 }),
    group('Sauce', 3, { Mayo: 0.5, Chili: 0 }),
    group('Extras', 4, { Egg: 1.1 }),
    group('Unknown', 9, { Odd: 5 }),
  ]),
})
/**
 * Size and heat allow four pairs, but the menu has variants for `S;hot` and `L;hot` alone. With
 * those two, marking L and cold is a full set without a match, so `tapLabel` clears the record.
 */
export const tea = dish(3, 'Tea', 4, {
  SkuAttrJSON: writeEncodedList([attribute('Size', 'S', 'L'), attribute('Heat', 'hot', 'cold')]),
  SaleSkuAttrJSON: writeEncodedList([group('Sugar', 1, { Honey: 0.5 })]),
})
/**
 * `Sku` must list the labels in the order of the tea's attributes, as `tapLabel` joins them with a
 * semicolon. The main dish is given as text here and as a number for the small tea.
 */
const largeTea = dish(5, 'Tea L hot', 6, { MainGoodsID: '3', Sku: 'L;hot' })
/**
 * Group 99 has no offers in `$6`. Group 30 is named first although `$6` lists it last, and
 * `fullCart` relies on getting it as the first group.
 */
export const lunch = dish(9, 'Lunch', 20, { GoodsType: '100', ChooseGroupNO: '30,99,20,10' })

/**
 * The rows of `$6` are flat: the fields of the group are repeated on each dish it offers.
 */
const offer = (GroupNO: number, GroupDesc: string, Number: number, Repeat: string, prices: Array<[MenuItem, number]>) =>
  prices.map(([{ GoodsID, GoodsDesc }, Price]) => ({ GroupNO, GroupDesc, Number, Repeat, GoodsID, GoodsDesc, Price }))

const [rice, fries] = [dish(6, 'Rice', 3), dish(7, 'Fries', 5)]

export const menu: Menu = {
  $1: [soup, burger, tea, dish(4, 'Tea S hot', 4, { MainGoodsID: 3, Sku: 'S;hot' }), largeTea, rice, fries, lunch],
  $2: [],
  $4: [{ GoodsID: '2' }],
  $5: [
    { GoodsID: 9, MustGoodsID: 2, GoodsDesc: 'Burger', Number: 2 },
    { GoodsID: 9, MustGoodsID: 1, GoodsDesc: 'Soup', Number: '1' },
  ],
  $6: [
    ...offer(10, 'One', 1, '0', [
      [rice, 0],
      [fries, 1],
      [tea, 3],
    ]),
    ...offer(20, 'Two', 2, '0', [
      [soup, 0],
      [rice, 0.1],
      [fries, 0.2],
    ]),
    ...offer(30, 'Three', 3, '1', [
      [fries, 1.1],
      [tea, 3],
    ]),
  ],
}

/**
 * Must equal what `selectionOf` returns for this choice, with `kv` as group name, equals sign and
 * text.
 */
export const RYE = { amount: 1, text: 'Rye', kv: 'Bun=Rye' }
export const HONEY = { amount: 0.5, text: 'Honey', kv: 'Sugar=Honey' }
/**
 * Reads as one soup, two burgers on rye, then from group 30 one tea with honey and two fries. The
 * soup comes first although `$5` lists the burger first.
 */
export const LUNCH_KEY = 'goods_9_must_1_1_must_2_Bun=Rye_2_group_30_3_Sugar=Honey_1_group_30_7_2'

/** Three soups, a burger on rye, a large tea, and twice the same lunch at 20 + 2 + 3.5 + 2.2. */
export function fullCart() {
  const cart: Cart = { data: {} }
  for (let count = 0; count < 3; count++) addDish(cart, soup)
  addDish(cart, burger, RYE)
  addDish(cart, largeTea)
  const draft = startCombo(menu, lunch)
  const three = draft.groups[0]!
  // The second offer of the group is the tea: 3 plus 0.5 for honey makes 3.5. The two fries below
  // add 1.1 each.
  addChosenPiece(draft, three, three.data[1]!, HONEY)
  for (let count = 0; count < 2; count++) {
    addRequiredPiece(draft, draft.required[0]!, RYE)
    addChosenPiece(draft, three, three.data[0]!)
  }
  // Equal selections get the same key, so the second lunch raises the quantity of the first one's
  // line to 2.
  for (let count = 0; count < 2; count++) addCombo(cart, comboSelectionOf(draft))
  return cart
}
