// Runs all checks, also on a fresh clone. `npm test -- members sales` runs only those of the named folders.
import { existsSync } from 'node:fs'
import { chromium, hasWebKit, installPackages, run } from './prepare.mjs'

const domains = process.argv.slice(2).map((name) => name.replace(/\/$/, ''))
const unknown = domains.filter((name) => !existsSync(name))
if (unknown.length) {
  console.error(`There is no folder ${unknown.join(', ')}. Name domains, as in "npm test -- sales".`)
  process.exit(1)
}
const isWhole = !domains.length
const folders = domains.flatMap((name) => [name, `demo-backend/${name}`, `tests/${name}`]).filter(existsSync)

installPackages()
const CHROMIUM = chromium()
const canRunWebKit = isWhole && hasWebKit()

const started = Date.now()
const outcomes = []

/** Runs one check. Its output is held back and shown only if it fails, unless `live` is set. */
async function check(name, command, args, { live = false, ...options } = {}) {
  const { code, output } = await run(command, args, { quiet: !live, ...options })
  const line = `${code ? '✗' : '✓'} ${name} (${Math.round((Date.now() - started) / 1000)} s)`
  console.log(line)
  if (code && !live) console.log(output)
  outcomes.push({ line, passed: !code })
  return !code
}

const build = (name, ...args) => check(name, 'vite', ['build', '--bypass-lock', '--logLevel', 'warn', ...args])

// The build comes first, since it writes the declarations that the type check reads.
const isBuilt = await build('Build for the browser tests', '--mode', 'test', '--outDir', 'dist-test')

// Each of these keeps only one core busy, so they go on beside the tests.
const sources = isWhole ? ['.'] : folders
const staticChecks = [
  check('Types', 'vue-tsc', ['--noEmit']),
  check('Lint', 'eslint', ['--max-warnings', '0', ...sources]),
  check('Promises', 'scripts/checkPromises.mjs', sources),
  check('Formatting', 'prettier', ['--check', '--cache', '--log-level', 'warn', ...sources]),
  check('Texts', 'scripts/checkTexts.mjs', []),
  isWhole && build('Build'),
]

const unitFilter = isWhole ? [] : ['--passWithNoTests', ...folders.map((folder) => `${folder}/`)]
await check('Unit tests', 'vitest', ['run', '--silent=passed-only', ...unitFilter], { live: true })

if (isBuilt) {
  // A test's full title starts with its file's path, and those of `everyPage.spec.ts` name the page's folder.
  const filter = isWhole ? [] : ['--grep', `(^| )(${domains.join('|')})/|every page has an example`]
  const options = { live: true, package: '@playwright/test', env: { CHROMIUM, DIST: 'dist-test' } }
  await check('Browser tests', 'playwright', ['test', ...filter], options)
  if (canRunWebKit) await check('WebKit', 'playwright', ['test', '--config', 'tests/webkit'], options)
} else {
  outcomes.push({ line: '✗ Browser tests (not run: the build failed)', passed: false })
}
if (isWhole && !canRunWebKit) {
  const mustRun = !!process.env.CI
  const line = `${mustRun ? '✗' : '–'} WebKit (not run: it needs the packages webkit2gtk-driver, xvfb and xauth)`
  outcomes.push({ line, passed: mustRun ? false : undefined })
}
await Promise.all(staticChecks)

const count = (wanted) => outcomes.filter(({ passed }) => passed === wanted).length
console.log(`\n${outcomes.map(({ line }) => line).join('\n')}\n${count(true)} passed, ${count(false)} failed`)
process.exitCode = count(false) ? 1 : 0
