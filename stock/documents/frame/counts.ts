import { isSame, trackVersions, type SharedDocument, type Versions } from '@/core/values/versions'

/** Tells for each quantity that two people have typed what the user had, and what the colleague has stored. */
interface Clashes {
  clashes: string[]
}

export interface LineFields<Line> {
  keyOf: (line: Line) => unknown
  nameOf: (line: Line) => string
  /** Each quantity that can be typed, with the fields that belong to it. */
  quantities: Array<[typed: keyof Line, ...others: Array<keyof Line>]>
}

/**
 * Two people may have counted the same goods in two places. So where both have typed a quantity, even the same one, the line
 * shows the colleague's, and the user decides whether to add the two.
 */
export function showStoredCounts<Line extends object>(
  merged: Line[],
  { opened, edited, stored }: Versions<Line[]>,
  { keyOf, nameOf, quantities }: LineFields<Line>,
): { lines: Line[] } & Clashes {
  const clashes: string[] = []
  const lines = merged.map((line) => {
    const isSameLine = (other: Line) => keyOf(other) === keyOf(line)
    const [before, here, there] = [opened.find(isSameLine), edited.find(isSameLine), stored.find(isSameLine)]
    if (!here || !there) return line
    const typed = quantities.filter(([field]) =>
      [here, there].every((version) => !before || !isSame(version[field], before[field])),
    )
    // The invisible marks keep the name together, and the numbers in this order, in every language.
    clashes.push(...typed.map(([field]) => `\u2068${nameOf(line)}\u2069: \u2066${here[field]} → ${there[field]}\u2069`))
    return { ...line, ...Object.fromEntries(typed.flat().map((field) => [field, there[field]])) }
  })
  return { lines, clashes }
}

/** `trackVersions` for a document with counted lines. Nobody has seen all of it while two counts clash. */
export function trackCounts<Content extends object>(
  document: Omit<SharedDocument<Content>, 'merge'> & { merge: (versions: Versions<Content>) => Content & Clashes },
) {
  let clashes: string[] = []
  const versions = trackVersions<Content>({
    ...document,
    merge(all) {
      const merged = document.merge(all)
      clashes = merged.clashes
      return merged
    },
  })
  async function catchUp() {
    clashes = []
    return (await versions.catchUp()) && !clashes.length
  }
  return { ...versions, catchUp, clashes: () => clashes }
}
