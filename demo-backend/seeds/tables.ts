/*
 * Plays the history of a restaurant. For each store it writes areas, tables and required items at
 * once, then draws the parties of every day and plans each as a table visit or a takeaway order. A
 * table visit is a chain of events that plan one another: opening, one or two rounds, then a bill
 * or an early departure. The visits share the Tag of their table, which decides on arrival whether
 * a party can sit down. A last group is placed shortly before now, so some tables are still
 * occupied.
 */
import { readEncodedList } from '@/core/values/percentEscape'
import { subtract, sum } from '../amounts'
import { receivePayment } from '../ledger/sales'
import { addRound, amountOf, linesOf, openTable, settleTable } from '../ledger/tables'
import {
  CATEGORY,
  ORDER,
  TABLE,
  TABLE_ORDER,
  type ComboPart,
  type Dish,
  type Goods,
  type Payments,
  type Store,
  type Table,
} from '../model'
import { newID } from '../numbers'
import { addDays, addMinutes } from '../storeTime'
import { planAftermath } from './aftermath'
import { fromPhone } from './delivery'
import { payFor, sell } from './orders'
import { customersOn, HISTORY_DAYS, momentIn, openHours, type Scene } from './timeline'

function seedAreas({ data, text }: Scene, { StoreID }: Store) {
  // Kept in variables because the loop below recognises rooms and terrace by comparing these
  // texts.
  const [rooms, terrace] = [text('包间', 'Private rooms'), text('露台', 'Terrace')]
  const areas = { [text('大厅', 'Dining room')]: 7, [rooms]: 3, [terrace]: 3 }
  const roomNames = text('竹间,梅间,兰间', 'Birch,Maple,Cedar').split(',')
  for (const [index, [CateDesc, count]] of Object.entries(areas).entries()) {
    const CateNO = newID(data, 'K')
    data.categories.push({ CateNO, CateDesc, Type: CATEGORY.tableAreas, StoreID, RemindDay: 0, OrderIdx: index + 1 })
    // Rooms take their names from the list, the rest are A1 to A7 and C1 to C3. Every third of
    // those seats 2 instead of 4. C3 is marked deleted, which leaves 12 of the 13 tables in use.
    for (let number = 1; number <= count; number++) {
      data.tables.push({
        TableNO: newID(data, 'Z'),
        StoreID,
        CateNO,
        TableDesc: CateDesc === rooms ? roomNames[number - 1]! : `${'ABC'[index]}${number}`,
        TablePeople: CateDesc === rooms ? 10 : number % 3 ? 4 : 2,
        ServeType: CateDesc === terrace ? 1 : 0,
        Tag: CateDesc === terrace && number === 3 ? TABLE.deleted : TABLE.free,
        PaperNO: '',
        OrderIdx: number - 1,
      })
    }
  }
  for (const name of text('餐具,茶位', 'Bread and butter').split(',')) {
    // The goods must already carry exactly these names in the chosen language; if one is not
    // found, seeding stops with an error here.
    const GoodsID = data.goods.find(({ GoodsDesc }) => GoodsDesc === name)!.GoodsID
    data.requiredItems.push({ StoreID, GoodsID, RuleType: 2, RuleQty: 1 })
  }
}

/**
 * One entry of the decoded SaleSkuAttrJSON. A `buyType` of 2 must be answered with one item, and 4
 * is written with a count; `value` is the surcharge of an item.
 */
interface OptionGroup {
  name: string
  buyType: number
  item: { label: string; value: number }[]
}

/** One choice of each group that asks for exactly one, and sometimes an extra. */
function choose({ random, text }: Scene, { SaleSkuAttrJSON }: Goods) {
  const chosen = readEncodedList<OptionGroup>(SaleSkuAttrJSON).flatMap(({ name, buyType, item }) =>
    buyType === 2 || random.chance(0.3) ? [{ name, ...random.pick(item), times: buyType === 4 ? 'x1' : '' }] : [],
  )
  // Large for 3 in the group Size and Egg for 2 in a group Extra of buyType 4 give the SKU "Large,
  // Eggx1", the SKUKV "Size=Large;Extra=Eggx1" and a surcharge of 5.
  return {
    SKU: chosen.map(({ label, times }) => label + times).join(text('、', ', ')),
    SKUKV: chosen.map(({ name, label, times }) => `${name}=${label}${times}`).join(';'),
    SaleSKUPrice: sum(...chosen.map(({ value }) => value)),
  }
}

