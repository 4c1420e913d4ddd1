/*
 * Describes a music school as plain data, with lessons and classes as services, books and
 * accessories as goods, a tuition card and three term packages. The packages find their lessons
 * and books by name.
 */
import type { CatalogueSeed } from './types'

/**
 * The choir is written with a curly apostrophe in both places; a straight one in either would
 * break the match. Its package has no times, so it is unlimited for four months, and 180 pays for
 * ten classes at 18. The piano term is worth 12 × 55 + 14.95 = 674.95 and costs 590. With goods at
 * 100 per cent, the card lowers lesson prices but not those of books.
 */
export const training: CatalogueSeed = {
  services: {
    'Private lessons': [
      ['Piano lesson', 55, 45],
      ['Guitar lesson', 50, 45],
      ['Violin lesson', 60, 45],
      ['Voice lesson', 55, 45],
    ],
    'Group classes': [
      ['Music theory', 25, 60],
      ['Children’s choir', 18, 60],
      ['Band workshop', 35, 90],
      ['Summer camp day', 70, 240, { offSale: true }],
    ],
    Exams: [['Mock exam', 45, 30]],
  },
  goods: {
    Books: [
      ['Piano primer', 14.95, 'book'],
      ['First guitar songs', 16.5, 'book'],
      ['Theory workbook', 12, 'book'],
      ['Manuscript pad', 5.5, 'book'],
    ],
    Accessories: [
      ['Guitar strings', 9, 'ring'],
      ['Violin rosin', 8.5, 'box', { keeps: 1095 }],
      ['Drumsticks', 13, 'stick'],
      ['Metronome', 29, 'box'],
      ['Music bag', 22, 'bag'],
    ],
    Supplies: [['Reward stickers', 0, 'box', { consumable: true }]],
  },
  cards: [
    {
      name: 'Tuition Card',
      category: 'Prepaid cards',
      services: 90,
      goods: 100,
      tiers: [
        { price: 300, bonus: 15 },
        { price: 800, bonus: 80, gifts: [{ of: 'Music theory', times: 2, months: 6 }] },
      ],
    },
  ],
  packages: [
    {
      name: 'Piano term, 12 lessons',
      category: 'Terms',
      price: 590,
      contents: [
        { of: 'Piano lesson', times: 12, months: 6 },
        { of: 'Piano primer', times: 1 },
      ],
    },
    {
      name: 'Strings term, 10 lessons',
      category: 'Terms',
      price: 490,
      contents: [{ of: ['Guitar lesson', 'Violin lesson'], times: 10, months: 6 }],
    },
    { name: 'Choir for a term', category: 'Terms', price: 180, contents: [{ of: 'Children’s choir', months: 4 }] },
  ],
}
