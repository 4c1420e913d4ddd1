/*
 * Fills a merchant's catalogue from a seed chosen by country and trade. Seeds refer to services,
 * goods and options by name, and the functions here turn those names into the IDs of rows written
 * earlier. That fixes the order: follow-up templates before services, option templates before
 * goods, goods before combos, and both services and goods before the cards and packages that
 * contain them. The units are collected last, when all goods are there.
 */
import { writeEncodedList } from '@/core/values/percentEscape'
import { multiply, sum } from '../amounts'
import {
  CATEGORY,
  type Category,
  type CommissionType,
  type ContentTerms,
  type Goods,
  type MerchantData,
  type ServiceTerms,
  type Trade,
} from '../model'
import { newGoods } from '../catalogue/newGoods'
import { newID } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import type { Random } from '../random'
import { beauty } from './catalogues/beauty'
import { bistro } from './catalogues/bistro'
import { carCare } from './catalogues/carCare'
import { clothing } from './catalogues/clothing'
import { homeShop } from './catalogues/homeShop'
import { pets } from './catalogues/pets'
import { restaurant } from './catalogues/restaurant'
import { salon } from './catalogues/salon'
import { training } from './catalogues/training'
import type { CatalogueSeed, ContentSeed, OptionSeed } from './catalogues/types'
import type { SeedContext } from './context'

/**
 * A trade may be in one table and not in the other, and the same trade may have a different seed
 * in each.
 */
const inChina: Partial<Record<Trade, CatalogueSeed>> = { mei: beauty, canyin: restaurant, pet: pets, qmei: carCare }
const abroad: typeof inChina = { lingshou: homeShop, mei: salon, canyin: bistro, fuzhuang: clothing, jiaopei: training }

/**
 * Finds or creates a category, so that callers can pass the name for each row without making
 * duplicates. The same name under another `Type` is a separate category, and `OrderIdx` counts
 * within the type. `RemindDay` matters only on creation.
 */
function categoryNO(data: MerchantData, Type: number, CateDesc: string, RemindDay = 0) {
  const known = data.categories.find((category) => category.Type === Type && category.CateDesc === CateDesc)
  if (known) return known.CateNO
  const OrderIdx = data.categories.filter((category) => category.Type === Type).length + 1
  const category: Category = { CateNO: newID(data, 'K'), CateDesc, Type, StoreID: '', RemindDay, OrderIdx }
  data.categories.push(category)
  return category.CateNO
}

/** Most work counts in full as performance; some is paid in cash, by the piece or by the money. */
function commissionOf(random: Random): [rate: number, type: CommissionType, asked: number] {
  // One draw settles all three values, so rate, type and the rate for requested staff always
  // belong together. The shares are 70, 20 and 10 percent.
  const draw = random.next()
  if (draw < 0.7) return [100, 4, 100]
  return draw < 0.9 ? [30, 2, 35] : [15, 1, 20]
}

/** A code of the range that shops use for their own goods, with its check digit. */
function barcodeOf(ID: string) {
  // Expects an ID of one letter and at most ten digits, which gives twelve digits here and
  // thirteen with the check digit.
  const digits = `20${ID.slice(1).padStart(10, '0')}`
  // Digits weigh 1 and 3 in turn, as in EAN-13. `G12` gives 200000000012, a total of 2 + 1 + 6 = 9
  // and so the check digit 1. The outer remainder below turns a 10 into 0 when the total is a
  // multiple of ten.
  const weighted = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0)
  return `${digits}${(10 - (weighted % 10)) % 10}`
}

/**
 * Returns the very object that is now in `data.goods`, so callers can go on setting fields after
 * the call.
 */
function addGoods(data: MerchantData, given: Pick<Goods, 'GoodsDesc' | 'CateNO' | 'Price' | 'Url0'>) {
  const goods = newGoods(data, given)
  goods.GoodsNO = goods.GoodsID.replace('G', 'SP')
  goods.Barcode = barcodeOf(goods.GoodsID)
  data.goods.push(goods)
  return goods
}

const groupOf = ({ name, buyType, prices }: OptionSeed) => ({
  name,
  buyType,
  item: Object.entries(prices).map(([label, value]) => ({ label, value })),
})

