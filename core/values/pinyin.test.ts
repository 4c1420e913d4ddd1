/*
 * Checks the search by text and by pinyin initials, before and after the dictionary arrives. The
 * dictionary loads asynchronously into module state, so tests that need readings wait for it
 * first, while one test takes a fresh copy of the module to see the state before.
 */
import { expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { matchesPinyin, toPinyin } from './pinyin'

const rows = [
  { name: '面部护理' },
  { name: 'SPA护理' },
  { name: '洗髮 Basic' },
  { name: 'Massage' },
  { name: undefined },
]

/**
 * The first call starts the loading and gives back the character itself, so the expectation fails
 * and is retried until the reading is there.
 */
const dictionary = () => vi.waitFor(() => expect(toPinyin('一')).toEqual(['yi']), 10_000)

it('finds by plain text first, and by initials once the dictionary is there', async () => {
  vi.resetModules() // another test may have loaded the dictionary
  const { pinyinFilter } = await import('./pinyin')
  const found = computed(() => pinyinFilter(rows, 'name', 'HL').map(({ name }) => name))
  // This first read matters: it makes the computed list depend on the dictionary's ref, and
  // without it nothing would be recomputed later.
  expect(found.value).toEqual([])
  expect(pinyinFilter(rows, 'name', 'ma')).toEqual([{ name: 'Massage' }])
  await vi.waitFor(() => expect(found.value).toEqual(['面部护理', 'SPA护理']), 10_000)
})

// Initials of "SPA护理" join to "spahl". "ahl" is found at 2, but elements begin at 0, 3 and 4, so
// it is no match. "12 128" must match as plain text first, since without its blank it would be
// "12128", which the name does not contain.
it.each([
  ['面部护理', 'mbh', true],
  ['面部护理', 'bhl', true],
  ['面部护理', 'mh', false],
  ['SPA护理', 'spahl', true],
  ['SPA护理', 'ahl', false], // begins inside a run
  ['sa美a美', 'am', false], // so does the first place here, and the second does not count
  ['張偉', 'zw', true],
  [6901234, '0123', true],
  ['4006381333931', '4 006381 ', true], // as it is printed
  ['iPhone 12 128', '12 128', true],
  ['面膜12号', '12h', true],
  ['', 'z', false],
  ['', '', true],
])('%s matches %s: %s', async (text, search, matches) => {
  await dictionary()
  expect(matchesPinyin(text, search)).toBe(matches)
})

it('reads whole syllables without tones', async () => {
  await dictionary()
  expect(toPinyin('重庆A1')).toEqual(['chong', 'qing', 'A1'])
  expect(toPinyin('重庆', { style: toPinyin.STYLE_FIRST_LETTER })).toEqual(['c', 'q'])
})

it('can mind the case of the text, but never that of the initials', async () => {
  await dictionary()
  const found = ['SPA', 'spa', 'HL'].filter((search) => matchesPinyin('SPA Deluxe', search, { matchCase: true }))
  expect(found).toEqual(['SPA'])
  expect(matchesPinyin('面部护理', 'HL', { matchCase: true })).toBe(true)
})
