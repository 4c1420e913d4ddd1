// A document that the shell starts before it is needed: all that pages share is loaded, the screen follows.
import { waitForStyles } from './page'
import { rehearse } from './rehearsal'
import { initLocale, textsLoaded } from '../language/language'
import { getShell } from '../shell/shell'

const linkTo = (rel: string, href: string) => Object.assign(document.createElement('link'), { rel, href })

const whenLoaded = (link: HTMLLinkElement) =>
  new Promise<void>((resolve) => {
    link.onload = link.onerror = () => resolve()
  })

/** A function, since WebKit hangs when a frame is removed whose module still waits at its top level. */
async function start() {
  initLocale()
  await textsLoaded()
  let hasPage = false
  rehearse(() => !hasPage)
  getShell()?.page.onAssigned?.(({ script, imports, styles }) => {
    hasPage = true
    const sheets = styles.map((file) => linkTo('stylesheet', file))
    waitForStyles(Promise.all(sheets.map(whenLoaded)))
    document.head.append(...imports.map((file) => linkTo('modulepreload', file)), ...sheets)
    import(/* @vite-ignore */ script).catch(reportError)
  })
}

void start()
