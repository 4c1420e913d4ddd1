/*
 * Feeds a small guide to `composeMarketingTexts` and compares the whole result, so a tool that
 * should have been left out would fail the test too.
 */
import { expect, it } from 'vitest'
import { composeMarketingTexts } from './marketingTexts'

it('composes the texts of the tools that are translated', () => {
  const texts = composeMarketingTexts({
    names: { coupon: 'Coupons', groupon: 'Group buying' },
    mechanics: { coupon: 'Claim one.' },
    benefits: { repeat: 'They return.', referral: 'They bring friends.' },
    setupTemplate: 'Open {name}, not {name}.',
  })
  // Group buying has a name but no mechanics, so only the coupon appears.
  expect(texts.overseasWorkbench.marketing.modules).toEqual({
    coupon: {
      name: 'Coupons',
      benefit: 'Claim one. They return.',
      overview: 'Claim one. They return.',
      howItWorks: 'Claim one.',
      merchantValue: 'They return.',
      setupTips: 'Open Coupons, not {name}.',
      example: '',
    },
  })
})
