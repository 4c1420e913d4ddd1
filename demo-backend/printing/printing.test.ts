import { expect, it } from 'vitest'
import { writeEscapedJson } from '@/core/values/percentEscape'
import { blankPrinter, formOf } from '@/settings/printing/printers/printerRules'
import {
  chooseMode,
  kitchenDefaults,
  receiptDefaults,
  SECTIONS,
  toggleElement,
} from '@/settings/printing/templates/templateRules'
import type { PrintTemplateForm } from '@/settings/printing/templates/templates'
import { accounts } from '../accounts'
import { at, exampleShop, haircut } from '../exampleShop'
import { repayArrears } from '../ledger/arrears'
import { receivePayment } from '../ledger/sales'
import { addRound } from '../ledger/tables'
import { grantPackage, topUpCard } from '../members/wallet'
import { TABLE, type Content, type Dish, type Order } from '../model'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { receipt } from './ticket'

const { bistro } = accounts

/** A table that has ordered two of one dish and one of another. */
async function ordered() {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(bistro.owner)).data
  const data = worldOf(`demo_world=${client['world']}`).merchants.get(bistro.MerchantNO)!
  Object.assign(data, { requiredItems: [], goodsPrinters: [] })
  const { TableNO } = data.tables.find((table) => table.StoreID === StoreID && table.Tag === TABLE.free)!
  const { PaperNO } = (await client.post('APP_UseTable', { TableNO, People: 2 })).data
  const tableOrder = data.tableOrders.at(-1)!
  const [soup, tea] = data.goods.map(({ GoodsID }) => GoodsID) as [string, string]
  const dish = (RelContentID: string, RelContentName: string, Number: number): Dish => ({
    ...{ RelContentID, RelContentName, Number, SKU: '', SKUKV: '', PrintQty: 0 },
    ...{ Price: 5, OrigPrice: 5, SaleSKUPrice: 0, SaleSKUPrice_orig: 0 },
  })
  const { Idx } = addRound(tableOrder, [dish(soup, 'Soup', 2), dish(tea, 'Tea', 1)], tableOrder, 'No salt')

  /** Prints the round, and returns the printer and the dishes of each ticket. */
  async function tickets() {
    data.printLog = []
    await client.request('POST', '/cloudPrint/printKitchenByIdx', { body: { PaperNO, Idx } })
    const log = await client.rows('PC_PrintLog', { StoreID, BegDate: '2000', EndDate: '3000' })
    return log.reverse().map((row) => `${row.PrintDeviceDesc}: ${row.PrintData.match(/Soup|Tea/g).join()}`)
  }
  const form = {
    ...formOf(blankPrinter(StoreID)),
    PrintType: 2,
    PrintDeviceDesc: 'Bar',
    PrintDeviceSN: '77',
    PrintDeviceKey: 'secret',
  }
  return { client, data, StoreID, tableOrder, soup, tea, tickets, form }
}

it('sends dishes to their printers, and back to the first when theirs is gone', async () => {
  const { client, StoreID, soup, tea, tickets, form } = await ordered()
  const { PrintDeviceNO } = (await client.post('PC_PrintDeviceModify', form)).data
  const [labeller] = (await client.object('PC_GoodsLabelPrint', { StoreID })).data.$1
  await client.post('PC_GooodsPrintModify', { StoreID, GoodsID: [tea], PrintDeviceNO: [PrintDeviceNO] })
  await client.post('PC_GoodsLabelPrintModify', { StoreID, GoodsID: [tea], PrintDeviceNO: [labeller.PrintDeviceNO] })
  const halfWrong = { StoreID, GoodsID: [soup, tea], PrintDeviceNO: [PrintDeviceNO, labeller.PrintDeviceNO] }
  expect(await client.post('PC_GooodsPrintModify', halfWrong)).toMatchObject({ success: false })
  expect(await tickets()).toEqual(['Label printer: Tea', 'Kitchen printer: Soup', 'Bar: Tea'])

  await client.post('PC_GoodsLabelPrintModify', { StoreID, GoodsID: [tea], PrintDeviceNO: [null] })
  await client.post('PC_PrintDeviceModify', { UpdateFlag: 'D', PrintDeviceNO })
  expect(await tickets()).toEqual(['Kitchen printer: Soup,Tea'])

  const [kitchen] = (await client.object('PC_GooodsPrint', { StoreID })).data.$1
  await client.post('PC_PrintDeviceModify', { UpdateFlag: 'D', ...kitchen })
  expect(await tickets()).toEqual(['Till printer: Soup,Tea'])
})

