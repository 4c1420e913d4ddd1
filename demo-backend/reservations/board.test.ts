/*
 * Compares the appointment list with the board's answer for the same store and day, then checks
 * who may change the slot length. Both tests go through a signed-in test client, so they see what
 * the server answers rather than its data. The second saves a setting first and reads it back
 * through the board.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import type { Parameters } from '../server'
import { addDays } from '../storeTime'
import { TestClient } from '../testClient'

it('gives every appointment of a week a column and an end on the board, and marks the days of rest', async () => {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(accounts.salon.owner)).data
  const resting: string[] = []
  for (let back = 1; back <= 7; back++) {
    const day = addDays(new Date().toISOString().slice(0, 10), -back)
    const { $1: columns, LastDateTime } = (await client.object('APP_ReserveStoreInfo', { StoreID, CurrentDay: day }))
      .data
    const rows = await client.rows('APP_ReserveList', { StoreID, BegDate: day, EndDate: day })
    expect(rows.length).toBeGreaterThan(0)
    for (const { EmployeeID, BegDate, EndDate } of rows) {
      expect(columns).toContainEqual(expect.objectContaining({ EmployeeID }))
      expect(BegDate.slice(0, 10)).toBe(day)
      // Both sides are zero-padded `HH:mm` texts, so comparing them as text compares the times:
      // '09:30' <= '18:00'.
      expect(EndDate.slice(11, 16) <= LastDateTime).toBe(true)
    }
    resting.push(...columns.filter(({ IsRest }: Parameters) => IsRest).map(({ EmployeeID }: Parameters) => EmployeeID))
  }
  expect(resting.length).toBeGreaterThan(0)
  // An employee who rests on two of the seven days is in the list twice but in the set once, and
  // the sizes differ.
  expect(new Set(resting).size, 'one day of rest a week').toBe(resting.length)
})

it('lets an employee change the slot length, but no other setting along with it', async () => {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(accounts.salon.employee)).data
  const save = (Code: string[], Value: string[]) => client.post('PC_MerchantConfigModify', { Code, Value })
  expect(await save(['ReserveTime'], ['20'])).toMatchObject({ success: true })
  // One code that is not allowed refuses the whole post. The 45 must not be saved either, so the
  // board still answers 20 below.
  expect(await save(['ReserveTime', 'OrderReturnDay'], ['45', '99'])).toMatchObject({ success: false })
  const { data } = await client.object('APP_ReserveStoreInfo', { StoreID, CurrentDay: '2024-03-01' })
  expect(data.ReserveTime).toBe('20')
})
