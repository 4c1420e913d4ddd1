import { currentSession } from '@/core/backend/session'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { matchesPinyin } from '@/core/values/pinyin'
import { groupsOf } from '@/core/values/records'
import type { OrderConfirmValue, OrderLine } from '../order/orderValue'

/** A service or product that a member may take, as a card's gift or from a package. Services also carry their rates. */
export interface GiftItem {
  /** The sale that granted it. */
  PaperNO: Code
  /** Items of one sale with the same number are alternatives. Empty for an item that stands alone. */
  GroupNO?: Code | null
  ContentID: Code
  ProjectDesc?: string
  GoodsDesc?: string
  /** The uses left. They don't count if `NumberEnabled` is 1, which means unlimited. */
  Number: Amount
  NumberEnabled: Code
  /** The validity, in days, weeks, months or years (type 1 to 4). `EndDaysEnabled` 1 means no expiry. */
  EndDays: Amount
  EndDaysType: Code
  EndDaysEnabled: Code
}

/** One item, or a group of alternatives. A group shares the uses, the validity and the rates of its first item. */
export type GiftEntry<Item extends GiftItem = GiftItem> = Item & {
  /** Also the key of the order line that the entry makes. */
  RowID: string
  children: Item[]
}

export const giftName = ({ ProjectDesc, GoodsDesc }: GiftItem) => ProjectDesc ?? GoodsDesc ?? ''

const isAlternative = ({ GroupNO }: GiftItem) => (GroupNO ?? '') !== ''

function entriesOf<Item extends GiftItem>(items: Item[], takenKeys: Set<string>) {
  const sales = groupsOf(items.filter(isAlternative), ({ PaperNO }) => PaperNO)
  const groups = sales.flatMap((granted) => groupsOf(granted, ({ GroupNO }) => GroupNO))
  const singles = items.filter((item) => !isAlternative(item)).map((item): [Item] => [item])

  return [...groups, ...singles].map((children): GiftEntry<Item> => {
    const [first] = children
    let RowID = `${first.PaperNO}_${isAlternative(first) ? first.GroupNO : first.ContentID}`
    // Groups, services and products are numbered separately. With one key, their lines would replace each other.
    while (takenKeys.has(RowID)) RowID += '_'
    takenKeys.add(RowID)
    return { ...first, RowID, children }
  })
}

/** Returns the entries of a card or package: first the groups, sale by sale, then the single items. */
export function giftEntries<Service extends GiftItem, Goods extends GiftItem>(
  services?: Service[] | null,
  goods?: Goods[] | null,
) {
  const takenKeys = new Set<string>()
  return { service: entriesOf(services ?? [], takenKeys), goods: entriesOf(goods ?? [], takenKeys) }
}

type Entries = ReturnType<typeof giftEntries>

/** Who has taken the member's latest gift or use of a package, on whatever phone. */
export interface LatestUse {
  UseEmployeeID?: Code
}

/** Whether each line that takes something from `before` has lowered what is left there by its quantity. */
export function areUsesCounted(lines: Record<string, Pick<OrderLine, 'qty'>>, before: Entries, after: Entries) {
  const leftIn = ({ service, goods }: Entries, key: string) =>
    readAmount([...service, ...goods].find(({ RowID }) => RowID === key)?.Number)
  const taken = [...before.service, ...before.goods].filter(
    ({ RowID, NumberEnabled }) => lines[RowID] && !isCode(NumberEnabled, 1),
  )
  const isCounted = ({ RowID }: GiftEntry) =>
    leftIn(before, RowID).minus(readAmount(lines[RowID]!.qty)).equals(leftIn(after, RowID))
  return taken.length > 0 && taken.every(isCounted)
}

/** Whether an order that got no answer was booked. What a colleague has taken may look the same. */
export const isUseBooked = (
  { data }: Pick<OrderConfirmValue, 'data'>,
  before: Entries,
  after: Entries,
  { UseEmployeeID }: LatestUse,
) => isCode(UseEmployeeID, currentSession().userID) && areUsesCounted(data, before, after)

/** Searches the names of all alternatives, whose pinyin initials count as one text. */
export const matchesGift = ({ children }: GiftEntry, search: string) =>
  matchesPinyin(children.map(giftName).join(''), search)

/** Returns what an order line takes from the item that was chosen. */
export const giftLine = (item: GiftItem) => ({
  desc: giftName(item),
  price: 0,
  origPrice: 0,
  contentID: item.ContentID,
  groupno: item.GroupNO ?? '',
  paperno: item.PaperNO,
})
