import { toNumber, type Amount } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'
import { mergeLines, mergerOf, type Versions } from '@/core/values/versions'
import type { CardContentEntry, CardContentMap } from './cardContent'

export type ContentKind = 'service' | 'goods'

/** An item's terms as the backend stores them. The alternatives of a group are rows with the same group number. */
interface StoredTerms {
  GroupNO: Code | null
  Number: Amount
  NumberEnabled: Code
  EndDays: Amount
  EndDaysType: Code
  EndDaysEnabled: Code
  ExtWorkCommission?: Amount
}

export interface StoredGoods extends StoredTerms {
  GoodsID: Code
  GoodsDesc: string
}

export interface StoredService extends StoredTerms {
  ProjectID: Code
  ProjectDesc: string
  LENumber: Amount
  LEWorkCommission: Amount
  LEWorkCommissionType: Code
  GENumber: Amount
  GEWorkCommission: Amount
  GEWorkCommissionType: Code
  GEEnabled: Code
}

type Entries = CardContentMap[ContentKind]

// The backend sends ids and numbers either as numbers or as strings.
const isGroup = (key: string) => key.startsWith('groupno_')
const idsOf = ({ id }: CardContentEntry) => [id].flat()
const tickOf = (kind: ContentKind, id: Code) => `${kind}_${id}`

/** Builds a group of alternatives, which all get the terms of the first one. */
const groupOf = (members: CardContentEntry[], groupno: Code): CardContentEntry => ({
  ...members[0]!,
  groupno,
  id: members.flatMap(idsOf),
  desc: members.map(({ desc }) => desc).join(','),
  desc_list: members.map(({ desc }) => desc),
})

const entryOf = (id: Code, desc: string, row: StoredTerms): CardContentEntry => ({
  desc,
  id,
  groupno: row.GroupNO ?? '',
  number: { value: row.Number, NumberEnabled: toNumber(row.NumberEnabled) },
  limit_day: {
    EndDays: row.EndDays,
    EndDaysType: toNumber(row.EndDaysType),
    EndDaysEnabled: toNumber(row.EndDaysEnabled),
  },
})

const serviceOf = (row: StoredService): CardContentEntry => ({
  ...entryOf(row.ProjectID, row.ProjectDesc, row),
  extWorkCommission: row.ExtWorkCommission ?? 0,
  leWorkCommission: {
    LENumber: row.LENumber,
    WorkCommission: row.LEWorkCommission,
    WorkCommissionType: toNumber(row.LEWorkCommissionType),
  },
  geWorkCommission: {
    GENumber: row.GENumber,
    WorkCommission: row.GEWorkCommission,
    WorkCommissionType: toNumber(row.GEWorkCommissionType),
    GEEnabled: toNumber(row.GEEnabled),
  },
})

function groupItems(items: CardContentEntry[]) {
  const entries: Entries = {}
  for (const groupno of new Set(items.map((item) => String(item.groupno)))) {
    const members = items.filter((item) => isCode(item.groupno, groupno))
    if (groupno) entries[`groupno_${groupno}`] = groupOf(members, groupno)
    else for (const item of members) entries[`id_${item.id}`] = item
  }
  return entries
}

/** Turns the backend's rows into the content map that the editors work on. */
export const groupbyGroupNO = (services: StoredService[], goods: StoredGoods[]): CardContentMap => ({
  service: groupItems(services.map(serviceOf)),
  goods: groupItems(goods.map((row) => entryOf(row.GoodsID, row.GoodsDesc, row))),
  service_id: services.map(({ ProjectID }) => tickOf('service', ProjectID)),
  goods_id: goods.map(({ GoodsID }) => tickOf('goods', GoodsID)),
})

/** Turns groups into single items, which keep their group's number and terms. */
const itemsOf = (entries: Entries) =>
  Object.values(entries).flatMap((entry) =>
    idsOf(entry).map((id, index): CardContentEntry => ({
      ...entry,
      id,
      desc: entry.desc_list?.[index] ?? entry.desc,
      desc_list: [],
    })),
  )

const mergeItem = mergerOf<CardContentEntry>()

/** Merges item by item, so that none is lost and none comes twice, also if two people have grouped them differently. */
export function mergeContent({ opened, edited, stored }: Versions<CardContentMap>): CardContentMap {
  function merge(kind: ContentKind) {
    const items = { opened: itemsOf(opened[kind]), edited: itemsOf(edited[kind]), stored: itemsOf(stored[kind]) }
    return mergeLines(items, ({ id }) => id, mergeItem)
  }
  const [services, goods] = [merge('service'), merge('goods')]
  return {
    service: groupItems(services),
    goods: groupItems(goods),
    service_id: services.flatMap(({ id }) => tickOf('service', id as Code)),
    goods_id: goods.flatMap(({ id }) => tickOf('goods', id as Code)),
  }
}

