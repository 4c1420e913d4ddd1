/*
 * Checks how stored rows of services and goods become the entries of a card or package, how those
 * entries are edited, and how they are turned back into rows. Most cases load rows, change the
 * content in place and then look at the entries, their order and the list of ticked items. Entries
 * and ticks are separate lists that have to change together. The last case merges the edits of two
 * people who started from the same content.
 */
import { expect, it } from 'vitest'
import { emptyCardContent } from './cardContent'
import {
  contentRows,
  findGroup,
  groupbyGroupNO,
  mergeContent,
  mergeEntries,
  newItem,
  removeEntries,
  splitEntries,
  toggleItem,
  type ContentKind,
  type StoredService,
} from './contentMap'

/**
 * Makes a stored row whose terms all differ from 0, apart from the extra commission and two flags,
 * so a term that gets lost on the way shows up. An empty group number and null both mean a single
 * item.
 */
const service = (ProjectID: number, GroupNO: string | null = '', Number = 1): StoredService => ({
  ProjectID,
  ProjectDesc: `Service ${ProjectID}`,
  GroupNO,
  Number,
  NumberEnabled: 0,
  EndDays: 2,
  EndDaysType: 3,
  EndDaysEnabled: 0,
  ExtWorkCommission: 0,
  LENumber: 8,
  LEWorkCommission: 5,
  LEWorkCommissionType: 1,
  GENumber: 9,
  GEWorkCommission: 6,
  GEWorkCommissionType: 3,
  GEEnabled: 1,
})

const load = (...services: StoredService[]) => groupbyGroupNO(services, [])
/**
 * The order of keys is the order of insertion, which the tests below rely on. It holds because the
 * keys have a prefix; plain whole numbers as keys would be sorted by JavaScript.
 */
const keys = (content: ReturnType<typeof load>) => Object.keys(content.service)

it.each([
  { what: 'single items', rows: [service(1), service(2, null)], expected: ['id_1', 'id_2'] },
  {
    what: 'a group after the items, where it first appears',
    rows: [service(1), service(2, '7'), service(3), service(4, '7'), service(5, '3')],
    expected: ['id_1', 'id_3', 'groupno_7', 'groupno_3'],
  },
])('makes entries of $what', ({ rows, expected }) => {
  expect(keys(load(...rows))).toEqual(expected)
})

it('gives a group the terms of its first row, and stores them with every item', () => {
  // The two rows disagree on the number of uses, 10 and 20. The first row wins, so both items are
  // stored with 10.
  const content = load(service(1, '7', 10), service(2, '7', 20))
  expect(content.service.groupno_7).toMatchObject({ id: [1, 2], desc: 'Service 1,Service 2', number: { value: 10 } })
  const terms = { GroupNO: '7', Number: 10, EndDays: 2, EndDaysType: 3, LEWorkCommission: 5, GENumber: 9, GEEnabled: 1 }
  expect(contentRows(content.service)).toMatchObject([
    { id: 1, ...terms },
    { id: 2, ...terms },
  ])
})

it('sends what was never filled in as 0', () => {
  // The empty field must arrive as the number 0, and so must the terms for later uses, which a new
  // item doesn't have.
  const goods = { ...newItem('goods', { id: 4, desc: 'Soap' }), number: { value: '', NumberEnabled: 0 } }
  expect(contentRows({ id_4: goods })).toMatchObject([{ id: 4, GroupNO: '', Number: 0, GEEnabled: 0, GENumber: 0 }])
})

it('joins entries in the order in which they were ticked, with the terms of the first', () => {
  const content = load(service(1, '', 10), service(2, '', 20), service(3))
  // Item 2 was ticked first, so its 20 uses become the group's and its name comes first. The third
  // argument becomes the group's number and part of its key.
  mergeEntries(content.service, ['id_2', 'id_1'], '1700000000000')
  expect(keys(content)).toEqual(['id_3', 'groupno_1700000000000'])
  expect(content.service.groupno_1700000000000).toMatchObject({
    groupno: '1700000000000',
    id: [2, 1],
    desc: 'Service 2,Service 1',
    number: { value: 20 },
  })
})

