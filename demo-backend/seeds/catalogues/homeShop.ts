/*
 * Describes a home and gift shop as plain data, mostly goods, with three services that are done in
 * the store. Its card gifts and club packages draw on both kinds, and find them by name alone. A
 * name therefore has to be spelled the same in both places, down to the comma and the size, as in
 * the coffee beans.
 */
import type { CatalogueSeed } from './types'

/**
 * The mug's base price of 14 is also its lowest variant price; Midnight costs 16. Goods with a
 * number of days to keep, such as the whole Pantry category, are kept by batch. The gift at 250
 * lists two products under one count of 1, so the customer gets one of them, not one of each. The
 * coffee club sells ten bags for 135 instead of 155, and the workshop package two places for 79
 * instead of 90. A tier without a bonus still has to say 0, because the type requires the field.
 */
export const homeShop: CatalogueSeed = {
  services: {
    'In-store services': [
      ['Gift wrapping', 4, 5],
      ['Knife sharpening', 8, 15],
      ['Candle-making workshop', 45, 90],
    ],
  },
  goods: {
    Kitchen: [
      [
        'Speckled stoneware mug',
        14,
        'mug',
        { variants: { attribute: 'Colour', prices: { Sand: 14, Sage: 14, Midnight: 16 } } },
      ],
      ['Olive wood spoon', 12.5, 'cutlery'],
      ['Linen tea towel', 16, 'towel'],
      ['Enamel pie dish', 28, 'bowl'],
      ['Glass storage jar, 1 l', 11.9, 'jar'],
      ['Cast iron skillet, 10 in', 42, 'pan'],
      ['Bamboo cutting board', 24, 'board'],
    ],
    Pantry: [
      ['Wild blueberry jam', 8.5, 'jar', { keeps: 540 }],
      ['Sea salt caramels', 9.75, 'box', { keeps: 180 }],
      ['Dark roast coffee beans, 12 oz', 15.5, 'bag', { keeps: 240 }],
      ['Maple syrup, 8 oz', 13, 'bottle', { keeps: 720 }],
      ['Loose leaf breakfast tea', 11, 'can', { keeps: 540 }],
      ['Sourdough crackers', 6.25, 'box', { keeps: 150 }],
    ],
    Home: [
      ['Beeswax pillar candle', 18, 'candle'],
      ['Cedar reed diffuser', 26, 'diffuser'],
      ['Wool throw blanket', 89, 'towel'],
      ['Terracotta planter', 19.5, 'plant'],
      ['Woven storage basket', 34, 'basket'],
      ['Brass picture frame, 5 × 7 in', 22, 'frame'],
    ],
    'Bath & body': [
      ['Oat milk soap bar', 7.5, 'soap'],
      ['Lavender bath salts', 14, 'jar'],
      ['Rosemary hand wash', 16, 'pump'],
      ['Cotton face cloths, set of 3', 15, 'towel'],
    ],
    Stationery: [
      ['Dot grid notebook', 12, 'book'],
      ['Letterpress birthday card', 5.5, 'frame'],
      ['Brass pen', 29, 'stick'],
      ['Washi tape set', 9, 'ring'],
    ],
    'Little ones': [
      ['Wooden stacking rings', 21, 'toy'],
      ['Knitted bunny', 27, 'bunny'],
      ['Picture book: The Quiet Harbor', 17.95, 'book'],
      ['Advent calendar', 24, 'box', { offSale: true }],
    ],
    Supplies: [
      ['Paper carrier bag', 0.25, 'bag'],
      ['Tissue paper, ream', 0, 'box', { consumable: true }],
    ],
  },
  cards: [
    {
      name: 'Harbor Lane Card',
      category: 'Prepaid cards',
      services: 100,
      goods: 95,
      tiers: [
        { price: 50, bonus: 0 },
        { price: 100, bonus: 5, gifts: [{ of: 'Gift wrapping', times: 3, months: 12 }] },
        {
          price: 250,
          bonus: 20,
          gifts: [{ of: ['Beeswax pillar candle', 'Lavender bath salts'], times: 1, months: 6 }],
        },
      ],
    },
  ],
  packages: [
    {
      name: 'Coffee club, 10 bags',
      category: 'Clubs',
      price: 135,
      contents: [{ of: 'Dark roast coffee beans, 12 oz', times: 10, months: 12 }],
    },
    {
      name: 'Workshop for two',
      category: 'Clubs',
      price: 79,
      contents: [{ of: 'Candle-making workshop', times: 2, months: 6 }],
    },
  ],
}
