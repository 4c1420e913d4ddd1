// A document that the shell starts before it is needed: all that pages share is loaded, the screen follows.
import './page'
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
const files = await getShell()?.page.assigned?.()
if (files) {
  for (const script of [files.script, ...files.imports]) void addLink('modulepreload', script)
  await Promise.all(files.styles.map((style) => addLink('stylesheet', style)))
  await import(/* @vite-ignore */ files.script)
}
