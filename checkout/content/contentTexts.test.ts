// @vitest-environment happy-dom
import { beforeAll, expect, it } from 'vitest'
import { initLocale, textsLoaded } from '@/core/language/language'
import { newItem } from './contentMap'
import { creditText, SALE_EDITOR, usesText, validityText } from './contentTexts'

// The expected strings below are the displayed English wording, so the texts have to be loaded
// before the first case runs.
beforeAll(async () => {
  initLocale()
  await textsLoaded()
})

const { terms } = SALE_EDITOR

// The second case passes the flag as a string, which must count like the number 1; its value of 8
// then no longer shows.
it.each([
  { value: 8, NumberEnabled: 0, text: '8 uses available' },
  { value: 8, NumberEnabled: '1', text: '[Unlimited uses]' },
])('$text: $value uses with the flag $NumberEnabled', ({ text, ...count }) => {
  expect(usesText(count, terms)).toBe(text)
})

// Unit 9 has no text, so the bare number remains. In the last case the flag wins over a period
// that is still filled in.
it.each([
  { EndDays: 3, EndDaysType: 1, EndDaysEnabled: 0, text: '3 days' },
  { EndDays: 2, EndDaysType: '4', EndDaysEnabled: 0, text: '2 years' },
  { EndDays: 2, EndDaysType: 9, EndDaysEnabled: 0, text: '2' },
  { EndDays: 2, EndDaysType: 4, EndDaysEnabled: 1, text: '[No expiry]' },
])('$text: a period of $EndDays in unit $EndDaysType with the flag $EndDaysEnabled', ({ text, ...time }) => {
  expect(validityText(time, terms)).toBe(text)
})

it('tells what a use earns, and what it earns later if that counts', () => {
  const service = newItem('service', { id: 1, desc: 'Haircut' })
  // A new service has type 1 in both parts; changing only the first shows that each part reads its
  // own type.
  service.leWorkCommission!.WorkCommissionType = 3
  const first = 'For 8 uses or fewer: Service performance credit 5'
  expect(creditText(service, terms)).toBe(`${first}; from 9 uses onward: Cash commission 5`)
  service.geWorkCommission!.GEEnabled = 0
  expect(creditText(service, terms)).toBe(first)
  expect(creditText(newItem('goods', { id: 1, desc: 'Soap' }), terms)).toBe('')
})
