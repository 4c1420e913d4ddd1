// Selling and topping up cards, and selling packages.

import type { CardSaleForm, PackageSaleForm } from '@/cards/selling/prepaidOrder'
import type { Code } from '@/core/values/codes'
import { cents, multiply, subtract, sum } from '../amounts'
import { GOODS_TERMS, postedGoods, postedServices, SERVICE_TERMS } from '../catalogue/contents'
import { findProduct } from '../catalogue/products'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { contentsOf, giftsOf } from '../members/wallet'
import { LINE, type Content, type MerchantData } from '../model'
import { answerPost, Refusal, type Caller } from '../server'
import { itemOf, postedServers, SALE_FIELDS, sell, wholeQuantityOf } from './posted'
import { mayChange, type ContentRight } from './saleCatalogue'

const isService = ({ ContentType }: Content) => ContentType === 2

/** Reads the content that was edited for one card or package of the sale. */
function postedContents(
  data: MerchantData,
  form: CardSaleForm | PackageSaleForm,
  CardID: string,
  CardIdx = 0,
): Content[] {
  const services = rowsOf(form, [...SERVICE_TERMS, 'CardIdx'], 'Project_')
  const goods = rowsOf(form, [...GOODS_TERMS, 'CardIdx'], 'Goods_')
  const isOwn = (cards: Code[]) => (_row: unknown, index: number) => isSame(cards[index], CardID)
  const giftServices = postedServices(form.ProjectID, services).filter(isOwn(form.Project_CardID))
  const giftGoods = postedGoods(form.GoodsID, goods).filter(isOwn(form.Goods_CardID))
  const contents = giftsOf({ giftServices, giftGoods }, CardIdx)
  for (const content of contents) {
    itemOf(data, isService(content) ? 'Service' : 'Goods', content.ContentID)
    if (!Number.isInteger(content.Number) || content.Number < 0) throw new Refusal('Uses are counted in whole numbers.')
  }
  return contents
}

/** Returns the same text for two lists exactly if they give the customer the same. */
const offerOf = (contents: Content[]) =>
  contents
    .map(({ ContentID, GroupNO, Number, NumberEnabled, EndDays, EndDaysType, EndDaysEnabled }) =>
      [ContentID, GroupNO, NumberEnabled ? '' : Number, EndDaysEnabled ? '' : [EndDays, EndDaysType]].join(),
    )
    .sort()
    .join(';')

type Part =
  | `the ${'amounts' | 'gift services' | 'gift products'} of a card`
  | `the ${'price' | 'services' | 'products'} of a package`

/** Refuses a change that none of these rights allows. */
function requireAnyRight(data: MerchantData, { employee }: Caller, what: Part, ...rights: ContentRight[]) {
  if (rights.some((right) => mayChange(data, employee, right))) return
  throw new Refusal(`You may not change ${what}. If the catalogue has changed, start the sale again.`)
}

/** What a use earns is part of a service: whoever may not change the services sells them with the catalogue's credits. */
const withCredits = (
  data: MerchantData,
  { employee }: Caller,
  right: ContentRight,
  posted: Content[],
  usual: Content[],
) =>
  mayChange(data, employee, right)
    ? posted
    : [...usual.filter(isService), ...posted.filter((content) => !isService(content))]

/** Returns which kinds of content differ from the catalogue's. Opening the editor posts the content even if none does. */
function changesOf(posted: Content[], usual: Content[]) {
  const differs = (isOfKind: (content: Content) => boolean) =>
    offerOf(posted.filter(isOfKind)) !== offerOf(usual.filter(isOfKind))
  return { services: differs(isService), goods: differs((content) => !isService(content)) }
}