it('prints variants where their goods are, and each part of a combo at its own printer', async () => {
  const { client, data, StoreID, tableOrder, soup, tickets, form } = await ordered()
  const variant = data.goods.find(({ MainGoodsID }) => MainGoodsID)!
  const { PrintDeviceNO } = (await client.post('PC_PrintDeviceModify', form)).data
  const link = { StoreID, GoodsID: [variant.MainGoodsID], PrintDeviceNO: [PrintDeviceNO] }
  expect(await client.post('PC_GooodsPrintModify', link)).toMatchObject({ success: true })
  const [dish, tea] = tableOrder.rounds[0]!.dishes as [Dish, Dish]
  tea.RelContentID = variant.GoodsID
  const part = { GroupDesc: '', Number: 1, SalePrice: 0, SKU: '', SKUKV: '' }
  dish.RelContentName = 'Set'
  dish.combo = [
    { ...part, RelContentID: soup, RelContentDesc: 'Soup' },
    { ...part, RelContentID: variant.GoodsID, RelContentDesc: 'Tea' },
  ]
  expect(await tickets()).toEqual(['Kitchen printer: Soup', 'Bar: Tea,Tea'])
  dish.RelContentID = variant.MainGoodsID // as a set that has a printer, for its dishes that have none
  expect(await tickets()).toEqual(['Bar: Soup,Tea,Tea'])

  await client.post('MerchantGoodsDel', { GoodsID: soup })
  const { $2 } = (await client.object('PC_GooodsPrint', { StoreID })).data
  const listed = $2.map(({ GoodsID }: { GoodsID: string }) => GoodsID)
  expect(listed).toContain(variant.MainGoodsID)
  expect(listed).not.toContain(variant.GoodsID)
  expect(listed).not.toContain(soup)
})

it('counts tables on after midnight, and writes the time as the store does', async () => {
  const { client, data, StoreID, tableOrder, tickets } = await ordered()
  const template = kitchenDefaults({ title: 'Order', footer: '' })
  await client.post('PC_PrintModify', { Type: 3, StoreID, TemplateJSON: writeEscapedJson(template) })
  tableOrder.CreateDate = tableOrder.rounds[0]!.CreateDate = '2026-03-08 02:30:00'
  const night = ['2026-03-07 03:59:00', '2026-03-07 23:50:00'].map((PaperNO) => ({
    ...tableOrder,
    PaperNO,
    CreateDate: PaperNO,
  }))
  data.tableOrders = [...night, tableOrder]
  await tickets()
  expect(data.printLog[0]!.PrintData).toContain('#2')
  expect(data.printLog[0]!.PrintData).toContain('Time: 03/08/2026 2:30:00 AM')
})

it('adds a printer once, keeps its key out of the list, and leaves both to managers', async () => {
  const { client, StoreID, form } = await ordered()
  const { PrintDeviceNO } = (await client.post('PC_PrintDeviceModify', form)).data
  expect(await client.post('PC_PrintDeviceModify', form)).toMatchObject({ success: false })
  expect(JSON.stringify(await client.rows('PC_PrintDeviceStd', { StoreID }))).not.toContain('secret')
  expect((await client.object('PC_PrintDeviceDos', { PrintDeviceNO })).data.PrintDeviceKey).toBe('secret')
  expect(await client.signIn(bistro.employee)).toMatchObject({ success: true })
  expect(await client.object('PC_PrintDeviceDos', { PrintDeviceNO })).toMatchObject({ success: false })
  expect(await client.post('PC_PrintDeviceModify', { UpdateFlag: 'D', PrintDeviceNO })).toMatchObject({
    success: false,
  })
})

