import { existsSync } from 'node:fs'
import { createServer, type AddressInfo } from 'node:net'
import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'

function freePort() {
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

export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
  fullyParallel: true,
  // A worker keeps about one and a half cores busy with its browser and the demo backend.
  workers: Math.max(2, Math.floor(availableParallelism() * 0.65)),
  forbidOnly: !!process.env.CI,
  reporter: 'list',
  // A test that passes at its second try is listed as flaky. `failOnFlakyTests` has to wait until we know why
  // `postsOf` now and then misses a request on a page that has a route.
  retries: process.env.CI ? 1 : 0,
  timeout: 120_000,
  expect: { timeout: 15_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Shanghai',
    launchOptions: { executablePath: process.env.CHROMIUM ?? systemChromium },
  },
  webServer: {
    command: `npx vite preview --bypass-lock --outDir ${dist} --port ${port} --strictPort`,
    port: Number(port),
    reuseExistingServer: false,
  },
})