/** Writes the templates' options onto the goods, as the app does when a template is linked. */
function linkOptions(data: MerchantData, goods: Goods, options: OptionSeed[]) {
  // The templates must already be in `data`; a name without a template fails here.
  const numbers = options.map(
    ({ name }) => data.saleOptionTemplates.find(({ SkuTemplateDesc }) => SkuTemplateDesc === name)!.SkuTemplateNO,
  )
  const groups = options.map(groupOf)
  goods.SaleSkuAttrTemplateNO = writeEncodedList(numbers)
  goods.SaleSkuAttrJSON = writeEncodedList(groups)
  // Only groups with `buyType` 2 count towards the default price, each with its first choice. A
  // salad at 9.5 whose first dressing costs 0 stays at 9.5, and a burger with extras of `buyType`
  // 4 stays at 17.
  const chosen = groups.filter(({ buyType }) => buyType === 2).map(({ item }) => item[0]!.value)
  goods.SaleSkuAttr_DefaultPrice = sum(goods.Price, ...chosen)
  for (const { name, item } of groups) {
    for (const { label, value } of item) {
      data.saleOptions.push({ GoodsID: goods.GoodsID, SaleSkuName: `${name}=${label}`, SaleSkuPrice: value })
    }
  }
}

function seedServices(data: MerchantData, { services }: CatalogueSeed, random: Random) {
  // Taken by position: for `followUp` to be the template that `seedFollowUps` appends, exactly one
  // must have been there before it.
  const [noFollowUp, followUp] = data.trackTemplates
  // A service needs a price above this to get the follow-up: in China 158 does, 128 does not.
  const smallPrice = data.merchant.RegisterCountry === 'CN' ? 150 : 20
  for (const [category, items] of Object.entries(services)) {
    const CateNO = categoryNO(data, CATEGORY.services, category, random.pick([21, 28, 30, 45]))
    for (const [ProjectDesc, Price, Minute, extras] of items) {
      const [WorkCommission, WorkCommissionType, AssignWorkCommission] = commissionOf(random)
      // A first visit costs half from a price of 60 on, so 268 becomes 134, while 39 stays 39.
      // Work under 30 minutes gets `IsReserve` 0.
      data.services.push({
        ProjectID: newID(data, 'P'),
        ProjectDesc,
        CateNO,
        Price,
        FirstPrice: Price < 60 ? Price : Math.round(Price / 2),
        WorkCommission,
        WorkCommissionType,
        AssignWorkCommission,
        AssignWorkCommissionType: WorkCommissionType,
        TrackTemplateID: (Price > smallPrice ? followUp : noFollowUp)?.TrackTemplateID ?? '',
        CalcATV: 1,
        IsReserve: Minute >= 30 ? 1 : 0,
        Minute,
        SaleTag: extras?.offSale ? 1 : 0,
        OrderIdx: data.services.length + 1,
      })
    }
  }
}

function seedGoods(data: MerchantData, { goods, options = [], combos }: CatalogueSeed, random: Random) {
  // Comes before the goods because `linkOptions` looks these templates up by name.
  for (const option of options) {
    data.saleOptionTemplates.push({
      SkuTemplateNO: newID(data, 'O'),
      SkuTemplateDesc: option.name,
      SkuAttrJSON: writeEncodedList([groupOf(option)]),
    })
  }
  for (const [category, items] of Object.entries(goods)) {
    const CateNO = categoryNO(data, CATEGORY.goods, category)
    for (const [GoodsDesc, Price, drawing, extras = {}] of items) {
      // Drawn once per item, so its variants share the picture.
      const Url0 = pictureUrl(drawing, random.int(0, 35) * 10)
      const item = addGoods(data, { GoodsDesc, CateNO, Price, Url0 })
      if (extras.unit) item.SpecType = extras.unit
      if (extras.offSale) item.SaleTag = 1
      // Consumables also get the `SaleTag` of goods that are off sale.
      if (extras.consumable) Object.assign(item, { IsConsumable: 1, SaleTag: 1 })
      if (extras.keeps) Object.assign(item, { BatchManageTag: 1, ExpireManageTag: 1, ShelfLifeDays: extras.keeps })
      // Some goods show a higher earlier price, rounded up: 158 becomes 190.
      if (random.chance(0.15)) item.OrigPrice = Math.ceil(Price * 1.2)
      // The groups follow the order of the seed's `options`, not the order in which the item names
      // them.
      const own = options.filter(({ name }) => extras.options?.includes(name))
      if (own.length) linkOptions(data, item, own)
      if (!extras.variants) continue
      const { attribute, prices } = extras.variants
      item.SkuAttrJSON = writeEncodedList([{ name: attribute, item: Object.keys(prices).map((label) => ({ label })) }])
      // Each variant is a row of its own with its own ID, barcode and price, tied to the main item
      // by `MainGoodsID`. It takes over category, picture, unit and options, but no other extras.
      for (const [label, price] of Object.entries(prices)) {
        const variant = addGoods(data, { GoodsDesc: `${GoodsDesc} ${label}`, CateNO, Price: price, Url0 })
        Object.assign(variant, { SpecType: item.SpecType, MainGoodsID: item.GoodsID, Sku: label })
        if (own.length) linkOptions(data, variant, own)
      }
    }
  }
  // Runs after all the goods are written, since the parts of a combo are found by name.
  for (const combo of combos?.items ?? []) {
    const CateNO = categoryNO(data, CATEGORY.goods, combos!.category)
    const item = addGoods(data, {
      GoodsDesc: combo.name,
      CateNO,
      Price: combo.price,
      Url0: pictureUrl('plate', random.int(0, 35) * 10),
    })
    item.GoodsType = 100
    // The name must match exactly; an unknown one stops the seeding.
    const idOf = (name: string) => data.goods.find(({ GoodsDesc }) => GoodsDesc === name)!.GoodsID
    // An empty `GroupNO` marks a part that comes with every combo. The groups below start from the
    // same values and override what differs.
    const always = {
      ComboGoodsID: item.GoodsID,
      GroupNO: '',
      GroupDesc: '',
      Number: 1,
      Repeat: 0,
      AddPrice: 0,
    } as const
    data.comboItems.push(...combo.always.map((name) => ({ ...always, GoodsID: idOf(name) })))
    // All dishes of a choice share one `GroupNO`, and `Number` says how many to take. Only a
    // choice of more than one allows repeats, so two sides may both be fries.
    for (const [GroupDesc, { count, prices }] of Object.entries(combo.choices)) {
      const group = {
        ...always,
        GroupNO: newID(data, 'R'),
        GroupDesc,
        Number: count,
        Repeat: count > 1 ? 1 : 0,
      } as const
      const dishes = Object.entries(prices)
      data.comboItems.push(...dishes.map(([name, AddPrice]) => ({ ...group, GoodsID: idOf(name), AddPrice })))
    }
  }
}

