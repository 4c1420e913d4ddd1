import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import type { SaleCatalogue } from '@/checkout/items/saleItems'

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

export const quickOrderBooking = (order: object) => booking('APP_V3QuickOrderAdd', order)

/** The reply has the order number, and the card with its tier, joined by "_". */
export const topUpBooking = (topUp: object) =>
  booking<{ OrderPaperNO: string; LastDebitCardID: string }>('App_V2QuickDebitCardAdd', topUp)

export const loadPackageItems = (customer: { MemberID?: Code; StoreID: Code }) =>
  $frame.getDataObjectData<SaleCatalogue>('APP_V2PackageServiceGoods', customer)

/** The reply has the order number, and the card number of the new package. */
export const quickPackageBooking = (sale: object) =>
  booking<{ OrderPaperNO: string; TimesID: string }>('APP_V2MemberAddPackageGoods', sale)
