import { expect, it } from 'vitest'
import { newStore } from '../account/newMerchant'
import { LINE } from '../model'
import { repayArrears } from './arrears'
import { at, DAY, exampleShop, goldCard, haircut, soap, threeCuts } from '../exampleShop'
import { countedLines, figures, netPriceOf, netQtyOf } from './figures'
import { cancelOrder, requestRefund, settleShare } from './refunds'

const member = { MemberID: 'M1' }
const undo = { EmployeeID: 'an', CreateDate: at('18:00') }

/** A day with a sale of every kind: 1 top-up, 1 package, uses of both, single sales, a walk-in with a tip, a refund. */
function busyDay() {
  const { data, sell } = exampleShop()
  const an = [{ EmployeeID: 'an' }]
  const bo = [{ EmployeeID: 'bo', IsAssign: 1 as const, WorkCommissionItem: 5 }]
  sell([{ ...goldCard, servers: an }], { XianJin: 500 }, member)
  const bought = sell([{ ...threeCuts, Arrears: 40, servers: an }], { Pay1: 200 }, member)
  const use = { Type: LINE.packageService, CardPaperNO: bought.PaperNO, CardID: 'three', SalePrice: 0 }
  sell([haircut({ ...use, servers: bo })], {}, member)
  const card = { Type: LINE.cardService, CardID: 'gold', CardIdx: 1 }
  sell([haircut({ ...card, CardAmount: 80, servers: bo })], { DebitCard: 80, XianJin: 20 }, member)
  sell([haircut({ servers: bo })], { XianJin: 100 }, member)
  const tipped = [{ EmployeeID: 'an', TipAmount: 7 }]
  const walkIn = sell([soap(3, { servers: tipped })], { XianJin: 37 }, { TipAmount: 7 })
  repayArrears(data, bought, 1, { XianJin: 15 }, undo)
  settleShare(data, requestRefund(data, walkIn, { payments: { XianJin: 10 } }, undo), 'ManualRefundTag', undo)
  cancelOrder(data, sell([haircut({ servers: bo })], { XianJin: 100 }), undo)
  return data
}

it('adds up a day for the store', () => {
  expect(figures(busyDay(), { BegDate: DAY, EndDate: DAY, StoreID: 'S1' })).toEqual({
    CashTotalAmount: 855,
    CashDebitCardAmount: 500,
    CashCardAmount: 215,
    OtherCash: 140,
    CashNonMemberTotalAmount: 20,
    CashMemberTotalAmount: 100,
    CashMemberSuppTotalAmount: 20,
    Total_MemberPay: 835,
    ConsumeTotalAmount: 80,
    // 30 for the use of the package, and half of 100 twice, since Bo was asked for.
    WorkCommissionTotalAmount1_2: 130,
    WorkCommissionTotalAmount3_4: 0,
    SaleCommissionTotalAmount1_2: 50,
    SaleCommissionTotalAmount3_4: 245,
    WorkCashTotalAmount: 180,
    WorkCommissionItem: 15,
    TipAmount: 7,
    MemberCount: 1,
    MemberDistinctCount: 1,
    MemberMultiToStore: 0,
    NonMemberCount: 1,
    Items: 3,
    TimesConsume: 1,
    ConsumeDebitCardGiftQty: 0,
    DebitCount: 1,
    TimesCount: 1,
  })
})

it('counts for an employee only what he earned on', () => {
  const own = (EmployeeID: string) => figures(busyDay(), { BegDate: DAY, EndDate: DAY, EmployeeID })
  expect(own('an')).toMatchObject({
    WorkCashTotalAmount: 50,
    SaleCommissionTotalAmount3_4: 245,
    Items: 0,
    NonMemberCount: 1,
  })
  expect(own('bo')).toMatchObject({
    WorkCashTotalAmount: 130,
    SaleCommissionTotalAmount3_4: 0,
    Items: 3,
    NonMemberCount: 0,
  })
})

it('leaves other days and stores out', () => {
  const data = busyDay()
  expect(figures(data, { BegDate: '2025-05-02', EndDate: '2025-05-31' }).CashTotalAmount).toBe(0)
  expect(figures(data, { BegDate: DAY, EndDate: DAY, StoreID: 'S2' }).CashTotalAmount).toBe(0)
  expect(figures(data, { BegDate: DAY, EndDate: DAY, StoreID: '-1' }).CashTotalAmount).toBe(855)
})

it('counts the cash for a package with the packages, also where a balance has paid the rest', () => {
  const { data, sell } = exampleShop()
  sell([goldCard], { Pay1: 500 }, { ...member, time: '09:00' })
  const bought = { ...threeCuts, Type: LINE.cardPackage, CardID: 'gold', CardIdx: 1, CardAmount: 200 }
  sell([bought], { DebitCard: 200, XianJin: 40 }, member)
  expect(figures(data, { BegDate: DAY, EndDate: DAY })).toMatchObject({ CashCardAmount: 40, TimesCount: 1 })
})