/** Turns entries back into one row per item, with the backend's field names. */
export const contentRows = (entries: Entries) =>
  Object.values(entries).flatMap((entry) => {
    const { groupno, number, limit_day, extWorkCommission, leWorkCommission, geWorkCommission } = entry
    return idsOf(entry).map((id) => ({
      id,
      GroupNO: groupno,
      NumberEnabled: number.NumberEnabled,
      Number: toNumber(number.value),
      EndDaysEnabled: limit_day.EndDaysEnabled,
      EndDays: toNumber(limit_day.EndDays),
      EndDaysType: limit_day.EndDaysType,
      ExtWorkCommission: toNumber(extWorkCommission),
      LENumber: toNumber(leWorkCommission?.LENumber),
      LEWorkCommission: toNumber(leWorkCommission?.WorkCommission),
      LEWorkCommissionType: leWorkCommission?.WorkCommissionType ?? 0,
      GEEnabled: geWorkCommission?.GEEnabled ?? 0,
      GENumber: toNumber(geWorkCommission?.GENumber),
      GEWorkCommission: toNumber(geWorkCommission?.WorkCommission),
      GEWorkCommissionType: geWorkCommission?.WorkCommissionType ?? 0,
    }))
  })

/** Creates an entry for a newly picked item: unlimited uses, and the same work commission for each use. */
export const newItem = (kind: ContentKind, { id, desc }: { id: Code; desc: string }): CardContentEntry => ({
  desc,
  id,
  groupno: '',
  number: { value: 8, NumberEnabled: 1 },
  limit_day: { EndDays: 1, EndDaysType: 4, EndDaysEnabled: 1 },
  ...(kind === 'service' && {
    extWorkCommission: 0,
    leWorkCommission: { LENumber: 8, WorkCommission: 5, WorkCommissionType: 1 },
    geWorkCommission: { GENumber: 9, WorkCommission: 5, WorkCommissionType: 1, GEEnabled: 1 },
  }),
})

const untick = (content: CardContentMap, kind: ContentKind, ids: Code[]) => {
  const ticks = ids.map((id) => tickOf(kind, id))
  content[`${kind}_id`] = content[`${kind}_id`].filter((tick) => !ticks.includes(tick))
}

/** Removes entries, a group with all its items, so that the items can be picked again. */
export function removeEntries(content: CardContentMap, kind: ContentKind, keys: string[]) {
  for (const key of keys) {
    const entry = content[kind][key]
    if (entry) untick(content, kind, idsOf(entry))
    delete content[kind][key]
  }
}

/** Adds an unticked item, or removes a ticked one together with its group. */
export function toggleItem(content: CardContentMap, kind: ContentKind, item: CardContentEntry) {
  const [id] = idsOf(item) as [Code]
  const tick = tickOf(kind, id)
  if (!content[`${kind}_id`].includes(tick)) {
    content[`${kind}_id`].push(tick)
    content[kind][`id_${id}`] = item
    return
  }
  const holder = Object.entries(content[kind]).find(([, entry]) => idsOf(entry).some((member) => isCode(member, id)))
  if (holder) removeEntries(content, kind, [holder[0]])
  untick(content, kind, [id])
}

/** Joins entries, in the order of their keys, into a group with the terms of the first. */
export function mergeEntries(entries: Entries, keys: string[], groupno: string) {
  const members = keys.map((key) => entries[key]!)
  for (const key of keys) delete entries[key]
  entries[`groupno_${groupno}`] = groupOf(members, groupno)
}

/** Splits groups into single entries, each with its group's terms. Other entries are left alone. */
export function splitEntries(entries: Entries, keys: string[]) {
  for (const key of keys.filter(isGroup)) {
    const group = entries[key]!
    delete entries[key]
    idsOf(group).forEach((id, index) => {
      const terms: CardContentEntry = JSON.parse(JSON.stringify(group))
      entries[`id_${id}`] = { ...terms, groupno: '', id, desc: group.desc_list?.[index] ?? '', desc_list: [] }
    })
  }
}

/** Returns the first of these entries that is already a group. */
export const findGroup = (entries: Entries, keys: string[]) => entries[keys.find(isGroup) ?? '']