/** The contents with their terms, services and goods apart. */
function contentsOf(data: MerchantData, contents: ContentSeed[]) {
  const services: (ServiceTerms & { ProjectID: string })[] = []
  const goods: (ContentTerms & { GoodsID: string })[] = []
  for (const { of, times, months } of contents) {
    // The two `Enabled` flags are 1 when the seed gives no number of times or months. For `times:
    // 2` without months the terms are `Number` 2 with flag 0, and `EndDays` 1 of type 4 with flag
    // 1.
    const terms: ContentTerms = {
      GroupNO: Array.isArray(of) ? newID(data, 'R') : '',
      Number: times ?? 8,
      NumberEnabled: times ? 0 : 1,
      EndDays: months ?? 1,
      EndDaysType: months ? 3 : 4,
      EndDaysEnabled: months ? 0 : 1,
      ExtWorkCommission: 0,
    }
    // The alternatives of a group share one set of terms, so the first service sets the commission.
    let price: number | undefined
    // `of` is one name or a list of alternatives, and `flat` makes a list of both. Goods are tried
    // first, so a name found in both lists counts as goods.
    for (const name of [of].flat()) {
      const service = data.services.find(({ ProjectDesc }) => ProjectDesc === name)
      const item = data.goods.find(({ GoodsDesc }) => GoodsDesc === name)
      if (item) goods.push({ ...terms, GoodsID: item.GoodsID })
      else if (service) {
        // Set once per content. For alternatives at 198 and 168 both get commissions based on 198:
        // 119 at 60 percent and 79 at 40 percent.
        price ??= service.Price
        services.push({
          ...terms,
          ProjectID: service.ProjectID,
          LENumber: 8,
          LEWorkCommission: Math.round(price * 0.6),
          LEWorkCommissionType: 3,
          GEEnabled: 1,
          GENumber: 9,
          GEWorkCommission: Math.round(price * 0.4),
          GEWorkCommissionType: 3,
        })
      } else throw new Error(`The catalogue has no "${name}".`)
    }
  }
  return { services, goods }
}

