import type { ItemRecord } from '@/catering/tableSettings/requiredItems/requiredItemRules'
import type { RequiredItemsForm } from '@/catering/tableSettings/requiredItems/requiredItems'
import type { StoreTables, TableBatchForm, TableForm } from '@/catering/tableSettings/tableSettings'
import type { TableSetup, TableStateForm } from '@/catering/tableSettings/tableSettings'
import { requireStore } from '../access'
import { findGoods } from '../catalogue/goods'
import { categoryName } from '../catalogue/products'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { CATEGORY, SALE, TABLE, type MerchantData, type RequiredItem, type Table } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { findStore } from '../settings/stores'

const byOrder = (a: { OrderIdx: number }, b: { OrderIdx: number }) => a.OrderIdx - b.OrderIdx

const tablesOf = ({ tables }: MerchantData, StoreID: unknown) =>
  tables.filter((table) => isSame(table.StoreID, StoreID))

const areasOf = ({ categories }: MerchantData, StoreID: unknown) =>
  categories.filter((area) => area.Type === CATEGORY.tableAreas && isSame(area.StoreID, StoreID)).sort(byOrder)

function findOwnTable({ tables }: MerchantData, caller: Caller, TableNO: unknown) {
  const table = tables.find((table) => isSame(table.TableNO, TableNO))
  if (!table) throw new Refusal('This table is not known.')
  requireStore(caller, table)
  return table
}

answerObject<StoreTables>('PC_TableDos', 'staff', ({ StoreID, Tag }, data) => {
  const states = String(Tag).split(',').map(Number)
  const areas = areasOf(data, StoreID)
  const tables = tablesOf(data, StoreID)
    .filter((table) => states.includes(table.Tag))
    .sort(byOrder)
  // The area of a deleted table may have been deleted too.
  const withoutArea = tables.filter((table) => !areas.some(({ CateNO }) => CateNO === table.CateNO))
  return {
    HasMiniApp: data.merchant.RegisterCountry === 'CN' ? 1 : 0,
    CanYin_ServeType0: 1,
    $1: areas,
    $2: [
      ...areas.flatMap(({ CateNO, CateDesc }) =>
        tables.filter((table) => table.CateNO === CateNO).map((table) => ({ ...table, CateDesc })),
      ),
      ...withoutArea.map((table) => ({ ...table, CateNO: '', CateDesc: '' })),
    ],
  }
})

const serveTypeOf = (value: unknown): Table['ServeType'] => (isSame(value, 0) ? 0 : 1)

function setupOf(data: MerchantData, StoreID: string, form: TableSetup) {
  const area = areasOf(data, StoreID).find(({ CateNO }) => isSame(CateNO, form.CateNO))
  if (!area) throw new Refusal('This store has no such area.')
  const TablePeople = numberOf(form.TablePeople)
  if (!Number.isInteger(TablePeople) || TablePeople < 0) throw new Refusal('Enter the number of seats.')
  return { CateNO: area.CateNO, TablePeople, ServeType: serveTypeOf(form.ServeType) }
}

/** Kitchen tickets name a table without its area, so a name may occur only once in a store. */
function requireFreeNames(data: MerchantData, StoreID: string, names: string[], renamed?: Table) {
  const others = tablesOf(data, StoreID).filter((table) => table !== renamed && table.Tag !== TABLE.deleted)
  const taken = new Set(others.map(({ TableDesc }) => TableDesc))
  for (const name of names) {
    if (!name) throw new Refusal('A table needs a name.')
    if (taken.has(name)) throw new Refusal(`There is a table named ${name} already.`)
    taken.add(name)
  }
}

const endOfArea = ({ tables }: MerchantData, CateNO: string) =>
  Math.max(-1, ...tables.filter((table) => table.CateNO === CateNO).map(({ OrderIdx }) => OrderIdx)) + 1

const nameOf = (typed: unknown) => String(typed ?? '').trim()

