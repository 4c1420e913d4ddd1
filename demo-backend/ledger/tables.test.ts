import { expect, it } from 'vitest'
import { audit } from '../audit'
import { at, exampleShop } from '../exampleShop'
import { ORDER, TABLE, TABLE_ORDER, type Dish, type Table } from '../model'
import { cancelOrder } from './refunds'
import { receivePayment } from './sales'
import { addRound, openTable, settleTable } from './tables'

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
