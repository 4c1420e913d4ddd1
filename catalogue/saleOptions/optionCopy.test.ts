import { describe, expect, it } from 'vitest'
import { readEncodedList, writeEncodedList } from '@/core/values/percentEscape'
import type { SaleAttrGroup } from '@/checkout/items/saleAttrs'
import { optionCopyForm, templatesOf, updateGoodsLinked } from './optionCopy'

const group = (name: string, buyType: number, charges: Record<string, number | string>): SaleAttrGroup => ({
  name,
  buyType,
  item: Object.entries(charges).map(([label, value]) => ({ label, value })),
})

const size = group('Size', 2, { Small: 0.2, Large: 5 })
const extras = group('Extras', 1, { Egg: 1, Salt: '' })
const sauce = group('Sauce', 3, { Soy: 2 })
const templates = new Map(Object.entries({ A: [size], B: [extras], 7: [sauce, size], gone: [] }))

const dish = (numbers: unknown[], GoodsID = 'G1') => ({
  GoodsID,
  Price: 10.1,
  SaleSkuAttrTemplateNO: writeEncodedList(numbers),
})

it.each([
  { stored: null, numbers: [] },
  { stored: '', numbers: [] },
  { stored: '%255B%255D', numbers: [] },
  { stored: '%E0%A4%A', numbers: [] },
  { stored: '%255B%2522A%2522%252C7%255D', numbers: ['A', 7] },
  { stored: writeEncodedList([7, '', 'A', null, '7']), numbers: [7, 'A'] },
])('reads the templates $stored as $numbers', ({ stored, numbers }) => {
  expect(templatesOf({ GoodsID: 1, Price: 0, SaleSkuAttrTemplateNO: stored })).toEqual(numbers)
})

it.each([
  { before: [], linked: true, after: ['7'] },
  { before: ['A'], linked: true, after: ['A', '7'] },
  { before: [7, 'A'], linked: true, after: ['A', '7'] },
  { before: [7, 'A', '7'], linked: false, after: ['A'] },
  { before: [7], linked: false, after: null },
])('template 7 linked $linked: $before becomes $after', ({ before, linked, after }) => {
  expect(updateGoodsLinked(dish(before), '7', linked).SaleSkuAttrTemplateNO).toBe(after && writeEncodedList(after))
})

describe('the copy on a product', () => {
  it.each([
    { linked: ['A', 'B'], kept: ['A', 'B'], groups: [size, extras], price: 10.3 }, // floats give 10.299…
    { linked: ['B', 'A'], kept: ['B', 'A'], groups: [extras, size], price: 10.3 },
    { linked: [7], kept: [7], groups: [sauce, size], price: 10.3 }, // multi-select adds nothing
    { linked: ['gone', 'B'], kept: ['B'], groups: [extras], price: 10.1 },
    { linked: ['gone'], kept: null, groups: [], price: 10.1 },
  ])('linked to $linked costs $price', ({ linked, kept, groups, price }) => {
    const form = optionCopyForm([dish(linked)], templates)
    expect(form.SaleSkuAttrTemplateNO).toEqual([kept && writeEncodedList(kept)])
    expect(readEncodedList(form.SaleSkuAttrJSON[0])).toEqual(groups)
    expect(form.SaleSkuAttr_DefaultPrice).toEqual([price])
  })

  it('has one line per option, by product and then by group', () => {
    expect(optionCopyForm([dish(['B', 'A']), dish([], 'G2'), dish(['B'], 'G3')], templates)).toMatchObject({
      GoodsID: ['G1', 'G2', 'G3'],
      SaleSkuAttrJSON: [expect.any(String), '%255B%255D', expect.any(String)],
      SaleSkuGoodsID: ['G1', 'G1', 'G1', 'G1', 'G3', 'G3'],
      SaleSkuName: ['Extras=Egg', 'Extras=Salt', 'Size=Small', 'Size=Large', 'Extras=Egg', 'Extras=Salt'],
      SaleSkuPrice: [1, 0, 0.2, 5, 1, 0],
    })
  })
})
