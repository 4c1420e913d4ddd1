import { normalizeCode } from '../region/regionRules'

/** The merchant's web admin; routes inside the page follow its "#". */
export const DESKTOP_BASE_URL = String(import.meta.env.VITE_DESKTOP_BASE_URL || '/admin/#')

const PICTURES = 'assets/images/overseas/marketing-preview/'

export interface MarketingModule {
  /** Also names the texts, below `overseasWorkbench.marketing.modules`. */
  id: string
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

const previews: Record<string, string[] | undefined> = {
  groupon: ['groupon-joining.jpg', 'groupon-cards.jpg'],
  bargain: ['bargain-progress.jpg', 'bargain-friend.jpg'],
  giftCard: ['gift-card-claim.jpg', 'gift-card-voucher.jpg'],
  tableBooking: ['table-booking.jpg', 'table-booking-review.jpg'],
  promoter: ['promoter-store.jpg', 'promoter-offer.jpg'],
  shareholder: ['shareholder-store.jpg', 'shareholder-sharing.jpg'],
}

export const getMarketingModules = () =>
  MARKETING_MODULES.map((tool) => ({
    ...tool,
    previewImages: (previews[tool.id] ?? []).map((file) => PICTURES + file),
  }))

export function getMarketingModulesForIndustry(tradeCode?: string | null) {
  const trade = (tradeCode ?? '').trim().toLowerCase()
  return getMarketingModules().filter(({ industries }) => industries?.includes(trade) ?? true)
}

/** Unlike elsewhere, a merchant without a country is not abroad here. */
export const isOverseasMerchant = (country: unknown) => !['', 'CN'].includes(normalizeCode(country))

export const buildDesktopMarketingUrl = (route: string) => DESKTOP_BASE_URL + route.replace(/^\/?/, '/')