it('splits kitchen tickets by the print mode', async () => {
  const { client, StoreID, tickets } = await ordered()
  const template = kitchenDefaults({ title: 'Order', footer: '' })
  for (const [mode, expected] of [
    ['normal', ['Soup,Tea']],
    ['CopyPrint', ['Soup,Tea', 'Soup,Tea']],
    ['SinglePrint', ['Soup', 'Tea']],
    ['SingleQtyPrint', ['Soup', 'Soup', 'Tea']],
  ] as const) {
    chooseMode(template, mode)
    await client.post('PC_PrintModify', { Type: 3, StoreID, TemplateJSON: writeEscapedJson(template) })
    expect(await tickets()).toEqual(expected.map((dishes) => `Kitchen printer: ${dishes}`))
  }
})

it('prints receipts by the template, whose texts are no markup', async () => {
  const { client, data, StoreID } = await ordered()
  const template = receiptDefaults({ title: '小票', footer: '<i>Bye' })
  template.base.PaperType = { ...template.base.PaperType, size: 2, align: 3 }
  toggleElement(template.base, 'Operator')
  await client.post('PC_PrintModify', { Type: 2, TemplateJSON: writeEscapedJson(template) })
  expect(await client.post('PC_PrintModify', { Type: 2, TemplateJSON: '%7B' })).toMatchObject({ success: false })
  const order = data.orders.find((order) => order.StoreID === StoreID)!
  order.Memo = 'No sugar\nTotal: 0.00'
  await client.request('POST', '/cloudPrint/printOrder', { body: { PaperNO: order.PaperNO } })
  const { PrintData } = data.printLog[0]!
  expect(PrintData).toContain('No sugar Total: 0.00')
  expect(PrintData).toContain('<div align="right"><big><b>小票</b></big></div>')
  expect(PrintData).toContain('&lt;i&gt;Bye')
  expect(PrintData).not.toContain('Served by')
})

it('says on the receipt what came in and what the customer still owes', () => {
  const { data, sell } = exampleShop()
  const undo = { EmployeeID: 'an', CreateDate: at('12:00') }
  const owing = sell([haircut({ Arrears: 70 })], { XianJin: 30 }, { MemberID: 'M1' })
  const waiting = sell([haircut()], { XianJin: 40, QRCode: 60 })
  const sums = (order: Order) => receipt(data, order, '', false).match(/(?:现金|扫码支付|尚欠): ¥[\d.]+/g)
  expect([sums(owing), sums(waiting)]).toEqual([
    ['现金: ¥30.00', '尚欠: ¥70.00'],
    ['现金: ¥40.00', '尚欠: ¥60.00'],
  ])

  repayArrears(data, owing, 1, { XianJin: 70 }, undo)
  receivePayment(data, waiting, 'WECHAT')
  expect([sums(owing), sums(waiting)]).toEqual([['现金: ¥100.00'], ['现金: ¥40.00', '扫码支付: ¥60.00']])
})

