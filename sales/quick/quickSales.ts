import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/backend/session'
import type { SaleCatalogue } from '../counter/saleItems'

/** A member's stored-value card that can pay for a service. */
export interface PayingCard {
  CardID: Code
  CardIdx: Code
  CardDesc: string
  /** What is left on it. */
  Amount: Amount
  /** So many per cent of the price are charged for services. */
  ProjectDiscount: Amount
}

export async function listPayingCards(MemberID: Code) {
  const { StdQuery: cards } = await $frame.getStdQueryData<PayingCard>('PC_TradeMemberDebitCard', { MemberID })
  return cards
}

export const postQuickOrder = (order: object) => $frame.postBusiness('APP_V3QuickOrderAdd', order)

/** Answers the number of the order, and the card with its tier, joined by "_". */
export const postTopUp = (topUp: object) =>
  $frame.postBusiness<{ OrderPaperNO: string; LastDebitCardID: string }>('App_V2QuickDebitCardAdd', topUp)

export const loadPackageItems = (customer: { MemberID?: Code; StoreID: Code }) =>
  $frame.getDataObjectData<SaleCatalogue>('APP_V2PackageServiceGoods', customer)

/** Answers the number of the order, and the card number of the new package. */
export const postQuickPackage = (sale: object) =>
  $frame.postBusiness<{ OrderPaperNO: string; TimesID: string }>('APP_V2MemberAddPackageGoods', sale)
