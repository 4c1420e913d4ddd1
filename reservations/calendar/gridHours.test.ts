import { expect, it } from 'vitest'
import { clockText, covering, storeHours } from './gridHours'

it.each([
  { start: '2024-05-01 09:00', end: '2024-05-01 21:00', shown: ['09:00', '21:00'] },
  { start: '2024-05-01 08:10', end: '2024-05-01 09:10', shown: ['08:00', '21:00'] },
  { start: '2024-05-01 20:45', end: '2024-05-01 21:05', shown: ['09:00', '21:30'] },
  { start: '2024-05-01 23:30', end: '2024-05-02 00:30', shown: ['09:00', '24:00'] },
  { start: '', end: '', shown: ['09:00', '21:00'] },
])('shows $shown for an appointment from $start to $end', ({ shown, ...block }) => {
  const { first, last } = covering(storeHours('09:00', '21:00', '30'), [block])
  expect([first, last].map(clockText)).toEqual(shown)
})

it('falls back where the settings make no grid', () => {
  expect(storeHours('10:00', '02:00', '0')).toEqual({ slot: 15, first: 600, last: 1440 })
})
