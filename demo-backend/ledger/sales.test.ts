/*
 * Runs sales on an example shop and checks what they leave in its books: card balances, stock,
 * packages, follow-ups and commissions. Each test calls exampleShop for itself, and the sales
 * within a test build on each other, so a card has to be topped up before a line can charge it.
 * Two tests end by expecting an empty audit. The table of refusals takes the other side: a sale
 * that throws must leave the books as they were.
 */
import { expect, it } from 'vitest'
import { LINE, ORDER } from '../model'
import { audit } from '../audit'
import { at, exampleShop, goldCard, haircut, soap, threeCuts } from '../exampleShop'
import { receivePayment } from './sales'

const member = { MemberID: 'M1' }
const onGold = { CardID: 'gold', CardIdx: 1 }

it('books a top-up, what the card then pays, and what was free with it', () => {
  const { data, sell } = exampleShop()
  const topUp = sell([goldCard], { XianJin: 500 }, member)
  const gift = { CardPaperNO: topUp.PaperNO, Type: LINE.giftGoods, SalePrice: 0 }
  sell([haircut({ Type: LINE.cardService, CardAmount: 100, ...onGold }), soap(1, gift)], { DebitCard: 100 }, member)

  // The 500 paid plus the 50 given on top make 550, and the haircut takes 100 of that.
  expect(data.memberCards[0]).toMatchObject({ ...onGold, Amount: 450 })
  expect(data.cardMovements.map(({ Type, Amount, AfterAmount }) => [Type, Amount, AfterAmount])).toEqual([
    [1, 550, 550],
    [2, 100, 450],
  ])
  expect(data.cardGifts[0]!.Used).toBe(1)
  expect(data.batches[0]!.StockQty).toBe(4)
  // Three days after a sale on 2025-05-01. Just the haircut leads to a follow-up, since goods
  // lines are skipped.
  expect(data.followUps).toMatchObject([{ TrackDate: '2025-05-04', Day: 3 }])
  expect(audit(data)).toEqual([])
})

it('spreads what a till names only in all over lines and cards', () => {
  const { data, sell } = exampleShop()
  sell([goldCard], { XianJin: 500 }, member)
  data.memberCards.push({ ...data.memberCards[0]!, CardIdx: 2, Amount: 30 })
  data.cardMovements.push({ ...data.cardMovements[0]!, CardIdx: 2, Amount: 30, AfterAmount: 30 })
  const order = sell([soap(56), haircut()], { DebitCard: 575, XianJin: 85 }, member)
  // The lines fill up in order: 560 for the soap, then the remaining 15 for the haircut. The
  // fuller card pays first, so it gives its 550, and the second one adds 10 and 15 of its 30.
  expect(order.lines.map(({ CardAmount }) => CardAmount)).toEqual([560, 15])
  expect(data.memberCards.map(({ Amount }) => Amount)).toEqual([0, 5])
})

it('takes an order’s discount off its lines to the cent', () => {
  const { data, sell } = exampleShop()
  const sale = [soap(1, { SalePrice: 9.99 }), soap(1, { SalePrice: 9.99 }), soap(1, { SalePrice: 9.99 })]
  const order = sell(sale, { XianJin: 28.97 }, { Discount: 1 } as object)
  // A third of 28.97 rounds to 9.66, but three of those make 28.98, so one line has to be a cent
  // lower.
  expect(order.lines.map(({ SalePrice }) => SalePrice)).toEqual([9.66, 9.65, 9.66])
  expect(data.batches[0]!.StockQty).toBe(2)
})

it('shares what a line earns, and cuts the shares down to cents', () => {
  const { sell } = exampleShop()
  const servers = [{ EmployeeID: 'an' }, { EmployeeID: 'bo', IsAssign: 1 as const }, { EmployeeID: 'an' }]
  const { lines } = sell([haircut({ servers })], { XianJin: 100 })
  // An employee who is listed twice gets two shares. 16.66 instead of 16.67 shows that fractions
  // of a cent are dropped, not rounded.
  expect(lines[0]!.credits.map((credit) => [credit.WorkCommission, credit.AssignWorkCommission])).toEqual(
    Array(3).fill([13.33, 16.66]),
  )
})

