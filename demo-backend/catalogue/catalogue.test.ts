/*
 * Runs the catalogue's editors through a test client: a record that is read, posted back and read
 * again has to match, and refused changes must leave no trace. Each test starts signed in to the
 * beauty account; some switch to the clothing account, whose goods have variants. Lists in a reply
 * are rows, while the posts expect columns, so a helper turns one into the other. A few tests
 * reach into the books behind the client to prepare or look up data.
 */
import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import type { Parameters } from '../server'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

let client: TestClient
beforeEach(async () => {
  client = new TestClient()
  await client.signIn(accounts.beauty.owner)
})

/** Rows as the editors post them: one list for each field. */
const columns = (prefix: string, rows: Parameters[], fields: string[], names: Record<string, string> = {}) =>
  Object.fromEntries(fields.map((field) => [prefix + (names[field] ?? field), rows.map((row) => row[field])]))

/**
 * Goods need only these fields. `SERVICE` adds those for services, and both lists serve the gifts
 * on cards as well as the contents of packages.
 */
const TERMS = ['GroupNO', 'NumberEnabled', 'Number', 'EndDaysEnabled', 'EndDays', 'EndDaysType']
const USES = ['LENumber', 'LEWorkCommission', 'LEWorkCommissionType', 'GEEnabled', 'GENumber', 'GEWorkCommission']
const SERVICE = [...TERMS, ...USES, 'GEWorkCommissionType', 'ExtWorkCommission']

it('keeps a card as it was when it is saved unchanged', async () => {
  for (const { CardID } of await client.rows('APP_V2MDebitCard', { Tag: 0 })) {
    const card = (await client.object('APP_V2MDebitCard', { CardID })).data
    expect(card.$1.length).toBeGreaterThan(0)
    // The record is posted back with its lists turned into columns. The tier fields are renamed on
    // the way, because reading calls a field `CardSalePrice` and saving expects
    // `CardDtl_SalePrice`.
    const saved = await client.post('APP_V2MDebitcardModify', {
      ...card,
      UpdateFlag: 'U',
      ...columns(
        'CardDtl_',
        card.$1,
        [
          'CardIdx',
          'CardSalePrice',
          'CardGiveAmount',
          'CardSaleCommission',
          'CardSaleCommissionType',
          'GiveAmountWorkCommissionType',
        ],
        {
          CardSalePrice: 'SalePrice',
          CardGiveAmount: 'GiveAmount',
          CardSaleCommission: 'SaleCommission',
          CardSaleCommissionType: 'SaleCommissionType',
          GiveAmountWorkCommissionType: 'GVWorkCommissionType',
        },
      ),
      ...columns('CardDtlContent_', card.$4, ['CardIdx', 'ContentID', 'Type', 'Discount', 'DiscountType']),
      ...columns('GiveProject_', card.$2, ['CardIdx', 'ProjectID', ...SERVICE]),
      ...columns('GiveGoods_', card.$3, ['CardIdx', 'GoodsID', ...TERMS]),
    })
    expect(saved.success).toBe(true)
    expect((await client.object('APP_V2MDebitCard', { CardID })).data).toEqual(card)
  }
})

it('keeps a package as it was when it is saved unchanged', async () => {
  for (const { CardID } of await client.rows('APP_V2MTimes', { Tag: 0 })) {
    const product = (await client.object('APP_V2MTimes', { CardID })).data
    const saved = await client.post('APP_V2MTimesModify', {
      ...product,
      UpdateFlag: 'U',
      ProjectID: product.$1.map((row: Parameters) => row.ProjectID),
      GoodsID: product.$2.map((row: Parameters) => row.GoodsID),
      ...columns('Project_', product.$1, SERVICE),
      ...columns('Goods_', product.$2, TERMS),
    })
    expect(saved.success).toBe(true)
    // This comparison is looser than the one for cards: the reply may have more fields than
    // before, but none of the earlier ones may change.
    expect((await client.object('APP_V2MTimes', { CardID })).data).toMatchObject(product)
  }
})

it('changes only what an editor sends, and keeps goods off sale apart', async () => {
  const [{ GoodsID }] = (await client.rows('APP_V2MGoods', { Tag: 0 })) as [Parameters]
  const before = (await client.object('APP_V2MGoods', { GoodsID })).data
  // The price is sent alone and as text. It is stored as the number 12.5 and shows up in
  // `SaleSkuAttr_DefaultPrice` too, while the other fields keep their values.
  await client.post('APP_V2MGoodsModify', { UpdateFlag: 'U', GoodsID, Price: '12.50' })
  await client.post('APP_V2MGoodsModify', { UpdateFlag: 'ChangeTag', GoodsID, Tag: 1 })
  const after = (await client.object('APP_V2MGoods', { GoodsID })).data
  expect(after).toEqual({ ...before, Price: 12.5, SaleSkuAttr_DefaultPrice: 12.5, SaleTag: 1 })
  const isListed = async (Tag: number) =>
    (await client.rows('APP_V2MGoods', { Tag })).some((row) => row.GoodsID === GoodsID)
  // `Tag` 0 lists what is on sale and 1 what is off sale, so the product has moved from one list
  // to the other.
  expect([await isListed(0), await isListed(1)]).toEqual([false, true])
})

