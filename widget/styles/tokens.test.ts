import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { expect, it } from 'vitest'

/** Black, white and what lies between, also with a slight tint. */
function isGrey(colour: string) {
  const hex = colour.slice(1)
  const pairs = (hex.length < 6 ? hex.replace(/./g, '$&$&') : hex).match(/../g) ?? []
  const channels = colour.startsWith('#') ? pairs.map((pair) => parseInt(pair, 16)) : colour.match(/\d+/g)?.map(Number)
  const rgb = channels?.slice(0, 3) ?? []
  return Math.max(...rgb) - Math.min(...rgb) <= 16
}

function isLiteral(property: string, value: string) {
  if (/font(-size)?$|radius$/.test(property)) return /\d(px|r?em|pt)\b/.test(value)
  if (/shadow$|^mask/.test(property)) return false
  const colours = value.match(/#[\da-f]{3,8}\b|rgba?\([\d\s,./%]+\)/gi) ?? []
  return colours.some(isGrey) || /--van-gray|(?<![\w-])(white|black|gr[ae]y|silver)(?![\w-])/.test(value)
}

/** Returns the declarations that write out a font size, a radius or a grey. */
const literalsIn = (css: string) =>
  [...css.replace(/\/\*.*?\*\//gs, '').matchAll(/([\w-]+):\s([^;{}]+);/g)]
    .filter(([, property, value]) => isLiteral(property, value))
    .map(([declaration]) => declaration)

it.each([
  ['font-size: 13px;', true],
  ['--van-button-radius: 12px;', true],
  ['border: 1px solid #ebedf0;', true],
  ['background: rgb(0 0 0 / 50%);', true],
  ['color: white;', true],
  ['font-size: min(10cqi, var(--font-lead));', false],
  ['border-radius: 50%;', false],
  ['color: #2f9e77;', false],
  ['box-shadow: 0 2px 8px rgb(0 0 0 / 10%);', false],
])('counts %s as a literal: %s', (declaration, literal) => {
  expect(literalsIn(`a { ${declaration} }`).length > 0).toBe(literal)
})

it('finds no font size, radius or grey in a component that is not one of tokens.css', () => {
  const found = globSync('**/*.vue', { ignore: ['node_modules', 'dist*', 'tests'] }).flatMap((file) => {
    const styles = readFileSync(file, 'utf8').match(/<style.*<\/style>/s)?.[0] ?? ''
    return literalsIn(styles).map((declaration) => `${file}: ${declaration}`)
  })
  expect(found).toEqual([])
})
