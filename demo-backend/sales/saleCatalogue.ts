import type { ScannedGoods } from '@/checkout/counter/scannedGoods'
import Decimal from 'decimal.js'
import { rightsOf } from '../access'
import { percent } from '../amounts'
import { familiesOf } from '../catalogue/goods'
import { listProducts } from '../catalogue/products'
import { isSame, isSameCode } from '../filters'
import { SALE, type CommissionType, type Employee, type Goods, type MerchantData } from '../model'
import { answerObject, answerQuery, type Caller } from '../server'
import { settingOf } from '../settings/settings'
import { today } from '../storeTime'

/** Each station, or each kind of employee: the catalogue has one rate for all of them. */
const GROUPS = ['', 1, 2, 3] as const

/**
 * What somebody earns on one piece. Tills read the rate as a hundredth of the catalogue's figure: 0.35 is 35 per cent of
 * the price, or 35.00.
 */
function earned(
  name: 'SaleCommission' | 'WorkCommission' | 'AssignWorkCommission',
  rate: number,
  type: CommissionType,
  price: number,
) {
  const amount = type % 2 ? rate : percent(price, rate)
  return Object.fromEntries(
    GROUPS.flatMap((group) => [
      [`${name}${group}`, amount],
      [`Orig${name}${group}`, new Decimal(rate).div(100).toNumber()],
      [`${name}Type${group}`, type],
    ]),
  )
}

const NO_COST = { CostCommission: 0, CostCommissionType: 3 }

/** Goods that are sold as they are: a till without a choice of variants and dishes has no use for the others. */
function simpleGoods(data: MerchantData) {
  const families = familiesOf(data)
  return listProducts(data, data.goods, SALE.on).filter(
    ({ GoodsID, GoodsType, IsConsumable }) => GoodsType !== 100 && !IsConsumable && !families.has(GoodsID),
  )
}

/** A member of a grade pays so many per cent. */
const GRADE_DISCOUNT = 95

/** Who buys, and on which day. */
export interface Buyer {
  MemberID: unknown
  day: string
}

/** The member's price, or 0 for others and for members whose benefits have not begun or are over. */
export function gradePrice({ members }: MerchantData, price: number, buyer?: Buyer) {
  const member = buyer && members.find(({ MemberID }) => isSame(MemberID, buyer.MemberID))
  if (!member?.GradeNO) return 0
  const { GradeBegDate, GradeEndDate } = member
  const isValid = buyer!.day >= GradeBegDate.slice(0, 10) && (!GradeEndDate || buyer!.day <= GradeEndDate.slice(0, 10))
  return isValid ? percent(price, GRADE_DISCOUNT) : 0
}

const goodsRow = (data: MerchantData, item: Goods & { CateDesc: string }, buyer?: Buyer) => ({
  RowID: `goods_${item.GoodsID}`,
  GoodsID: item.GoodsID,
  GoodsDesc: item.GoodsDesc,
  GoodsType: item.GoodsType,
  CateNO: item.CateNO,
  CateDesc: item.CateDesc,
  SalePrice: item.Price,
  OrigPrice: item.OrigPrice || item.Price,
  FirstPrice: 0,
  GradePrice: gradePrice(data, item.Price, buyer),
  ...earned('SaleCommission', item.SaleCommission, item.SaleCommissionType, item.Price),
  ...NO_COST,
})

export const ROWS = {
  services: (data: MerchantData, buyer?: Buyer) =>
    listProducts(data, data.services, SALE.on).map((item) => ({
      RowID: `service_${item.ProjectID}`,
      ProjectID: item.ProjectID,
      ProjectDesc: item.ProjectDesc,
      CateNO: item.CateNO,
      CateDesc: item.CateDesc,
      SalePrice: item.Price,
      OrigPrice: item.Price,
      FirstPrice: item.FirstPrice,
      GradePrice: gradePrice(data, item.Price, buyer),
      ...earned('SaleCommission', 0, 3, item.Price),
      ...earned('WorkCommission', item.WorkCommission, item.WorkCommissionType, item.Price),
      ...earned('AssignWorkCommission', item.AssignWorkCommission, item.AssignWorkCommissionType, item.Price),
      OrigExtWorkCommission: 0,
      ...NO_COST,
    })),

  goods: (data: MerchantData, buyer?: Buyer) => simpleGoods(data).map((item) => goodsRow(data, item, buyer)),

  cards: (data: MerchantData) =>
    listProducts(data, data.cardProducts, SALE.on).flatMap(({ tiers, CardID, CardDesc, CateNO, CateDesc }) =>
      tiers.map((tier) => ({
        RowID: `${CardID}_${tier.CardIdx}`,
        CardID,
        CardDesc,
        CateNO,
        CateDesc,
        SalePrice: tier.CardSalePrice,
        GiveAmount: tier.CardGiveAmount,
        ...earned('SaleCommission', tier.CardSaleCommission, tier.CardSaleCommissionType, tier.CardSalePrice),
        ...NO_COST,
      })),
    ),

  packages: (data: MerchantData) =>
    listProducts(data, data.packageProducts, SALE.on).map((item) => ({
      RowID: item.CardID,
      CardID: item.CardID,
      CardDesc: item.CardDesc,
      CateNO: item.CateNO,
      CateDesc: item.CateDesc,
      SalePrice: item.SalePrice,
      OrigPrice: item.OrigPrice,
      FirstPrice: 0,
      ...earned('SaleCommission', item.SaleCommission, item.SaleCommissionType, item.SalePrice),
      ...NO_COST,
    })),
}