it('lets no two products have the same barcode', async () => {
  await client.signIn(accounts.clothing.owner)
  const goods = await client.rows('APP_V2MGoods', { Tag: 0 })
  const variant = goods.find((row) => row.MainGoodsID)!
  // Three products of the variant's category, none a variant itself, play three states: one stays
  // on sale, one is taken off and one is deleted.
  const [onSale, offSale, deleted] = goods.filter((row) => !row.MainGoodsID && row.CateNO === variant.CateNO)
  await client.post('APP_V2MGoodsModify', { UpdateFlag: 'ChangeTag', GoodsID: offSale!.GoodsID, Tag: 1 })
  await client.post('MerchantGoodsDel', { GoodsID: deleted!.GoodsID })

  const added = { UpdateFlag: 'I', GoodsDesc: 'Scarf', CateNO: variant.CateNO, SubmitNO: 'scarf' }
  const edited = { ...onSale, UpdateFlag: 'U' }
  // Puts a blank after the first six digits, so 12345678 becomes 123456 78. The barcode still has
  // to count as the same.
  const spaced = String(onSale!.Barcode).replace(/(\d{6})/, '$1 ')
  const refusal = (row: Parameters | undefined) => `${row!.GoodsDesc} has this barcode already`
  // The rows run in order and build on each other: a deleted product gives its barcode free,
  // `scarf` then takes it, the same `SubmitNO` counts as a retry and not as a second product, and
  // another `SubmitNO` is refused. Empty barcodes don't clash, nor does a product with itself.
  for (const [form, Barcode, message] of [
    [added, spaced, `${refusal(onSale)}.`],
    [added, variant.Barcode, `${refusal(variant)}.`],
    [added, offSale!.Barcode, `${refusal(offSale)}, but is off sale. Put it on sale again.`],
    [added, deleted!.Barcode, ''],
    [added, deleted!.Barcode, ''], // a retry
    [{ ...added, SubmitNO: 'second scarf' }, deleted!.Barcode, 'Scarf has this barcode already.'],
    [{ ...added, SubmitNO: 'third scarf' }, '', ''],
    [{ ...added, SubmitNO: 'fourth scarf' }, '', ''],
    [edited, onSale!.Barcode, ''],
    [edited, variant.Barcode, `${refusal(variant)}.`],
  ] as const) {
    const reply = await client.post('APP_V2MGoodsModify', { ...form, Barcode })
    // Flag and barcode stand on both sides so that a failure shows which row it came from.
    expect([form.UpdateFlag, Barcode, reply.success ? '' : reply.message]).toEqual([form.UpdateFlag, Barcode, message])
  }
  const scarves = (await client.rows('APP_V2MGoods', { Tag: 0 })).filter(({ GoodsDesc }) => GoodsDesc === 'Scarf')
  // The accepted additions are `scarf`, its retry, `third scarf` and `fourth scarf`. The retry
  // adds nothing, which makes three.
  expect(scarves).toHaveLength(3)
})

it('still changes goods that have shared a barcode for long', async () => {
  const { MerchantNO } = (await client.signIn(accounts.beauty.owner)).data
  const { goods } = worldOf(`demo_world=${client['world']}`).merchants.get(MerchantNO)!
  const [first, second] = goods
  // Set straight in the books, since a post would refuse to give the second product this barcode.
  second!.Barcode = first!.Barcode
  for (const { GoodsID, GoodsDesc, Barcode, CateNO } of [first!, second!]) {
    // The shared barcode is posted along unchanged, and this must not stop the change of the
    // price.
    const form = { UpdateFlag: 'U', GoodsID, GoodsDesc, Barcode, CateNO, Price: 7 }
    expect(await client.post('APP_V2MGoodsModify', form)).toMatchObject({ success: true })
  }
  expect([first!.Price, second!.Price]).toEqual([7, 7])
})

it('sells goods as they are once all their variants are deleted', async () => {
  await client.signIn(accounts.clothing.owner)
  const goods = await client.rows('APP_V2MGoods', { Tag: 0 })
  const { MainGoodsID } = goods.find((row) => row.MainGoodsID)!
  const isSold = async () =>
    (await client.object('App_V2OutsiderSG')).data.$2.some(({ GoodsID }: Parameters) => GoodsID === MainGoodsID)
  // A product with variants isn't sold itself. It is offered again once the last of them is
  // deleted.
  expect(await isSold()).toBe(false)
  for (const variant of goods.filter((row) => row.MainGoodsID === MainGoodsID)) {
    await client.post('MerchantGoodsDel', { GoodsID: variant.GoodsID })
  }
  expect(await isSold()).toBe(true)
})

it('deletes no category that still holds something', async () => {
  const [goods] = await client.rows('APP_V2MGoods', { Tag: 0 })
  expect((await client.post('GoodsCateDel', { CateNO: goods!.CateNO })).success).toBe(false)
})

