// A document that the shell starts before it is needed: all that pages share is loaded, the screen follows.
import { waitForStyles } from './page'
import { rehearse, whenIdle } from './rehearsal'
import { initLocale, textsLoaded } from '../language/language'
import { getShell } from '../shell/shell'

const linkTo = (rel: string, href: string) => Object.assign(document.createElement('link'), { rel, href })

const whenLoaded = (link: HTMLLinkElement) =>
  new Promise<void>((resolve) => {
    link.onload = link.onerror = () => resolve()
  })

const fetched = new Set<string>()

/** A script that is fetched ahead doesn't run until it is imported. */
function fetchAhead(script: string) {
  if (fetched.has(script)) return
  fetched.add(script)
  document.head.append(linkTo('modulepreload', script))
}

/** A function, since WebKit hangs when a frame is removed whose module still waits at its top level. */
async function start() {
  initLocale()
  await textsLoaded()
  let hasPage = false
  rehearse(() => !hasPage)
  const page = getShell()?.page
  page?.onAssigned?.(({ script, imports, styles }) => {
    hasPage = true
    const sheets = styles.map((file) => linkTo('stylesheet', file))
    waitForStyles(Promise.all(sheets.map(whenLoaded)))
    imports.forEach(fetchAhead)
    document.head.append(...sheets)
    import(/* @vite-ignore */ script).catch(reportError)
  })

  // One at a time, so that whoever uses the app meanwhile doesn't feel it.
  const likely = page?.recentScripts?.() ?? []
  const fetchNext = () => {
    const script = likely.shift()
    if (!script || hasPage) return
    fetchAhead(script)
    whenIdle(fetchNext)
  }
  whenIdle(fetchNext)
}

void start()
