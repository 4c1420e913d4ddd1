import { expect, it } from 'vitest'
import type { PurchaseRow } from '../purchases'
import { isDraftPending, mergeFault, tagsOf, tickedDrafts } from './listRules'

const row = (fields: Partial<PurchaseRow> = {}) => ({ PaperNO: 'A', SupplierNO: '1', StockNO: '1', ...fields })

it.each<[Partial<PurchaseRow>, boolean, string[]]>([
  [{}, true, ['draft']],
  [{ Tag: '0', Status: '1', StatusDesc: 'Sent' }, false, ['Sent']],
  [{ Tag: 5, TagDesc: '草稿' }, true, ['草稿']],
  [{ Tag: 5 }, false, ['tagUnknown']],
  [{ AIImages: '/a.png' }, true, ['photo', 'draft']],
  [{ AIStatus: 1 }, false, ['photo', 'generating', 'draft']],
  [{ AIStatus: '2', StatusDesc: 'Not sent' }, true, ['photo', 'generateFailed', 'draft']],
  [{ AIStatus: 2, Tag: 2 }, false, ['photo', 'stockedIn']],
])('%o: can be deleted %s, tags %o', (fields, isPending, tags) => {
  expect(isDraftPending(row(fields))).toBe(isPending)
  expect(tagsOf(row(fields), String).map(({ text }) => text)).toEqual(tags)
})

it.each([
  [[row()], 'mergeSelectTwo'],
  [[row(), row({ SupplierNO: '2', StockNO: '2' })], 'mergeSameSupplier'],
  [[row(), row(), row({ StockNO: undefined })], 'mergeSameStock'],
  [[row(), row()], undefined],
])('finds what prevents a merge: %#', (drafts, fault) => {
  expect(mergeFault(drafts)).toBe(fault)
})

it('keeps the order of ticking, without drafts from photos and those that were sent or deleted meanwhile', () => {
  const [a, b, c] = [row(), row({ PaperNO: 'B', Status: 1 }), row({ PaperNO: 'C' })]
  const photo = row({ PaperNO: 'P', IsPhotoPurchase: 1 })
  expect(tickedDrafts(['C', 'D', 'P', 'B', 'A'], [a, b, c, photo])).toEqual([c, a])
})
