/*
 * Checks how held orders are grouped by the employees credited on them, and which stored snapshots
 * count as readable. The orders built here keep staff for a line that no longer exists, so the
 * expected list also shows that such leftovers are ignored.
 */
import { expect, it } from 'vitest'
import { isServedBy, readSnapshot, serversOf, type ReadOrder } from './servers'

/** An order with one line, and somebody left over from a line that was deleted. */
const order = (ServicePaperNO: string, credits: Record<string, string>) => {
  const named = Object.fromEntries(Object.entries(credits).map(([key, name]) => [key, { name }]))
  return { ServicePaperNO, JSONData: { data: { a: {} }, employee: { a: named, b: { 99: { name: 'Left' } } } } }
}

it('counts for everybody the numbers of their orders, however often they stand on one', () => {
  const orders = [
    order('100', { '12_WorkStation1': '欧阳小雨', '12_WorkStation3': '欧阳小雨' }),
    order('101', { 12: '欧阳小雨', 7: 'Bo', 20: 'Ivy Tran' }),
    { ServicePaperNO: '102' }, // unreadable
  ] as unknown as ReadOrder[]
  // `12_WorkStation1` and `12` both give the id 12, hence one entry with two order numbers. Ids
  // that look like integers are listed in ascending order, which puts 7 first although 12 is met
  // before it.
  expect(serversOf(orders)).toEqual([
    { id: '7', name: 'Bo', shortName: 'Bo', numbers: new Set(['101']) },
    { id: '12', name: '欧阳小雨', shortName: '小雨', numbers: new Set(['100', '101']) },
    { id: '20', name: 'Ivy Tran', shortName: 'an', numbers: new Set(['101']) },
  ])
  // The order without a snapshot has no credits, so it answers false instead of throwing.
  expect(orders.map((order) => isServedBy(order, '7'))).toEqual([false, true, false])
})

it.each([
  { stored: '{"data":{"a":{}},"employee":{}}', isReadable: true },
  { stored: '{"data":{"a":{}}}', isReadable: false },
  { stored: '{"data":null,"employee":{}}', isReadable: false },
  { stored: 'null', isReadable: false },
  { stored: '{"data"', isReadable: false },
])('reads the snapshot $stored: $isReadable', ({ stored, isReadable }) => {
  expect(readSnapshot(stored) !== undefined).toBe(isReadable)
})
