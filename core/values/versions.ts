import { readAmount, type Amount } from './money'

/** Something that several people edit at the same time. */
export interface Versions<Content> {
  /** As the user opened it. */
  opened: Content
  /** As the user has left it. */
  edited: Content
  /** As it is stored now. */
  stored: Content
}

const isRecord = (value: unknown): value is Record<string, unknown> => value instanceof Object && !Array.isArray(value)

/** Whether two values say the same. A number comes back as a number or as a text, and an emptied one as 0. */
export function isSame(one: unknown, other: unknown): boolean {
  if (typeof one === 'number' || typeof other === 'number')
    return readAmount(one as Amount).equals(readAmount(other as Amount))
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((item, index) => isSame(item, other[index]))
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every((field) => isSame(one[field], other[field]))
  return (one ?? '') === (other ?? '')
}

/** In how many places two values differ. In a list, an item that only one of them has is one place. */
function differences(one: unknown, other: unknown): number {
  if (isSame(one, other)) return 0
  if (Array.isArray(one) && Array.isArray(other)) {
    // Most items of a long list stand where they stood.
    const only = (items: unknown[], others: unknown[]) =>
      items.filter((item, index) => !isSame(item, others[index]) && !others.some((match) => isSame(item, match))).length
    return Math.max(1, only(one, other) + only(other, one))
  }
  if (!isRecord(one) || !isRecord(other)) return 1
  return Object.keys({ ...one, ...other }).reduce((sum, field) => sum + differences(one[field], other[field]), 0)
}

export type Merge<Value> = (versions: Versions<Value>) => Value

const isGiven = (value: unknown) => value !== undefined && value !== null

/** Where both have changed a field, `mergeFor` may tell how to merge it. Otherwise the user's value counts. */
function mergeEach<Fields extends object>(
  { opened, edited, stored }: Versions<Fields>,
  mergeFor: (field: keyof Fields) => ((versions: Versions<never>) => unknown) | undefined,
) {
  function valueOf(field: keyof Fields): unknown {
    const versions = { opened: opened[field], edited: edited[field], stored: stored[field] }
    if (isSame(versions.edited, versions.opened)) return versions.stored
    if (isSame(versions.stored, versions.opened)) return versions.edited
    const merge = Object.values(versions).every(isGiven) && mergeFor(field)
    return merge ? merge(versions as Versions<never>) : versions.edited
  }
  const fields = Object.keys({ ...edited, ...stored }) as Array<keyof Fields>
  const merged = fields.map((field) => [field, valueOf(field)])
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined)) as Fields
}

function mergeValues({ opened, edited, stored }: Versions<unknown>): unknown {
  return isRecord(opened) && isRecord(edited) && isRecord(stored) ? mergeFields({ opened, edited, stored }) : edited
}

/**
 * Returns the record as it is stored now, with what its user has changed, added and removed. Where both have changed a
 * field, the user's value counts. Records inside it are merged in turn, lists are taken as a whole.
 */
export const mergeFields = <Fields extends object>(versions: Versions<Fields>): Fields =>
  mergeEach(versions, () => mergeValues)

/**
 * Makes the `merge` of a form. Each field of its draft is one value, such as a commission with its kind, unless `parts`
 * tells how to merge it.
 */
export const mergerOf =
  <Draft extends object>(parts: { [Field in keyof Draft]?: Merge<NonNullable<Draft[Field]>> } = {}): Merge<Draft> =>
  (versions) =>
    mergeEach(versions, (field) => parts[field])

/** Merges ticks, pictures and other values of which each is there or not. */
export const mergeChoices = <Value>({ opened, edited, stored }: Versions<Value[]>) => [
  ...stored.filter((value) => edited.includes(value) || !opened.includes(value)),
  ...edited.filter((value) => !opened.includes(value) && !stored.includes(value)),
]

/** `mergeFields` for a list of lines, each known by its key. The lines of others follow the user's own. */
export function mergeLines<Line extends object>(
  { opened, edited, stored }: Versions<Line[]>,
  keyOf: (line: Line) => unknown,
  merge: Merge<Line> = mergeFields,
) {
  if (isSame(edited, opened)) return stored // also in its order
  // Without the prefix, a record would sort keys like "7" to its front.
  const byKey = (lines: Line[]) => Object.fromEntries(lines.map((line) => [`line ${keyOf(line)}`, line]))
  const versions = { opened: byKey(opened), edited: byKey(edited), stored: byKey(stored) }
  return Object.values(mergeEach(versions, () => merge))
}

/** Merges a text so that nobody's words are lost. If it `clashes`, it holds both versions for the user to check. */
export function mergeNote({ opened, edited, stored }: Versions<string>) {
  // A text that the user has not touched follows the stored one, even if that was only shortened.
  if (stored && edited === opened) return { text: stored, clashes: false }
  // After a save whose answer was lost, the stored text is part of the user's.
  if (stored === opened || edited.includes(stored)) return { text: edited, clashes: false }
  return { text: `${stored}\n\n${edited}`.trimEnd(), clashes: true }
}

export interface SharedDocument<Content> {
  /** The document as it is on the screen. */
  current: () => Content
  /** Reads it as it is stored now. Returns nothing if there is nothing to take in. */
  load: () => Promise<Content | undefined>
  merge: (versions: Versions<Content>) => Content
  show: (merged: Content) => void
  /** What a save sends of the document. Only a difference in that is a change to the user. */
  savedFields: (content: Content) => unknown
}

/** Lets a page that edits a document take in what others store of it meanwhile. */
export function trackVersions<Content extends object>(document: SharedDocument<Content>) {
  const { load, merge, show, savedFields } = document
  /** The version that is stored, and behind it what was sent without an answer. Any of that may have taken its place. */
  let known: Content[] = []
  const copyOf = (content: Content): Content => JSON.parse(JSON.stringify(content))
  const current = () => copyOf(document.current())
  const savesSame = (one: Content, other: Content) => isSame(savedFields(one), savedFields(other))

  /** The known version that the stored one is, or that a colleague has changed to it. */
  function originOf(stored: Content) {
    if (known.length < 2) return known[0]
    const distances = known.map((version) => differences(savedFields(version), savedFields(stored)))
    return known[distances.indexOf(Math.min(...distances))]
  }

  return {
    /** This is stored: what is on the screen, or what will be. */
    confirm: (content = document.current()) => void (known = [copyOf(content)]),
    /** What is on the screen may be stored: it is being sent, or its answer was lost. */
    suspect: () => void known.push(current()),
    /** Nothing of what is on the screen is stored: it goes on as a new document. */
    forget: () => void (known = []),
    /** The version that is stored, as far as this page knows. */
    stored: () => known[0],
    /** Whether the document was never sent. */
    isNew: () => !known.length,
    /** Whether the backend surely has what is on the screen. */
    isStored: () => known.length === 1 && known.every((stored) => savesSame(stored, current())),
    /** Shows what is stored now, with the changes of this user. Returns whether the user had seen all of it. */
    async catchUp() {
      const stored = await load()
      if (!stored) return true
      const edited = current()
      const merged = merge({ opened: originOf(stored) ?? stored, edited, stored })
      known = [copyOf(stored)]
      show(merged)
      return savesSame(merged, edited)
    },
  }
}

/** The versions of any document. */
export type SharedVersions = Omit<ReturnType<typeof trackVersions>, 'confirm'> & { confirm: () => void }
