// As with options, the key order of plain objects decides the order of a combo's key and of its posted parts.

import { sumOf } from '@/checkout/order/totals'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import type { GroupRecord, Menu, MenuItem, RequiredRecord } from './menu'
import { NO_OPTIONS, optionGroupsOf, type OptionSelection } from './options'

interface WithOptions {
  /** The dish's own record, if options have to be chosen for each piece. */
  attrGoods?: MenuItem
}

export interface RequiredDish extends RequiredRecord, WithOptions {}
export interface GroupDish extends GroupRecord, WithOptions {}

export interface ComboGroup {
  groupNO: Code
  desc: string
  /** Whether one dish may be chosen more than once. */
  repeat: boolean
  /** How many dishes have to be chosen. */
  number: number
  data: GroupDish[]
}

/** A combo while it is being put together. */
export interface ComboDraft {
  combo: MenuItem
  required: RequiredDish[]
  groups: ComboGroup[]
  /** The pieces of the required dishes that have options, in the order in which they were added. */
  pieces: Array<{ dish: RequiredDish; checked: OptionSelection }>
  /** The chosen pieces, by group number and `GoodsID`. */
  chosen: Record<string, Record<string, OptionSelection[]>>
}

/** Pieces of one dish with the same options, as one combo holds them. */
export interface ComboEntry extends Pick<OptionSelection, 'kv' | 'text'> {
  goodsId: Code
  goodsDesc: string
  qty: number
  /** What all its pieces add to the combo's price. */
  totalAmount: number
}

export interface ComboSelection extends Pick<MenuItem, 'GoodsDesc' | 'OrigPrice'> {
  /** Equal for equal choices. It starts with the combo's own `RowID`. */
  RowID: string
  /** The price with all extra charges, and those charges alone. */
  SalePrice: number
  surcharge: number
  /** The number of dishes. */
  qty: number
  must: ComboEntry[]
  choose: Array<{ groupDesc: string; entries: ComboEntry[] }>
}

export function startCombo(menu: Menu, combo: MenuItem): ComboDraft {
  const dishes = [...menu.$1, ...(menu.$7 ?? [])]

  function attrGoodsOf(id: Code) {
    const dish = dishes.find(({ GoodsID }) => isCode(GoodsID, id))
    return dish && optionGroupsOf(dish).length ? dish : undefined
  }

  function groupOf(groupNO: string): ComboGroup[] {
    const records = menu.$6.filter(({ GroupNO }) => isCode(GroupNO, groupNO))
    if (!records[0]) return []
    const { GroupDesc: desc, Repeat, Number: count } = records[0]
    const data = records.map((record) => ({ ...record, attrGoods: attrGoodsOf(record.GoodsID) }))
    return [{ groupNO, desc, repeat: !!Repeat && !isCode(Repeat, 0), number: Number(count), data }]
  }

  const required = menu.$5
    .filter(({ GoodsID }) => isCode(GoodsID, combo.GoodsID))
    .map((record) => ({ ...record, attrGoods: attrGoodsOf(record.MustGoodsID) }))
  const groupNumbers = String(combo.ChooseGroupNO ?? '').split(',')
  return { combo, required, groups: groupNumbers.flatMap(groupOf), pieces: [], chosen: {} }
}

export const requiredPieces = ({ pieces }: ComboDraft, dish: RequiredDish) =>
  pieces.filter((piece) => piece.dish === dish)

export const lacksPieces = (draft: ComboDraft, dish: RequiredDish) =>
  !!dish.attrGoods && requiredPieces(draft, dish).length < Number(dish.Number)

/** Returns `false` if the dish has all its pieces already. */
export function addRequiredPiece(draft: ComboDraft, dish: RequiredDish, checked: OptionSelection) {
  if (!lacksPieces(draft, dish)) return false
  draft.pieces.push({ dish, checked })
  return true
}

export const chosenPieces = ({ chosen }: ComboDraft, { groupNO }: ComboGroup, { GoodsID }: GroupDish) =>
  chosen[groupNO]?.[GoodsID] ?? []

export const hasRoom = ({ chosen }: ComboDraft, { groupNO, number }: ComboGroup) =>
  Object.values(chosen[groupNO] ?? {}).flat().length < number

/** In a group of one, a new piece replaces the earlier one. Returns `false` if a larger group is full. */
export function addChosenPiece(draft: ComboDraft, group: ComboGroup, dish: GroupDish, checked = NO_OPTIONS) {
  const { chosen } = draft
  if (group.number === 1) chosen[group.groupNO] = {}
  if (!hasRoom(draft, group)) return false
  chosen[group.groupNO] = { ...chosen[group.groupNO], [dish.GoodsID]: [...chosenPieces(draft, group, dish), checked] }
  return true
}