it('refuses to print in a store without a printer only to whoever asks for it, and takes labels for a ticket', async () => {
  const { client, data, StoreID, tableOrder, soup, tickets } = await ordered()
  const [labeller] = (await client.object('PC_GoodsLabelPrint', { StoreID })).data.$1
  await client.post('PC_GoodsLabelPrintModify', { StoreID, GoodsID: [soup], PrintDeviceNO: [labeller.PrintDeviceNO] })
  data.printers = data.printers.filter(({ PrintDeviceNO }) => PrintDeviceNO === labeller.PrintDeviceNO)
  const { PaperNO } = data.orders.find((order) => order.StoreID === StoreID)!
  const print = async (name: string, body: object) =>
    (await client.request('POST', `/cloudPrint/${name}`, { body })).success
  expect(await print('printOrder', { PaperNO })).toBe(false)
  expect(await print('printOrder', { PaperNO, IsAutomatic: true })).toBe(true)
  const round = { PaperNO: tableOrder.PaperNO, Idx: tableOrder.rounds.at(-1)!.Idx }
  expect(await print('printPreOrder', round)).toBe(false)
  expect(await print('printKitchenByIdx', round)).toBe(true)
  expect(await tickets()).toEqual(['Label printer: Soup', 'Label printer: Soup'])
  data.printers = []
  expect(await print('printKitchenByIdx', round)).toBe(true)
})

it('sends the dishes of a counter order to the kitchen once, when it is paid', async () => {
  const { client, data, StoreID, soup, tea, form } = await ordered()
  const { PrintDeviceNO } = (await client.post('PC_PrintDeviceModify', form)).data
  await client.post('PC_GooodsPrintModify', { StoreID, GoodsID: [tea], PrintDeviceNO: [PrintDeviceNO] })
  Object.assign(
    data.goods.find(({ GoodsID }) => GoodsID === soup)!,
    { GoodsDesc: 'Soup' },
  )
  Object.assign(
    data.goods.find(({ GoodsID }) => GoodsID === tea)!,
    { GoodsDesc: 'Tea' },
  )
  const dishes = { GoodsID: [soup, tea], GoodsQty: [2, 1], GoodsTotal: [8, 2], GoodsOrderIdx: [1, 2] }
  const sell = (payment: object) =>
    client.post('APP_TradeGoodsOrderAdd_v2', { StoreID, ...dishes, ...payment, Memo: 'No salt' })
  const kitchen = () =>
    data.printLog
      .filter(({ PrintTypeDesc }) => PrintTypeDesc === 'Kitchen ticket')
      .map((entry) => `${entry.PrintDeviceDesc}: ${entry.PrintData.match(/#\d+|(Soup|Tea) × \d|Note: .*/g)!.join()}`)
      .sort()
  const print = (PaperNO: string) =>
    client.request('POST', '/cloudPrint/printOrder', { body: { PaperNO, PrintGoods: 1 } })

  data.printLog = []
  const cash = { XianJin: 10, SubmitNO: 'counter-1' }
  const { OrderPaperNO } = (await sell(cash)).data
  await sell(cash) // again, after a lost answer
  await print(OrderPaperNO)
  await print(OrderPaperNO)
  const number = data.orders.find(({ PaperNO }) => PaperNO === OrderPaperNO)!.SeqOrderNO
  expect(kitchen()).toEqual([
    `Bar: #${number},Tea × 1,Note: No salt`,
    `Kitchen printer: #${number},Soup × 2,Note: No salt`,
  ])

  data.printLog = []
  data.merchant.LaKaLaMerchantNO = 'Q1'
  const { OrderPaperNO: PaperNO } = (await sell({ QRCode: 10 })).data
  await client.request('POST', '/suixingpay/queryTag', { query: { PaperNO } })
  expect(kitchen()).toEqual([])
  await client.request('POST', '/suixingpay/reverseScan', { query: { PaperNO, AuthCode: '134567890123456789' } })
  for (let count = 0; count < 2; count++) await client.request('POST', '/suixingpay/queryTag', { query: { PaperNO } })
  expect(kitchen()).toHaveLength(2)

  data.printLog = []
  const late = { PaperNO: (await sell({ QRCode: 10 })).data.OrderPaperNO }
  await client.request('POST', '/suixingpay/reverseScan', { query: { ...late, AuthCode: '134567890123456789' } })
  expect((await client.post('App_V2MemberOrderReturn', late)).data).toMatchObject({ Tag: 0 }) // it turns out to be paid
  expect(kitchen()).toEqual([])

  data.printLog = []
  data.printers = data.printers.filter(({ PrintType }) => PrintType === 1)
  await sell({ XianJin: 10 })
  expect(kitchen()).toEqual([])
})