it('credits what a sale on credit has left out as it is repaid, on that day and by the same shares', () => {
  const { data, sell } = exampleShop()
  data.packageProducts[0]!.SaleCommission = 10
  const on = (day: string) => ({ EmployeeID: 'an', CreateDate: `${day} 10:00:00` })
  const servers = [
    { EmployeeID: 'an', SaleCommission: 9 },
    { EmployeeID: 'bo', SaleCommission: 3 },
  ]
  const half = sell([{ ...threeCuts, Arrears: 120, servers }], { XianJin: 120 }, member)
  const all = sell([{ ...threeCuts, Arrears: 240, servers: [{ EmployeeID: 'bo' }] }], {}, member)
  data.packageProducts[0]!.SaleCommission = 50 // later sales earn more
  repayArrears(data, half, 1, { XianJin: 120 }, on('2025-05-04'))
  repayArrears(data, all, 1, { XianJin: 60 }, on('2025-05-04'))
  repayArrears(data, all, 1, { XianJin: 180 }, on('2025-05-05'))

  const earned = (day: string) =>
    ['an', 'bo'].map(
      (EmployeeID) => figures(data, { BegDate: day, EndDate: day, EmployeeID }).SaleCommissionTotalAmount3_4,
    )
  expect([DAY, '2025-05-04', '2025-05-05'].map(earned)).toEqual([
    [9, 3],
    [9, 3 + 6],
    [0, 18],
  ])
})

it('counts a debt repaid in another store there, and pays the staff where they made the sale', () => {
  const { data, sell } = exampleShop()
  data.stores.push(newStore(data, { StoreDesc: 'Second', StoreID: 'S2' }))
  const order = sell([{ ...threeCuts, Arrears: 100, servers: [{ EmployeeID: 'bo' }] }], { XianJin: 140 }, member)
  repayArrears(data, order, 1, { XianJin: 100 }, { ...undo, StoreID: 'S2' })
  const countedIn = (StoreID?: string) => {
    const all = figures(data, { BegDate: DAY, EndDate: DAY, StoreID })
    return [all.CashTotalAmount, all.SaleCommissionTotalAmount3_4]
  }
  expect(['S1', 'S2', undefined].map(countedIn)).toEqual([
    [140, 240],
    [100, 0],
    [240, 240],
  ])
})

it('credits as much for many small repayments as for a single one', () => {
  const { data, sell } = exampleShop()
  data.packageProducts[0]!.SaleCommission = 10
  const servers = [{ EmployeeID: 'an' }, { EmployeeID: 'bo' }]
  const order = sell([{ ...threeCuts, SalePrice: 100, Arrears: 100, servers }], {}, member)
  for (const XianJin of [33.33, 33.33, 33.34]) {
    repayArrears(data, order, 1, { XianJin }, { EmployeeID: 'an', CreateDate: at('12:00') })
  }
  const earned = ['an', 'bo'].map(
    (EmployeeID) => figures(data, { BegDate: DAY, EndDate: DAY, EmployeeID }).SaleCommissionTotalAmount3_4,
  )
  expect(earned).toEqual([5, 5])
})

it('takes a refund off the line that came back, and its tip off the employee who had it', () => {
  const { data, sell } = exampleShop()
  const lines = [
    haircut({ servers: [{ EmployeeID: 'bo', TipAmount: 6 }] }),
    soap(4, { servers: [{ EmployeeID: 'an', TipAmount: 4 }] }),
  ]
  const order = sell(lines, { XianJin: 150 }, { TipAmount: 10 })
  const refund = (request: Parameters<typeof requestRefund>[2]) =>
    settleShare(data, requestRefund(data, order, request, undo), 'ManualRefundTag', undo)
  const counted = () =>
    countedLines(data, { BegDate: DAY, EndDate: DAY }).map((item) => [
      item.CashAmount,
      netQtyOf(item),
      item.credits[0].TipAmount,
    ])

  refund({ payments: { XianJin: 11 }, TipAmount: 1, lines: [{ OrderIdx: 2, Qty: 1, Amount: 10, StockHandleType: 1 }] })
  expect(counted()).toEqual([
    [100, 1, 6],
    [30, 3, 3],
  ])

  // An amount that names no line is shared by what is left of all.
  refund({ payments: { XianJin: 16 }, TipAmount: 3 })
  expect(counted()).toEqual([
    [90, 1, 4],
    [27, 3, 2],
  ])
})

// Two soaps for 44 from a card, with a tip of 25 in cash. One soap comes back.
it.each([
  { what: 'all to the card', payments: { DebitCard: 34.5 }, TipAmount: 12.5, cash: 12.5, card: 9.5 },
  { what: 'each by its own way', payments: { DebitCard: 22, XianJin: 12.5 }, TipAmount: 12.5, cash: 0, card: 22 },
  { what: 'in cash, without the tip', payments: { XianJin: 22 }, TipAmount: 0, cash: -22, card: 44 },
])('keeps the value of the soap that stays when money goes back $what', ({ payments, TipAmount, cash, card }) => {
  const { data, sell } = exampleShop()
  sell([goldCard], { Pay1: 500 }, { ...member, time: '09:00' })
  const soaps = soap(2, { Type: LINE.cardGoods, SalePrice: 44, CardAmount: 44 })
  const order = sell([soaps], { DebitCard: 44, XianJin: 25 }, { ...member, TipAmount: 25 })
  const lines = [{ OrderIdx: 1, Qty: 1, Amount: 22, StockHandleType: 1 }]
  const refund = requestRefund(data, order, { payments, TipAmount, lines }, undo)
  const counted = () => countedLines(data, { BegDate: DAY, EndDate: DAY }).at(-1)!

  if (payments.DebitCard) settleShare(data, refund, 'DebitCardTag', undo)
  expect(netPriceOf(counted())).toBeGreaterThanOrEqual(22)
  if (payments.XianJin) settleShare(data, refund, 'ManualRefundTag', undo)
  expect(netPriceOf(counted())).toBe(22)
  expect(counted()).toMatchObject({ CashAmount: cash, CardAmount: card })
})