export function removeChosenPiece(draft: ComboDraft, group: ComboGroup, dish: GroupDish, index = 0) {
  const pieces = chosenPieces(draft, group, dish)
  pieces.splice(index, 1)
  if (!pieces.length) delete draft.chosen[group.groupNO]?.[dish.GoodsID]
}

/** Handles a tap on a group's dish. The result is `needsOptions` if they have to be chosen before a piece is added. */
export function tapDish(draft: ComboDraft, group: ComboGroup, dish: GroupDish): 'done' | 'full' | 'needsOptions' {
  if (group.number === 1) delete draft.chosen[group.groupNO]
  if (dish.attrGoods) return hasRoom(draft, group) ? 'needsOptions' : 'full'
  if (group.repeat || !chosenPieces(draft, group, dish).length) {
    return addChosenPiece(draft, group, dish) ? 'done' : 'full'
  }
  removeChosenPiece(draft, group, dish)
  return 'done'
}

/** `price` is what each piece costs on top of its options. */
const entryOf = (goodsId: Code, goodsDesc: string, options: OptionSelection, qty: number, price: Amount = 0) => ({
  goodsId,
  goodsDesc,
  qty,
  totalAmount: sumOf([price, options.amount]).times(qty).toNumber(),
  kv: options.kv,
  text: options.text,
})

function requiredEntries({ required, pieces }: ComboDraft) {
  const entries: Record<string, ComboEntry> = {}
  function count(key: string, { MustGoodsID, GoodsDesc }: RequiredDish, options: OptionSelection, qty: number) {
    entries[key] = entryOf(MustGoodsID, GoodsDesc, options, (entries[key]?.qty ?? 0) + qty)
  }
  for (const dish of required) {
    if (!dish.attrGoods) count(`must_${dish.MustGoodsID}`, dish, NO_OPTIONS, Number(dish.Number))
  }
  for (const { dish, checked } of pieces) count(`must_${dish.MustGoodsID}_${checked.kv}`, dish, checked, 1)
  return Object.entries(entries).map(([key, entry]) => ({ key, entry }))
}

/** A dish without options has one entry; a dish with options has one for each piece. */
function chosenEntries(draft: ComboDraft, group: ComboGroup) {
  return Object.entries(draft.chosen[group.groupNO] ?? {}).flatMap(([id, pieces]) => {
    const { GoodsDesc, Price, attrGoods } = group.data.find(({ GoodsID }) => isCode(GoodsID, id))!
    const key = `group_${group.groupNO}_${id}`
    if (!attrGoods) return [{ key, entry: entryOf(id, GoodsDesc, NO_OPTIONS, pieces.length, Price) }]
    return pieces.map((piece) => ({ key: `${key}_${piece.kv}`, entry: entryOf(id, GoodsDesc, piece, 1, Price) }))
  })
}

export function comboSelectionOf(draft: ComboDraft): ComboSelection {
  const { RowID, GoodsDesc, OrigPrice, SalePrice } = draft.combo
  const must = requiredEntries(draft)
  const choose = Object.keys(draft.chosen)
    .map((number) => draft.groups.find(({ groupNO }) => isCode(groupNO, number))!)
    .map((group) => ({ groupDesc: group.desc, parts: chosenEntries(draft, group) }))
  const all = [...must, ...choose.flatMap(({ parts }) => parts)]
  const surcharge = sumOf(all.map(({ entry }) => entry.totalAmount))
  return {
    RowID: [RowID, ...all.map(({ key, entry }) => `${key}_${entry.qty}`)].join('_'),
    GoodsDesc,
    OrigPrice,
    SalePrice: readAmount(SalePrice).plus(surcharge).toNumber(),
    surcharge: surcharge.toNumber(),
    qty: all.reduce((count, { entry }) => count + entry.qty, 0),
    must: must.map(({ entry }) => entry),
    choose: choose.map(({ groupDesc, parts }) => ({ groupDesc, entries: parts.map(({ entry }) => entry) })),
  }
}

/** Returns the chosen entries of all groups, each with the name of its group. */
export const chosenOf = ({ choose }: ComboSelection) =>
  choose.flatMap(({ groupDesc, entries }) => entries.map((entry) => ({ ...entry, groupDesc })))
