// Checks the texts in `i18n/` against each other and against the code, and tells how many are still to be written.
//
// English holds every key, with an empty text as long as nobody has written it. Errors are
// - a key that English lacks, or placeholders that differ between locales,
// - Chinese characters outside the Chinese and Japanese locales,
// - a key that the code uses and that has no English or no Chinese text.
//
// The code uses a key when it names it in a literal, be it in `$t('order.title')` or in a table that is looked up later.
// A key built at run time starts with its fixed part: $t(`order.state.${state}`) uses all keys below `order.state.`.
// So does textsOf('order.state').
import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { runnerImport } from 'vite'

const { readCatalogues } = (await runnerImport('./build/texts.ts')).module

/** Texts by full key. */
const flatten = (texts, path = '') =>
  Object.entries(texts).flatMap(([name, value]) =>
    typeof value === 'object' && !Array.isArray(value)
      ? flatten(value, `${path}${name}.`)
      : [[path + name, String(value ?? '')]],
  )

const locales = Object.fromEntries(
  Object.entries(readCatalogues('i18n')).map(([locale, texts]) => [locale, new Map(flatten(texts))]),
)
const english = locales['en-US']
const chinese = locales['zh-CN']
const errors = []

const placeholders = (text) => [...new Set(text.match(/\{\w+\}/g))].sort().join(' ')

for (const [locale, texts] of Object.entries(locales)) {
  for (const [key, text] of texts) {
    const reference = english.get(key) || chinese.get(key) || text
    if (!english.has(key)) errors.push(`${locale}: ${key} is unknown in English`)
    else if (text && placeholders(text) !== placeholders(reference)) {
      errors.push(`${locale}: ${key} has the placeholders "${placeholders(text)}", not "${placeholders(reference)}"`)
    }
    if (!/^(zh|ja)-/.test(locale) && /\p{Script=Han}/u.test(text)) errors.push(`${locale}: ${key} is Chinese: ${text}`)
  }
}

/** The first argument of each call that looks a text up. */
function* lookups(code) {
  for (const call of code.matchAll(/(?<![\w.])(?:\$t|translate|lookupText)\(/g)) {
    const start = call.index + call[0].length
    let end = start
    for (let depth = 0; end < code.length; end++) {
      if ('([{'.includes(code[end])) depth++
      else if (')]}'.includes(code[end]) && --depth < 0) break
      else if (code[end] === ',' && depth === 0) break
    }
    yield code.slice(start, end)
  }
}

const LITERAL_KEY = /(['"`])([\w-]+(?:\.[\w-]+)+)\1/g
const BUILT_KEY = /`([\w-]+\.[^`$]*)\$\{/g
const GROUP = /\btextsOf\('([\w.-]+)'\)/g

const keysFrom = (start) => [...english.keys()].filter((key) => key.startsWith(start))

/** The keys that a file uses, whether they exist or not. */
function usedKeys(code) {
  const literals = (text) => [...text.matchAll(LITERAL_KEY)].map((match) => match[2])
  const known = literals(code).filter((key) => english.has(key))
  const looked = [...lookups(code)].flatMap((argument) => [
    ...literals(argument).flatMap((key) => (english.has(key) ? key : orElse(keysFrom(`${key}.`), key))),
    ...[...argument.matchAll(BUILT_KEY)].flatMap(([, start]) => orElse(keysFrom(start), `${start}…`)),
  ])
  const grouped = [...code.matchAll(GROUP)].flatMap(([, group]) => keysFrom(`${group}.`))
  return new Set([...known, ...looked, ...grouped])
}

const orElse = (keys, missing) => (keys.length ? keys : [missing])

const code = globSync(['**/*.{ts,vue}'], {
  ignore: ['**/node_modules/**', '**/*.{test,test-d}.ts', 'dist*/**', 'build/**', 'demo-backend/**', 'tests/**'],
})
for (const file of code.sort()) {
  for (const key of usedKeys(readFileSync(file, 'utf8'))) {
    const missing = [!english.get(key) && 'English', !chinese.get(key) && 'Chinese'].filter(Boolean)
    if (missing.length) errors.push(`${file}: ${key} has no ${missing.join(' and no ')} text`)
  }
}

// A single blank stands where English needs no word, such as after an amount. `purchase-in` is `purchase` once more.
const needed = [...english.keys()].filter((key) => english.get(key) !== ' ' && !key.startsWith('purchase-in.'))
const toWrite = Object.entries(locales).map(
  ([locale, texts]) => `${locale} ${needed.filter((key) => !texts.get(key)).length}`,
)
console.info(`Texts still to be written: ${toWrite.join(', ')}`)

for (const error of errors) console.error(error)
process.exitCode = errors.length ? 1 : 0
