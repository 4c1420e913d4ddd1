import { expect, it } from 'vitest'
import { getTagType } from './outcome'

it.each([
  ['失败后重试成功', 'success'],
  ['已完成', 'success'],
  ['设备异常', 'danger'],
  ['排队中', 'warning'],
  ['', 'neutral'],
])('shows "%s" as %s', (outcome, tone) => {
  expect(getTagType(outcome)).toBe(tone)
})
