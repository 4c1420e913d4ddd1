import { expect, it } from 'vitest'
import { blankGoods, fillFromProduct, goodsFormOf } from './goodsDraft'

it('posts the name as one line, the unit as SpecType and a missing picture as an empty text', () => {
  const draft = { ...blankGoods(), GoodsDesc: 'Rose\r\n water\n', Spec: { Spec: '250', SpecDesc: 'ml' } }
  expect(goodsFormOf(draft)).toMatchObject({ GoodsDesc: 'Rose water', Spec: '250', SpecType: 'ml', Url0: '' })
})

it.each([
  { product: {}, filled: {} },
  { product: { GoodsDesc: 'Tea', Url: 'tea.png' }, filled: { GoodsDesc: 'Tea', Url0: ['tea.png'] } },
  { product: { Spec: '100', SpecDesc: 'g' }, filled: { Spec: { Spec: '100', SpecDesc: 'g' } } },
  { product: { Spec: '6' }, filled: { Spec: { Spec: '6', SpecDesc: '个' } } },
  { product: { Barcode: '', GoodsDesc: '', SpecDesc: 'g' }, filled: {} },
])('takes $product from a lookup and keeps the rest', ({ product, filled }) => {
  const typed = () => ({ ...blankGoods(), GoodsDesc: 'Typed', Barcode: '123', Url0: ['own.png'] })
  const draft = typed()
  fillFromProduct(draft, product)
  expect(draft).toEqual({ ...typed(), ...filled })
})
