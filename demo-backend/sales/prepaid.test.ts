import { expect, it } from 'vitest'
import { addUse, packageUseForm } from '@/cards/packageUse/packageUse'
import { cardSaleForm, packageSaleForm, togglePackage, toggleTier } from '@/cards/selling/prepaidOrder'
import { calcCommission } from '@/checkout/commission/commission'
import { emptyCardContent } from '@/checkout/content/cardContent'
import { groupbyGroupNO } from '@/checkout/content/contentMap'
import { giftEntries } from '@/checkout/gifts/giftEntries'
import { createOrderValue, type OrderConfirmValue, type OrderLine } from '@/checkout/order/orderValue'
import { calcTotals } from '@/checkout/order/totals'
import { payInOne } from '@/checkout/payment/paySplit'
import { accounts } from '../accounts'
import { audit } from '../audit'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

/** Somebody at the salon's till, who serves a member without cards or packages. */
async function till(account = accounts.salon.owner) {
  const client = new TestClient()
  const { data: session } = await client.signIn(account)
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const holders = [...books.memberCards, ...books.memberPackages].map(({ MemberID }) => MemberID)
  const { MemberID } = books.members.find((member) => !holders.includes(member.MemberID))!
  const seller = { userID: session.UserID, userName: session.UserName }
  const occasion = { MemberID, StoreID: session.StoreID, now: new Date() }
  const read = async (name: string, query?: object) => (await client.object(name, query)).data

  async function send(
    name: string,
    fill: (order: OrderConfirmValue) => void,
    formOf: (order: OrderConfirmValue) => object,
  ) {
    const order = createOrderValue({ OrderDate: new Date() })
    fill(order)
    calcTotals(order)
    calcCommission(order)
    payInOne(order.pay, 'xianjin')
    const { message, data } = await client.post(name, formOf(order))
    return { message, order: books.orders.find(({ PaperNO }) => PaperNO === data?.OrderPaperNO) }
  }

  /** `change` gets the line with the catalogue's content, as the content editor hands it back. */
  type Change = (line: OrderLine, content: ReturnType<typeof emptyCardContent>) => unknown

  async function sellCard(change?: Change) {
    const tier = (await read('App_V2DebitCardDos')).$1.find((row: Parameters) => row.SalePrice === 1000)
    const { $2, $3 } = await read('APP_V2OrderMDebitCard', { CardID: tier.CardID, CardIdx: 3 })
    const fill = (order: OrderConfirmValue) => {
      toggleTier(order, tier, seller)
      const line = order.data[tier.RowID]!
      if (change) change(Object.assign(line, { IsCustom: 1 }), (line.modifyDebitCard = groupbyGroupNO($2, $3)))
    }
    return send('App_V2DebitCardOrderAdd', fill, (order) => cardSaleForm(order, occasion))
  }

  /** Sells packages by name. `change` applies to the last one. */
  async function sellPackages(names: string[], change?: Change) {
    const { $1: rows } = await read('App_V2TimesCardDos')
    const items = names.map((name) => rows.find((row: Parameters) => row.CardDesc === name))
    const { $1, $2 } = await read('APP_V2OrderMTimes', { CardID: items.at(-1).CardID })
    const fill = (order: OrderConfirmValue) => {
      for (const item of items) togglePackage(order, item, seller)
      const line = Object.values(order.data).at(-1)!
      if (change) change(Object.assign(line, { IsCustom: 1 }), (line.modifyTimes = groupbyGroupNO($1, $2)))
    }
    return send('App_V2TimesOrderAdd', fill, (order) => packageSaleForm(order, occasion))
  }

  /** Opens a package as a phone does. What it shows then stays as it is, however often `take` is called. */
  async function openPackage(key: { CardID: string; PaperNO?: string }) {
    const { $1, $2 } = await read('App_V3TimesSelect', { MemberID, ...key })
    const { service } = giftEntries($1, $2)
    function take(name: string, qty: number, changes: object = {}) {
      const entry = service.find(({ children }) => children.some((item) => item.ProjectDesc === name))!
      const item = entry.children.find(({ ProjectDesc }) => ProjectDesc === name)!
      const fill = (order: OrderConfirmValue) => {
        addUse(order, { kind: 'service', entry, item, seller })
        order.data[entry.RowID]!.qty = qty
      }
      return send('App_V2TimesConsume', fill, (order) => ({
        ...packageUseForm(order, { ...occasion, ...key }),
        ...changes,
      }))
    }
    const left = [...$1, ...$2].map((row) => [
      row.ProjectDesc ?? row.GoodsDesc,
      row.NumberEnabled ? Infinity : row.Number,
    ])
    return { left: Object.fromEntries(left), take }
  }

  const held = <Row extends { MemberID: string }>(rows: Row[]) => rows.filter((row) => row.MemberID === MemberID)
  return { books, held, sellCard, sellPackages, openPackage }
}

const NAILS = 'Nails for a season'
const GLOW = 'Glow gift set'

