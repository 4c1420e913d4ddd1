interface Versions {
  /** The stored text when the user began to write. */
  opened: string
  /** The stored text now. */
  stored: string
  typed: string
}

/** The text to save so that nobody's words are lost. If it `clashes`, it holds both versions for the user to check. */
export function mergeNote({ opened, stored, typed }: Versions) {
  // A text that the user has not touched follows the stored one, even if that was only shortened.
  if (stored && typed === opened) return { text: stored, clashes: false }
  // After a save whose answer was lost, the stored text is part of the typed one.
  if (stored === opened || typed.includes(stored)) return { text: typed, clashes: false }
  return { text: `${stored}\n\n${typed}`.trimEnd(), clashes: true }
}
