/*
 * Tests the round trip of the merchant configuration: stored entries are read into a
 * configuration, and that is turned into the form to save. Most cases go through `saved`, so they
 * see the combined effect of defaults, repairs on reading and overrides on saving.
 */
import { expect, it } from 'vitest'
import { configurationForm, isDayCount, readConfiguration } from './configuration'

const read = (stored: Record<string, string | null>, trade = 'mei') =>
  readConfiguration(
    Object.entries(stored).map(([Code, Value]) => ({ Code, Value })),
    trade,
  )

function saved(stored: Record<string, string | null>, { trade = 'mei', isMainland = true } = {}) {
  // `Code` and `Value` are parallel lists, so the index pairs each code with its value again.
  const { Code, Value } = configurationForm(read(stored, trade), { isMainland })
  return Object.fromEntries(Code.map((code, index) => [code, Value[index]]))
}

it('saves all defaults for a merchant without entries, but keeps the trade', () => {
  const values = saved({}, { trade: 'pet' })
  expect(Object.keys(values)).toHaveLength(29)
  expect(values).toMatchObject({ SysVersion: 'pet', BirthCount: 14, OrderTipEnabled: '1' })
})

it.each([
  ['ServiceLogModifyDays', '3', 3],
  ['ServiceLogModifyDays', '0', 7],
  ['ServiceLogModifyDays', '-3', 7],
  ['ServiceLogModifyDays', '2.5', 7],
  ['ServiceLogModifyDays', 'week', 7],
  ['ATVMultipleDay', '500', 500],
  ['StockBatchNearExpireDays', '0', 0],
  ['StockBatchNearExpireDays', '', 30],
  ['BirthCount', '10', '10'],
  ['OrderTipEnabled', null, '1'],
  ['ReserveTime', null, 15],
  ['OrderTipChoise', '10,2☷5,1☷10,2☷abc', '5,1☷10,2'],
  ['DefaultPayType', '1', '1'],
  ['PromoterShareholderRule', '2', '2'],
])('reads %s "%s" and saves it as %j', (code, stored, value) => {
  // `toBe` is strict about types: the day counts come out as numbers, while a stored `BirthCount`
  // stays the text '10'.
  expect(saved({ [code]: stored })[code]).toBe(value)
})

it('overrules what the trade or the country does not have', () => {
  const stored = { SysVersion: 'lingshou', PromoterShareholderRule: '0', DefaultPayType: '1' }
  expect(saved(stored, { isMainland: false })).toMatchObject({ PromoterShareholderRule: '1', DefaultPayType: '0' })
})

it('sends unknown codes back after the known ones, and the service tags twice', () => {
  const form = configurationForm(read({ Future: 'x', BirthCount: '3', ServiceTag: 'a☷b' }), { isMainland: true })
  // The 29 known codes keep their places even when stored, so `BirthCount` is not among the rest.
  expect([form.Code.slice(29), form.Value.slice(29), form.ServiceTag]).toEqual([
    ['Future', 'ServiceTag'],
    ['x', 'a☷b'],
    'a☷b',
  ])
})

// An empty text converts to 0, which fails the check for a positive number.
it.each(['', 0, 1.5])('does not take %j as a number of days', (days) => expect(isDayCount(days)).toBe(false))