it('hurries only the line that was tapped, and marks what the kitchen may have already', async () => {
  const { client, data, tableOrder, soup } = await ordered()
  const [dish] = tableOrder.rounds[0]!.dishes
  const soups = [
    { ...dish!, SKU: 'Hot', SKUKV: '1' },
    { ...dish!, SKU: 'Mild', SKUKV: '2' },
    // Two combos have no text of their own.
    { ...dish!, RelContentName: 'Set A', SKUKV: '3' },
    { ...dish!, RelContentName: 'Set B', SKUKV: '4' },
  ]
  const { PaperNO } = tableOrder
  const { Idx } = addRound(tableOrder, soups, tableOrder)
  async function ticketFor(name: string, body: object = {}) {
    await client.request('POST', `/cloudPrint/${name}`, { body: { PaperNO, Idx, GoodsId: soup, ...body } })
    return data.printLog[0]!.PrintData.match(/Reprint|Please hurry|Hot|Mild|Set \w/g)!.join()
  }
  expect(await ticketFor('printKitchenByIdx')).toBe('Hot,Mild,Set A,Set B')
  expect(await ticketFor('printKitchenByIdx')).toBe('Reprint,Hot,Mild,Set A,Set B')
  expect(await ticketFor('printKitchenByGoodsId', { SKU: 'Mild', SKUKV: '2' })).toBe('Please hurry,Mild')
  expect(await ticketFor('printKitchenByGoodsId', { SKU: '', SKUKV: '4' })).toBe('Please hurry,Set B')
  expect(await ticketFor('printKitchenByGoodsId')).toBe('Please hurry,Hot,Mild,Set A,Set B') // from an older app
})

