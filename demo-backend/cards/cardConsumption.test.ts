/*
 * Pays for services, goods, packages and gifts with a member's card and checks what is left on it.
 * Most tests start from one helper that signs in, tops up two tiers through the ledger and returns
 * functions bound to that member, so posts and assertions work on the same books. Tests that need
 * other prices or rights change those books directly. The last table goes without a client and
 * asks the card terms for a price.
 */
import { expect, it } from 'vitest'
import { writeEscapedJson } from '@/core/values/percentEscape'
import { accounts } from '../accounts'
import { audit } from '../audit'
import { exampleShop } from '../exampleShop'
import { recordSale } from '../ledger/sales'
import { LINE, ROLE, type PurchaseBenefit } from '../model'
import { storeTime } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { termsFor } from './cardCatalogue'

/** A member of the salon with 100 on each of the tiers 2 and 3 of a card. Tier 2 gives one service away. */
async function cardHolder() {
  const client = new TestClient()
  const { data: session } = await client.signIn(accounts.salon.owner)
  // These are the live books behind the requests: a price or role that a test sets here counts for
  // its next post.
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const { StoreID, UserID: EmployeeID } = session
  // A member without any card is needed, because `balances` lists every card of the member and the
  // tests expect exactly two.
  const { MemberID } = books.members.find((one) => !books.memberCards.some((card) => card.MemberID === one.MemberID))!
  const { CardID } = books.cardProducts[0]!
  const CreateDate = storeTime(books.stores.find((store) => store.StoreID === StoreID)!)
  // Each tier is topped up by a sale of its own, whose payment equals the price of its line. Tier
  // 2 comes first, so it is also first in `balances`.
  for (const CardIdx of [2, 3]) {
    const line = { Type: LINE.topUp, RelContentID: CardID, RelContentName: '', CardID, CardIdx, SalePrice: 100 }
    recordSale(books, { StoreID, EmployeeID, MemberID, CreateDate, lines: [line], payments: { XianJin: 100 } })
  }
  const card = { MemberID, CardID, CardIdx: 2 }
  const { ProjectID } = books.services[0]!
  return {
    books,
    park: (form: object) => client.post('PC_MakeOrderModify', { ...card, StoreID, ServicePaperNO: '7', ...form }),
    select: async () => (await client.object('App_V2DebitCardSelect', card)).data,
    balances: () => books.memberCards.filter((one) => one.MemberID === MemberID).map(({ Amount }) => Amount),
    consume: (form: object) => client.post('App_V2DebitCardConsume', { ...card, StoreID, ...form }),
    service: (Consume: number) => ({
      ...{ Consume, ServiceID: [ProjectID], ServiceQty: [1], ServiceOrderIdx: [1] },
      ...{ ServiceTotal: [Consume], ServiceConsume: [Consume] },
    }),
  }
}

it('lets only one of two phones spend the same balance', async () => {
  const { books, consume, service, balances } = await cardHolder()
  // Both posts start before either is awaited. 100 covers one payment of 60.1 but not the 120.2 of
  // both, so one is refused and 39.9 stays.
  const replies = await Promise.all([consume(service(60.1)), consume(service(60.1))])
  expect(replies.filter(({ success }) => !success)).toMatchObject([{ message: expect.stringContaining('too low') }])
  expect([balances(), audit(books)]).toEqual([[39.9, 100], []])
})

it('gives a gift once, and takes no money with the order that is refused for it', async () => {
  const { books, consume, service, select, balances } = await cardHolder()
  const [{ ContentID, PaperNO, GroupNO }] = (await select()).$5
  const form = {
    ...service(10),
    ...{ GiveServiceID: [ContentID], GiveServicePaperNO: [PaperNO], GiveServiceGroupNO: [GroupNO] },
    ...{ GiveServiceQty: [1], GiveServiceOrderIdx: [2] },
  }
  // The gift can be used only once, so the second post fails as a whole: its paid service of 10
  // isn't charged either, which leaves 90 and not 80.
  const replies = await Promise.all([consume(form), consume(form)])
  expect(replies.filter(({ success }) => success)).toHaveLength(1)
  expect([(await select()).$5, balances(), audit(books)]).toEqual([[], [90, 100], []])
})

it('refuses half a use of a gift', async () => {
  const { consume, select } = await cardHolder()
  const [{ ContentID, PaperNO, GroupNO }] = (await select()).$5
  const gift = { GiveServiceID: [ContentID], GiveServicePaperNO: [PaperNO], GiveServiceGroupNO: [GroupNO] }
  await consume({ ...gift, GiveServiceQty: [0.5], GiveServiceOrderIdx: [1] })
  expect((await select()).$5).toMatchObject([{ Number: 1 }])
})

