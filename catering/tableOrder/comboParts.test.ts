import { expect, it } from 'vitest'
import { normalizeComboGoods } from './comboParts'

it.each([undefined, '', '[]', '{"a":1}', '[{'])('finds no combo in %j', (field) => {
  expect(normalizeComboGoods({ ComboMustGoodsJSON: field, ComboChooseGoodsJSON: field }, 'Other')).toBeUndefined()
})

it('reads every spelling, and keeps the groups in the order of their first dish', () => {
  const ComboMustGoodsJSON = JSON.stringify([{ RelContentDesc: 'Rice', Number: 2, amount: 1, sku: 'Large' }])
  const ComboChooseGoodsJSON = [
    { GroupDesc: 'Drinks', GoodsDesc: 'Tea' },
    { goodsDesc: 'Soup' },
    { groupDesc: '1', goodsDesc: 'Pie' },
    { groupDesc: 'Drinks', goodsDesc: 'Ale' },
  ]
  expect(normalizeComboGoods({ ComboMustGoodsJSON, ComboChooseGoodsJSON }, 'Other')).toMatchObject({
    must: [{ goodsDesc: 'Rice', qty: 2, totalAmount: 1, text: 'Large' }],
    choose: [
      { groupDesc: 'Drinks', data: [{ goodsDesc: 'Tea', qty: 1, totalAmount: 0, text: '' }, { goodsDesc: 'Ale' }] },
      { groupDesc: 'Other' },
      { groupDesc: '1' },
    ],
  })
})