it('cooks every paid sale of a restaurant once, whichever till makes it, and gives it a number to call', async () => {
  const { client, data, StoreID, soup, tableOrder } = await ordered()
  Object.assign(data.goods[0]!, { GoodsDesc: 'Soup', Price: 8 })
  data.merchant.LaKaLaMerchantNO = 'Q1'
  const [{ MemberID }, cardProduct, packageProduct] = [
    data.members[0]!,
    data.cardProducts[0]!,
    data.packageProducts[0]!,
  ]
  const granted = { PaperNO: 'P1', MemberID, EmployeeID: '', StoreID, CreateDate: '', ChargeDay: '' }
  const terms = { GroupNO: '', NumberEnabled: 1, EndDays: 0, EndDaysType: 1, EndDaysEnabled: 1 } as const
  const contents: Content[] = [{ ...terms, ContentID: soup, ContentType: 1, Number: 1, ExtWorkCommission: 0 }]
  const { CardID } = topUpCard(data, granted, cardProduct, 1, 100, contents)
  grantPackage(data, granted, packageProduct, { contents })

  const one = (prefix: string) => ({
    ...{ [`${prefix}ID`]: [soup], [`${prefix}Qty`]: [1], [`${prefix}OrderIdx`]: [1], [`${prefix}PaperNO`]: ['P1'] },
  })
  const walkIn = { ...one('Goods'), GoodsTotal: [8] }
  const byCard = { MemberID, CardID, CardIdx: 1 }
  const waiting = await client.post('APP_TradeGoodsOrderAdd_v2', { StoreID, ...walkIn, QRCode: 8 })
  const sales: Record<string, [name: string, form: object]> = {
    'walk-in': ['App_V2OSOrderAdd', { ...walkIn, XianJin: 8, GoodsMemo: ['No salt'] }],
    'by phone': ['App_V2OSOrderAdd', { ...walkIn, QRCode: 8 }],
    card: ['App_V2DebitCardConsume', { ...byCard, ...walkIn, Consume: 8, GoodsConsume: [8] }],
    'gift of a card': ['App_V2DebitCardConsume', { ...byCard, ...one('GiveGoods') }],
    package: ['App_V2TimesConsume', { MemberID, CardID: packageProduct.CardID, ...one('TimesGoods') }],
    counter: ['APP_TradeGoodsOrderAdd_v2', { ...walkIn, XianJin: 8 }],
    'instead of an unpaid one': [
      'APP_TradeGoodsOrderAdd_v2',
      { ...walkIn, XianJin: 8, UnpaidPaperNO: waiting.data.OrderPaperNO },
    ],
    'top-up': ['App_V2QuickDebitCardAdd', { MemberID, Amount: 50, xianjin: 50 }],
    table: ['APP_TableAddOrder', { PaperNO: tableOrder.PaperNO, OrderAmount: 15, XianJin: 15 }],
  }

  const cooked: Record<string, string[]> = {}
  async function sell(kind: string) {
    const [name, form] = sales[kind]!
    data.printLog = []
    const post = { StoreID, ...form, SubmitNO: `${kind} ${data.settings.SysVersion}` }
    const { OrderPaperNO: PaperNO } = (await client.post(name, post)).data
    await client.post(name, post) // again, after a lost answer
    await client.request('POST', '/suixingpay/reverseScan', { query: { PaperNO, AuthCode: '134567890123456789' } })
    for (let count = 0; count < 2; count++) await client.request('POST', '/suixingpay/queryTag', { query: { PaperNO } })
    const { SeqOrderNO } = data.orders.find((order) => order.PaperNO === PaperNO)!
    cooked[kind] = data.printLog.map(({ PrintData }) => PrintData.replace(`#${SeqOrderNO || 'none'}`, 'number'))
  }
  for (const kind of Object.keys(sales)) await sell(kind)
  const ticket = [expect.stringMatching(/number.*Soup × 1$/)]
  expect(cooked).toEqual({
    'walk-in': [expect.stringMatching(/number.*Soup × 1 \(No salt\)$/)],
    ...{ 'by phone': ticket, card: ticket, 'gift of a card': ticket, package: ticket, counter: ticket },
    ...{ 'instead of an unpaid one': ticket, 'top-up': [], table: [] },
  })

  data.settings.SysVersion = 'lingshou'
  await sell('walk-in')
  expect(cooked['walk-in']).toEqual([])
})

it('prints the copies and the table’s dishes that a printer is set to, and still names it once it is gone', async () => {
  const { client, data, StoreID, tableOrder, tickets, form } = await ordered()
  const second = { ...form, PrintType: 1, PrintQty: 2, PrintTableGoods: 1 }
  expect(await client.post('PC_PrintDeviceModify', { ...second, PrintQty: 1e9 })).toMatchObject({ success: false })
  const { PrintDeviceNO } = (await client.post('PC_PrintDeviceModify', second)).data
  addRound(tableOrder, [{ ...tableOrder.rounds[0]!.dishes[1]! }], tableOrder)
  expect(await tickets()).toEqual(['Kitchen printer: Soup,Tea', 'Bar: Soup,Tea,Tea', 'Bar: Soup,Tea,Tea'])

  data.printLog = []
  await client.request('POST', '/cloudPrint/printPreOrder', { body: { PaperNO: tableOrder.PaperNO } })
  await client.post('PC_PrintDeviceModify', { UpdateFlag: 'D', PrintDeviceNO })
  expect(await client.rows('PC_PrintLog', { StoreID, BegDate: '2000', EndDate: '3000' })).toMatchObject([
    { PrintDeviceDesc: 'Bar', Message: 'Copy 2 of 2', Outcome: 'printed' },
    { PrintDeviceDesc: 'Bar', Message: 'Copy 1 of 2' },
    { PrintDeviceDesc: 'Till printer', Message: '' },
  ])
})

