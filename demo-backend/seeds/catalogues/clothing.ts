/*
 * Describes a clothes shop as plain data, with a few alteration services, goods in several sizes,
 * a prepaid card and one pass. The card and the pass refer to the services by their exact names,
 * which the type does not check.
 */
import type { CatalogueSeed } from './types'

/**
 * Goods with sizes repeat their base price for each size, so a price change has to be made in four
 * places; the one-size pieces have no variants at all. The pass shares its five uses between
 * Hemming and Taking in: 80 for five is 16 each, against 14 and 24 singly. With goods at 90 per
 * cent, jeans at 98 cost 88.20 when the card pays.
 */
export const clothing: CatalogueSeed = {
  services: {
    Alterations: [
      ['Hemming', 14, 20],
      ['Taking in', 24, 40],
      ['Personal styling', 60, 60],
    ],
  },
  goods: {
    Tops: [
      ['Organic cotton T-shirt', 28, 'shirt', { variants: { attribute: 'Size', prices: { S: 28, M: 28, L: 28 } } }],
      ['Oxford shirt', 68, 'shirt', { variants: { attribute: 'Size', prices: { S: 68, M: 68, L: 68 } } }],
      ['Merino sweater', 115, 'shirt', { variants: { attribute: 'Size', prices: { S: 115, M: 115, L: 115 } } }],
      ['Oversized linen overshirt, one size', 79, 'shirt'],
      ['Holiday cardigan', 95, 'shirt', { offSale: true }],
    ],
    Trousers: [
      ['Straight jeans', 98, 'trousers', { variants: { attribute: 'Size', prices: { S: 98, M: 98, L: 98 } } }],
      ['Chinos', 84, 'trousers', { variants: { attribute: 'Size', prices: { S: 84, M: 84, L: 84 } } }],
      ['Drawstring lounge pants, one size', 52, 'trousers'],
    ],
    Accessories: [
      ['Wool scarf', 45, 'towel'],
      ['Leather belt', 39.5, 'ring'],
      ['Canvas tote', 24, 'bag'],
      ['Socks, box of 3', 21, 'box'],
      ['Silk bandana', 32, 'towel'],
    ],
    Care: [
      ['Wool wash', 14, 'bottle', { keeps: 1095 }],
      ['Clothes brush', 18, 'brush'],
      ['Garment bag', 0, 'bag', { consumable: true }],
    ],
  },
  cards: [
    {
      name: 'Wardrobe Card',
      category: 'Prepaid cards',
      services: 100,
      goods: 90,
      tiers: [
        { price: 200, bonus: 10 },
        { price: 500, bonus: 40, gifts: [{ of: 'Hemming', times: 3, months: 12 }] },
      ],
    },
  ],
  packages: [
    {
      name: 'Five alterations',
      category: 'Passes',
      price: 80,
      contents: [{ of: ['Hemming', 'Taking in'], times: 5, months: 12 }],
    },
  ],
}
