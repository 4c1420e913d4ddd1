/*
 * Builds the app with Vite in a child process and checks the outcome. One build must fail because
 * of its settings; the other is served below a base path and used in a browser while unexpected
 * responses are collected. Each build writes to the output folder of its own test, so they don't
 * overwrite one another.
 */
import { execFile } from 'node:child_process'
import { readdirSync } from 'node:fs'
import { promisify } from 'node:util'
import { preview } from 'vite'
import { accounts } from '@/demo-backend/accounts'
import { agreeToPolicies, enterAccount, expect, front, inPage, openTab, tabPage, test } from './support'

/**
 * The settings are spread last, so they override the inherited environment. A failed command
 * rejects with its error output in the message, which is what the first test matches.
 */
const build = (args: string[], settings: Record<string, string>) =>
  promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--bypass-lock', ...args], {
    env: { ...process.env, ...settings },
  })

test('a release with unsafe settings is not built', async () => {
  const refused = build(['--outDir', test.info().outputPath('dist')], { VITE_API_BASE: 'http://api.example.com' })
  await expect(refused).rejects.toThrow('VITE_API_BASE must be an https address')
})

test('a release runs below a base path, and holds nothing that is for tests', async ({ page }) => {
  test.slow()
  const outDir = test.info().outputPath('dist')
  await build(['--base', '/pos/', '--outDir', outDir], { VITE_API_BASE: '' })
  expect(readdirSync(outDir).filter((file) => /^(test_|bench_|control_gallery)/.test(file))).toEqual([])

  // Port 0 lets the system pick a free port; the real address is read back from resolvedUrls.
  const server = await preview({ base: '/pos/', logLevel: 'error', build: { outDir }, preview: { port: 0 } })
  const strayFiles: string[] = []
  page.on('response', (response) => {
    const type = response.headers()['content-type'] ?? ''
    // The preview server can answer an unknown path with the HTML page and status 200. HTML for
    // anything but a document is therefore counted as a stray file.
    const isFallback = type.includes('html') && response.request().resourceType() !== 'document'
    if ((response.status() >= 300 && response.status() !== 304) || isFallback) strayFiles.push(response.url())
  })
  try {
    await page.goto(server.resolvedUrls!.local[0]!)
    await agreeToPolicies(page)
    await enterAccount(page, accounts.beauty.owner)
    await expect(tabPage(page).getByText('Store revenue')).toBeVisible()
    await openTab(page, 'Me')
    await openTab(page, 'Home')
    await tabPage(page).getByRole('button', { name: 'Refund review' }).click()
    await expect(front(page).getByRole('tab').first()).toBeVisible()
    const picture = page.waitForResponse('**/pos/assets/images/toolbar/toolbar-filter.png')
    await inPage(page, 'Refund review', (shell) => {
      const iconPath = 'widget://assets/images/toolbar/toolbar-filter.png'
      shell.bar.set({ navigationBar: { rightButtons: [{ iconPath }] } })
    })
    await picture
    expect(strayFiles).toEqual([])
    expect(await page.evaluate(() => 'shellTest' in window)).toBe(false)
  } finally {
    await page.close()
    await server.close()
  }
})
