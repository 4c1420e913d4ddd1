import { languageChecks } from './texts'
import type { Preferences } from './types'

/** Kept under the keys as they are, so that a page opened without the shell finds the same values. */
function read(key: string) {
  try {
    return localStorage.getItem(key) || undefined
  } catch (error) {
    console.warn(`The preference ${key} is unreadable and counts as absent:`, error)
  }
}

export const preferences: Preferences = {
  get: read,
  getAsync: async (key) => read(key),
  async set(key, text) {
    localStorage.setItem(key, text)
    if (key.startsWith('app_locale')) languageChecks.value++
  },
  remove: (key) => localStorage.removeItem(key),
}
