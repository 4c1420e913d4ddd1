/*
 * Takes queue tickets through their steps and checks which moves each state refuses. `signIn`
 * returns helpers that list tickets by state and employee and that reduce a move to whether it
 * succeeded. The first test reads a list before and after the refused moves, and the second
 * follows one unassigned ticket until it can be called.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TICKET } from '../model'
import { TestClient } from '../testClient'

async function signIn(account = accounts.salon.owner) {
  const client = new TestClient()
  const { StoreID, UserID: EmployeeID } = (await client.signIn(account)).data
  const tickets = (Tag: number, EmployeeID = '-2') => client.rows('AppQueueStore', { Tag, EmployeeID, StoreID })
  const move = async (PaperNO: string, Tag: unknown) =>
    (await client.post('AppReserveQueueChangeTag', { PaperNO, Tag })).success
  return { client, EmployeeID, tickets, move }
}

// An undefined step stands for one the server does not know. Where `last` is undefined, the state
// is final and the test ends after the refusals.
it.each([
  { state: 'waiting', refused: [2, 4, undefined], last: 1 },
  { state: 'inService', refused: [0], last: 2 },
  { state: 'inService', refused: [], last: 3 },
  { state: 'completed', refused: [0, 1, 3], last: undefined },
  { state: 'cancelled', refused: [0, 1, 2], last: undefined },
] as const)('a $state ticket refuses the steps $refused and takes $last', async ({ state, refused, last }) => {
  const { client, tickets, move, EmployeeID } = await signIn()
  const before = await tickets(TICKET[state])
  // A waiting ticket must have an employee already, as otherwise the step to 1 would be refused
  // for that reason.
  const { PaperNO } = before.findLast((ticket) => state !== 'waiting' || ticket.EmployeeID !== '-1')!
  for (const Tag of refused) expect(await move(PaperNO, Tag)).toBe(false)
  if (state !== 'waiting') {
    expect((await client.post('AppReserveQueueEmp', { PaperNO, EmployeeID })).success).toBe(false)
    expect(await move(PaperNO, TICKET[state])).toBe(true) // the retry after a lost answer
  }
  // Neither the refusals nor the accepted retry may change a ticket, for instance by stamping a
  // new time.
  expect(await tickets(TICKET[state])).toEqual(before)

  if (last === undefined) return
  expect(await move(PaperNO, last)).toBe(true)
  const stamp = { 1: 'BegDate', 2: 'EndDate', 3: 'CancelDate' }[last]
  expect(await tickets(last)).toContainEqual(expect.objectContaining({ PaperNO, [stamp]: expect.stringMatching(/^2/) }))
})

it('calls a ticket only once it has an employee, whose own queue then shows it', async () => {
  const { client, tickets, move, EmployeeID } = await signIn()
  const { PaperNO } = (await tickets(TICKET.waiting, '-1'))[0]!
  const isOwn = async () => (await client.rows('AppQueueEmployee', { Tag: 0 })).some((row) => row.PaperNO === PaperNO)
  // The array is evaluated in order, so the queue is read after both refused moves.
  expect([await move(PaperNO, 0), await move(PaperNO, 1), await isOwn()]).toEqual([false, false, false])

  await client.post('AppReserveQueueEmp', { PaperNO, EmployeeID })
  expect([await move(PaperNO, 0), await isOwn()]).toEqual([true, true])
  expect(await tickets(TICKET.waiting, '-1')).not.toContainEqual(expect.objectContaining({ PaperNO }))
})
