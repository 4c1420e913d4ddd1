import '@/widget/styles/page.css'

import { createApp, h, type Component } from 'vue'
import { hasTexts, initLocale, listenLocaleEvents, textsLoaded } from '../language/language'
import { callPage, page } from '../shell/pageMethods'
import { startAnewAfterRelease, type Origin } from './release'
import { installServices } from './services'
import { getShell } from '../shell/shell'
import { reportUncaughtFailures, reportFailure } from '../ui/failures'

let styled: Promise<unknown> | undefined

/** The screen waits for its style sheets, which load beside its script. */
export function waitForStyles(loading: Promise<unknown>) {
  styled = loading
}

async function mount(Page: Component) {
  initLocale()
  listenLocaleEvents()
  await textsLoaded()
  const shell = getShell()
  if (shell?.page.fail && !hasTexts()) return shell.page.fail()
  await styled
  const app = createApp({ render: () => h(Page, { ref: page }) })
  app.config.errorHandler = reportFailure
  installServices(app)
  app.mount('#app')
  shell?.page.registerApp({ call: callPage })
}

/** Shows the page's screen as soon as the shell is ready for it. */
export function startPage(Page: Component, origin: Origin) {
  const shell = getShell()
  reportUncaughtFailures()
  startAnewAfterRelease(origin)
  const start = () => void mount(Page).catch(reportFailure)
  if (shell) shell.page.ready(start)
  else start()
}
