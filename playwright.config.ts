import { existsSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { availableParallelism } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'

export function freePort() {
  return new Promise<string>((resolve) => {
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as AddressInfo
      probe.close(() => resolve(String(port)))
    })
  })
}

// Workers read this file again, and inherit the port through the environment.
const port = (process.env.PORT ??= await freePort())
const dist = process.env.DIST ?? 'dist-test'
const systemChromium = existsSync('/usr/bin/chromium') ? '/usr/bin/chromium' : undefined

// Whether a text fits depends on the font, so the tests use the same one everywhere. Screenshots need Chinese as well.
if (!process.env.SHOTS && existsSync('/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf')) {
  process.env.FONTCONFIG_FILE ??= join(import.meta.dirname, 'tests/support/fonts.conf')
}

const disabledFeatures = [
  // With this feature, a document that is loading while a test adds its first route sends its posts (all `keepalive`)
  // past every route and request listener. The shell nearly always has such a document: its reserve.
  'KeepAliveInBrowserMigration',
  // This list replaces Playwright's own, so it repeats the entries that change how pages load and close.
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'PaintHolding',
  'ThirdPartyStoragePartitioning',
]

export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
  fullyParallel: true,
  // A worker keeps about one and a half cores busy with its browser and the demo backend.
  workers: Math.max(2, Math.floor(availableParallelism() * 0.65)),
  forbidOnly: !!process.env.CI,
  reporter: 'list',
  // A test that passes only at its second try fails the run all the same. The second try shows whether it is the machine.
  retries: process.env.CI ? 1 : 0,
  failOnFlakyTests: !!process.env.CI,
  timeout: 120_000,
  expect: { timeout: 15_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Shanghai',
    launchOptions: {
      executablePath: process.env.CHROMIUM ?? systemChromium,
      args: [`--disable-features=${disabledFeatures.join()}`],
    },
  },
  webServer: {
    command: `npx vite preview --bypass-lock --outDir ${dist} --port ${port} --strictPort`,
    port: Number(port),
    reuseExistingServer: false,
  },
})
