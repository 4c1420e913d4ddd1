import { expect, it } from 'vitest'
import { enterNumber, keepWithin, shownNumber, typedNumber, usesDecimalComma } from './numberEntry'

it.each([
  // Typed key by key: nothing that may still become a number is lost.
  ['', ''],
  ['-', '-'],
  ['12.', '12.'],
  ['.5', '.5'],
  ['0.0', '0.0'],
  ['05', '5'],
  // Cut, never rounded.
  ['12.345', '12.34'],
  ['--3.999', '-3.99'],
  // A second point is a slip.
  ['1..5', '1.5'],
  ['12.5,', '12.5'],
  // Other keyboards.
  ['1。5', '1.5'],
  ['１２．５', '12.5'],
  ['−١٢٫٥', '-12.5'],
  // Pasted.
  [' ¥ 1,234.56 ', '1234.56'],
  ['1.234,56 €', '1234.56'],
  ['1,234', '1234'],
  ['12 kg', '12'],
])('reads %j as %j', (text, number) => {
  expect(typedNumber(text)).toBe(number)
})

it.each([
  { locale: 'en-US', keys: '1,500', number: '1500' },
  { locale: 'zh-CN', keys: '1，500.5', number: '1500.5' },
  { locale: 'de-DE', keys: '12,5', number: '12.5' },
  { locale: 'pt_BR', keys: '1,500', number: '1.50' },
  { locale: 'not a tag', keys: '1,500', number: '1500' },
])('reads $keys, typed key by key in $locale, as $number', ({ locale, keys, number }) => {
  const format = { decimalComma: usesDecimalComma(locale) }
  expect([...keys].reduce((text, key) => typedNumber(text + key, format), '')).toBe(number)
})

it.each([
  { keys: '5.5', decimals: 0, text: '5.', value: 5 },
  { keys: '0.33567', decimals: 4, text: '0.3356', value: 0.3356 },
])('takes $decimals decimals of $keys, typed key by key', ({ keys, decimals, text, value }) => {
  const typed = [...keys].reduce((shown, key) => enterNumber(shown + key, {}, { decimals }).shown, '')
  expect(enterNumber(typed, {}, { decimals })).toMatchObject({ shown: text, value })
})

it.each([
  { value: 23 / 3, decimals: 4, text: '7.6667' },
  { value: 0.1 + 0.2, decimals: 2, text: '0.3' },
  { value: '12.30', decimals: 2, text: '12.30' },
  { value: undefined, decimals: 2, text: '' },
])('shows $value with at most $decimals decimals', ({ value, decimals, text }) => {
  expect(shownNumber(value, decimals)).toBe(text)
})

it.each([
  { value: null, bounds: {}, kept: 0 },
  { value: undefined, bounds: { min: 5 }, kept: 5 },
  { value: '', bounds: { min: 5 }, kept: '' },
  { value: '12.30', bounds: { max: 100 }, kept: '12.30' },
  { value: 150, bounds: { max: '100.00' }, kept: 100 },
  { value: -5, bounds: {}, kept: 0 },
  { value: -5, bounds: { min: -10 }, kept: -5 },
  { value: 7, bounds: { min: 10, max: 3 }, kept: 3 },
  { value: 7, bounds: { max: Infinity }, kept: 7 },
])('keeps $value within $bounds: $kept', ({ value, bounds, kept }) => {
  expect(keepWithin(value, bounds)).toBe(kept)
})

it.each([
  { text: '150', bounds: { max: 100 }, typed: '150', value: 100, shown: '100' },
  { text: '1', bounds: { min: 10 }, typed: '1', value: 10, shown: '1' },
  { text: '0.', bounds: { min: 0.01 }, typed: '0.', value: 0.01, shown: '0.' },
  { text: '-', bounds: {}, typed: '-', value: 0, shown: '0' },
  { text: '-', bounds: { min: -10 }, typed: '-', value: '', shown: '-' },
  { text: '-50', bounds: { min: -10 }, typed: '-50', value: -10, shown: '-10' },
  { text: '1.50', bounds: {}, typed: '1.50', value: 1.5, shown: '1.50' },
  { text: '', bounds: { min: 10 }, typed: '', value: '', shown: '' },
])('typing $text within $bounds gives $value', ({ text, bounds, ...entered }) => {
  expect(enterNumber(text, bounds)).toEqual(entered)
})
