// The build reads this file too, to compose the texts of the tools. Keep it free of imports and settings.

export type MarketingModuleID =
  | 'groupon'
  | 'seckill'
  | 'bargain'
  | 'giftCard'
  | 'coupon'
  | 'couponBag'
  | 'onlineRecharge'
  | 'wifiMarketing'
  | 'quantityDiscount'
  | 'freeMeal'
  | 'cashBack'
  | 'tableBooking'
  | 'promoter'
  | 'shareholder'
  | 'pointsMall'
  | 'smsMarketing'
  | 'emailMarketing'

export interface MarketingModule {
  /** Also names the texts, below `overseasWorkbench.marketing.modules`. */
  id: MarketingModuleID
  route: string
  benefitType:
    'acquisition' | 'booking' | 'communication' | 'loyalty' | 'referral' | 'repeat' | 'retention' | 'spend' | 'urgency'
  /** The trades that may use the tool; every trade when absent. */
  industries?: string[]
}

/** Marketing tools of merchants abroad. They are set up in the web admin, the app explains them. */
export const MARKETING_MODULES: readonly MarketingModule[] = [
  { id: 'groupon', route: '/marketing/groupon_list', benefitType: 'referral' },
  { id: 'seckill', route: '/marketing/seckill_list', benefitType: 'urgency' },
  { id: 'bargain', route: '/marketing/bargain_list', benefitType: 'referral' },
  { id: 'giftCard', route: '/marketing/giftcard_list', benefitType: 'acquisition' },
  { id: 'coupon', route: '/marketing/coupon_list', benefitType: 'repeat' },
  { id: 'couponBag', route: '/marketing/coupon_bag_list', benefitType: 'spend', industries: ['canyin'] },
  { id: 'onlineRecharge', route: '/marketing/charge_list', benefitType: 'retention' },
  { id: 'wifiMarketing', route: '/marketing/wifi_list', benefitType: 'acquisition' },
  { id: 'quantityDiscount', route: '/marketing/qtyDiscount_list', benefitType: 'spend', industries: ['canyin'] },
  { id: 'freeMeal', route: '/marketing/free_meal_list', benefitType: 'retention', industries: ['canyin'] },
  { id: 'cashBack', route: '/marketing/cash_back_list', benefitType: 'repeat', industries: ['canyin'] },
  { id: 'tableBooking', route: '/marketing/book_table', benefitType: 'booking', industries: ['canyin'] },
  { id: 'promoter', route: '/marketing/promoter_list', benefitType: 'referral' },
  {
    id: 'shareholder',
    route: '/marketing/shareholder_list',
    benefitType: 'referral',
    industries: ['mei', 'qmei', 'pet', 'lingshou'],
  },
  { id: 'pointsMall', route: '/marketing/points_list', benefitType: 'loyalty' },
  { id: 'smsMarketing', route: '/marketing/m_sms', benefitType: 'communication' },
  { id: 'emailMarketing', route: '/marketing/m_email', benefitType: 'communication' },
]
