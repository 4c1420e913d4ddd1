import { getShell } from './shell'

/** Strings that the app keeps between starts. A page opened without the shell uses the browser's storage. */
export function readPreference(key: string): string | undefined {
  const shell = getShell()
  return shell ? shell.prefs.get(key) : (localStorage.getItem(key) ?? undefined)
}

/** Written when the call returns; the promise reports a refusal. */
export async function writePreference(key: string, text: string) {
  const shell = getShell()
  if (shell) await shell.prefs.set(key, text)
  else localStorage.setItem(key, text)
}

export function removePreference(key: string) {
  const shell = getShell()
  if (shell) shell.prefs.remove(key)
  else localStorage.removeItem(key)
}

/** A JSON object or list; anything else, unreadable text too, counts as absent. */
export function parseJsonObject<Value extends object>(text: string | undefined): Value | undefined {
  if (!text) return
  try {
    const value: unknown = JSON.parse(text)
    if (typeof value === 'object' && value !== null) return value as Value
  } catch {
    console.warn('A JSON text is unreadable and counts as absent.')
  }
}

export const readJson = <Value extends object>(key: string) => parseJsonObject<Value>(readPreference(key))
