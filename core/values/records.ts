import { isCode } from './codes'

type Merged<Records extends unknown[]> = Records extends [infer First, ...infer Rest] ? First & Merged<Rest> : unknown

/**
 * A new record with the fields of all, later ones winning. Two objects under one key are merged in turn, and so two
 * lists become a record with their positions as keys.
 */
export function merge<Records extends object[]>(...records: Records) {
  const merged: Record<string, unknown> = {}
  for (const record of records) {
    forEach(record as Record<string, unknown>, (value, key) => {
      const held = merged[key]
      merged[key] = typeof held === 'object' && typeof value === 'object' ? merge(held!, value!) : value
    })
  }
  return merged as Merged<Records>
}

/** Walks a list or a record's fields. A single value counts as a list of one, an absent one as an empty list. */
export function forEach<Item>(list: Item[], callback: (item: Item, index: number, list: Item[]) => void): void
export function forEach<Fields extends object>(
  record: Fields,
  callback: (value: Fields[keyof Fields], key: string, record: Fields) => void,
): void
export function forEach(value: unknown, callback: (value: never, key: never, whole: never) => void) {
  const call = callback as (value: unknown, key: unknown, whole: unknown) => void
  if (value === undefined || value === null) return
  if (typeof value !== 'object') call(value, 0, [value])
  else if (Array.isArray(value)) value.forEach(call)
  else for (const [key, field] of Object.entries(value)) call(field, key, value)
}

type Groups<Keys extends readonly unknown[], Leaf> = Keys extends readonly [unknown, ...infer Deeper]
  ? Record<string, Groups<Deeper, Leaf>>
  : Leaf

/**
 * Sorts rows into a record with one level per key. Each leaf folds the rows of its group, starting from 0; a fold that
 * makes something else than a sum names its type: `(_: Row | 0, row) => row`.
 */
export function groupBy<Row, const Keys extends ReadonlyArray<keyof Row>, Leaf = number>(
  rows: Row[],
  keys: Keys,
  fold: (folded: Leaf, row: Row) => Leaf,
) {
  const group = (members: Row[], [key, ...deeper]: ReadonlyArray<keyof Row>): unknown => {
    if (key === undefined) return members.reduce((folded, row) => fold(folded, row), 0 as Leaf)
    return Object.fromEntries(
      [...groupsByKey(members, (row) => row[key])].map(([value, rows]) => [value, group(rows, deeper)]),
    )
  }
  return (keys.length ? group(rows, keys) : {}) as Groups<Keys, Leaf>
}

/** The rows by their key as text, in the order in which the keys first appear. */
export function groupsByKey<Row>(rows: Row[], keyOf: (row: Row) => unknown) {
  const groups = new Map<string, [Row, ...Row[]]>()
  for (const row of rows) {
    const value = String(keyOf(row))
    const group = groups.get(value)
    if (group) group.push(row)
    else groups.set(value, [row])
  }
  return groups
}

export const groupsOf = <Row>(rows: Row[], keyOf: (row: Row) => unknown) => [...groupsByKey(rows, keyOf).values()]

export interface GroupSummary {
  [text: string]: { name: unknown; value: number; children?: GroupSummary }
}

/**
 * Sorts the list itself by the first key, rows with equal values by the next one, and so on. `totalSum` tells how many
 * rows share each value.
 */
export function orderBy<Row>(rows: Row[], keys: Array<keyof Row>, direction = 'asc') {
  const sign = direction.toLowerCase() === 'asc' ? 1 : -1
  rows.sort((a, b) => {
    for (const key of keys) {
      const order = compare(a[key], b[key])
      if (order) return sign * order
    }
    return 0
  })
  return { results: rows, totalSum: summarize(rows, keys) }
}

function summarize<Row>(rows: Row[], [key, ...deeper]: Array<keyof Row>): GroupSummary {
  if (key === undefined) return {}
  const entries = [...groupsByKey(rows, (row) => row[key])].map(([text, group]) => {
    const entry = { name: group[0]![key], value: group.length }
    return [text, deeper.length ? { ...entry, children: summarize(group, deeper) } : entry]
  })
  return Object.fromEntries(entries)
}

/** Texts by the rules of the language, anything else as numbers. */
function compare(a: unknown, b: unknown) {
  return typeof a === 'string' && typeof b === 'string' ? a.localeCompare(b) : Number(a) - Number(b)
}

export type TreeNode<Row> = Row & { children?: Array<TreeNode<Row>> }

/** The first node with that value, each node before its children. */
export function getFirstNode<Row>(tree: Array<TreeNode<Row>>, key: keyof Row, value: unknown): TreeNode<Row> | null {
  for (const node of tree) {
    const found = node[key] === value ? node : getFirstNode(node.children ?? [], key, value)
    if (found) return found
  }
  return null
}

/** Hangs copies of the rows below their parents. Rows whose parent is not in the list are left out. */
export function translateDataToTree<Row extends object>(
  rows: Row[],
  parentKey: keyof Row,
  idKey: keyof Row,
  root: unknown,
) {
  const isRoot = (row: Row) => isCode(row[parentKey], root) || (row[idKey] ?? null) === null
  const waiting = groupsByKey(
    rows.filter((row) => !isRoot(row)),
    (row) => row[parentKey],
  )
  const build = (row: Row): TreeNode<Row> => {
    const id = String(row[idKey])
    const children = waiting.get(id)
    waiting.delete(id) // a row has one place, and a circle ends
    return children ? { ...row, children: children.map(build) } : { ...row }
  }
  return rows.filter(isRoot).map(build)
}

interface NamedNode {
  id: unknown
  name: unknown
  parentId: unknown
}

/** The nodes as a flat list, each before its children. */
export function translateTreeToData<Node extends NamedNode>(tree: Array<TreeNode<Node>>): NamedNode[] {
  return tree.flatMap(({ id, name, parentId, children = [] }) => [
    { id, name, parentId },
    ...translateTreeToData(children),
  ])
}

/** A random identifier, 36 characters long. */
export const uuid = () =>
  'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const digit = Math.floor(Math.random() * 16)
    return (place === 'x' ? digit : (digit & 3) | 8).toString(16)
  })

/** Reads a field whose JSON comes as text or already parsed. Returns `undefined` if the text is invalid. */
export function parseJsonField(field: unknown): unknown {
  if (typeof field !== 'string') return field
  try {
    return JSON.parse(field)
  } catch {
    return
  }
}
