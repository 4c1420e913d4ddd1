import { expect, it } from 'vitest'
import { readEncodedList, writeEncodedList } from '@/core/values/percentEscape'
import { blankTemplate, findMistake, templateDraftOf, templateFields } from './templateDraft'

const draftOf = (name: string, options: Array<Array<string | number>>) =>
  templateDraftOf(name, writeEncodedList([{ item: options.map(([label, value]) => ({ label, value })) }]))

// prettier-ignore
it.each([
  { name: ' ', options: [], mistake: 'groupRequired' },
  { name: 'Ice', options: [], mistake: 'optionRequired' },
  { name: 'Ice', options: [[' ', '']], mistake: 'optionNameRequired' },
  { name: 'Ice', options: [['Less', 0], [' Less ', 1]], mistake: 'optionNameDuplicate' },
  { name: 'Ice', options: [['Less', ''], ['', 0]], mistake: 'priceRequired' },
  { name: 'Ice', options: [['Less', '1,5']], mistake: 'priceRequired' },
  { name: 'Ice', options: [['Less', -1]], mistake: 'priceRequired' },
  { name: 'Ice', options: [['Less', 0], ['More', '1.5']], mistake: undefined },
])('$name with $options: $mistake', ({ name, options, mistake }) => {
  expect(findMistake(draftOf(name, options))).toBe(mistake)
})

it('starts a template without groups like a new one', () => {
  expect(templateDraftOf('', '%255B%255D')).toEqual(blankTemplate())
  expect(templateDraftOf(null, null)).toEqual(blankTemplate())
})

it('encodes the group with trimmed names, numbers as charges and the default mode', () => {
  expect(templateFields(draftOf(' 辣 ', [[' a+b ', '1.5']]))).toEqual({
    SkuTemplateDesc: '辣',
    SkuAttrJSON:
      '%255B%257B%2522item%2522%253A%255B%257B%2522label%2522%253A%2522a%2Bb%2522%252C%2522value%2522%253A1.5%257D%255D' +
      '%252C%2522name%2522%253A%2522%25u8FA3%2522%252C%2522buyType%2522%253A1%257D%255D',
  })
})

it('writes back the groups and fields that the editor does not show', () => {
  const stored = [
    { name: 'Ice', buyType: 2, max: 1, item: [{ label: 'Less', value: 0, id: 4 }] },
    { name: ' Other ', item: [{ label: '', value: '' }] },
  ]
  expect(readEncodedList(templateFields(templateDraftOf('Ice', writeEncodedList(stored))).SkuAttrJSON)).toEqual(stored)
})
