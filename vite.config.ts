import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { chunkGroups } from './build/chunks.ts'
import { components, kitModules } from './build/components.ts'
import { contentPolicy } from './build/contentPolicy.ts'
import { demoBackend } from './build/demoBackend.ts'
import { kitIcons } from './build/kitIcons.ts'
import { kitRoles } from './build/kitRoles.ts'
import { kitSides } from './build/kitSides.ts'
import { kitWheels } from './build/kitWheels.ts'
import { launch } from './build/launch.ts'
import { pages } from './build/pages.ts'
import { releaseSettings } from './build/settings.ts'
import { texts } from './build/texts.ts'

const root = fileURLToPath(new URL('.', import.meta.url))

export default defineConfig(({ mode }) => ({
  plugins: [
    releaseSettings(),
    kitRoles(),
    kitSides(),
    kitIcons(),
    kitWheels(),
    pages(),
    launch(),
    vue(),
    components(),
    texts(),
    demoBackend(),
  ],
  resolve: { alias: { '@': root } },
  publicDir: 'widget/public',
  define: {
    // What helps tests and developers, and must never reach a shop.
    __DEVELOPMENT__: JSON.stringify(mode !== 'production'),
    // Neither the app nor the kit uses components without `setup`.
    __VUE_OPTIONS_API__: 'false',
  },
  // The development server finds every dependency at its start. One found later would reload the app.
  optimizeDeps: {
    entries: ['index.html', 'core/start/reserve.ts', '**/*.vue', '!dist*/**'],
    include: kitModules(),
  },
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    assetsDir: 'app',
    chunkSizeWarningLimit: 1000,
    rolldownOptions: { checks: { pluginTimings: false }, output: { codeSplitting: { groups: chunkGroups(root) } } },
  },
  preview: { headers: { 'Content-Security-Policy': contentPolicy } },
  test: {
    include: ['**/*.test.ts'],
    exclude: ['node_modules', 'dist*', 'tests'],
    testTimeout: 120_000, // the longest ones take half a minute on a busy machine
    setupFiles: 'core/testing/clock.ts',
  },
}))
