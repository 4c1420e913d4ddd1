/*
 * Checks the three-way merges by giving each one a value as opened, as edited by the user and as
 * stored by now. Fields, forms, keyed lines and notes are merged directly, since those functions
 * keep no state. The cases on two phones go through `trackVersions`, which remembers versions
 * between calls, so there the order of confirming, suspecting and catching up decides the result.
 */
import { describe, expect, it } from 'vitest'
import { mergeChoices, mergeFields, mergeLines, mergeNote, mergerOf, trackVersions } from './versions'

it.each([
  ['only a colleague changed it', 'old', 'old', 'theirs', 'theirs'],
  ['only the user changed it', 'old', 'mine', 'old', 'mine'],
  ['both changed it', 'old', 'mine', 'theirs', 'mine'],
  ['a colleague changed what the user emptied', 'old', '', 'theirs', ''],
  ['a number came back as a text', 5, 5, '5', '5'],
  ['an emptied number came back as 0', '', '', 0, 0],
  ['a colleague filled what the user left empty', '', '', 7, 7],
  ['both changed a list, which counts as a whole', [1], [1, 2], [1, 3], [1, 2]],
  ['a colleague shortened a list', [1, 0], [1, 0], [1], [1]],
  ['both changed a record', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3, c: 4 }, { a: 2, b: 3, c: 4 }],
])('%s', (_case, opened, edited, stored, value) => {
  // `mergeFields` works on records, so each value is wrapped in a field of its own. In the row
  // with 5, 5 and '5', all three count as the same, and the stored form '5' is returned.
  expect(
    mergeFields<object>({ opened: { value: opened }, edited: { value: edited }, stored: { value: stored } }),
  ).toEqual({
    value,
  })
})

it('merges a form field by field, and takes an amount with its kind as one value', () => {
  // Only `rights` gets a merge of its own. Both sides changed `earns`, so the user's 80 and '%'
  // win together; merging inside it would pair 80 with the colleague's '$'. In `rights`, 'void'
  // goes because the stored list dropped it, and 'count' is appended as the user's addition.
  const merge = mergerOf<{ price: number; earns: object; rights: string[] }>({ rights: mergeChoices })
  expect(
    merge({
      opened: { price: 5, earns: { amount: 100, kind: '%' }, rights: ['sell', 'void'] },
      edited: { price: 5, earns: { amount: 80, kind: '%' }, rights: ['sell', 'void', 'count'] },
      stored: { price: 6, earns: { amount: 20, kind: '$' }, rights: ['sell', 'refund'] },
    }),
  ).toEqual({ price: 6, earns: { amount: 80, kind: '%' }, rights: ['sell', 'refund', 'count'] })
})

const lines = (counts: Record<string, number>) => Object.entries(counts).map(([id, count]) => ({ id: `G${id}`, count }))

it.each([
  ['a colleague adds a line', { 1: 5 }, { 1: 5 }, { 1: 5, 2: 7 }, { 1: 5, 2: 7 }],
  ['both add lines', { 2: 5 }, { 2: 5, 3: 1 }, { 1: 7, 2: 5 }, { 2: 5, 3: 1, 1: 7 }],
  ['both add the same line', {}, { 1: 0 }, { 1: 7 }, { 1: 0 }],
  ['the user removes a line that a colleague has changed', { 1: 5, 2: 5 }, { 2: 5 }, { 1: 6, 2: 6 }, { 2: 6 }],
  ['a colleague removes a line', { 1: 5, 2: 5 }, { 1: 5, 2: 5 }, { 2: 5 }, { 2: 5 }],
  ['a colleague removes a line that the user has changed', { 1: 5 }, { 1: 6 }, {}, { 1: 6 }],
])('%s', (_case, opened, edited, stored, merged) => {
  const versions = { opened: lines(opened), edited: lines(edited), stored: lines(stored) }
  // Comparing records by id leaves the order of the lines out of these cases; the next test covers
  // it.
  expect(Object.fromEntries(mergeLines(versions, ({ id }) => id).map(({ id, count }) => [id, count]))).toEqual(
    Object.fromEntries(lines(merged).map(({ id, count }) => [id, count])),
  )
})

