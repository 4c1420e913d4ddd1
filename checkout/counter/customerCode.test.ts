/*
 * Checks the limits of prefix and length for pay codes, and that whitespace is ignored around a
 * code but not inside it.
 */
import { expect, it } from 'vitest'
import { isPayCode } from './customerCode'

/**
 * `digits('25', 16)` gives 25 and fourteen sevens.
 */
const digits = (start: string, length: number) => start.padEnd(length, '7')

it.each([
  [digits('10', 18), true],
  [` ${digits('15', 18)}\n`, true],
  [digits('16', 18), false],
  [digits('12', 17), false],
  [digits('12', 19), false],
  [digits('25', 16), true],
  [digits('30', 24), true],
  [digits('31', 18), false],
  [digits('24', 18), false],
  [digits('28', 15), false],
  [digits('28', 25), false],
  ['13777777777777777a', false],
  ['137777777 77777777', false],
])('%s: %s', (text, expected) => expect(isPayCode(text)).toBe(expected))
