/*
 * Checks the two stored text forms by writing and reading them back: JSON escaped once for
 * pictures, and escaped then URI-encoded for sale options. Unreadable input must give an empty
 * result instead of an exception.
 */
import { expect, it } from 'vitest'
import {
  percentEscape,
  percentUnescape,
  readEncodedList,
  readEscapedJson,
  readPictures,
  writeEncodedList,
  writePictures,
} from './percentEscape'

it('writes and reads the stored form', () => {
  // A character up to 255 takes two hex digits, as é does. The emoji is two UTF-16 units and so
  // becomes two %u groups.
  expect(percentEscape('{"a": "票é👍"}+@*_-./')).toBe('%7B%22a%22%3A%20%22%u7968%E9%uD83D%uDC4D%22%7D+@*_-./')
  expect(percentUnescape('%u7968%e9 100% %uZZ')).toBe('票é 100% %uZZ')
})

it('keeps pictures as a list of addresses', () => {
  expect(writePictures(['a.png'])).toBe('%5B%22a.png%22%5D')
  expect(readPictures(writePictures(['https://x/1.png?a=1&b=%20', '图.png']))).toEqual([
    'https://x/1.png?a=1&b=%20',
    '图.png',
  ])
})

// The last two are valid escapes, but one holds an object instead of a list and the other is
// broken JSON.
it.each([undefined, null, '', 'a.png', '%7B%22a%22%3A1%7D', '%5B'])('reads no pictures from %s', (text) => {
  expect(readPictures(text)).toEqual([])
})

it('gives nothing for an unreadable record', () => {
  expect(readEscapedJson('%7B')).toBeUndefined()
  expect(readEscapedJson('%7B%22a%22%3A1%7D')).toEqual({ a: 1 })
})

it('encodes sale options twice', () => {
  const options = [{ name: '加料', value: 2 }]
  // "[]" is first escaped to %5B%5D, then each "%" turns into %25.
  expect(writeEncodedList([])).toBe('%255B%255D')
  expect(readEncodedList(writeEncodedList(options))).toEqual(options)
  expect([null, '', '%', '%255B', '%257B%257D'].map(readEncodedList)).toEqual([[], [], [], [], []])
})
