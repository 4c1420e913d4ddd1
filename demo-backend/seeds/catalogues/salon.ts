/*
 * Describes a beauty salon as plain data, with treatments, products, two prepaid cards and three
 * packages. The cards and packages refer to treatments and products by name, and show the
 * different forms that contents can take: a single item, a list that shares one count, no limit on
 * times, and no end date.
 */
import type { CatalogueSeed } from './types'

/**
 * The top tier of the Willow Card has two separate gifts: three visits shared between the facial
 * and the massage, and one hand cream with a count of its own. Paying 1000 there gives 1150 to
 * spend, and a facial at 85 then costs 76.50. The Opening Card is off sale but keeps its full
 * definition. In the nail package the six manicures are shared, while Gel removal has no times and
 * is unlimited for three months. The gift set is worth 3 × 85 + 54 = 309 and costs 265.
 */
export const salon: CatalogueSeed = {
  services: {
    Facials: [
      ['Deep cleansing facial', 85, 60],
      ['Hydrating facial', 110, 75],
      ['Calming facial for sensitive skin', 125, 90],
      ['Express peel', 60, 30],
      ['After-sun repair', 90, 60, { offSale: true }],
    ],
    Massage: [
      ['Neck and shoulder massage', 55, 30],
      ['Hot stone massage', 130, 90],
      ['Foot ritual', 48, 40],
    ],
    'Nails & lashes': [
      ['Classic manicure', 32, 45],
      ['Gel manicure', 48, 60],
      ['Lash lift', 75, 60],
      ['Gel removal', 12, 20],
    ],
    Hair: [
      ['Cut and blow-dry', 65, 60],
      ['Blowout', 42, 40],
      ['Full colour', 135, 120],
      ['Scalp treatment', 58, 45],
    ],
  },
  goods: {
    'Skin care': [
      ['Rose toner, 5 fl oz', 28, 'bottle', { keeps: 1095 }],
      ['Gentle cleanser', 22, 'tube', { keeps: 1095 }],
      ['Vitamin C serum', 54, 'dropper', { keeps: 720 }],
      ['Night cream', 48, 'jar', { keeps: 1095 }],
      ['Sheet masks, box of 5', 19.5, 'box', { keeps: 720 }],
      ['Shea hand cream', 12, 'tube'],
    ],
    'Hair care': [
      ['Volume shampoo', 24, 'pump'],
      ['Argan hair oil', 29, 'dropper'],
      ['Repair mask', 26.5, 'jar'],
    ],
    Gifts: [
      ['White tea candle', 32, 'candle'],
      ['Lavender diffuser', 36, 'diffuser'],
      ['Paddle brush', 18, 'brush'],
    ],
    Supplies: [
      ['Facial towels, pack of 100', 0, 'towel', { consumable: true }],
      ['Gel polish', 0, 'dropper', { consumable: true, keeps: 720 }],
    ],
  },
  cards: [
    {
      name: 'Willow Card',
      category: 'Prepaid cards',
      services: 90,
      goods: 95,
      tiers: [
        { price: 200, bonus: 10 },
        { price: 500, bonus: 50, gifts: [{ of: 'Express peel', times: 1, months: 3 }] },
        {
          price: 1000,
          bonus: 150,
          gifts: [
            { of: ['Deep cleansing facial', 'Neck and shoulder massage'], times: 3, months: 12 },
            { of: 'Shea hand cream', times: 1, months: 6 },
          ],
        },
      ],
    },
    {
      name: 'Opening Card',
      category: 'Prepaid cards',
      services: 80,
      goods: 90,
      tiers: [{ price: 750, bonus: 0 }],
      offSale: true,
    },
  ],
  packages: [
    {
      name: 'Six hydrating facials',
      category: 'Courses',
      price: 550,
      contents: [{ of: 'Hydrating facial', times: 6, months: 12 }],
    },
    {
      name: 'Nails for a season',
      category: 'Courses',
      price: 240,
      contents: [
        { of: ['Classic manicure', 'Gel manicure'], times: 6, months: 3 },
        { of: 'Gel removal', months: 3 },
      ],
    },
    {
      name: 'Glow gift set',
      category: 'Sets',
      price: 265,
      contents: [
        { of: 'Deep cleansing facial', times: 3, months: 6 },
        { of: 'Vitamin C serum', times: 1 },
      ],
    },
  ],
}
