/*
 * Checks how stored template text is merged with the defaults, and how elements and the kitchen
 * print mode are switched within `info`.
 */
import { expect, it } from 'vitest'
import { writeEscapedJson } from '@/core/values/percentEscape'
import { chooseMode, kitchenDefaults, modeOf, readTemplate, receiptDefaults, toggleElement } from './templateRules'

const texts = { title: '小票', footer: 'Bye' }
const defaults = receiptDefaults(texts)

// The last text is a proper record with a null `info` and a text as a section, and both fall back
// to the defaults.
it.each([undefined, '', '%7B', 'null', '5', '%5B1%5D', writeEscapedJson({ base: { info: null }, pay: 'x' })])(
  'reads %s as a copy of the defaults',
  (text) => {
    const template = readTemplate(text, defaults)
    expect(template).toEqual(defaults)
    // Equality alone would also pass for shared objects. Editing a template must not change the
    // defaults.
    expect(template.base.PaperType).not.toBe(defaults.base.PaperType)
  },
)

// `StoreDesc` is replaced whole, so it ends with only its size and without the default `align`.
it('merges one level deep, and keeps unknown fields', () => {
  const base = { info: ['Seq', 'Memo'], StoreDesc: { size: 2 }, Future: 1 }
  expect(readTemplate(writeEscapedJson({ base, version: 3 }), defaults)).toEqual({
    ...defaults,
    base: { ...defaults.base, ...base },
    version: 3,
  })
})

it('appends an element that is switched on again', () => {
  const section = { info: ['TableNO', 'Seq'] }
  toggleElement(section, 'TableNO')
  expect(section.info).toEqual(['Seq'])
  toggleElement(section, 'TableNO')
  expect(section.info).toEqual(['Seq', 'TableNO'])
})

// With two modes stored, 'CopyPrint' wins although 'SinglePrint' comes first in `info`. Choosing
// the current mode again moves it to the end.
it.each([
  { info: ['SinglePrint', 'Seq', 'CopyPrint'], shown: 'CopyPrint', chosen: 'normal', after: ['Seq'] },
  { info: ['SinglePrint', 'Seq'], shown: 'SinglePrint', chosen: 'SinglePrint', after: ['Seq', 'SinglePrint'] },
  { info: ['Seq'], shown: 'normal', chosen: 'SingleQtyPrint', after: ['Seq', 'SingleQtyPrint'] },
] as const)('shows $info as $shown, and changes to $chosen', ({ info, shown, chosen, after }) => {
  const template = readTemplate(writeEscapedJson({ base: { info } }), kitchenDefaults(texts))
  expect(modeOf(template)).toBe(shown)
  chooseMode(template, chosen)
  expect(template.base.info).toEqual(after)
})