it.each([
  { list: 'APP_V2MGoods', modify: 'APP_V2MGoodsModify', otherType: 2 },
  { list: 'APP_V2MService', modify: 'APP_V2MServiceModify', otherType: 1 },
])('$modify refuses a category of another kind and a negative price', async ({ list, modify, otherType }) => {
  const before = await client.rows(list, { Tag: 0 })
  const [{ CateNO }] = (await client.rows('APP_V2MCate', { Type: otherType })) as [Parameters]
  const form = { ...before[0], UpdateFlag: 'U' }
  expect((await client.post(modify, { ...form, CateNO })).message).toMatch(/something else/)
  expect((await client.post(modify, { ...form, Price: -1 })).message).toMatch(/below 0/)
  expect(await client.rows(list, { Tag: 0 })).toEqual(before)
})

it('refuses a card that charges more than the price', async () => {
  const [card] = (await client.rows('APP_V2MDebitCard', { Tag: 0 })) as [Parameters]
  // 900 per cent of a price is nine times as much. Type 19 with `Goods` stands for all products,
  // here on tier 1.
  const benefit = { CardIdx: ['1'], ContentID: ['Goods'], Type: [19], Discount: [900], DiscountType: [1] }
  const { message } = await client.post('APP_V2MDebitcardModify', {
    ...{ ...card, UpdateFlag: 'U', CardDtl_CardIdx: [1], CardDtl_SalePrice: [50] },
    ...Object.fromEntries(Object.entries(benefit).map(([name, values]) => [`CardDtlContent_${name}`, values])),
  })
  expect(message).toMatch(/above 100/)
})

it.each([
  { record: 'APP_V2MDebitCard', modify: 'APP_V2MDebitcardModify', remove: 'APP_V2MDebitcardModify', otherType: 3 },
  { record: 'APP_V2MTimes', modify: 'APP_V2MTimesModify', remove: 'MerchantCardDel', otherType: 4 },
])('$modify refuses bad fields, and a deletion can be repeated', async ({ record, modify, remove, otherType }) => {
  const [row] = (await client.rows(record, { Tag: 0 })) as [Parameters]
  const [{ CateNO }] = (await client.rows('APP_V2MCate', { Type: otherType })) as [Parameters]
  const [{ GoodsID }] = (await client.rows('APP_V2MGoods', { Tag: 0 })) as [Parameters]
  // One form serves both editors: the tier columns are what a card needs, and `GoodsID` gives a
  // package its contents. In the same way the negative value below is sent under both names.
  const form = { ...row, UpdateFlag: 'U', CardDtl_CardIdx: [1], CardDtl_SalePrice: [50], GoodsID: [GoodsID] }
  expect((await client.post(modify, { ...form, CateNO })).message).toMatch(/something else/)
  expect((await client.post(modify, { ...form, SalePrice: -1, CardDtl_GiveAmount: [-1] })).message).toMatch(/below 0/)

  const deletion = { UpdateFlag: 'D', CardID: row.CardID }
  expect((await client.post(remove, deletion)).success).toBe(true)
  expect((await client.post(remove, deletion)).success).toBe(true)
  expect(await client.rows(record, { Tag: 0 })).not.toContainEqual(row)
})

it('leaves a member the discounts of a tier that is removed', async () => {
  const [row] = (await client.rows('APP_V2MDebitCard', { Tag: 0 })) as [Parameters]
  // Tier numbers double as top-up amounts, which keeps the amounts distinct, as saving requires.
  // Each tier gets 70 per cent on all services.
  const saveTiers = (numbers: number[]) =>
    client.post('APP_V2MDebitcardModify', {
      ...row,
      UpdateFlag: 'U',
      CardDtl_CardIdx: numbers,
      CardDtl_SalePrice: numbers,
      CardDtlContent_CardIdx: numbers,
      CardDtlContent_ContentID: numbers.map(() => 'Project'),
      CardDtlContent_Type: numbers.map(() => 29),
      CardDtlContent_Discount: numbers.map(() => 70),
      CardDtlContent_DiscountType: numbers.map(() => 1),
    })
  const { MerchantNO } = (await client.signIn(accounts.beauty.owner)).data
  const { memberCards } = worldOf(`demo_world=${client['world']}`).merchants.get(MerchantNO)!
  const { MemberID, CardIdx } = memberCards.find(({ CardID }) => CardID === row.CardID)!
  // The member's tier is first offered with its discount, and `cards` records what the member has
  // then. The second save drops that tier.
  await saveTiers([CardIdx, 9])
  const cards = await client.rows('APP_MemberDebitCard', { MemberID })

  await saveTiers([9])
  expect(await client.rows('APP_MemberDebitCard', { MemberID })).toEqual(cards)
  // The discount of the old tier is still stored for the member, but the editor gets only the one
  // for tier 9.
  expect((await client.object('APP_V2MDebitCard', row)).data.$4).toMatchObject([{ CardIdx: 9 }])
})
