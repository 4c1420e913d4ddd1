import { $toast } from '../ui/toast'

export interface Origin {
  /** Of the page. */
  name: string
  /** The address of the script that made this document the page. */
  script: string
}

/** Tells that a page has started anew once, so that it doesn't do so for ever. */
const ANEW = '?anew'

async function isOutdated({ name, script }: Origin) {
  const response = await fetch(`${import.meta.env.BASE_URL}pages.json`, { cache: 'no-cache' })
  const pages: Record<string, { script: string } | undefined> = await response.json()
  const latest = pages[name]
  return !!latest && new URL(latest.script, location.href).pathname !== new URL(script).pathname
}

/**
 * After a release, a file that a page loads late may be gone from the server. The page then starts anew, unless the user
 * has entered something by then.
 */
export function startAnewAfterRelease(origin: Origin) {
  let taps = 0
  let hasTyped = false
  addEventListener('click', () => taps++, true)
  for (const name of ['input', 'keydown']) addEventListener(name, () => (hasTyped = true), true)
  // One tap may be what has asked for the file. More may have filled a cart.
  const isUntouched = () => !hasTyped && taps <= 1

  addEventListener('vite:preloadError', () => {
    if (!isUntouched() || location.search === ANEW) return
    isOutdated(origin).then(
      (outdated) => {
        if (!outdated || !isUntouched()) return
        $toast.endText() // the notice of the failure
        location.replace(`${import.meta.env.BASE_URL}${origin.name}.html${ANEW}`)
      },
      (error: unknown) => console.warn('Nobody knows whether there is a new release:', error),
    )
  })
}
