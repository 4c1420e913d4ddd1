/** What the browser doesn't store, because its storage is full or refused. It lasts until the app is loaded again. */
const kept = new Map<string, string>()

export function readStored(key: string) {
  try {
    return kept.get(key) ?? localStorage.getItem(key) ?? undefined
  } catch (error) {
    console.warn(`The stored ${key} is unreadable and counts as absent:`, error)
  }
}

export function store(key: string, text: string) {
  kept.delete(key)
  try {
    localStorage.setItem(key, text)
  } catch (error) {
    console.warn(`${key} cannot be stored and is kept for this run:`, error)
    kept.set(key, text)
  }
}

export function removeStored(key: string) {
  kept.delete(key)
  try {
    localStorage.removeItem(key)
  } catch (error) {
    console.warn(`The stored ${key} cannot be removed:`, error)
  }
}
