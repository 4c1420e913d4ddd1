/*
 * Pins the precedence in `getTagType`: success words beat failure words, Chinese words beat
 * `Outcome`, and unknown text without a code gives a warning.
 */
import { expect, it } from 'vitest'
import { getTagType } from './outcome'

it.each([
  ['失败后重试成功', 'success'],
  ['已完成', 'success'],
  ['设备异常', 'danger'],
  ['排队中', 'warning'],
  ['', 'neutral'],
])('shows "%s" as %s', (TagDesc, tone) => {
  expect(getTagType({ TagDesc })).toBe(tone)
})

it.each([
  ['Printed', 'printed', 'success'],
  ['Failed', 'failed', 'danger'],
  ['设备异常', 'printed', 'danger'],
] as const)('shows "%s" with the code %s as %s', (TagDesc, Outcome, tone) => {
  expect(getTagType({ TagDesc, Outcome })).toBe(tone)
})
