// A document that the shell starts before it is needed: all that pages share is loaded, the screen follows.
import { waitForStyles } from './page'
import { rehearse } from './rehearsal'
import { initLocale, textsLoaded } from '../language/language'
import { getShell } from '../shell/shell'

function addLink(rel: string, address: string) {
  if (document.querySelector(`link[href="${address}"]`)) return
  return new Promise<void>((resolve) => {
    const link = Object.assign(document.createElement('link'), { rel, href: address })
    link.onload = link.onerror = () => resolve()
    document.head.append(link)
  })
}

initLocale()
await textsLoaded()
let hasPage = false
rehearse(() => !hasPage)
getShell()?.page.onAssigned?.(({ script, imports, styles }) => {
  hasPage = true
  for (const file of imports) void addLink('modulepreload', file)
  waitForStyles(Promise.all(styles.map((style) => addLink('stylesheet', style))))
  import(/* @vite-ignore */ script).catch(reportError)
})
