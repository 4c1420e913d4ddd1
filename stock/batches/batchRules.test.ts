import { expect, it } from 'vitest'
import { dateFault, formatDate, getGoodsBatchKey, typeBatchDate, type DateField, type TypedDates } from './batchRules'

it.each([
  [{ GoodsID: 7 }, '7||1900-01-01|9999-12-31'],
  [{ GoodsID: '7', BatchNO: null, ProduceDate: '', ExpireDate: null }, '7||1900-01-01|9999-12-31'],
  [{ GoodsID: 7, ProduceDate: '1900-01-01T00:00:00', ExpireDate: '9999-12-31 00:00:00' }, '7||1900-01-01|9999-12-31'],
  [{ GoodsID: 7, BatchNO: 'B1', ProduceDate: '2026-03-01T23:00:00Z' }, '7|B1|2026-03-01|9999-12-31'],
  [undefined, ''],
])('gives %j the key %s', (batch, key) => expect(getGoodsBatchKey(batch)).toBe(key))

it.each([
  [null, '-'],
  ['1900-01-01 00:00:00', '-'],
  ['9999-12-31', '-'],
  ['2026-03-01T23:30:00-05:00', '2026-03-01'],
])('shows %s as %s', (date, text) => expect(formatDate(date)).toBe(text))

it.each([
  ['', undefined],
  ['2024-02-29', undefined],
  ['20260301', undefined],
  ['202603', 'incomplete'],
  ['2026-02-29', 'impossible'],
  ['2026-13-01', 'impossible'],
  ['2026-04-00', 'impossible'],
  ['0000-00-00', 'impossible'],
])('judges the typed date "%s" as %s', (date, fault) => expect(dateFault(date)).toBe(fault))

const P = 'ProduceDate'
const E = 'ExpireDate'

// "<" is backspace.
it.each<[string, Array<[DateField, string]>, string, string]>([
  ['the expiry from the production', [[P, '20240131']], '2024-01-31', '2024-03-01'],
  ['the production from the expiry', [[E, '20261201']], '2026-11-01', '2026-12-01'],
  ['nothing from half a date', [[P, '202603']], '202603', ''],
  ['nothing from an impossible date', [[P, '20260230']], '2026-02-30', ''],
  ['nothing more from a ninth digit', [[P, '202603019']], '2026-03-01', '2026-03-31'],
  ['again after a correction', [[P, '20260301<2']], '2026-03-02', '2026-04-01'],
  [
    'nothing over a typed date',
    [
      [P, '20260301'],
      [E, '<0'],
      [P, '<2'],
    ],
    '2026-03-02',
    '2026-03-30',
  ],
])('derives %s', (_case, typing, ProduceDate, ExpireDate) => {
  let dates: TypedDates = { ProduceDate: '', ExpireDate: '' }
  for (const [field, keys] of typing) {
    for (const key of keys) {
      dates = typeBatchDate(dates, field, key === '<' ? 'backspace' : key, { ExpireManageTag: '1', ShelfLifeDays: 30 })
    }
  }
  expect(dates).toMatchObject({ ProduceDate, ExpireDate })
})

it.each([
  { ExpireManageTag: 0, ShelfLifeDays: 30 },
  { ExpireManageTag: 1, ShelfLifeDays: null },
])('derives nothing for %j', (goods) => {
  expect(typeBatchDate({ ProduceDate: '2026030', ExpireDate: '' }, P, '1', goods).ExpireDate).toBe('')
})
