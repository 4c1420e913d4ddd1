/*
 * Combines the plain list of marketing tools with their preview pictures, narrows it to a trade
 * and builds the addresses of the tools in the web admin. The pictures are kept here because the
 * list itself must stay free of imports and settings.
 */
import { normalizeCode } from '../region/regionRules'
import { MARKETING_MODULES } from './marketingModules'

/** The merchant's web admin; routes inside the page follow its "#". */
export const DESKTOP_BASE_URL = String(import.meta.env.VITE_DESKTOP_BASE_URL || '/admin/#')

const PICTURES = 'assets/images/overseas/marketing-preview/'

const previews: Record<string, string[] | undefined> = {
  groupon: ['groupon-joining.jpg', 'groupon-cards.jpg'],
  bargain: ['bargain-progress.jpg', 'bargain-friend.jpg'],
  giftCard: ['gift-card-claim.jpg', 'gift-card-voucher.jpg'],
  tableBooking: ['table-booking.jpg', 'table-booking-review.jpg'],
  promoter: ['promoter-store.jpg', 'promoter-offer.jpg'],
  shareholder: ['shareholder-store.jpg', 'shareholder-sharing.jpg'],
}

/**
 * Each call builds new tool objects and picture lists, but `industries` is still the array of the
 * shared list.
 */
export const getMarketingModules = () =>
  MARKETING_MODULES.map((tool) => ({
    ...tool,
    previewImages: (previews[tool.id] ?? []).map((file) => PICTURES + file),
  }))

export function getMarketingModulesForIndustry(tradeCode?: string | null) {
  const trade = (tradeCode ?? '').trim().toLowerCase()
  // `??` replaces only undefined, so a tool without `industries` passes while a false from
  // `includes` still excludes.
  return getMarketingModules().filter(({ industries }) => industries?.includes(trade) ?? true)
}

/** Unlike elsewhere, a merchant without a country is not abroad here. */
export const isOverseasMerchant = (country: unknown) => !['', 'CN'].includes(normalizeCode(country))

/**
 * The pattern also matches where there is no slash, so the route gets exactly one either way.
 */
export const buildDesktopMarketingUrl = (route: string) => DESKTOP_BASE_URL + route.replace(/^\/?/, '/')