function comboOf(scene: Scene, combo: Goods): Dish {
  const { data, random } = scene
  const items = data.comboItems.filter(({ ComboGoodsID }) => ComboGoodsID === combo.GoodsID)
  // Each key holds all items of its group, in the order in which the groups first appear.
  const groups = new Map(items.map((item) => [item.GroupNO, items.filter(({ GroupNO }) => GroupNO === item.GroupNO)]))
  // Items without a GroupNO are fixed and all go in. From a real group as many are drawn as the
  // Number of its first item says.
  const parts = [...groups].flatMap(([GroupNO, group]) =>
    (GroupNO ? random.some(group, group[0]!.Number) : group).map(({ GoodsID, GroupDesc, AddPrice }): ComboPart => {
      const dish = data.goods.find((goods) => goods.GoodsID === GoodsID)!
      // Only the wording of the options is kept; in the price a part counts with its AddPrice.
      const { SKU, SKUKV } = choose(scene, dish)
      return {
        RelContentID: GoodsID,
        RelContentDesc: dish.GoodsDesc,
        GroupDesc,
        Number: 1,
        SalePrice: AddPrice,
        SKU,
        SKUKV,
      }
    }),
  )
  // A combo of 60 with parts that add 0 and 5 costs 65.
  const Price = sum(combo.Price, ...parts.map(({ SalePrice }) => SalePrice))
  const SKUKV = [`goods_${combo.GoodsID}`, ...parts.map(({ RelContentID }) => RelContentID)].join('_')
  // The order of the spread matters: the combo's own price, key and parts must replace those that
  // `dishOf` has filled in.
  return { ...dishOf(scene, combo), Price, OrigPrice: Price, SKUKV, combo: parts }
}

/**
 * The surcharge of the options stays in SaleSKUPrice and is not added to Price, so both can be
 * read apart on the line.
 */
function dishOf(scene: Scene, goods: Goods): Dish {
  const { SaleSKUPrice, ...options } = choose(scene, goods)
  return {
    RelContentID: goods.GoodsID,
    RelContentName: goods.GoodsDesc,
    ...options,
    OrigPrice: goods.Price,
    SaleSKUPrice_orig: SaleSKUPrice,
    Price: goods.Price,
    SaleSKUPrice,
    Number: scene.random.chance(0.15) ? 2 : 1,
    PrintQty: 1,
  }
}

function dishes(scene: Scene, count: number) {
  const { data, random } = scene
  const combos = data.goods.filter(({ GoodsType }) => GoodsType === 100)
  const picked = random.some(scene.goods, count).map((goods) => dishOf(scene, goods))
  // The combo comes on top of `count`. `scene.goods` holds no combos, so none can be drawn as a
  // plain dish.
  return random.chance(0.15) ? [comboOf(scene, random.pick(combos)), ...picked] : picked
}

/** A member's card pays what it can; the rest is paid as usual. */
function payBill(scene: Scene, MemberID: string, due: number): Payments {
  const cards = scene.data.memberCards.filter((card) => card.MemberID === MemberID)
  // With 80 due and cards of 30 and 20, the cards pay 50 and `payFor` divides the other 30. A
  // balance of 0 leaves the DebitCard key out altogether.
  const DebitCard = Math.min(due, sum(...cards.map(({ Amount }) => Amount)))
  return { ...payFor(scene, subtract(due, DebitCard)), ...(DebitCard && { DebitCard }) }
}

/**
 * 'eating' never reaches a bill, 'paying' leaves one that waits for its QR payment, and 'gone'
 * frees the table without a bill.
 */
type Ending = 'paid' | 'eating' | 'paying' | 'gone'

