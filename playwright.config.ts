import { defineConfig } from '@playwright/test'

const port = Number(process.env.PORT ?? 4180)

export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  reporter: 'list',
  retries: process.env.CI ? 1 : 0,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Shanghai',
    launchOptions: { executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' },
  },
  webServer: {
    command: `npx vite preview --bypass-lock --outDir ${process.env.DIST ?? 'dist-test'} --port ${port} --strictPort`,
    port,
    reuseExistingServer: !process.env.CI,
  },
})
