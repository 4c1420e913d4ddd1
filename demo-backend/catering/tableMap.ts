/*
 * Answers the map of a store's tables, and seats guests, cancels, moves and merges. A table points
 * to its order by PaperNO and the order points back by TableNO, so a handler that changes one side
 * has to bring the other into line. Handlers look up and check what they need before they change
 * tables or rounds, so that a refusal doesn't leave a move or merge half done.
 */
import type { TableMap } from '@/catering/tables/tables'
import { sum } from '../amounts'
import { isSame } from '../filters'
import { openTable, totalsOf } from '../ledger/tables'
import { handBack } from '../ledger/tableState'
import { undoBy } from '../ledger/undo'
import { CATEGORY, TABLE, TABLE_ORDER, type Table } from '../model'
import { answerObject, answerPost, Refusal } from '../server'
import { findOpenOrder, findTable, requireReceived, withdrawBill } from './openOrders'

const MOST_GUESTS = 999

/**
 * PaperNO is the table's only link to its order, so the order has to be moved or closed by whoever
 * calls this.
 */
const free = (table: Table) => Object.assign(table, { Tag: TABLE.free, PaperNO: '' })

answerObject<TableMap>('APP_TableDos', 'staff', ({ StoreID, Tag }, data) => {
  const areas = data.categories
    .filter((category) => category.Type === CATEGORY.tableAreas && isSame(category.StoreID, StoreID))
    .sort((a, b) => a.OrderIdx - b.OrderIdx)
  // "1,2" becomes [1, 2]. Without a Tag this is [NaN], which matches no table.
  const states = String(Tag).split(',').map(Number)
  const tables = data.tables
    .filter((table) => isSame(table.StoreID, StoreID) && states.includes(table.Tag))
    .map(({ TableNO, TableDesc, CateNO, TablePeople, Tag, PaperNO, OrderIdx }) => {
      // A table whose area isn't found gets an empty name and index 0, so it sorts ahead of areas
      // with a higher index.
      const area = areas.find((item) => item.CateNO === CateNO)
      const tableOrder = PaperNO ? data.tableOrders.findLast((item) => item.PaperNO === PaperNO) : undefined
      return {
        TableNO,
        TableDesc,
        CateNO,
        CateDesc: area?.CateDesc ?? '',
        CateOrderIdx: area?.OrderIdx ?? 0,
        TableOrderIdx: OrderIdx,
        Tag,
        People: tableOrder?.People ?? 0,
        TablePeople,
        PaperNO,
      }
    })
    .sort((a, b) => a.CateOrderIdx - b.CateOrderIdx || a.TableOrderIdx - b.TableOrderIdx)
  return { $1: areas.map(({ CateNO, CateDesc }) => ({ CateNO, CateDesc })), $2: tables }
})

answerPost('APP_UseTable', 'staff', ({ TableNO, People }, data, caller) => {
  // Refuses text such as "2" as well as fractions. 0 and 999 pass, 1000 doesn't.
  if (!Number.isInteger(People) || People < 0 || People > MOST_GUESTS) {
    throw new Refusal(`A table takes up to ${MOST_GUESTS} guests.`)
  }
  const { PaperNO } = openTable(data, findTable(data, caller, TableNO), People, undoBy(caller))
  return { PaperNO }
})

answerPost('APP_CancelTable', 'staff', ({ TableNO, PaperNO, Received }, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, PaperNO, TableNO)
  // Comes before the bill is withdrawn, so a caller with an outdated view of the payments leaves
  // the bill standing.
  requireReceived(data, tableOrder, Received)
  withdrawBill(data, caller, tableOrder)
  handBack(tableOrder, undoBy(caller))
  tableOrder.Tag = TABLE_ORDER.cancelled
  free(findTable(data, caller, tableOrder.TableNO))
})

answerPost('APP_ChangeTable', 'staff', ({ TableNO, OldTableNO, PaperNO }, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, PaperNO, OldTableNO)
  const from = findTable(data, caller, tableOrder.TableNO)
  const to = findTable(data, caller, TableNO)
  if (to.StoreID !== from.StoreID) throw new Refusal('This table is in another store.')
  if (to.Tag !== TABLE.free) throw new Refusal('This table is taken.')
  // Copies the state along with the order, so a table that waits for payment still does so after
  // the move. This has to happen before `free` clears the old table.
  Object.assign(to, { Tag: from.Tag, PaperNO: from.PaperNO })
  tableOrder.TableNO = to.TableNO
  free(from)
})

// The merged order stays in the history as it was. Its rounds, guests, discount and money go on at the other table.
answerPost('APP_MergeTable', 'staff', ({ TableNO, OldTableNO, OldPaperNO }, data, caller) => {
  const merged = findOpenOrder(data, caller, OldPaperNO, OldTableNO)
  const to = findTable(data, caller, TableNO)
  if (to.StoreID !== merged.StoreID) throw new Refusal('This table is in another store.')
  // Refuses a table without an order, and also the merged order's own table.
  if (!to.PaperNO || to.PaperNO === merged.PaperNO) throw new Refusal('This table has no order to merge into.')
  const kept = findOpenOrder(data, caller, to.PaperNO)
  // Both totals are about to change, so neither waiting bill can stand.
  for (const tableOrder of [merged, kept]) withdrawBill(data, caller, tableOrder)

  // Voids can leave a discount larger than its order. The surplus must not come off the other table's dishes.
  kept.Discount = sum(...[merged, kept].map((order) => Math.min(order.Discount, totalsOf(order).Amount)))
  kept.People += merged.People
  // Rounds are copied so that later changes at the other table don't reach into the merged order's
  // history. Numbers carry on from the rounds already there: with 2 at the table, the merged 1 and
  // 2 become 3 and 4.
  for (const round of structuredClone(merged.rounds)) kept.rounds.push({ ...round, Idx: kept.rounds.length + 1 })
  // `splice(0)` empties the merged order's receipts as it hands them over, so the money counts
  // once.
  kept.receipts.push(...merged.receipts.splice(0))
  merged.Tag = TABLE_ORDER.tableChanged
  free(findTable(data, caller, merged.TableNO))
})
