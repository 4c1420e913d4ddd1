import { expect, it } from 'vitest'
import { localeContract } from './localeContract'
import { getReturnOrderPermissionMessage } from './returnOrderPermission'
import { returnReviewTexts, reviewText } from './returnReviewTexts'

it.each(localeContract.supportedLocales)('has its own texts in %s', (locale) => {
  const texts = Object.values(returnReviewTexts[locale] ?? {})
  expect(texts.length).toBeGreaterThan(0)
  expect(texts.filter((text) => !text.trim())).toEqual([])
  const isChinese = /^(zh|ja)-/.test(locale)
  const message = getReturnOrderPermissionMessage(locale)
  expect([...texts, ...Object.values(message)].some((text) => /\p{Script=Han}/u.test(text))).toBe(isChinese)
  if (locale !== 'en-US') expect(message).not.toEqual(getReturnOrderPermissionMessage('en-US'))
})

it('falls back for a language that the app does not have', () => {
  expect(reviewText('en-US', 'pageTitle')).toBe('Refund review')
  expect(reviewText('nl-NL', 'pageTitle')).toBe('退款审核')
  expect(getReturnOrderPermissionMessage('nl-NL').title).toBe('No permission')
})