answerPost<CardSaleForm>('App_V2DebitCardOrderAdd', 'MemberConsume', (form, data, caller) => {
  const product = findProduct(data.cardProducts, ({ CardID }) => isSame(CardID, form.DebitCardID))
  const tier = product.tiers.find(({ CardIdx }) => isSame(CardIdx, form.DebitCardIdx))
  if (!tier) throw new Refusal('This is not in the catalogue any more.')
  const { CardID, CardDesc } = product
  const { CardIdx } = tier

  const SalePrice = cents(numberOf(form.SalePrice))
  const GiveAmount = cents(numberOf(form.GiveAmount))
  if (GiveAmount < 0) throw new Refusal('An amount is below zero.')
  if (SalePrice !== tier.CardSalePrice || GiveAmount !== tier.CardGiveAmount) {
    requireAnyRight(data, caller, 'the amounts of a card', 'ModifyDebitCardAmount')
  }

  const contents = numberOf(form.IsCustom) ? postedContents(data, form, CardID, CardIdx) : undefined
  const usual = giftsOf(product, CardIdx)
  const changed = contents && changesOf(contents, usual)
  if (changed?.services) requireAnyRight(data, caller, 'the gift services of a card', 'ModifyDebitCardGiveService')
  if (changed?.goods) requireAnyRight(data, caller, 'the gift products of a card', 'ModifyDebitCardGiveGoods')

  const line: NewLine = {
    Type: LINE.topUp,
    RelContentID: CardID,
    RelContentName: CardDesc,
    CardID,
    CardIdx,
    SalePrice,
    GiveAmount,
    Arrears: cents(numberOf(form.Arrear)),
    Memo: form.Memo ?? '',
    contents: contents && withCredits(data, caller, 'ModifyDebitCardGiveService', contents, usual),
    servers: postedServers(data, rowsOf(form, ['ID', 'SaleCommission', 'SaleCommissionType'], 'Employee')),
  }
  return { OrderPaperNO: sell(data, caller, form, [line], { anyDate: true }).PaperNO }
})

const packagesIn = (form: PackageSaleForm) =>
  rowsOf(form, ['ID', 'Qty', 'Total', 'Arrear', 'Extracharge', 'Memo', 'OrderIdx'], 'Times')
type PostedPackage = ReturnType<typeof packagesIn>[number]

function packageLine(
  data: MerchantData,
  caller: Caller,
  form: PackageSaleForm,
  row: PostedPackage,
  isCustom: boolean,
): NewLine {
  const product = findProduct(data.packageProducts, ({ CardID }) => isSame(CardID, row.ID))
  const { CardID, CardDesc } = product
  const Number = wholeQuantityOf(row.Qty)
  const Arrears = cents(numberOf(row.Arrear))
  const Extracharge = cents(numberOf(row.Extracharge))
  // The posted total is what is paid now.
  const SalePrice = sum(numberOf(row.Total), Arrears)
  if (subtract(SalePrice, Extracharge) !== multiply(product.SalePrice, Number)) {
    requireAnyRight(data, caller, 'the price of a package', 'ModifyTimesContentService', 'ModifyTimesContentGoods')
  }

  const contents = isCustom ? postedContents(data, form, CardID) : undefined
  if (contents?.length === 0) throw new Refusal('A package needs at least one service or product.')
  const usual = contentsOf(product)
  const changed = contents && changesOf(contents, usual)
  if (changed?.services) requireAnyRight(data, caller, 'the services of a package', 'ModifyTimesContentService')
  if (changed?.goods) requireAnyRight(data, caller, 'the products of a package', 'ModifyTimesContentGoods')

  return {
    Type: LINE.package,
    RelContentID: CardID,
    RelContentName: CardDesc,
    CardID,
    Number,
    OrigPrice: multiply(product.OrigPrice || product.SalePrice, Number),
    SalePrice,
    Extracharge,
    Arrears,
    Memo: row.Memo ?? '',
    contents: contents && withCredits(data, caller, 'ModifyTimesContentService', contents, usual),
    servers: postedServers(data, rowsOf(form, SALE_FIELDS, 'TimesEmployee'), row.OrderIdx),
  }
}

answerPost<PackageSaleForm>('App_V2TimesOrderAdd', 'MemberConsume', (form, data, caller) => {
  const lines = packagesIn(form).map((row, index) =>
    packageLine(data, caller, form, row, isSame(form.IsCustom?.[index], 1)),
  )
  return { OrderPaperNO: sell(data, caller, form, lines).PaperNO }
})
