import { isCode, plainCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'

/** How guests order a dish from the staff: with a number at the counter, or at their table. */
export const ORDER_METHOD = { counter: 3, table: 5 } as const

export type OrderMethod = (typeof ORDER_METHOD)[keyof typeof ORDER_METHOD]

/** A dish, a variant of one, or a combo. */
export interface MenuItem {
  /** A type prefix, `_` and the `GoodsID`. */
  RowID: string
  GoodsID: Code
  GoodsDesc: string
  CateNO: Code
  CateDesc: string
  /** For a combo, the price before any extra charges. */
  SalePrice: Amount
  OrigPrice?: Amount
  GoodsType?: Code
  /** On a variant: the dish that it belongs to, and one label for each attribute of that dish, joined by ";". */
  MainGoodsID?: Code | null
  Sku?: string | null
  /** On a combo: the numbers of its groups, joined by ",". */
  ChooseGroupNO?: Code | null
  /** Encoded lists: the attributes that tell the variants apart, and the option groups. */
  SkuAttrJSON?: string | null
  SaleSkuAttrJSON?: string | null
  Barcode?: Code | null
  GoodsNO?: Code | null
}

/** A dish that always comes with the combo `GoodsID`. */
export interface RequiredRecord {
  GoodsID: Code
  MustGoodsID: Code
  GoodsDesc: string
  Number: Code
  SpecType?: string | null
}

/** A dish that can be chosen from a combo's group. The group's own fields are repeated in each of its records. */
export interface GroupRecord {
  GroupNO: Code
  GroupDesc: string
  Repeat?: Code | boolean | null
  Number: Code
  GoodsID: Code
  GoodsDesc: string
  /** On top of the combo's price. */
  Price?: Amount
}

/** What a restaurant's store sells. */
export interface Menu {
  DefaultPayType?: Code
  OrderTipEnabled?: Code
  OrderTipChoise?: string | null
  $1: MenuItem[]
  /** Coupons. */
  $2: unknown[]
  /** One record for each option of a dish. */
  $4: Array<{ GoodsID: Code }>
  $5: RequiredRecord[]
  $6: GroupRecord[]
  /** Dishes that are only to be had in a combo. */
  $7?: MenuItem[]
}

const COMBO = 100

export const isCombo = ({ GoodsType }: MenuItem) => isCode(GoodsType, COMBO)

export const variantsOf = (menu: Menu, { GoodsID }: MenuItem) =>
  menu.$1.filter(({ MainGoodsID }) => isCode(MainGoodsID, GoodsID))

/** Returns the price of each dish's cheapest variant, by the dish's id. */
export function lowestVariantPrices(items: MenuItem[]) {
  const prices = new Map<string, Amount>()
  for (const { MainGoodsID, SalePrice } of items) {
    if (!MainGoodsID) continue
    const lowest = prices.get(String(MainGoodsID)) ?? SalePrice
    prices.set(String(MainGoodsID), readAmount(SalePrice).lt(readAmount(lowest)) ? SalePrice : lowest)
  }
  return prices
}

/** Whether something has to be chosen before the item can go into the cart. */
export const needsChoice = (menu: Menu, item: MenuItem) =>
  isCombo(item) || variantsOf(menu, item).length > 0 || menu.$4.some(({ GoodsID }) => isCode(GoodsID, item.GoodsID))

export const findByCode = (menu: Menu, code: string) =>
  menu.$1.find(({ Barcode, GoodsNO }) => [Barcode, GoodsNO].some((own) => plainCode(own) === plainCode(code)))
