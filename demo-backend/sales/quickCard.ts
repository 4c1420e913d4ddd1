import { isPercentage } from '@/checkout/payment/topUp'
import type { TopUpForm } from '@/sales/quick/topUp'
import { cents } from '../amounts'
import { numberOf } from '../forms'
import { benefitsOf, discountsOf, type Discounts } from '../members/debitCards'
import { LINE, SALE, type CardProduct, type MerchantData } from '../model'
import { answerPost, Refusal, type Caller } from '../server'
import { wordsOf } from '../words'
import { paymentsOf, sell } from './posted'

const QUICK_CARD = 'QUICKCARD'

/** The one card that all quick top-ups are for. The catalogue does not show it: it counts as deleted there. */
function quickCard(data: MerchantData): CardProduct {
  const known = data.cardProducts.find(({ CardID }) => CardID === QUICK_CARD)
  if (known) return known
  const product: CardProduct = {
    CardID: QUICK_CARD,
    CardDesc: wordsOf(data)('快速储值卡', 'Quick prepaid card'),
    CateNO: '',
    FirstConsumeDate: 0,
    SaleTag: SALE.deleted,
    tiers: [],
    giftServices: [],
    giftGoods: [],
    benefits: [],
  }
  data.cardProducts.push(product)
  return product
}

/** Money with the same discounts lies in one tier. */
function tierFor(product: CardProduct, wanted: Discounts) {
  const { tiers, benefits } = product
  const known = tiers.find(({ CardIdx }) => {
    const { ProjectDiscount, GoodsDiscount } = discountsOf(product, CardIdx)
    return ProjectDiscount === wanted.ProjectDiscount && GoodsDiscount === wanted.GoodsDiscount
  })
  if (known) return known.CardIdx
  const CardIdx = tiers.length + 1
  const nothing = {
    CardSalePrice: 0,
    CardGiveAmount: 0,
    GiveAmountWorkCommissionType: 0,
    CardSaleCommission: 0,
  } as const
  tiers.push({ CardIdx, ...nothing, CardSaleCommissionType: 3 })
  benefits.push(...benefitsOf(CardIdx, wanted))
  return CardIdx
}

/** An emptied discount is none. */
function discountOf(typed: unknown) {
  const discount = numberOf(typed)
  if (!isPercentage(discount)) throw new Refusal('A discount must be between 0 and 100 per cent.')
  return discount || 100
}

/** A member who is added with a top-up sends no more than the payments that were made. */
type TopUp = Pick<TopUpForm, 'StoreID'> & Partial<TopUpForm>

/** Books `Amount` on the member's quick card that has the posted discounts. */
export function sellQuickTopUp(form: TopUp, data: MerchantData, caller: Caller) {
  const SalePrice = cents(numberOf(form.Amount))
  if (SalePrice <= 0) throw new Refusal('The top-up amount must be above zero.')
  const product = quickCard(data)
  const { CardID, CardDesc } = product
  const CardIdx = tierFor(product, {
    ProjectDiscount: discountOf(form.ProjectDiscount),
    GoodsDiscount: discountOf(form.GoodsDiscount),
  })
  const line = { Type: LINE.topUp, RelContentID: CardID, RelContentName: CardDesc, CardID, CardIdx, SalePrice }
  const payments = paymentsOf(form, { XianJin: form.xianjin, QRCode: form.qrcode })
  const { PaperNO } = sell(data, caller, form, [line], { payments })
  return { OrderPaperNO: PaperNO, LastDebitCardID: `${CardID}_${CardIdx}` }
}

answerPost<TopUpForm>('App_V2QuickDebitCardAdd', 'MemberConsume', sellQuickTopUp)
