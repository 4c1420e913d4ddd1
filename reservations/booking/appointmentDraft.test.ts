/*
 * Checks the way from a stored appointment to a draft and back to the terms that are posted.
 * `draftOf` turns the times into hours and the listed services into a choice, and `termsOf`
 * reverses both. The durations of the services come from a catalogue afterwards.
 */
import { expect, it } from 'vitest'
import { blankDraft, draftOf, termsOf, totalMinutes, withDurations } from './appointmentDraft'

it.each([
  { BegDate: '2024-05-01 09:00', Hour: 1.5, EndDate: '2024-05-01 10:30' },
  { BegDate: '2024-05-01 09:00', Hour: 0.33, EndDate: '2024-05-01 09:20' },
  { BegDate: '2024-05-01 09:00', Hour: 0.01, EndDate: '2024-05-01 09:01' },
  { BegDate: '2024-05-01 09:00', Hour: '', EndDate: '2024-05-01 09:00' },
  { BegDate: '2024-12-31 23:30', Hour: 1, EndDate: '2025-01-01 00:30' },
])('$Hour hours from $BegDate end at $EndDate', ({ EndDate, ...given }) => {
  expect(termsOf(blankDraft(given)).EndDate).toBe(EndDate)
})

// Rounding to 0.01 hours shifts a length by at most 0.3 minutes, so rounding to whole minutes
// restores it: 61 minutes become 1.02 hours, then 61.2, then 61.
it('saves an unchanged appointment of any length with the same times', () => {
  for (let minute = 1; minute < 60; minute++) {
    const times = { BegDate: '2024-05-01 10:00', EndDate: `2024-05-01 11:${String(minute).padStart(2, '0')}` }
    expect(termsOf(draftOf(times, ''))).toMatchObject(times)
  }
  // An end before the start gives no usable length, so the draft falls back to one hour.
  expect(draftOf({ BegDate: '2024-05-01 10:00', EndDate: '2024-05-01 09:00' }, '').Hour).toBe(1)
})

it.each([
  { ProjectID: '9, 3', ProjectDesc: 'Cut, Dye', ids: ['9', '3'], names: ['Cut', 'Dye'] },
  { ProjectID: '9,3,', ProjectDesc: 'Cut', ids: ['9', '3'], names: ['Cut', 'Cut'] },
  { ProjectID: 9, ProjectDesc: null, ids: ['9'], names: ['Services'] },
  { ProjectID: null, ProjectDesc: 'Cut', ids: [], names: [] },
])('reads the services $ProjectID named $ProjectDesc', ({ ids, names, ...reserve }) => {
  const draft = draftOf(reserve, 'Services')
  // 9 stays ahead of 3 because the keys begin with "service_". Plain numbers as keys would be
  // sorted by JavaScript.
  expect(termsOf(draft).ProjectID).toEqual(ids)
  expect(Object.values(draft.Service).map(({ ProjectDesc }) => ProjectDesc)).toEqual(names)
})

it.each([
  { minutes: [30, 45], total: 75 },
  { minutes: ['30', -10], total: 30 },
  { minutes: [], total: 0 },
])('services of $minutes minutes take $total', ({ minutes, total }) => {
  const { Service } = draftOf({ ProjectID: '0,1' }, '')
  const catalogue = minutes.map((Minute, id) => ({ RowID: `service_${id}`, ProjectID: id, ProjectDesc: '', Minute }))
  expect(totalMinutes(withDurations(Service, catalogue))).toBe(total)
})
