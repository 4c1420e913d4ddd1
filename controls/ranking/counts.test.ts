/*
 * Checks that counts lose their commas and trailing words, and that unreadable ones become 0.
 */
import { expect, it } from 'vitest'
import { readCount } from './counts'

it.each([
  ['1,200', 1200],
  ['1,234,567.5', 1234567.5],
  ['35 people', 35],
  ['', 0],
  ['n/a', 0],
  [null, 0],
])('reads %j as %d', (written, count) => {
  expect(readCount(written)).toBe(count)
})
