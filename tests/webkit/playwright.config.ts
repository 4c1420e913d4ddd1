import { defineConfig } from '@playwright/test'
import app, { freePort } from '../../playwright.config'

const [server] = [app.webServer!].flat()
const port = Number((process.env.DRIVER_PORT ??= await freePort()))

// WebKit is the engine of every iPhone. Playwright has no build of it that runs on any Linux, so the tests here drive the
// system's own.
export default defineConfig({
  ...app,
  testDir: '.',
  outputDir: '../../test-results/webkit',
  testMatch: '*.webkit.ts',
  timeout: 300_000,
  workers: 1, // the driver has one browser, which the next test would take away from one that still runs
  metadata: { driver: `http://127.0.0.1:${port}` },
  webServer: [
    { ...server!, cwd: '../..' },
    {
      // WebKit crashes with the one font of the other tests.
      command: `env --unset=FONTCONFIG_FILE xvfb-run --auto-servernum WebKitWebDriver --replace-on-new-session --port=${port}`,
      port,
      gracefulShutdown: { signal: 'SIGTERM', timeout: 5000 },
    },
  ],
})
