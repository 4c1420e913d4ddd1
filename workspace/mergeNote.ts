interface Versions {
  /** The stored text when the user began to write. */
  opened: string
  /** The stored text now. */
  stored: string
  typed: string
}

/** The text to save so that nobody's words are lost. If it `clashes`, it holds both versions for the user to check. */
export function mergeNote({ opened, stored, typed }: Versions) {
  // After a save whose answer was lost, the stored text is part of the typed one.
  if (stored === opened || typed.includes(stored)) return { text: typed, clashes: false }
  if (typed === opened) return { text: stored, clashes: false }
  return { text: `${stored}\n\n${typed}`.trimEnd(), clashes: true }
}
