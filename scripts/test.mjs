// Runs all checks, also on a fresh clone: first those that need no browser, side by side, then the browser tests.
import { chromium, installPackages, run } from './prepare.mjs'

installPackages()
const CHROMIUM = chromium()

const checks = [
  ['Lint', 'eslint', ['.']],
  ['Formatting', 'prettier', ['--check', '--log-level', 'warn', '.']],
  ['Types', 'vue-tsc', ['--noEmit']],
  ['Texts', 'scripts/checkTexts.mjs', []],
  ['Unit tests', 'vitest', ['run', '--silent=passed-only']],
  ['Build', 'vite', ['build', '--bypass-lock', '--logLevel', 'warn']],
  [
    'Build for the browser tests',
    'vite',
    ['build', '--bypass-lock', '--logLevel', 'warn', '--mode', 'test', '--outDir', 'dist-test'],
  ],
]

const started = Date.now()
const seconds = () => `${Math.round((Date.now() - started) / 1000)} s`

const results = await Promise.all(
  checks.map(async ([name, command, args]) => {
    const { code, output } = await run(command, args, { quiet: true })
    console.log(`${code ? '✗' : '✓'} ${name} (${seconds()})`)
    if (code || name === 'Unit tests') console.log(output)
    return !code
  }),
)

const browser = await run('playwright', ['test'], { package: '@playwright/test', env: { CHROMIUM } })
console.log(`${browser.code ? '✗' : '✓'} Browser tests (${seconds()})\n`)

const passed = [...results, !browser.code]
const failed = passed.filter((ok) => !ok).length
console.log(`${passed.length - failed} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