// Each row gives the total, the tiers, their amounts and what tiers 2 and 3 hold afterwards. The
// refused rows differ in the rule they break: 20 + 110 makes 130, but tier 3 holds 100; 65 + 65
// would fit tier 2 only if each were checked alone; -10 + 60 does make 50.
it.each([
  ['takes the amounts of two tiers', 130, [2, 3], [30, 100], [70, 0]],
  ['refuses more than one tier holds', 130, [2, 3], [20, 110], [100, 100]],
  ['refuses amounts that differ from the total', 130, [2, 3], [30, 99], [100, 100]],
  ['refuses a tier that is named twice', 130, [2, 2], [65, 65], [100, 100]],
  ['refuses an amount below zero', 50, [2, 3], [-10, 60], [100, 100]],
  ['refuses a tier that the member does not hold', 130, [1, 3], [30, 100], [100, 100]],
])('%s', async (_, total, DebitCardConsume_CardIdx, DebitCardConsume_Amount, left) => {
  const { books, consume, service, balances } = await cardHolder()
  await consume({ ...service(total), DebitCardConsume_CardIdx, DebitCardConsume_Amount })
  expect([balances(), audit(books)]).toEqual([left, []])
})

it('charges several pieces at the rounded price of one, whoever sells', async () => {
  const { books, consume } = await cardHolder()
  const product = books.cardProducts[0]!
  const item = books.goods.find(({ GoodsType }) => GoodsType !== 100)!
  Object.assign(item, { Price: 9.99 })
  product.benefits = [{ CardIdx: 2, Type: 19, ContentID: 'Goods', Discount: 85, DiscountType: 1 }]
  Object.assign(books.employees[0]!, { RoleID: ROLE.technician, ModifyGoodsServiceDebitTimesPrice: 0 })
  const tenFor = (total: number) => ({
    ...{ Consume: total, GoodsID: [item.GoodsID], GoodsQty: [10], GoodsOrderIdx: [1] },
    ...{ GoodsTotal: [total], GoodsConsume: [total] },
  })
  // 85 per cent of 9.99 is 8.4915, rounded to 8.49 for a piece and 84.90 for ten. Rounding only
  // the sum would ask for 84.92. 80 is below what rounding can explain, so it needs the right to
  // change prices.
  expect((await consume(tenFor(80))).message).toContain('change a price')
  expect(await consume(tenFor(84.9))).toMatchObject({ success: true })
})

it('sells a parked package at the price of the day on which it was parked', async () => {
  const { books, consume, park } = await cardHolder()
  const [product] = books.packageProducts
  const { CardID } = product!
  product!.SalePrice = 60
  Object.assign(books.employees[0]!, { RoleID: ROLE.technician, ModifyGoodsServiceDebitTimesPrice: 0 })
  // The parked order keeps the agreed price of 60 in this text, under a key made of `times_` and
  // the package's id. The name hides the global `JSON` for the rest of the test.
  const JSON = writeEscapedJson({ data: { [`times_${CardID}`]: { price: 60 } } })
  const { PaperNO: MakeOrder_PaperNO } = (await park({ JSON })).data
  // With the catalogue now at 80, 60 passes only if the post names the parked order.
  product!.SalePrice = 80
  const form = {
    Consume: 60,
    TimesID: [CardID],
    TimesQty: [1],
    TimesOrderIdx: [1],
    TimesTotal: [60],
    TimesConsume: [60],
  }
  expect((await consume(form)).message).toContain('change a price')
  expect((await consume({ ...form, MakeOrder_PaperNO })).message).toBe('')
})

const all = { CardIdx: 1, Type: 29, ContentID: 'Project', Discount: 90, DiscountType: 1 }
const category = { ...all, Type: 28, ContentID: 'hair', Discount: 80 }

// A narrower benefit goes before a wider one: the service, then its category, then everything.
// `DiscountType` 1 takes a percentage, so 90 turns 100 into 90, while 2 sets the price itself. A
// benefit of another tier or of 0 per cent leaves the full 100.
it.each<[string, PurchaseBenefit[], number]>([
  ['all services', [all], 90],
  ['its category', [all, category], 80],
  ['the service itself', [all, category, { ...all, Type: 2, ContentID: 'cut', Discount: 35, DiscountType: 2 }], 35],
  ['another tier', [{ ...all, CardIdx: 2 }], 100],
  ['0 per cent', [{ ...all, Discount: 0 }], 100],
])('prices a service of 100 by a benefit for %s', (_, benefits, Price) => {
  const { data } = exampleShop()
  data.cardProducts[0]!.benefits = benefits
  const card = { MemberID: 'M1', CardID: 'gold', CardIdx: 1, Amount: 0, CreateDate: '', LastDay: '' }
  expect(termsFor(data, card, { kind: 'service', id: 'cut', CateNO: 'hair', SalePrice: 100 })).toMatchObject({ Price })
})
