// Measures in a browser what people wait for, against the built app, and prints medians and ratios.
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { chromium as browserOf } from '@playwright/test'
import { preview } from 'vite'
import { chromium, installPackages, run } from './prepare.mjs'

const RUNS = 30
const FOLDER = 'dist-test'

const median = (values) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]
const ms = (value) => `${value.toFixed(1)} ms`

installPackages()
const build = await run('vite', ['build', '--bypass-lock', '--logLevel', 'warn', '--mode', 'test', '--outDir', FOLDER])
if (build.code) process.exit(build.code)

const server = await preview({ logLevel: 'error', build: { outDir: FOLDER }, preview: { port: 0 } })
const address = server.resolvedUrls.local[0]
const browser = await browserOf.launch({ executablePath: chromium() })
const context = await browser.newContext({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' })
const page = await context.newPage()

/** The time from the call of `open` in the shell's document until the form that it opens has been painted. */
const openingTimes = async (open, close) => {
  const times = []
  for (let index = 0; index < RUNS; index++) {
    times.push(
      await page.evaluate(
        ([open, index]) =>
          new Promise((resolve) => {
            const start = performance.timeOrigin + performance.now()
            window.benchPainted = (moment) => resolve(moment - start)
            new Function('index', open)(index)
          }),
        [open, index],
      ),
    )
    await page.evaluate(([close, index]) => new Function('index', close)(index), [close, index])
    await page.waitForTimeout(700) // the shell starts its next reserve when the page has come to rest
  }
  return median(times)
}

const starts = []
for (let index = 0; index < 5; index++) {
  const start = Date.now()
  await page.goto(address)
  await page.frameLocator('iframe').first().locator('#app > *').first().waitFor()
  starts.push(Date.now() - start)
}
await page.waitForTimeout(1500)

const shell = 'const shell = window.shellOf(document.querySelector("iframe").contentWindow);'
const inShell = await openingTimes(
  `${shell} shell.windows.openWithBar({ name: "bench" + index, url: "bench_form", title: "Bench" })`,
  `${shell} shell.windows.close("bench" + index)`,
)
const bare = await openingTimes(
  `const frame = document.createElement("iframe"); frame.id = "bare"; frame.src = "/tests/bench/bare.html";
   frame.style = "position: fixed; inset: 0; width: 100%; height: 100%; z-index: 9999"; document.body.append(frame)`,
  'document.getElementById("bare").remove()',
)

const locale = await page.frames()[1].evaluate(async () => {
  const files = performance.getEntriesByType('resource').filter(({ name }) => /\/texts-|en-US/.test(name))
  return files.map(({ name, decodedBodySize }) => ({ name: name.split('/').pop(), size: decodedBodySize }))
})

const folder = join(FOLDER, 'app')
const core = readdirSync(folder).find((file) => /^core-.*\.js$/.test(file))
const size = existsSync(folder) && core ? statSync(join(folder, core)).size / 1000 : 0

console.log(`Start to home: ${ms(median(starts))}`)
console.log(
  `Opening a page: ${ms(inShell)} through the shell, ${ms(bare)} bare; ratio ${(inShell / bare).toFixed(2)} (at most 0.60)`,
)
console.log(`Shared chunk: ${size.toFixed(0)} kB (at most 250 kB)`)
for (const { name, size } of locale) console.log(`Texts: ${name}, ${(size / 1000).toFixed(0)} kB`)

await browser.close()
await server.close()
