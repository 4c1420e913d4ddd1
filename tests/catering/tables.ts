import type { TableOrderRecord } from '@/catering/tableOrder/tableOrders'
import type { MapTable } from '@/catering/tables/tables'
import { answer, ask, askRecord, currentSession, front, post, tap, type Page } from '../support'

/** The tables of the store that are in one of these states. */
export async function tablesWith(page: Page, Tag: string): Promise<MapTable[]> {
  return (await askRecord(page, 'APP_TableDos', { StoreID: (await currentSession(page)).storeID, Tag })).$2
}

export const orderAt = (page: Page, { TableNO }: Pick<MapTable, 'TableNO'>): Promise<TableOrderRecord> =>
  askRecord(page, 'APP_TradeTableOrder', { TableNO })

/** Sends the seeded guests home. Which tables they sit at depends on the time of day. */
export async function clearTables(page: Page) {
  for (const table of await tablesWith(page, '1,20')) await post(page, 'APP_CancelTable', table)
}

/** Opens the first free table behind the app's back. Each guest gets the restaurant's required items. */
export async function seatGuests(page: Page, People = 4) {
  const { TableNO, TableDesc } = (await tablesWith(page, '0'))[0]!
  const { PaperNO } = await post(page, 'APP_UseTable', { TableNO, People })
  return { TableNO, TableDesc, PaperNO }
}

export const tableCard = (page: Page, name: string) =>
  front(page).getByRole('button', { name: new RegExp(`^${name} `) })

/** Taps an entry of a table order's side menu. */
export async function chooseAction(page: Page, entry: string) {
  await answer(page, 'Actions')
  await front(page).getByRole('dialog').getByRole('button', { name: entry }).click()
}

/** Voids one piece of a dish, with a ticket for the kitchen. */
export async function voidOne(page: Page, dish: string) {
  await chooseAction(page, 'Void item')
  await front(page).getByRole('listitem').filter({ hasText: dish }).getByRole('button').click()
  await front(page).getByRole('dialog', { name: dish }).getByRole('button', { name: 'Void item' }).click()
  await answer(page)
}

/** Types an amount off into the open discount dialog, and confirms it. */
export async function takeOff(page: Page, keys: string) {
  for (const key of keys) await tap(page, key)
  await tap(page, 'Confirm')
  await answer(page)
}

/** The tickets about a table, oldest first, each after the name of its printer. */
export async function ticketsOf(page: Page, tables: RegExp) {
  const StoreID = (await currentSession(page)).storeID
  const log = await ask(page, 'PC_PrintLog', { StoreID, BegDate: '2000', EndDate: '3000' })
  return log
    .map(
      ({ PrintDeviceDesc, PrintData }) =>
        `${PrintDeviceDesc}: ${PrintData.replaceAll('<br>', ' | ').replace(/<\/?b>/g, '')}`,
    )
    .filter((ticket) => tables.test(ticket))
    .reverse()
}