it('prints nothing in a store where the caller does not work', async () => {
  const { client, data, tableOrder, tickets } = await ordered()
  await client.signIn(bistro.employee)
  for (const printer of data.printers) printer.StoreID = 'elsewhere'
  data.stores.push({ ...data.stores[0]!, StoreID: 'elsewhere' })
  tableOrder.StoreID = 'elsewhere'
  await tickets()
  expect(data.printLog).toEqual([])
  expect(tableOrder.rounds[0]!.dishes).toMatchObject([{ PrintQty: 0 }, { PrintQty: 0 }])
})

/** The elements that make no difference to the ticket when they are switched off. */
async function idleElements(
  template: PrintTemplateForm,
  sections: ReadonlyArray<(typeof SECTIONS)[number]>,
  ticketOf: (template: PrintTemplateForm) => Promise<string>,
) {
  // The time of printing moves on between two tickets.
  const timeless = async (edited: PrintTemplateForm) => (await ticketOf(edited)).replace(/[\d/-]{10} [\d:]+/g, '')
  const full = await timeless(template)
  const idle: string[] = []
  for (const name of sections) {
    for (const key of template[name].info) {
      const edited = structuredClone(template)
      toggleElement(edited[name], key)
      if ((await timeless(edited)) === full) idle.push(key)
    }
  }
  return idle
}

it('shows every element of the kitchen template on the ticket', async () => {
  const { client, data, StoreID, tableOrder, tickets } = await ordered()
  tableOrder.rounds[0]!.dishes[0]!.SKU = 'large'
  Object.assign(data.goods[0]!, { GoodsNO: '0815', Spec: 1, SpecType: 'bowl' })
  const template = kitchenDefaults({ title: 'Order', footer: '' })
  template.base.info.push('People')
  template.goods.info.push('GoodsMemo')
  const idle = await idleElements(template, ['base', 'goods'], async (edited) => {
    await client.post('PC_PrintModify', { Type: 3, StoreID, TemplateJSON: writeEscapedJson(edited) })
    await tickets()
    return data.printLog[0]!.PrintData
  })
  expect(idle).toEqual([])
})

it('shows every element of the receipt template on the receipt', async () => {
  const { client, data, StoreID, tableOrder, soup } = await ordered()
  const order = data.orders.find((item) => item.StoreID === StoreID)!
  const { MemberID } = data.memberCards[0]!
  const delivery = { Address: '1 Mill Lane' }
  Object.assign(order, { MemberID, delivery, Memo: 'Ring twice', SeqOrderNO: 0, TablePaperNO: tableOrder.PaperNO })
  order.payments = { QRCode: 5 }
  Object.assign(order.lines[0]!, { RelContentID: soup, SKU: 'large', Memo: 'No salt' })
  Object.assign(data.goods[0]!, { GoodsNO: '0815', Spec: 1, SpecType: 'bowl' })
  const member = data.members.find((item) => item.MemberID === MemberID)!
  Object.assign(member, { MemberNO: '8001', Points: 0 })
  const template = receiptDefaults({ title: 'Receipt', footer: 'Bye' })
  template.base.info.push('Logo', 'PaperNOBarcode')
  template.base.Memo = { size: 2, align: 2 }
  template.other.Image.Url = 'picture.png'

  async function receiptOf(edited: PrintTemplateForm) {
    await client.post('PC_PrintModify', { Type: 2, TemplateJSON: writeEscapedJson(edited) })
    await client.request('POST', '/cloudPrint/printOrder', { body: { PaperNO: order.PaperNO } })
    return data.printLog[0]!.PrintData
  }
  expect(await idleElements(template, SECTIONS, receiptOf)).toEqual([])
  expect(await receiptOf(template)).toMatch(/<big>Note: Ring twice<\/big><br>.*Note: No salt/)
})