it('keeps the order of the lines, also with numbers as keys', () => {
  const list = (...ids: number[]) => ids.map((id) => ({ id }))
  // The keys come from the edited list first and then from what only the stored one has: 9, 3, 5,
  // then 1. As bare integer keys they would come back as 1, 3, 5, 9.
  const versions = { opened: list(9, 3), edited: list(9, 3, 5), stored: list(1, 9, 3) }
  expect(mergeLines(versions, ({ id }) => id)).toEqual(list(9, 3, 5, 1))
})

describe('a document on two phones', () => {
  function edit() {
    const page = { shown: { a: 1, b: 1 }, stored: { a: 1, b: 1 } }
    const versions = trackVersions({
      current: () => page.shown,
      load: async () => page.stored,
      merge: mergeFields,
      show: (merged) => (page.shown = merged),
      savedFields: (content) => content,
    })
    // Makes { a: 1, b: 1 } the known version. Without it, `catchUp` would take the stored version
    // as the opened one and every difference on the screen for a change of the user.
    versions.confirm()
    return { page, versions }
  }

  it('tells the user only of what is new on the screen', async () => {
    const { page, versions } = edit()
    Object.assign(page, { shown: { a: 2, b: 1 }, stored: { a: 1, b: 5 } })
    expect(await versions.catchUp()).toBe(false)
    expect(page.shown).toEqual({ a: 2, b: 5 })
    page.stored = { a: 3, b: 5 }
    // The first call made { a: 1, b: 5 } the known version. Now both sides have changed `a`, the
    // user's 2 wins, and since the screen stays as it was the answer is true, although 3 is
    // stored.
    expect(await versions.catchUp()).toBe(true)
    expect(page.shown).toEqual({ a: 2, b: 5 })
  })

  it('does not take the own changes for those of others after a lost answer', async () => {
    const { page, versions } = edit()
    page.shown = { a: 7, b: 1 }
    versions.suspect()
    Object.assign(page, { shown: { a: 1, b: 1 }, stored: { a: 7, b: 1 } })
    // The stored version has no difference from the suspected { a: 7, b: 1 }, so that one counts
    // as opened and the 1 as the user's change. Measured against { a: 1, b: 1 }, the 1 would look
    // untouched and 7 would replace it.
    expect(await versions.catchUp()).toBe(true)
    expect(page.shown).toEqual({ a: 1, b: 1 })
  })

  it('still knows them as its own once a colleague has changed something else', async () => {
    const { page, versions } = edit()
    page.shown = { a: 7, b: 1 }
    versions.suspect()
    Object.assign(page, { shown: { a: 1, b: 1 }, stored: { a: 7, b: 5 } })
    // The stored version differs from { a: 1, b: 1 } in two places and from the suspected version
    // in one, so the nearer one is the origin. Only `b` is then the colleague's change.
    expect(await versions.catchUp()).toBe(false)
    expect(page.shown).toEqual({ a: 1, b: 5 })
  })
})

it.each([
  ['only the user wrote', 'old', 'old', ' mine ', ' mine ', false],
  ['the user emptied it', 'old', 'old', '', '', false],
  ['only somebody else wrote', 'old', 'theirs', 'old', 'theirs', false],
  ['only somebody else shortened it', 'old, and wrong', 'old', 'old, and wrong', 'old', false],
  ['an earlier save arrived unnoticed', 'old', 'mine', 'mine, and more', 'mine, and more', false],
  ['somebody else emptied it', 'old', '', 'mine', 'mine', false],
  ['both wrote', '', 'theirs', 'mine', 'theirs\n\nmine', true],
  ['the user emptied what somebody else rewrote', 'old', 'theirs', '', 'theirs', true],
])('note: %s', (_case, opened, stored, edited, text, clashes) => {
  // The columns run opened, stored, edited, unlike in the tables above. In the last row nothing
  // follows the stored text, so the blank lines between the two are trimmed away, yet it still
  // clashes.
  expect(mergeNote({ opened, edited, stored })).toEqual({ text, clashes })
})
