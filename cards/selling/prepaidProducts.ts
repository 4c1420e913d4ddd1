import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { CardSaleForm, PackageSaleForm } from './prepaidOrder'

/** A tier of a card, or a package, as it is for sale. The row also carries the commission rates. */
export interface PrepaidProduct {
  /** For a tier, the card's id and the tier's number, joined by `_`. For a package, its id. */
  RowID: Code
  CardID: Code
  CardDesc: string
  CateNO?: Code
  CateDesc: string
  SalePrice: Amount
  /** The bonus of a tier. */
  GiveAmount?: Amount
  OrigPrice?: Amount
  FirstPrice?: Amount
}

export interface PrepaidCatalogue {
  $1: PrepaidProduct[]
  SaleCommissionCardType: Code
  /** The minimum length of the note on a discounted line. */
  OrderExtrachargeMemo?: Amount
}

export interface CardCatalogue extends PrepaidCatalogue {
  ModifyDebitCardGiveService: Code
  ModifyDebitCardGiveGoods: Code
  ModifyDebitCardAmount: Code
  DefaultPayType: Code
}

export interface PackageCatalogue extends PrepaidCatalogue {
  ModifyTimesContentService: Code
  ModifyTimesContentGoods: Code
  ModifyOrderDate: Code
}

export interface PrepaidSold {
  OrderPaperNO: string
}

export const loadCardCatalogue = () => $frame.getDataObjectData<CardCatalogue>('App_V2DebitCardDos')
export const loadPackageCatalogue = () => $frame.getDataObjectData<PackageCatalogue>('App_V2TimesCardDos')

export const cardSaleBooking = (form: CardSaleForm) => booking<PrepaidSold>('App_V2DebitCardOrderAdd', form)
export const packageSaleBooking = (form: PackageSaleForm) => booking<PrepaidSold>('App_V2TimesOrderAdd', form)
