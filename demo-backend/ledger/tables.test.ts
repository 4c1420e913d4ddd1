import { expect, it } from 'vitest'
import { audit } from '../audit'
import { at, DAY, exampleShop } from '../exampleShop'
import { ORDER, TABLE, TABLE_ORDER, type Dish, type Payments, type Table } from '../model'
import { amountsOf, receiptsIn } from '../reports/receipts'
import { cancelOrder } from './refunds'
import { receivePayment } from './sales'
import { addRound, openTable, settleTable } from './tables'
import { handBack } from './tableState'

const by = { EmployeeID: 'an', CreateDate: at('12:00') }

const dish = (more: Partial<Dish> = {}): Dish => ({
  RelContentID: 'soap',
  RelContentName: 'Soup',
  SKU: '',
  SKUKV: '',
  OrigPrice: 20,
  SaleSKUPrice_orig: 2,
  Price: 20,
  SaleSKUPrice: 2,
  Number: 1,
  PrintQty: 0,
  ...more,
})

function seated() {
  const { data } = exampleShop()
  const free: Table = {
    TableNO: 'T1',
    StoreID: 'S1',
    CateNO: '',
    TableDesc: 'A1',
    TablePeople: 4,
    ServeType: 0,
    Tag: TABLE.free,
    PaperNO: '',
    OrderIdx: 0,
  }
  data.tables.push(free)
  data.requiredItems.push({ StoreID: 'S1', GoodsID: 'soap', RuleType: 2, RuleQty: 1 })
  const [table] = data.tables
  return { data, table: table!, tableOrder: openTable(data, table!, 3, by) }
}

it('seats guests with what everybody gets, at a free table only', () => {
  const { data, table, tableOrder } = seated()
  expect(tableOrder.rounds).toMatchObject([{ Idx: 1, dishes: [{ RelContentID: 'soap', Number: 3 }] }])
  expect(table).toMatchObject({ Tag: TABLE.inUse, PaperNO: tableOrder.PaperNO })
  expect(() => openTable(data, table, 2, by)).toThrow('taken')
})

it('gives guests the fixed dishes of a set meal that everybody gets', () => {
  const { data, table } = seated()
  const item = { ComboGoodsID: 'soap', GroupNO: '', GroupDesc: '', Number: 2, Repeat: 0 as const, AddPrice: 0 }
  data.comboItems.push({ ...item, GoodsID: 'brush' }, { ...item, GoodsID: 'cream', GroupNO: 'G1', GroupDesc: 'Choose' })
  const { rounds } = openTable(data, { ...table, Tag: TABLE.free }, 3, by)
  const [set] = rounds[0]!.dishes
  expect(set).toMatchObject({ RelContentID: 'soap', Number: 3, combo: [{ RelContentID: 'brush', Number: 2 }] })
  expect(set!.combo).toHaveLength(1)
})

it('replaces a bill that was not paid, and frees the table when one is', () => {
  const { data, table, tableOrder } = seated()
  addRound(tableOrder, [dish({ Price: 15, SaleSKUPrice: 0, Number: 2 })], by)
  tableOrder.Discount = 6
  const bill = settleTable(data, tableOrder, { ...by, payments: { QRCode: 54 } })
  expect([table.Tag, tableOrder.Tag]).toEqual([TABLE.unpaid, TABLE_ORDER.unpaid])

  cancelOrder(data, bill, by)
  expect([table.Tag, tableOrder.Tag]).toEqual([TABLE.inUse, TABLE_ORDER.open])

  const first = settleTable(data, tableOrder, { ...by, payments: { QRCode: 54 } })
  const second = settleTable(data, tableOrder, { ...by, payments: { QRCode: 50, XianJin: 4 } })
  expect(second).toMatchObject({ PaperNO: first.PaperNO, Discount: 6, GoodsDiscount: 14 })
  receivePayment(data, second, 'WECHAT')
  expect(data.orders.map(({ Tag }) => Tag)).toEqual([ORDER.cancelled, ORDER.paid])
  expect([table.Tag, tableOrder.Tag]).toEqual([TABLE.free, TABLE_ORDER.paid])
  expect(() => settleTable(data, tableOrder, { ...by, payments: { XianJin: 54 } })).toThrow('settled already')
  expect(() => addRound(tableOrder, [dish()], by)).toThrow('closed')
  expect(audit(data)).toEqual([])
})

const nextDay = { EmployeeID: 'bo', CreateDate: '2025-05-02 12:00:00' }

/** The guests owe 30. They have paid 20 in cash, and 10 are to come by phone. */
it.each<{ ending: string; end: (half: ReturnType<typeof halfPaid>) => unknown; drawer: [first: number, next: number] }>(
  [
    {
      ending: 'is paid by phone after all',
      end: ({ data, bill }) => receivePayment(data, bill, 'WECHAT'),
      drawer: [20, 0],
    },
    { ending: 'is replaced by one in cash', end: ({ pay }) => pay({ XianJin: 30 }), drawer: [20, 10] },
    { ending: 'is replaced by one without cash', end: ({ pay }) => pay({ Pay1: 30 }), drawer: [20, -20] },
    { ending: 'is cancelled', end: ({ cancel }) => cancel(), drawer: [20, 0] },
    {
      ending: 'is cancelled, and the next one paid',
      end: ({ cancel, pay }) => [cancel(), pay({ XianJin: 30 })],
      drawer: [20, 10],
    },
    {
      ending: 'is cancelled, and the next one is cheaper',
      end: ({ cancel, pay, tableOrder }) => [cancel(), (tableOrder.Discount = 25), pay({ XianJin: 5 })],
      drawer: [20, -15],
    },
    {
      ending: 'is cancelled with its table',
      end: ({ cancel, tableOrder }) => [cancel(), handBack(tableOrder, nextDay)],
      drawer: [20, -20],
    },
  ],
)('counts cash on the day on which it changed hands if the bill $ending', ({ end, drawer }) => {
  const half = halfPaid()
  end(half)
  const cashOf = (day: string) => Number(amountsOf(receiptsIn(half.data, { BegDate: day, EndDate: day })).XianJinMoney)
  expect([cashOf(DAY), cashOf('2025-05-02')]).toEqual(drawer)
  expect(audit(half.data)).toEqual([])
})

function halfPaid() {
  const { data, tableOrder } = seated()
  const bill = settleTable(data, tableOrder, { ...by, payments: { XianJin: 20, QRCode: 10 } })
  const pay = (payments: Payments) => settleTable(data, tableOrder, { ...nextDay, payments })
  return { data, tableOrder, bill, pay, cancel: () => cancelOrder(data, bill, nextDay) }
}
