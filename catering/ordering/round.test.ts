/*
 * Checks that `roundForm` turns the cart of `fullCart` into the expected columns, and that
 * `findRound` recognises the same dishes when they are read back from the order.
 */
import { expect, it } from 'vitest'
import { fullCart, LUNCH_KEY } from '../cart/testMenu'
import { findRound, roundForm } from './round'

it('posts a combo that was ordered twice as one line with one set of dishes', () => {
  // The cart has no memo, and `toEqual` ignores the undefined field. The lunch costs 27.7 a piece
  // and 55.4 for both, while its dishes keep the quantities of one.
  expect(roundForm(fullCart(), { TableNO: 'T1', PaperNO: 'P1' })).toEqual({
    TableNO: 'T1',
    PaperNO: 'P1',
    RelContentID: ['1', '2', '5', '9'],
    RelContentType: [1, 1, 1, 3],
    Amount: [29.7, 18, 6, 55.4],
    Number: [3, 1, 1, 2],
    Price: [9.9, 17, 6, 27.7],
    SaleSKUPrice: [0, 1, 0, 0],
    SKU: ['', 'Rye', 'L;hot', ''],
    SKUKV: ['', 'Bun=Rye', '', LUNCH_KEY],
    ComboMustMainRelContentID: ['9', '9'],
    ComboMustMainRelSKUKV: [LUNCH_KEY, LUNCH_KEY],
    ComboMustRelContentType: [1000, 1000],
    ComboMustGoodsID: [1, 2],
    ComboMustGoodsQty: [1, 2],
    ComboMustGoodsTotal: [0, 2],
    ComboMustGoodsSKUKV: ['', 'Bun=Rye'],
    ComboMustGoodsSKU: ['', 'Rye'],
    ComboMustOrderIdx: [],
    ComboChooseMainRelSKUKV: [LUNCH_KEY, LUNCH_KEY],
    ComboChooseRelContentType: [1001, 1001],
    ComboChooseGoodsID: ['3', '7'],
    ComboChooseGoodsQty: [1, 2],
    ComboChooseGoodsTotal: [3.5, 2.2],
    ComboChooseGoodsSKUKV: ['Sugar=Honey', ''],
    ComboChooseGoodsSKU: ['Honey', ''],
    ComboChooseGroupDesc: ['Three', 'Three'],
    ComboChooseOrderIdx: [],
  })
})

it('finds a round by its dishes, unless it was on the order before', () => {
  const form = roundForm(fullCart(), { TableNO: 'T1', PaperNO: 'P1' })
  // Lines as they may come back: in another order, with quantities such as "3.00", and with null
  // for an empty `SKU`. None of this may prevent a match.
  const round = (Idx: number) =>
    form.RelContentID.map((RelContentID, i) => ({
      ...{ Idx, PaperNO: 'P1', RelContentID, RelContentDesc: '', Amount: 0 },
      ...{ Number: `${form.Number[i]}.00`, SKU: form.SKU[i] || null, SKUKV: form.SKUKV[i] },
    })).reverse()
  const [first, second] = [round(1), round(2)]
  // Only the first line differs. After the reversal that is the lunch, with 9 instead of 2.
  const other = second.map((line, i) => (i ? line : { ...line, Number: 9 }))

  expect(findRound(form, first, [...first, ...second])).toBe(2)
  expect(findRound(form, first, first)).toBeUndefined() // a colleague has ordered the same
  expect(findRound(form, first, [...first, ...other])).toBeUndefined()
  // A new round that lacks one of the dishes is not the one that was sent.
  expect(findRound(form, [], second.slice(1))).toBeUndefined()
})
