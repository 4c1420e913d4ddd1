/*
 * Reads and saves the cards that members top up, and lists what their discounts can apply to.
 * Saving turns posted columns into tiers, gifts and benefits, checks them and only then writes to
 * the merchant's data; reading does the reverse and adds names and prices from the catalogue. A
 * tree of items, categories and roots serves both the editor's choice and the lookup of names.
 * Benefits point to tiers by `CardIdx`, so these numbers must keep their meaning after a tier is
 * removed.
 */
import type { CardProductRow, DebitCardProduct } from '@/catalogue/cards/cardProducts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { CATEGORY, SALE, type CardProduct, type MerchantData, type SaleTag } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { categoryOfType } from './categories'
import { GOODS_TERMS, postedGoods, postedServices, SERVICE_TERMS, withGoodsNames, withServiceNames } from './contents'
import { categoryName, findProduct, findProductToDelete, listProducts, refuseNegative, saleTag } from './products'

/** A thing, a category or everything of a kind: what a card can reduce. */
interface BenefitNode {
  id: string
  /** "#" above a root. */
  parent: string
  text: string
  /** 1 goods, 2 services, 3 packages. */
  CateType: 1 | 2 | 3
  /** The same for one item; 18, 28, 38 a category; 19, 29, 39 everything. */
  ContentType: number
  /**
   * Set for items only; categories and roots have no price.
   */
  Price?: number
}

function treeOf(data: MerchantData, CateType: 1 | 2 | 3, states: SaleTag[] = [SALE.on]): BenefitNode[] {
  const isChina = data.merchant.RegisterCountry === 'CN'
  const root = {
    1: { id: 'Goods', text: isChina ? '全部商品' : 'All products' },
    2: { id: 'Project', text: isChina ? '全部服务' : 'All services' },
    3: { id: 'Times', text: isChina ? '全部次卡' : 'All session packages' },
  }[CateType]
  // Functions, so that only the list of the chosen kind is built.
  const items = {
    1: () => data.goods.map((item) => ({ ...item, id: item.GoodsID, text: item.GoodsDesc })),
    2: () => data.services.map((item) => ({ ...item, id: item.ProjectID, text: item.ProjectDesc })),
    3: () =>
      data.packageProducts.map((item) => ({ ...item, id: item.CardID, text: item.CardDesc, Price: item.SalePrice })),
  }[CateType]()
  // `ContentType` is derived from the kind: for services the root gets 2 * 10 + 9 = 29, a category
  // 28 and a single service 2.
  return [
    { ...root, parent: '#', CateType, ContentType: CateType * 10 + 9 },
    ...data.categories
      .filter(({ Type }) => Type === CateType)
      .map(({ CateNO, CateDesc }) => ({
        id: CateNO,
        parent: root.id,
        text: CateDesc,
        CateType,
        ContentType: CateType * 10 + 8,
      })),
    ...items
      .filter(({ SaleTag }) => states.includes(SaleTag))
      .map(({ id, CateNO, text, Price }) => ({ id, parent: CateNO, text, CateType, ContentType: CateType, Price })),
  ]
}

// The reply puts services before goods, although their `CateType` numbers are the other way round.
answerObject('APP_V2MDebit_Select', 'staff', (_parameters, data) => ({
  $1: treeOf(data, 2),
  $2: treeOf(data, 1),
  $3: treeOf(data, 3),
}))

const findCard = ({ cardProducts }: MerchantData, CardID: unknown) =>
  findProduct(cardProducts, (card) => isSame(card.CardID, CardID))

answerQuery<CardProductRow>('APP_V2MDebitCard', 'staff', ({ Tag }, data) =>
  listProducts(data, data.cardProducts, Tag).map(({ CardID, CardDesc, CateNO, CateDesc }) => ({
    CardID,
    CardDesc,
    CateNO,
    CateDesc,
  })),
)

const isOffered = (tiers: CardProduct['tiers'], row: { CardIdx: number }) =>
  tiers.some(({ CardIdx }) => CardIdx === row.CardIdx)

/**
 * The highest tier number used so far. With `LastCardIdx` 5 and only tiers 1 and 2 left it is 5,
 * so a new tier numbered 6 doesn't meet discounts that were kept for an old one.
 */
const lastIdxOf = ({ LastCardIdx = 0, tiers }: Pick<CardProduct, 'LastCardIdx' | 'tiers'>) =>
  Math.max(LastCardIdx, ...tiers.map(({ CardIdx }) => CardIdx))

answerObject<DebitCardProduct>('APP_V2MDebitCard', 'staff', ({ CardID }, data) => {
  const { tiers, giftServices, giftGoods, benefits, ...card } = findCard(data, CardID)
  const nodes = ([1, 2, 3] as const).flatMap((type) => treeOf(data, type, [SALE.on, SALE.off]))
  return {
    ...card,
    CateDesc: categoryName(data, card.CateNO),
    LastCardIdx: lastIdxOf({ ...card, tiers }),
    $1: tiers,
    $2: withServiceNames(data, giftServices),
    $3: withGoodsNames(data, giftGoods),
    // Items that are off sale keep their discount, or saving the card would drop it. Deleted ones don't.
    $4: benefits.flatMap((benefit) => {
      const node = nodes.find(({ id }) => id === benefit.ContentID)
      // Benefits of removed tiers stay stored but aren't sent, so the editor doesn't see them.
      // `saveCard` therefore has to carry them over by itself.
      if (!node || !isOffered(tiers, benefit)) return []
      return [{ ...benefit, CateNO: node.parent, ContentDesc: node.text, ContentPrice: node.Price ?? 0 }]
    }),
  }
})

