import type { PayingCard } from '@/sales/quick/quickSales'
import type { DebitCard } from '@/checkout/customer/debitCards'
import { isSame } from '../filters'
import type { CardProduct, MerchantData } from '../model'
import { answerQuery, type Parameters } from '../server'

const ALL_SERVICES = 29
const ALL_GOODS = 19

/** What is charged of every price while paying with a card, in per cent. */
export interface Discounts {
  ProjectDiscount: number
  GoodsDiscount: number
}

export function discountsOf({ benefits }: CardProduct, tier: number): Discounts {
  const discount = (of: number) =>
    benefits.find(({ CardIdx, Type, DiscountType }) => CardIdx === tier && Type === of && DiscountType === 1)?.Discount
  return { ProjectDiscount: discount(ALL_SERVICES) || 100, GoodsDiscount: discount(ALL_GOODS) || 100 }
}

/** The same as a card product keeps it. */
export const benefitsOf = (CardIdx: number, { ProjectDiscount, GoodsDiscount }: Discounts) => [
  { CardIdx, ContentID: 'Project', Type: ALL_SERVICES, Discount: ProjectDiscount, DiscountType: 1 },
  { CardIdx, ContentID: 'Goods', Type: ALL_GOODS, Discount: GoodsDiscount, DiscountType: 1 },
]

// Some tills know a card's tier as `Idx`, others as `CardIdx`.
const cardRows = ({ MemberID }: Parameters, { memberCards, cardProducts }: MerchantData) =>
  memberCards
    .filter((card) => isSame(card.MemberID, MemberID))
    .flatMap((card) => {
      const product = cardProducts.find(({ CardID }) => CardID === card.CardID)
      if (!product) return []
      return [{ ...card, Idx: card.CardIdx, CardDesc: product.CardDesc, ...discountsOf(product, card.CardIdx) }]
    })

answerQuery<DebitCard>('APP_MemberDebitCard', 'staff', cardRows)
answerQuery<PayingCard>('PC_TradeMemberDebitCard', 'staff', cardRows)
