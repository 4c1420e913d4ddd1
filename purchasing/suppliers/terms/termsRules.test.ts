/*
 * Checks that `ensureDefaultSupplier` leaves exactly one main supplier in a list that isn't empty,
 * and that each row comes out enabled although it went in disabled.
 */
import { expect, it } from 'vitest'
import { ensureDefaultSupplier, normalizeSupplierRow, termsColumns } from './termsRules'

it.each([
  { stored: [], saved: [] },
  { stored: [0, 0], saved: [1, 0] },
  { stored: [0, 1, 1], saved: [0, 1, 0] },
])('leaves one main supplier of $stored', ({ stored, saved }) => {
  // Each row needs its own `SupplierNO`, since the main one is matched by number, not by position.
  const rows = stored.map((IsDefault, index) =>
    normalizeSupplierRow({ SupplierNO: `Y${index}`, IsDefault, IsEnabled: 0 }),
  )
  ensureDefaultSupplier(rows)
  expect(termsColumns(rows)).toMatchObject({ IsDefault: saved, IsEnabled: saved.map(() => 1) })
})