function contentsOf(form: Parameters): Pick<CardProduct, 'tiers' | 'giftServices' | 'giftGoods' | 'benefits'> {
  const tiers = ['CardIdx', 'SalePrice', 'GiveAmount', 'SaleCommission', 'SaleCommissionType', 'GVWorkCommissionType']
  const benefits = ['CardIdx', 'ContentID', 'Type', 'Discount', 'DiscountType']
  // The posted names differ from the stored ones: `CardDtl_SalePrice` becomes `CardSalePrice`, for
  // example. The columns belong together by position, so entries with the same index form one tier
  // or benefit.
  return {
    tiers: rowsOf(form, tiers, 'CardDtl_').map((tier) => ({
      CardIdx: numberOf(tier.CardIdx),
      CardSalePrice: numberOf(tier.SalePrice),
      CardGiveAmount: numberOf(tier.GiveAmount),
      GiveAmountWorkCommissionType: tier.GVWorkCommissionType,
      CardSaleCommission: numberOf(tier.SaleCommission),
      CardSaleCommissionType: tier.SaleCommissionType,
    })),
    benefits: rowsOf(form, benefits, 'CardDtlContent_').map(({ CardIdx, ContentID, Type, Discount, DiscountType }) => ({
      CardIdx: numberOf(CardIdx),
      ContentID: String(ContentID),
      Type: numberOf(Type),
      Discount: numberOf(Discount),
      DiscountType: numberOf(DiscountType),
    })),
    giftServices: postedServices(
      form.GiveProject_ProjectID,
      rowsOf(form, [...SERVICE_TERMS, 'CardIdx'], 'GiveProject_'),
    ),
    giftGoods: postedGoods(form.GiveGoods_GoodsID, rowsOf(form, [...GOODS_TERMS, 'CardIdx'], 'GiveGoods_')),
  }
}

function saveCard(form: Parameters, data: MerchantData) {
  const { UpdateFlag, CardID, CardDesc, CateNO, FirstConsumeDate } = form
  const contents = contentsOf(form)
  const { tiers, benefits } = contents
  if (!CardDesc || !tiers.length) throw new Refusal('The card needs a name and an amount to top up.')
  // Three options of 50, 100 and 50 leave two distinct amounts, which is fewer than three.
  const amounts = new Set(tiers.map(({ CardSalePrice }) => CardSalePrice))
  if (amounts.size < tiers.length) throw new Refusal('Two top-up options have the same amount.')
  refuseNegative([
    ...tiers.flatMap((tier) => [tier.CardSalePrice, tier.CardGiveAmount, tier.CardSaleCommission]),
    ...benefits.map(({ Discount }) => Discount),
  ])
  // Only percentages have this limit: with `DiscountType` 2 the discount is a price, which may
  // well be above 100.
  if (benefits.some(({ Discount, DiscountType }) => DiscountType === 1 && Discount > 100)) {
    throw new Refusal('A percentage is above 100.')
  }
  const edited = { CardDesc, ...categoryOfType(data, CateNO, CATEGORY.cards), FirstConsumeDate, ...contents }
  // Anything but `U` adds a card here; the caller has handled `ChangeTag` and `D` before.
  if (UpdateFlag !== 'U') {
    data.cardProducts.push({ CardID: newID(data, 'C'), SaleTag: SALE.on, ...edited })
    return
  }
  const card = findCard(data, CardID)
  // Members who have bought a tier keep its discounts when the tier is removed.
  const kept = card.benefits.filter((benefit) => !isOffered(tiers, benefit))
  // This has to be read before the assignment below replaces the old tiers. Going from tiers 1 and
  // 2 to tier 1 alone keeps 2 as the last number.
  const LastCardIdx = Math.max(lastIdxOf(card), lastIdxOf({ tiers }))
  // The posted benefits replace the old ones of all tiers that are still offered; `kept` adds
  // those of the removed tiers.
  Object.assign(card, edited, { LastCardIdx, benefits: [...benefits, ...kept] })
}

answerPost('APP_V2MDebitcardModify', 'manager', (form, data) => {
  const { UpdateFlag, CardID } = form
  if (UpdateFlag === 'ChangeTag') findCard(data, CardID).SaleTag = saleTag(form.Tag)
  else if (UpdateFlag === 'D') {
    // The card is only marked, not taken out of the list, so a repeated deletion can still find
    // it.
    findProductToDelete(data.cardProducts, (card) => isSame(card.CardID, CardID)).SaleTag = SALE.deleted
  } else saveCard(form, data)
})
