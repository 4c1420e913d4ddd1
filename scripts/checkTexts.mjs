// Checks the texts in `i18n/` against each other and against the code.
//
// Every locale holds every key. Errors are
// - a key that English lacks, or placeholders that differ between locales,
// - a text in the wrong script, or with another fault that `i18n/localeChecks.ts` finds,
// - a text that a locale lacks,
// - a key that the code uses and that has no English or no Chinese text.
//
// The code uses a key when it names it in a literal, be it in `$t('order.title')` or in a table that is looked up later.
// A key built at run time starts with its fixed part: $t(`order.state.${state}`) uses all keys below `order.state.`.
// So does textsOf('order.state').
//
// `node scripts/checkTexts.mjs de-DE` checks that locale alone, and lists its texts that somebody should read.
import { existsSync, readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { runnerImport } from 'vite'

const { readCatalogues } = (await runnerImport('./build/texts.ts')).module
const { doubts, faultFinder, readGlossary } = (await runnerImport('./i18n/localeChecks.ts')).module

const SISTERS = { 'zh-HK': 'zh-CN', 'zh-TW': 'zh-HK', 'pt-PT': 'pt-BR', 'ms-MY': 'id-ID' }

const [chosen] = process.argv.slice(2)

/** Texts by full key. A paragraph of a list has its place as the last part. */
const flatten = (texts, path = '') =>
  Object.entries(texts).flatMap(([name, value]) =>
    typeof value === 'object' && value ? flatten(value, `${path}${name}.`) : [[path + name, String(value ?? '')]],
  )

const policies = JSON.parse(readFileSync('i18n/privacy-content.json', 'utf8'))

/** `purchase-in` is `purchase` once more, and the ids of the policy's sections are no texts. */
const textsOf = (locale, catalogue) =>
  flatten({ ...catalogue, privacy: policies[locale] ?? {} }).filter(
    ([key]) => !/^purchase-in\.|^privacy\..*\.id$/.test(key),
  )

const locales = Object.fromEntries(
  Object.entries(readCatalogues('i18n')).map(([locale, texts]) => [locale, new Map(textsOf(locale, texts))]),
)
const english = locales['en-US']
const chinese = locales['zh-CN']
const errors = []

const placeholders = (text) => [...new Set(text.match(/\{\w+\}/g))].sort().join(' ')

const translationsOf = (locale) =>
  [...locales[locale]]
    .filter(([key, text]) => text.trim() && english.has(key))
    .map(([key, text]) => ({ key, text, english: english.get(key), chinese: chinese.get(key) ?? '' }))

// A single blank stands where English needs no word, such as after an amount.
const needed = [...english.keys()].filter((key) => english.get(key).trim())
const missingIn = (locale) => needed.filter((key) => !locales[locale].get(key))

for (const [locale, texts] of Object.entries(locales)) {
  if (chosen && locale !== chosen) continue
  for (const [key, text] of texts) {
    const reference = english.get(key) || chinese.get(key) || text
    if (!english.has(key)) errors.push(`${locale}: ${key} is unknown in English`)
    else if (text && placeholders(text) !== placeholders(reference)) {
      errors.push(`${locale}: ${key} has the placeholders "${placeholders(text)}", not "${placeholders(reference)}"`)
    }
  }
  const faultsOf = faultFinder(locale, chinese.values())
  for (const one of translationsOf(locale)) {
    for (const fault of faultsOf(one)) errors.push(`${locale}: ${one.key} ${fault}: ${one.text}`)
  }
  errors.push(...missingIn(locale).map((key) => `${locale}: ${key} is missing`))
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
for (const file of chosen ? [] : code.sort()) {
  for (const key of usedKeys(readFileSync(file, 'utf8').replaceAll('purchase-in.', 'purchase.'))) {
    const missing = [!english.get(key) && 'English', !chinese.get(key) && 'Chinese'].filter(Boolean)
    if (missing.length) errors.push(`${file}: ${key} has no ${missing.join(' and no ')} text`)
  }
}

if (chosen) {
  const file = `i18n/${chosen}/glossary.md`
  const glossary = readGlossary(existsSync(file) ? readFileSync(file, 'utf8') : '')
  const lists = doubts(chosen, translationsOf(chosen), glossary, locales[SISTERS[chosen]])
  for (const [title, list] of Object.entries(lists)) {
    console.info(`\n## ${title}: ${list.length} (${((100 * list.length) / needed.length).toFixed(1)} %)`)
    for (const { key, english, text } of list) console.info(`${key}: ${english} -> ${text}`)
  }
}

for (const error of errors) console.error(error)
process.exitCode = errors.length ? 1 : 0