/** Guests at a table, from their arrival to what became of them. */
function planGuests(scene: Scene, table: Table, at: string, ending: Ending) {
  const { data, random, timeline } = scene
  const waiter = { EmployeeID: random.pick(scene.staff[table.StoreID]!).EmployeeID, CreateDate: at }
  const guest = random.pick(data.members)
  timeline.plan(at, () => {
    // Checked on arrival and not when planning, because only then is it known who sits there. A
    // party that finds the table taken is dropped together with its rounds and bill.
    if (table.Tag !== TABLE.free) return
    const People = random.int(1, table.TablePeople)
    const tableOrder = openTable(data, table, People, waiter, random.chance(0.3) ? guest.MemberID : '')
    // Each round is an event of its own, so dishes of a round that would lie after now are never
    // ordered.
    const order = (minutes: number, Memo: string) => {
      const CreateDate = addMinutes(at, minutes)
      timeline.plan(CreateDate, () => {
        // A party of 4 gets 3 or 4 dishes per round, before a possible combo.
        addRound(tableOrder, dishes(scene, random.int(1, 2) + Math.ceil(People / 2)), { ...waiter, CreateDate }, Memo)
      })
    }
    order(2, random.chance(0.2) ? scene.text('少盐', 'Less salt') : '')
    if (random.chance(0.4)) order(15, '')
    // No ending is planned, so the table stays occupied.
    if (ending === 'eating') return
    // Both choices lie after the second round at 15 minutes, so the bill includes it.
    const CreateDate = addMinutes(at, ending === 'paid' ? random.int(35, 70) : 18)
    timeline.plan(CreateDate, () => {
      if (ending === 'gone') {
        // `settleTable` is not called on this path, so the table has to be released here or later
        // parties would find it taken.
        tableOrder.Tag = random.chance(0.7) ? TABLE_ORDER.cancelled : TABLE_ORDER.tableChanged
        Object.assign(table, { Tag: TABLE.free, PaperNO: '' })
        return
      }
      const total = sum(...tableOrder.rounds.flatMap((round) => round.dishes).map(amountOf))
      // One bill in ten loses a tenth, rounded down: 8 off a total of 87.
      tableOrder.Discount = random.chance(0.1) ? Math.floor(total / 10) : 0
      const { MemberID } = tableOrder
      const due = subtract(total, tableOrder.Discount)
      const payments = ending === 'paying' ? { QRCode: due } : payBill(scene, MemberID, due)
      const bill = settleTable(data, tableOrder, { ...waiter, CreateDate, MemberID, payments })
      // A bill that comes back unpaid gets its payment at once, except for 'paying', which is
      // meant to stay open.
      if (bill.Tag === ORDER.unpaid && ending !== 'paying') receivePayment(data, bill, 'WECHAT')
    })
  })
}

/** Ordered at the counter with a number to be called, or on the phone to be brought or fetched. */
function takeAway(scene: Scene, store: Store, at: string, way = scene.random.pick([0, 0, 0, 1, 1, 2] as const)) {
  const { data, random, now } = scene
  const { StoreID } = store
  const { EmployeeID } = random.pick(scene.staff[StoreID]!)
  // Finds the newest numbered order of this store. This works because takeaways run from the
  // timeline, in order of time.
  const latest = data.orders.findLast((order) => order.StoreID === StoreID && order.SeqOrderNO)
  const isReady = at <= addMinutes(now, -60) // as in `fromPhone`
  // Way 0 is the counter and adds no phone details. The number counts up within a day: after
  // today's 41 comes 42, after yesterday's 41 comes 1.
  const order = sell(scene, store, at, linesOf(dishes(scene, random.int(1, 3)), EmployeeID), {
    ...(way && fromPhone(scene, random.pick(data.members), at, way)),
    SeqOrderNO: latest?.CreateDate.slice(0, 10) === at.slice(0, 10) ? latest.SeqOrderNO + 1 : 1,
    CallQty: isReady ? 1 : 0,
    IsTaken: isReady ? 1 : 0,
  })
  if (order) planAftermath(scene, order)
}

/** What the tables look like when somebody opens the app. */
const RIGHT_NOW: Ending[] = ['eating', 'eating', 'eating', 'paying']

/** The restaurant's day: tables, the counter and the phone. */
export function planTables(scene: Scene) {
  const { data, random, timeline, today, now } = scene
  for (const store of data.stores) {
    seedAreas(scene, store)
    // Read before any event has run, so all tables except the deleted one are in the list.
    const tables = data.tables.filter(({ StoreID, Tag }) => StoreID === store.StoreID && Tag === TABLE.free)
    for (let ago = HISTORY_DAYS; ago >= 0; ago--) {
      const hours = openHours(store, addDays(today, -ago), scene)
      // Today's ordinary parties keep off the first four tables, which are reserved for the guests
      // of RIGHT_NOW.
      const others = ago ? tables : tables.slice(RIGHT_NOW.length)
      for (let party = customersOn(scene, ago); party > 0; party--) {
        const at = momentIn(hours, scene)
        if (random.chance(0.45)) timeline.plan(at, () => takeAway(scene, store, at))
        else planGuests(scene, random.pick(others), at, random.chance(0.03) ? 'gone' : 'paid')
      }
    }
    // A bill can only wait for a phone where the merchant takes payments by QR code.
    RIGHT_NOW.filter((ending) => ending !== 'paying' || data.merchant.LaKaLaMerchantNO).forEach((ending, index) =>
      planGuests(scene, tables[index]!, addMinutes(now, index * 7 - 55), ending),
    )
    // One order of each way, 20, 14 and 8 minutes ago. All are younger than the hour that
    // `takeAway` asks for, so they are still waiting to be called.
    for (const way of [0, 1, 2] as const) {
      const at = addMinutes(now, way * 6 - 20)
      timeline.plan(at, () => takeAway(scene, store, at, way))
    }
  }
}