function addTables(data: MerchantData, form: TableSetup, names: string[]) {
  const { StoreID } = findStore(data, form.StoreID)
  const setup = setupOf(data, StoreID, form)
  if (!names.length) throw new Refusal('Add at least one table.')
  requireFreeNames(data, StoreID, names)
  for (const TableDesc of names) {
    const OrderIdx = endOfArea(data, setup.CateNO)
    data.tables.push({
      TableNO: newID(data, 'Z'),
      StoreID,
      TableDesc,
      ...setup,
      Tag: TABLE.free,
      PaperNO: '',
      OrderIdx,
    })
  }
}

function editTable(data: MerchantData, table: Table, form: TableForm) {
  const setup = setupOf(data, table.StoreID, form)
  const TableDesc = nameOf(form.TableDesc)
  requireFreeNames(data, table.StoreID, [TableDesc], table)
  if (setup.CateNO !== table.CateNO) table.OrderIdx = endOfArea(data, setup.CateNO)
  Object.assign(table, setup, { TableDesc })
}

function deleteTable(table: Table) {
  if (table.PaperNO) throw new Refusal('This table has an open order. Settle or cancel it first.')
  table.Tag = TABLE.deleted
}

function restoreTable(data: MerchantData, table: Table) {
  // Another phone may have restored the table, and guests may be sitting at it by now.
  if (table.Tag !== TABLE.deleted) return
  requireFreeNames(data, table.StoreID, [table.TableDesc])
  if (!areasOf(data, table.StoreID).some(({ CateNO }) => CateNO === table.CateNO)) table.CateNO = ''
  table.Tag = TABLE.free
}

answerPost<TableForm | TableStateForm>('PC_TableModify', 'manager', (form, data, caller) => {
  if (form.UpdateFlag === 'I') return addTables(data, form, [nameOf(form.TableDesc)])
  const table = findOwnTable(data, caller, form.TableNO)
  switch (form.UpdateFlag) {
    case 'U':
      return editTable(data, table, form)
    case 'D':
      return deleteTable(table)
    case 'R':
      return restoreTable(data, table)
    default:
      throw new Refusal('This change is not known.')
  }
})

answerPost<TableBatchForm>('PC_TableBatchAdd', 'manager', (form, data) =>
  addTables(data, form, (form.TableDesc ?? []).map(nameOf)),
)

answerPost('PC_ChangeTableServeType', 'manager', ({ StoreID, ServeType }, data) => {
  for (const table of tablesOf(data, findStore(data, StoreID).StoreID)) table.ServeType = serveTypeOf(ServeType)
})

answerPost('PC_TableModifyOrderIdx', 'manager', (form, data, caller) => {
  const moves = rowsOf(form, ['TableNO', 'OrderIdx']).map(({ TableNO, OrderIdx }) => ({
    table: findOwnTable(data, caller, TableNO),
    OrderIdx: numberOf(OrderIdx),
  }))
  for (const { table, OrderIdx } of moves) table.OrderIdx = OrderIdx
})

answerQuery<ItemRecord>('PC_TableGoods', 'staff', ({ StoreID }, data) =>
  data.requiredItems
    .filter((item) => isSame(item.StoreID, StoreID))
    .flatMap((item) => {
      const goods = data.goods.find(({ GoodsID, SaleTag }) => GoodsID === item.GoodsID && SaleTag !== SALE.deleted)
      if (!goods) return []
      return { ...item, GoodsDesc: goods.GoodsDesc, CateDesc: categoryName(data, goods.CateNO), Price: goods.Price }
    }),
)

answerPost<RequiredItemsForm>('PC_TableGoodsModify', 'manager', (form, data) => {
  const { StoreID } = findStore(data, form.StoreID)
  const items = rowsOf(form, ['GoodsID', 'RuleType', 'RuleQty']).map((row): RequiredItem => {
    const RuleQty = numberOf(row.RuleQty)
    if (!Number.isInteger(RuleQty) || RuleQty < 1) throw new Refusal('Portions are whole numbers from 1 up.')
    const { GoodsID } = findGoods(data, row.GoodsID)
    return { StoreID, GoodsID, RuleType: isSame(row.RuleType, 2) ? 2 : 1, RuleQty }
  })
  data.requiredItems = [...data.requiredItems.filter((item) => item.StoreID !== StoreID), ...items]
})
