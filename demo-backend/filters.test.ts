import { expect, it } from 'vitest'
import { finds, findsNumber, isSameCode } from './filters'

it.each([
  ['tea', 'Brass picture frame', false],
  ['TEA', 'Steamed rice', true],
  ['tea', 'Latte art', false],
  ['zw', '张伟', true],
  ['zhang wei', '张伟', true],
  ['hl', '面部护理', true],
  ['ml', '面部护理', false],
  ['268', '2608150002684', true],
  ['268', '2608150002064', false],
  ['0000000000', '6901200300400', false],
  ['4 006381 333931', '4006381333931', true],
  ['%frame%', 'Brass picture frame', true],
  ['', 'Mug', true],
])('a search for "%s" finds "%s": %s', (typed, text, found) => {
  expect(finds(typed, text)).toBe(found)
})

it.each([
  ['207-555-0188', '12075550188', true],
  ['+1 (207) 555-0188', '12075550188', true],
  ['0188', '12075550188', true],
  ['0188', '18812345678', false],
  ['07911123456', '447911123456', true],
  ['07911', '+447911123456', true],
  ['+44 (0)7911 123456', '447911123456', true],
  ['0044 7911 123456', '447911123456', true],
  ['+86 139 0000 0001', '13900000001', true],
  ['010 8000 0101', '010-80000101', true],
  ['00000', '12075550188', false],
  ['0012', '12075550188', false],
  ['Anna', '12075550188', false],
  ['2755', '12075550188', false],
  ['7', '', false],
])('a search for "%s" finds the number "%s": %s', (typed, number, found) => {
  expect(findsNumber(typed, number)).toBe(found)
})

it.each([
  ['4006381333931', '4 006381 333931 ', true],
  ['AB 12', ' AB 12', true],
  ['AB 12', 'AB12', false],
  ['', '', false],
])('the codes "%s" and "%s" are the same: %s', (code, typed, isSame) => {
  expect(isSameCode(code, typed)).toBe(isSame)
})
