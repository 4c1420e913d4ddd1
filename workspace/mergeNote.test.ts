/*
 * Runs `mergeNote` on a text edited in two places. Each row gives the opened, stored and typed
 * text, then the expected result and whether it clashes.
 */
import { expect, it } from 'vitest'
import { mergeNote } from './mergeNote'

// An emptied stored text never clashes, because `typed.includes('')` is always true.
it.each([
  ['only the user wrote', 'old', 'old', ' mine ', ' mine ', false],
  ['the user emptied it', 'old', 'old', '', '', false],
  ['only somebody else wrote', 'old', 'theirs', 'old', 'theirs', false],
  ['only somebody else shortened it', 'old, and wrong', 'old', 'old, and wrong', 'old', false],
  ['an earlier save arrived unnoticed', 'old', 'mine', 'mine, and more', 'mine, and more', false],
  ['somebody else emptied it', 'old', '', 'mine', 'mine', false],
  ['both wrote', '', 'theirs', 'mine', 'theirs\n\nmine', true],
  ['the user emptied what somebody else rewrote', 'old', 'theirs', '', 'theirs', true],
])('%s', (_case, opened, stored, typed, text, clashes) => {
  expect(mergeNote({ opened, stored, typed })).toEqual({ text, clashes })
})
