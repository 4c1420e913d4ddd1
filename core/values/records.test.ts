/*
 * Checks the helpers that merge, walk, group, sort and nest plain records. Several tests compare
 * the input afterwards or run a call twice, because callers share defaults and rows that must stay
 * as they were. `orderBy` is the exception and sorts the list it is given.
 */
import { expect, it } from 'vitest'
import {
  forEach,
  getFirstNode,
  groupBy,
  merge,
  orderBy,
  translateDataToTree,
  translateTreeToData,
  uuid,
} from './records'

it('merges records deeply into a new one', () => {
  const defaults = { name: 'win', bar: { color: '#fff', buttons: [1, 2] } }
  expect(merge(defaults, { bar: { buttons: [3] }, title: 'Sale' })).toEqual({
    name: 'win',
    title: 'Sale',
    bar: { color: '#fff', buttons: { 0: 3, 1: 2 } }, // two lists become a record
  })
  // Nested records are merged into new objects as well, so the shared defaults keep their own
  // list.
  expect(defaults.bar.buttons).toEqual([1, 2])
})

// `typeof null` is "object", so null is merged as a record without fields and changes nothing.
// `undefined` is not an object and replaces what was held.
it('keeps a record under which an absent or null value is merged', () => {
  expect(merge({ a: { b: 1 } }, { a: null })).toEqual({ a: { b: 1 } })
  expect(merge({ a: { b: 1 } }, { a: undefined })).toEqual({ a: undefined })
})

it('walks lists, records and single values', () => {
  const seen: unknown[] = []
  const note = (value: unknown, key: unknown) => seen.push([key, value])
  forEach(['x'], note)
  forEach({ a: 1 }, note)
  expect(seen).toEqual([
    [0, 'x'],
    ['a', 1],
  ])
})

const orders = [
  { status: 'paid', day: 2, amount: 5 },
  { status: 'open', day: 10, amount: 1 },
  { status: 'paid', day: 2, amount: 7 },
  { status: 'constructor', day: 1, amount: 3 },
]

// The status "constructor" is also the name of an inherited object property. It must form an
// ordinary group, which a lookup on a plain object would spoil.
it('folds groups from 0, one level per key', () => {
  const add = (sum: number, { amount }: { amount: number }) => sum + amount
  expect(groupBy(orders, ['status'], add)).toEqual({ paid: 12, open: 1, constructor: 3 })
  expect(groupBy(orders, ['status', 'day'], add)).toEqual({ paid: { 2: 12 }, open: { 10: 1 }, constructor: { 1: 3 } })
  expect(groupBy(orders, [], add)).toEqual({})
})

it('orders by several keys, numbers by value and texts as texts', () => {
  const tables = [
    { area: 2, table: '10' },
    { area: 10, table: '1' },
    { area: 2, table: '9' },
  ]
  const { results, totalSum } = orderBy(tables, ['area', 'table'])
  // Areas are numbers, so 2 comes before 10. Table names are texts, so "10" comes before "9".
  expect(results.map(({ area, table }) => `${area}/${table}`)).toEqual(['2/10', '2/9', '10/1'])
  expect(totalSum[2]).toEqual({
    name: 2,
    value: 2,
    children: { 10: { name: '10', value: 1 }, 9: { name: '9', value: 1 } },
  })
  // The direction turns every key around, not just the first: area 10 leads, then "9" comes before
  // "10" within area 2.
  expect(orderBy(tables, ['area', 'table'], 'DESC').results.map(({ table }) => table)).toEqual(['1', '9', '10'])
})

/**
 * The child 3 stands before its parent 2, so building the tree cannot rely on the order of rows.
 * Row 9 names a parent that is not in the list.
 */
const categories = [
  { id: 1, parent: '#', name: 'Hair' },
  { id: 3, parent: 2, name: 'Dye' },
  { id: 2, parent: 1, name: 'Colour' },
  { id: 9, parent: 8, name: 'Lost' },
]

it('hangs rows below their parents and finds them there', () => {
  const tree = translateDataToTree(categories, 'parent', 'id', '#')
  expect(tree).toEqual([{ ...categories[0], children: [{ ...categories[2], children: [categories[1]] }] }])
  // A second run gives the same tree only if the first hung its children on copies and left the
  // rows alone.
  expect(translateDataToTree(categories, 'parent', 'id', '#')).toEqual(tree)
  expect(getFirstNode(tree, 'name', 'Dye')).toEqual(categories[1])
  // The search compares strictly, so the text "3" does not find the number 3, although parents and
  // ids are matched as text when the tree is built.
  expect(getFirstNode(tree, 'id', '3')).toBeNull()
})

// The root takes the rows waiting for id 1 and removes them from the map. Its child has id 1 too,
// finds nothing waiting and ends the recursion.
it('ends where rows are their own ancestors', () => {
  const circle = [
    { id: 1, parent: '#' },
    { id: 1, parent: 1 },
  ]
  expect(translateDataToTree(circle, 'parent', 'id', '#')).toEqual([{ ...circle[0], children: [circle[1]] }])
})

it('lists the nodes of a tree, parents first', () => {
  const node = (id: number, parentId: number) => ({ id, parentId, name: `n${id}` })
  const tree = [{ ...node(1, 0), children: [{ ...node(2, 1), children: [node(3, 2)] }] }, node(4, 0)]
  expect(translateTreeToData(tree)).toEqual([node(1, 0), node(2, 1), node(3, 2), node(4, 0)])
})

it('makes identifiers of the usual form', () => {
  // The digit after the third hyphen is forced into 8 to b: a random 6 gives (6 & 3) | 8 = 10,
  // written "a".
  expect(uuid()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
  expect(uuid()).not.toBe(uuid())
})
