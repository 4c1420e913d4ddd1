/** One locale's texts: namespaces, groups, and texts as leaves. */
export interface Catalogue {
  [name: string]: Catalogue | unknown
}

const isTable = (value: unknown): value is Catalogue =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Merges tables into tables; any other value replaces what was there. */
export function mergeInto(target: Catalogue, source: Catalogue = {}) {
  for (const [name, value] of Object.entries(source)) {
    if (!isTable(value)) target[name] = value
    else target[name] = mergeInto(isTable(target[name]) ? target[name] : {}, value)
  }
  return target
}

/**
 * A feature file holds the texts of all locales. Its texts for one locale are either namespaces, or the content of the
 * single namespace that the file is named after.
 */
export function featureNamespaces(fileName: string, texts: Catalogue = {}): Catalogue {
  const members = Object.values(texts)
  if (members.length && members.every(isTable)) return texts
  return { [fileName.replace(/-extra$/, '')]: texts }
}