it('credits top-up and bonus to one card, with the catalogue’s gifts unless they were edited', async () => {
  const { books, held, sellCard } = await till()
  await sellCard()
  expect(held(books.cardGifts).map(({ Number }) => Number)).toEqual([3, 3, 1])

  const { order } = await sellCard((line) =>
    Object.assign(line, { price: '300.10', giveAmount: '0.2', arrear: 100, modifyDebitCard: emptyCardContent() }),
  )
  expect(order).toMatchObject({ payments: { XianJin: 200.1 }, lines: [{ SalePrice: 300.1, Arrears: 100 }] })
  expect(held(books.memberCards)).toMatchObject([{ CardIdx: 3, Amount: 1450.3 }])
  expect(held(books.cardGifts)).toHaveLength(3)
  expect(audit(books)).toEqual([])
})

it('keeps the packages of one sale apart, each with its own content', async () => {
  const { books, held, sellPackages, openPackage } = await till()
  const { order } = await sellPackages([NAILS, GLOW], (line, { service }) => {
    Object.values(service)[0]!.number.value = 5
    Object.assign(line, { extracharge: -15, arrear: 50 })
  })
  expect(order).toMatchObject({
    payments: { XianJin: 440 },
    lines: [{ SalePrice: 240 }, { SalePrice: 250, Arrears: 50 }],
  })
  const opened = await Promise.all(
    held(books.memberPackages).map(({ CardID, PaperNO }) => openPackage({ CardID, PaperNO })),
  )
  expect(opened.map(({ left }) => left)).toEqual([
    { 'Classic manicure': 6, 'Gel manicure': 6, 'Gel removal': Infinity },
    { 'Deep cleansing facial': 5, 'Vitamin C serum': 1 },
  ])
  expect(audit(books)).toEqual([])
})

it('lets a cashier without rights open the content, but not change it', async () => {
  const { books, held, sellCard, sellPackages } = await till(accounts.salon.employee)
  const attempts = await Promise.all([
    sellCard((line) => (line.giveAmount = 999)),
    sellCard((_line, { service }) => (Object.values(service)[0]!.number.value = 4)),
    sellCard((_line, { goods }) => (Object.values(goods)[0]!.limit_day.EndDaysEnabled = 1)),
    sellPackages([GLOW], (line) => (line.price = 1)),
    sellPackages([GLOW], (_line, content) => (content.goods = {})),
  ])
  expect(attempts.map(({ message }) => /^You may not change (.*?)\./.exec(message)?.[1])).toEqual([
    'the amounts of a card',
    'the gift services of a card',
    'the gift products of a card',
    'the price of a package',
    'the products of a package',
  ])
  // What a use will earn can't be changed on the way, either.
  const raise = (_line: OrderLine, { service }: ReturnType<typeof emptyCardContent>) =>
    Object.values(service).forEach((entry) => (entry.leWorkCommission!.WorkCommission = 9999))
  await sellCard(raise)
  await sellPackages([NAILS], raise)
  expect([held(books.memberCards).length, held(books.memberPackages).length]).toEqual([1, 1])
  const grants = [...held(books.cardGifts), ...held(books.packageContents)]
  expect(grants.filter(({ LEWorkCommission }) => LEWorkCommission === 9999)).toEqual([])
})

it('refuses a package that was emptied', async () => {
  const { sellPackages } = await till()
  const { message } = await sellPackages([GLOW], (line) => (line.modifyTimes = emptyCardContent()))
  expect(message).toMatch('at least one')
})

it('gives the last uses of a group to one of two phones', async () => {
  const { books, sellPackages, openPackage } = await till()
  const { CardID } = (await sellPackages([NAILS])).order!.lines[0]!
  const [one, other] = await Promise.all([openPackage({ CardID }), openPackage({ CardID })])
  const results = await Promise.all([one.take('Classic manicure', 4), other.take('Gel manicure', 4)])
  expect(results.filter(({ order }) => order)).toHaveLength(1)
  expect(results.find(({ order }) => !order)!.message).toMatch('not enough uses left')
  expect((await openPackage({ CardID })).left).toMatchObject({ 'Classic manicure': 2, 'Gel manicure': 2 })

  await other.take('Gel manicure', 2)
  expect((await openPackage({ CardID })).left).toEqual({ 'Gel removal': Infinity })
  expect(audit(books)).toEqual([])
})

it('refuses half a use, another member and a package that has expired', async () => {
  const { books, held, sellPackages, openPackage } = await till()
  const { CardID } = (await sellPackages([NAILS])).order!.lines[0]!
  const { take } = await openPackage({ CardID })
  const { MemberID } = books.memberCards[0]!
  expect((await take('Gel manicure', 0.5)).message).toMatch('whole number')
  expect((await take('Gel manicure', 1, { MemberID })).message).toMatch('does not hold')
  for (const grant of held(books.packageContents)) grant.BegDate = '2001-01-01'
  expect((await take('Gel removal', 1)).message).toMatch('not enough uses left')
  expect((await openPackage({ CardID })).left).toEqual({})
})

it('credits a use by the first rule, and by the later one from its threshold on', async () => {
  const { sellPackages, openPackage } = await till()
  const { CardID } = (await sellPackages([NAILS])).order!.lines[0]!
  const creditFor = async (qty: number) =>
    (await (await openPackage({ CardID })).take('Gel removal', qty)).order!.lines[0]!.credits
  // The seeds credit 7 for each of the first eight uses, and 5 from the ninth on.
  expect(await creditFor(8)).toMatchObject([{ WorkCommission: 56, GEWorkCommission: 0 }])
  expect(await creditFor(1)).toMatchObject([{ WorkCommission: 0, GEWorkCommission: 5 }])
})
