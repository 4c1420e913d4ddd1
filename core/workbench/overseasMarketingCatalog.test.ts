/*
 * Checks which tools a trade is offered, that callers get picture lists of their own, who counts
 * as abroad, and how addresses are joined.
 */
import { expect, it } from 'vitest'
import {
  buildDesktopMarketingUrl,
  DESKTOP_BASE_URL,
  getMarketingModules,
  getMarketingModulesForIndustry,
  isOverseasMerchant,
} from './overseasMarketingCatalog'

// Of the 17 tools, 11 are open to every trade. Five more name 'canyin', which makes 16, and one
// names 'pet', which makes 12.
it.each([
  [' CANYIN ', 16],
  ['pet', 12],
  ['fuzhuang', 11],
  ['', 11],
  [undefined, 11],
])('offers the trade %s %d tools', (trade, count) => {
  expect(getMarketingModulesForIndustry(trade)).toHaveLength(count)
})

it('gives pictures that callers may change', () => {
  const [groupon, seckill] = getMarketingModules()
  expect(groupon?.previewImages[1]).toBe('assets/images/overseas/marketing-preview/groupon-cards.jpg')
  expect(seckill?.previewImages).toEqual([])
  groupon!.previewImages.pop()
  // The picture removed above belonged to the result of an earlier call; this call builds a new
  // list with both.
  expect(getMarketingModules()[0]?.previewImages).toHaveLength(2)
})

it('tells merchants abroad', () => {
  expect(['HK', ' us ', ' cn ', '', undefined].map(isOverseasMerchant)).toEqual([true, true, false, false, false])
})

it('leads to the tool in the web admin', () => {
  const address = `${DESKTOP_BASE_URL}/marketing/coupon_list`
  expect(['/marketing/coupon_list', 'marketing/coupon_list'].map(buildDesktopMarketingUrl)).toEqual([address, address])
})