it('takes groups apart into items that no longer share their terms, and leaves the others alone', () => {
  const content = load(service(1, '7', 10), service(2, '7'), service(3, '7'), service(4))
  // The selection mixes a single item with a group; the search has to skip `id_4` and return the
  // group.
  const group = findGroup(content.service, ['id_4', 'groupno_7'])
  expect(group?.desc).toBe('Service 1,Service 2,Service 3')
  splitEntries(content.service, ['id_4', 'groupno_7'])
  expect(keys(content)).toEqual(['id_4', 'id_1', 'id_2', 'id_3'])
  // Changing one item after the split shows that the parts hold separate copies of the terms: item
  // 2 keeps its 10 uses when item 1 gets 99.
  content.service.id_1!.number.value = 99
  expect(content.service.id_2).toMatchObject({ id: 2, desc: 'Service 2', groupno: '', number: { value: 10 } })
})

it('unticks what is removed, so that one tap adds it again', () => {
  const content = load(service(1, '7'), service(2, '7'), service(3))
  removeEntries(content, 'service', ['groupno_7'])
  // The group takes the ticks of both its items with it. A tick left behind would make the next
  // tap remove it instead of adding the item.
  expect(content).toMatchObject({ service: { id_3: {} }, service_id: ['service_3'] })
})

it.each<{ what: string; kind: ContentKind; id: number | string; entries: string[]; ticks: string[] }>([
  { what: 'an item', kind: 'goods', id: 1, entries: ['id_1'], ticks: ['goods_1'] },
  { what: 'a ticked item', kind: 'service', id: 3, entries: ['groupno_7'], ticks: ['service_1', 'service_2'] },
  { what: 'one item of a group', kind: 'service', id: '2', entries: ['id_3'], ticks: ['service_3'] },
])('a tap on $what adds or removes it', ({ kind, id, entries, ticks }) => {
  // Service 1 is already there when goods 1 is added, so equal ids of different kinds must not be
  // confused. Tapping one member removes its whole group, and the id '2' as a string still finds
  // the stored number 2.
  const content = load(service(1, '7'), service(2, '7'), service(3))
  toggleItem(content, kind, newItem(kind, { id, desc: '' }))
  expect(Object.keys(content[kind])).toEqual(entries)
  expect(content[`${kind}_id`]).toEqual(ticks)
})

it('a tick without an entry only goes', () => {
  // The tick has no entry to go with it. The tap clears the tick and adds nothing, which leaves
  // the content empty.
  const content = { ...emptyCardContent(), goods_id: ['goods_1'] }
  toggleItem(content, 'goods', newItem('goods', { id: 1, desc: '' }))
  expect(content).toEqual(emptyCardContent())
})

it('sends the flags that a stored row lacks as 0', () => {
  // The cast allows a row without flags, group or terms, so every value checked below has to come
  // from a default.
  const content = groupbyGroupNO([{ ProjectID: 1, ProjectDesc: 'Cut' } as StoredService], [])
  expect(contentRows(content.service)).toMatchObject([
    {
      NumberEnabled: 0,
      EndDaysEnabled: 0,
      EndDaysType: 0,
      GEEnabled: 0,
      LEWorkCommissionType: 0,
      GEWorkCommissionType: 0,
    },
  ])
})

it('neither loses nor doubles an item that two people have put into different groups', () => {
  // Items 1 and 2 were grouped as 7 in the edit, while the stored content meanwhile put 2 and 3 in
  // group 8. Item 2 goes with the edit, so group 8 keeps only item 3. Item 4 was added to the
  // stored content and stays with its 9 uses; item 5 was removed there and not edited here, so it
  // stays away.
  const merged = mergeContent({
    opened: load(service(1), service(2), service(3), service(5)),
    edited: load(service(1, '7'), service(2, '7'), service(3), service(5)),
    stored: load(service(1), service(2, '8'), service(3, '8'), service(4, '', 9)),
  })
  expect(contentRows(merged.service).map(({ id, GroupNO, Number }) => [id, GroupNO, Number])).toEqual([
    [1, '7', 1],
    [2, '7', 1],
    [3, '8', 1],
    [4, '', 9],
  ])
  // The ticks are rebuilt to match the merged entries, with one for each item and none for the
  // removed item 5.
  expect(merged.service_id).toEqual(['service_1', 'service_2', 'service_3', 'service_4'])
})
