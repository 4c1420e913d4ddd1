/*
 * Checks how the cards of one product share the payment of an order. `catalogueOf` turns a short
 * list of balances and discounts into a catalogue, `spreadOverCards` writes the draws and the
 * remaining sum into the order, and the tests read them there. The last test covers the list of
 * items to pick from.
 */
import { expect, it } from 'vitest'
import { createOrderValue, type OrderLine } from '@/checkout/order/orderValue'
import type { TierItem, TiersCatalogue } from './cardCatalogue'
import { listedItems, spreadOverCards } from './cardSpread'

/** A balance, then the card's `Discount` and `DiscountType`. Without them the card has no row for the service. */
type Card = [Amount: number, Discount?: number, DiscountType?: number]

/**
 * Numbers the cards from 1 in the order given, which is also the order in which they pay. `[[30,
 * 80, 1]]` becomes card 1 with a balance of 30 and the row `service_1_77`.
 */
function catalogueOf(cards: Card[]): TiersCatalogue {
  // Looks at the type and not at the discount, so that a discount of 0 still gets a row.
  const rows = cards.flatMap(([, Discount, DiscountType], index) =>
    DiscountType ? [{ RowID: `service_${index + 1}_77`, CardIdx: index + 1, Discount, DiscountType } as TierItem] : [],
  )
  const $1 = cards.map(([Amount], index) => ({ CardIdx: index + 1, Amount, WorkCommissionDiscount: 1 }))
  return { OrderExtrachargeMemo: 0, $1, $3: rows, $4: [], $5: [], $6: [], $7: [] }
}

const line = (given: Partial<OrderLine> = {}): OrderLine => ({
  ...{ type: 'service', desc: '', qty: 1, price: 100, memo: '' },
  ...given,
})

// prettier-ignore
it.each<[string, Card[], Partial<OrderLine>, number[], number]>([
  ['two cards at 80 %', [[30, 80, 1], [100, 80, 1]], {}, [30, 50], 0],
  ['a card at 50 %, then one without discount', [[40, 50, 1], [1000, 100, 1]], {}, [40, 20], 0],
  ['two cards that run short', [[10, 100, 1], [20, 100, 1]], {}, [10, 20], 70],
  ['a balance that is just enough', [[80, 80, 1], [100, 80, 1]], {}, [80], 0],
  ['an empty card first', [[0, 50, 1], [100, 80, 1]], {}, [0, 80], 0],
  ['a trial price on a percentage card', [[100, 80, 1]], { price: 10, isFirst: true }, [10], 0],
  ['a trial price on a fixed-price card', [[100, 25, 2]], { price: 10, isFirst: true }, [25], 0],
  ['a fixed price for two pieces and a surcharge', [[100, 25, 2]], { qty: 2, extracharge: 5 }, [55], 0],
  ['a fixed price after half is covered', [[50, 100, 1], [100, 80, 2]], {}, [50, 40], 0],
  ['two fixed prices', [[20, 80, 2], [100, 60, 2]], {}, [20, 45], 0],
  ['a discount of 0 per cent', [[500, 0, 1]], {}, [100], 0],
  ['a card without terms for the item', [[500]], {}, [100], 0],
  ['a rest that is no whole cent', [[10, 30, 1]], {}, [10], 66.67],
  ['a charge that is no whole cent', [[10, 30, 1], [100, 85, 1]], {}, [10, 56.67], 0],
])('spreads a line over %s', (_, cards, given, draws, due) => {
  // Rows are matched by the 77 alone, so every card can pay this line although its key names tier
  // 1.
  const order = createOrderValue({ OrderDate: new Date(), data: { service_1_77: line(given) } })
  spreadOverCards(order, catalogueOf(cards))
  // Holds one entry for each card that was reached: an empty card gives 0, and cards after the one
  // that suffices are missing. With fixed prices of 80 and 60, the first card's 20 leaves 60 of 80
  // open, and the second charges 60 × 60 / 80 = 45.
  const drawn = order.data_pay.service_1_77?.consumeBalance?.consumeList.map(({ consumeDiscount }) => consumeDiscount)
  expect([drawn, order.pay.amount]).toEqual([draws, due])
})

it('lets earlier lines draw first, leaves gifts out and starts again from the full balances', () => {
  const catalogue = catalogueOf([[50, 100, 1]])
  const gift = line({ type: 'give_service', price: 0 })
  const data = { P1_4: gift, service_1_77: line({ price: 30 }), goods_1_5: line({ type: 'goods', price: 40 }) }
  const order = createOrderValue({ OrderDate: new Date(), data })
  spreadOverCards(order, catalogue)
  // The service takes 30 of the 50. The product costs 40, gets the 20 that are left and leaves 20
  // due.
  expect(Object.values(order.data_pay).map(({ consume, cash }) => [consume, cash])).toEqual([
    [0, 0],
    [30, 0],
    [20, 20],
  ])
  expect(order.pay).toMatchObject({ consume: 50, amount: 20, debitcard: [{ Amount: 0, consume: [{}, {}] }] })

  delete order.data.service_1_77
  spreadOverCards(order, catalogue)
  // The 40 come out of the full 50 again, because the cards are copied for each calculation and
  // the catalogue keeps its balances.
  expect(order.pay).toMatchObject({ consume: 40, amount: 0, debitcard: [{ Amount: 10 }] })
})

it('lists the products once although there are no services', () => {
  // The first row decides whose rows are listed, here those of card 3, although card 1 has the
  // lower number.
  const $4 = [3, 1].map((CardIdx) => ({ RowID: `goods_${CardIdx}_5`, CardIdx }) as TierItem)
  expect(listedItems({ ...catalogueOf([]), $4 }).goods).toEqual([$4[0]])
})