it('grants what was bought by phone only when the money is there, and only once', () => {
  const { data, sell } = exampleShop()
  const order = sell([threeCuts, soap()], { QRCode: 250 }, member)
  expect(order.Tag).toBe(ORDER.unpaid)
  expect(data.packageContents).toEqual([])
  expect(data.batches[0]!.StockQty).toBe(4)
  receivePayment(data, order, 'WECHAT')
  // The order is no longer unpaid here, so this call returns early; otherwise the three cuts would
  // be granted twice.
  receivePayment(data, order, 'WECHAT')
  expect(data.packageContents).toMatchObject([{ ContentID: 'cut', Number: 3, Used: 0 }])
  expect(audit(data)).toEqual([])
})

const use = (CardPaperNO: string, Number = 1) =>
  haircut({ Type: LINE.packageService, CardPaperNO, Number, SalePrice: 0, CardID: 'three' })

it.each<[string, (shop: ReturnType<typeof exampleShop>, paper: string) => unknown]>([
  ['payments that differ from the lines', ({ sell }) => sell([haircut()], { XianJin: 99.99 })],
  ['a payment below zero', ({ sell }) => sell([haircut()], { XianJin: 110, Pay1: -10 })],
  ['an empty order', ({ sell }) => sell([], {})],
  ['a card for a walk-in', ({ sell }) => sell([goldCard], { XianJin: 500 })],
  [
    'more than the card holds, in one line or in several',
    ({ sell }) => {
      // Each line alone fits the balance of 550. After five of them 50 is left, so the sixth
      // fails.
      const line = haircut({ Type: LINE.cardService, CardAmount: 100, ...onGold })
      return sell([soap(), ...Array(6).fill(line)], { DebitCard: 600, XianJin: 10 }, member)
    },
  ],
  ['more uses than a package holds', ({ sell }, paper) => sell([use(paper, 2), use(paper, 2)], {}, member)],
  ['a package of somebody else', ({ sell }, paper) => sell([use(paper)], {}, { MemberID: 'M2' })],
  [
    'a package that has expired',
    ({ data, sell }, paper) => {
      data.packageContents[0]!.BegDate = '2025-03-01'
      return sell([use(paper)], {}, member)
    },
  ],
  [
    'goods that are not there, where the merchant wants that',
    ({ data, sell }) => {
      data.settings.StockEnoughOut = '0'
      return sell([soap(3), soap(3)], { XianJin: 60 })
    },
  ],
])('refuses %s, and leaves everything as it was', (_, attempt) => {
  const shop = exampleShop()
  // The first package of a sale carries the order's own PaperNO, which is why the attempts can
  // name it by this number.
  const { PaperNO } = shop.sell([goldCard, threeCuts], { XianJin: 740 }, { ...member, time: '09:00' })
  const before = structuredClone(shop.data)
  expect(() => attempt(shop, PaperNO)).toThrow()
  // Package contents and settings are left out, because some attempts change those themselves
  // before they sell.
  const { orders, memberCards, cardMovements, useMovements, batches, stockLog } = before
  expect(shop.data).toMatchObject({ orders, memberCards, cardMovements, useMovements, batches, stockLog })
})

it('sells below zero where that is allowed, from the oldest batch on', () => {
  const { data, sell } = exampleShop()
  data.batches.unshift({ ...data.batches[0]!, BatchNO: 'old', StockQty: 0 })
  sell([soap(7)], { XianJin: 70 })
  // The batch with 5 pieces covers part of the 7. The missing 2 are booked last, on a batch that
  // stands at zero by then.
  expect(data.stockLog.at(-1)).toMatchObject({ Qty: -2, AfterStockQty: -2, CreateDate: at('10:00') })
})