function seedCards(data: MerchantData, { cards }: CatalogueSeed) {
  for (const { name, category, tiers, services, goods, offSale } of cards) {
    // `Discount` is the percentage still to pay, so 90 means a tenth off. The set is repeated for
    // each tier below, because `payByCard` looks a benefit up by tier.
    const benefits = [
      { ContentID: 'Goods', Type: 19, Discount: goods },
      { ContentID: 'Project', Type: 29, Discount: services },
      { ContentID: 'Times', Type: 39, Discount: 100 },
    ]
    // Stays in step with `tiers`: the position plus one is the `CardIdx` that ties gifts and
    // benefits to their tier.
    const contents = tiers.map(({ gifts = [] }) => contentsOf(data, gifts))
    data.cardProducts.push({
      CardID: newID(data, 'C'),
      CardDesc: name,
      CateNO: categoryNO(data, CATEGORY.cards, category),
      FirstConsumeDate: 1,
      SaleTag: offSale ? 1 : 0,
      tiers: tiers.map(({ price, bonus }, index) => ({
        CardIdx: index + 1,
        CardSalePrice: price,
        CardGiveAmount: bonus,
        GiveAmountWorkCommissionType: 0,
        CardSaleCommission: index ? 5 : 100,
        CardSaleCommissionType: index ? 2 : 4,
      })),
      giftServices: contents.flatMap(({ services }, index) =>
        services.map((gift) => ({ ...gift, CardIdx: index + 1 })),
      ),
      giftGoods: contents.flatMap(({ goods }, index) => goods.map((gift) => ({ ...gift, CardIdx: index + 1 }))),
      benefits: tiers.flatMap((_, index) =>
        benefits.map((benefit) => ({ ...benefit, CardIdx: index + 1, DiscountType: 1 })),
      ),
    })
  }
}

function seedPackages(data: MerchantData, { packages }: CatalogueSeed) {
  const priceOf = (name: string) =>
    data.services.find(({ ProjectDesc }) => ProjectDesc === name)?.Price ??
    data.goods.find(({ GoodsDesc }) => GoodsDesc === name)?.Price
  for (const { name, category, price, contents, offSale } of packages) {
    // Values a group by its first alternative and a content without `times` as four uses. A box
    // with 3 × 198, 2 × 89 and 298 is worth 1070 and shows that beside its price of 899. Where the
    // worth is lower, as with 1180 against 1280, `OrigPrice` is the price itself.
    const worth = sum(...contents.map(({ of, times = 4 }) => multiply(priceOf([of].flat()[0]!), times)))
    data.packageProducts.push({
      CardID: newID(data, 'T'),
      CardDesc: name,
      CateNO: categoryNO(data, CATEGORY.packages, category),
      SalePrice: price,
      OrigPrice: Math.max(price, worth),
      SaleCommission: 100,
      SaleCommissionType: 4,
      CalcATV: 1,
      FirstConsumeDate: 1,
      SalePriceWorkCommissionType: 1,
      SaleTag: offSale ? 1 : 0,
      ...contentsOf(data, contents),
    })
  }
}

function seedFollowUps(data: MerchantData, { text }: SeedContext) {
  // The placeholders in brackets are spelled the same in both languages. The text for non-members
  // names the store and its phone number instead of the customer and the employee.
  const stage = (Day: number, chinese: string, english: string) => ({
    Day,
    Content: text(
      `[客户称呼]，您好！我是[品牌名称]的[员工称呼]。${chinese}`,
      `Hello [客户称呼], this is [员工称呼] from [品牌名称]. ${english}`,
    ),
    NonMemberContent: text(
      `您好！这里是[分店名称]，电话[分店电话]。${chinese}`,
      `Hello, this is [分店名称], phone [分店电话]. ${english}`,
    ),
  })
  data.trackTemplates.push({
    TrackTemplateID: newID(data, 'F'),
    TrackTemplateDesc: text('服务后回访', 'After a service'),
    Type: 2,
    stages: [
      stage(1, '昨天的[服务名称]感觉怎么样？', 'How did you like your [服务名称] yesterday?'),
      stage(
        7,
        '[服务名称]已经一周了，有任何问题随时找我。',
        'It has been a week since your [服务名称]. Just ask if you need anything.',
      ),
      stage(
        30,
        '又到了做[服务名称]的时候，帮您留个时间吗？',
        'It is time for another [服务名称]. Shall we keep a time for you?',
      ),
    ],
  })
}

export function seedCatalogue(data: MerchantData, context: SeedContext) {
  const seed = (data.merchant.RegisterCountry === 'CN' ? inChina : abroad)[context.trade]
  // A trade without a seed for this country leaves the catalogue as it was.
  if (!seed) return
  seedFollowUps(data, context)
  seedServices(data, seed, context.random)
  seedGoods(data, seed, context.random)
  seedCards(data, seed)
  seedPackages(data, seed)
  const units = new Set([
    ...data.specUnits.map(({ SpecDesc }) => SpecDesc),
    ...data.goods.map(({ SpecType }) => SpecType),
  ])
  // Rebuilds the list without duplicates, known units first. Every unit gets a new `SpecNO`, so
  // numbers given out before this are gone; goods refer to their unit by its text.
  data.specUnits = [...units].map((SpecDesc) => ({ SpecNO: newID(data, 'U'), SpecDesc, Type: 0 }))
}
