/*
 * Checks two promises of the seeding: the same moment gives the same data, and merchants outside
 * China contain no Chinese text.
 */
import { expect, it } from 'vitest'
import { seedMerchant } from './index'
import { profiles } from './merchants'

const pets = profiles.find(({ trade }) => trade === 'pet')!

it('makes the same merchant on the same day, and one that is a day further the day after', () => {
  // Builds the merchant anew each time, so equality can't come from a shared object.
  const seed = (moment: string) => seedMerchant(pets, new Date(moment))
  const first = seed('2025-03-14T09:30:00Z')
  expect(seed('2025-03-14T09:30:00Z')).toEqual(first)
  const joined = ({ members }: typeof first) => Date.parse(members[0]!.ChargeDay)
  expect(joined(seed('2025-03-15T09:30:00Z')) - joined(first)).toBe(86_400_000)
})

it.each(profiles.filter(({ country }) => country !== 'CN'))('gives $name a business in English', (profile) => {
  const data = seedMerchant(profile, new Date('2025-03-14T18:30:00Z'))
  expect(data.orders.length).toBeGreaterThan(100)
  // Unfinished follow-ups must exist exactly when the merchant offers services.
  expect(data.followUps.some(({ FinishDate }) => !FinishDate)).toBe(data.services.length > 0)
  // The placeholders of messages to customers are the same in every language.
  const texts = JSON.stringify(data).replace(/\[\p{Script=Han}+\]/gu, '')
  // Comparing with an empty list makes a failure show the leftover words.
  expect([...new Set(texts.match(/\p{Script=Han}+/gu))]).toEqual([])
})
