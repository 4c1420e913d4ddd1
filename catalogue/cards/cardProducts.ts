import type { StoredGoods, StoredService } from '@/checkout/content/contentMap'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { SaleTag } from '../products/saleState'
import type { CardForm } from './cardPayload'

export interface CardProductRow {
  CardID: Code
  CardDesc: string
  CateNO: Code
  CateDesc: string
}

interface OfTier {
  CardIdx: Code
}

export interface TopUpTier extends OfTier {
  CardSalePrice: Amount
  CardGiveAmount: Amount
  /** 0 if the bonus counts as staff performance when it is spent, 1 if not. */
  GiveAmountWorkCommissionType: Code
  CardSaleCommission: Amount
  CardSaleCommissionType: Code
}

export interface StoredBenefit extends OfTier {
  ContentID: Code
  /** 1, 17, 18 and 19 are goods; 2 and 27 to 29 services; 3 and 37 to 39 packages. */
  Type: Code
  /** The node's parent in its tree. */
  CateNO: Code
  ContentDesc: string
  ContentPrice?: Amount
  Discount: Amount
  DiscountType: Code
}

export interface DebitCardProduct extends CardProductRow {
  /** The validity counts from the first use (1) or from the activation (0). */
  FirstConsumeDate: Code
  SaleTag: Code
  /** The highest number that a tier of this card has ever had, removed ones included. */
  LastCardIdx?: Code
  $1?: TopUpTier[] | null
  $2?: Array<StoredService & OfTier> | null
  $3?: Array<StoredGoods & OfTier> | null
  $4?: StoredBenefit[] | null
}

export type CardPost =
  | ({ UpdateFlag: 'I' | 'U'; CardID?: Code } & CardForm)
  | { UpdateFlag: 'ChangeTag'; CardID?: Code; Tag: SaleTag }
  | { UpdateFlag: 'D'; CardID?: Code }

export const listCardProducts = (Tag: SaleTag) => $frame.getStdQueryData<CardProductRow>('APP_V2MDebitCard', { Tag })

export const loadCardProduct = (CardID?: Code) =>
  $frame.getDataObjectData<DebitCardProduct>('APP_V2MDebitCard', { CardID })

export const modifyCardProduct = (form: CardPost) => $frame.postBusiness('APP_V2MDebitcardModify', form)