const CONTENT_RIGHTS = [
  'ModifyTimesContentService',
  'ModifyTimesContentGoods',
  'ModifyDebitCardGiveService',
  'ModifyDebitCardGiveGoods',
  'ModifyDebitCardAmount',
] as const

export type ContentRight = (typeof CONTENT_RIGHTS)[number]

/** Either the merchant's setting or the employee's own right allows a change of content. */
export const mayChange = (data: MerchantData, employee: Employee, right: ContentRight) =>
  Number(settingOf(data, right)) || rightsOf(employee)[right]

/** No page changes these. A stored setting does, so that each way of working can be tried. */
const MODES = {
  WorkCommissionType: 1,
  SaleCommissionGoodsType: 1,
  SaleCommissionCardType: 1,
  ConsumeSignature: 0,
  DebitCardConsumeExtrachargeDiscount: 0,
}

/** How the merchant sells, and what this employee may change while selling. */
export function termsOf(data: MerchantData, employee: Employee) {
  const setting = (code: Parameters<typeof settingOf>[1]) => Number(settingOf(data, code))
  const rights = rightsOf(employee)
  const modes = Object.entries(MODES).map(([mode, usual]) => [mode, Number(data.settings[mode] ?? usual)])
  return {
    SysVersion: settingOf(data, 'SysVersion'),
    DefaultPayType: setting('DefaultPayType'),
    OrderTipEnabled: setting('OrderTipEnabled'),
    OrderTipChoise: settingOf(data, 'OrderTipChoise'),
    OrderExtrachargeMemo: setting('OrderExtrachargeMemo'),
    DebitCardConsumeCalcPercent: setting('DebitCardConsumeCalcPercent'),
    ModifyOrderDate: rights.ModifyOrderDate,
    ModifyGoodsServiceDebitTimesPrice: rights.ModifyGoodsServiceDebitTimesPrice,
    ...Object.fromEntries(CONTENT_RIGHTS.map((right) => [right, mayChange(data, employee, right)])),
    ...(Object.fromEntries(modes) as typeof MODES),
  }
}

/** What a till can sell: a result set for each kind, in this order, beside the terms. */
export function saleCatalogue(
  data: MerchantData,
  { employee, store }: Caller,
  kinds: (keyof typeof ROWS)[],
  MemberID?: unknown,
) {
  const buyer = { MemberID, day: today(store) }
  const sets = kinds.map((kind, index) => [`$${index + 1}`, ROWS[kind](data, buyer)])
  return { ...termsOf(data, employee), ...Object.fromEntries(sets) }
}

for (const name of ['App_V2OutsiderSG', 'APP_V2PackageServiceGoods']) {
  answerObject(name, 'staff', ({ MemberID }, data, caller) =>
    saleCatalogue(data, caller, ['services', 'goods'], MemberID),
  )
}
answerObject('App_V2DebitCardDos', 'staff', (_parameters, data, caller) => saleCatalogue(data, caller, ['cards']))
answerObject('App_V2TimesCardDos', 'staff', (_parameters, data, caller) => saleCatalogue(data, caller, ['packages']))

answerQuery<ScannedGoods>('APP_GoodsByBarcode', 'staff', ({ Barcode }, data) =>
  listProducts(data, data.goods, SALE.on)
    .filter((item) => [item.Barcode, item.GoodsNO].some((code) => isSameCode(code, Barcode)))
    .map((item) => goodsRow(data, item)),
)
