import type { BrowserContext } from '@playwright/test'

/**
 * The app starts the log line of every fault with "Failed". The browser does the same for a lost request, and has a line
 * of its own for what the content policy has stopped.
 */
const isFault = (line: string) =>
  /^Failed (?!to load resource)|violates the following Content Security Policy/.test(line)

/** Collects the uncaught errors, unhandled rejections and logged faults of all documents, as they happen. */
export function watchFailures(context: BrowserContext) {
  const failures: string[] = []
  context.on('weberror', (event) => failures.push(`Uncaught ${event.error().stack || event.error().message}`))
  context.on('console', (message) => {
    if (message.type() === 'error' && isFault(message.text())) failures.push(message.text())
  })
  return failures
}
