/*
 * Holds the menu, options, set meals, card and pass of a restaurant abroad as plain data for
 * `seedCatalogue`. Dishes name their option groups, and set meals, gifts and passes name their
 * dishes, each by exact text. A wrong dish name stops the seeding, but an option name that matches
 * no group is silently left out.
 */
import type { CatalogueSeed } from './types'

/**
 * With no services, everything is sold as goods. Where a dish has variants, its own price equals
 * that of the first one. In groups with `buyType` 2 the first choice counts in the default price,
 * so the free one stands first. Prices inside `choices` are surcharges on the set meal: the burger
 * lunch at 23 comes to 26 with a pale ale, and the dinner for two at 58 to 61 with dumplings and
 * one portion of greens.
 */
export const bistro: CatalogueSeed = {
  services: {},
  goods: {
    Starters: [
      ['Tomato soup', 8, 'bowl'],
      ['Garden salad', 9.5, 'bowl', { options: ['Dressing'] }],
      ['Chicken skewers', 11, 'skewers', { options: ['Spice'] }],
      ['Pork dumplings', 10, 'dumplings'],
      ['Crab cakes', 15, 'plate', { offSale: true }],
    ],
    Mains: [
      ['House burger', 17, 'plate', { options: ['Extras'] }],
      ['Roast chicken', 23, 'plate'],
      ['Fish and chips', 19.5, 'plate'],
      ['Vegetable curry', 18, 'pot', { options: ['Spice'] }],
      ['Mushroom pasta', 16, 'noodles', { variants: { attribute: 'Portion', prices: { Regular: 16, Large: 20 } } }],
    ],
    Sides: [
      ['Fries', 5, 'bowl'],
      ['Steamed rice', 3.5, 'rice'],
      ['Greens of the day', 6, 'plate'],
    ],
    Desserts: [
      ['Apple crumble', 8.5, 'bowl'],
      ['Cheesecake', 9, 'plate'],
    ],
    Drinks: [
      ['Lemonade', 4.5, 'cup', { unit: 'cup', options: ['Ice'] }],
      ['Iced tea', 4, 'cup', { unit: 'cup', options: ['Ice'] }],
      ['Latte', 4.75, 'mug', { unit: 'cup', variants: { attribute: 'Size', prices: { Small: 4.75, Large: 5.75 } } }],
      ['Sparkling water', 3, 'bottle', { unit: 'bottle', keeps: 540 }],
      ['Pale ale', 7, 'bottle', { unit: 'bottle', keeps: 180 }],
      ['Ginger beer', 4.25, 'bottle', { unit: 'bottle', keeps: 270 }],
    ],
    'Table & supplies': [
      ['Bread and butter', 1.5, 'basket'],
      ['Takeaway box', 0, 'box', { consumable: true }],
    ],
  },
  options: [
    { name: 'Spice', buyType: 2, prices: { Mild: 0, Medium: 0, Hot: 0 } },
    { name: 'Dressing', buyType: 2, prices: { Vinaigrette: 0, Ranch: 0, 'Blue cheese': 1 } },
    { name: 'Extras', buyType: 4, prices: { Cheese: 1.5, Bacon: 2.5, 'Fried egg': 2 } },
    { name: 'Ice', buyType: 2, prices: { 'With ice': 0, 'No ice': 0 } },
  ],
  combos: {
    category: 'Set meals',
    items: [
      {
        name: 'Burger lunch',
        price: 23,
        always: ['House burger', 'Fries'],
        choices: { 'Choose a drink': { count: 1, prices: { Lemonade: 0, 'Iced tea': 0, 'Pale ale': 3 } } },
      },
      {
        name: 'Dinner for two',
        price: 58,
        always: ['Roast chicken', 'Fish and chips'],
        choices: {
          'Choose a starter': { count: 1, prices: { 'Tomato soup': 0, 'Pork dumplings': 2 } },
          'Choose two sides': { count: 2, prices: { Fries: 0, 'Steamed rice': 0, 'Greens of the day': 1 } },
        },
      },
    ],
  },
  cards: [
    {
      name: 'Kettle Card',
      category: 'Prepaid cards',
      services: 100,
      goods: 90,
      tiers: [
        { price: 100, bonus: 5 },
        { price: 250, bonus: 25, gifts: [{ of: ['Apple crumble', 'Cheesecake'], times: 2, months: 6 }] },
      ],
    },
  ],
  packages: [
    { name: 'Ten soups', category: 'Passes', price: 65, contents: [{ of: 'Tomato soup', times: 10, months: 3 }] },
  ],
}
