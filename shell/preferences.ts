import { readStored, removeStored, store } from './storage'
import { languageChecks } from './texts'
import type { Preferences } from './types'

/** Kept under the keys as they are, so that a page opened without the shell finds the same values. */
const read = (key: string) => readStored(key) || undefined

export const preferences: Preferences = {
  get: read,
  getAsync: async (key) => read(key),
  async set(key, text) {
    store(key, text)
    if (key.startsWith('app_locale')) languageChecks.value++
  },
  remove: removeStored,
}
