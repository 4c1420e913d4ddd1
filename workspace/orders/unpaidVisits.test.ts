/*
 * Checks how flat records become visits with lines and credits, which record stands for a visit,
 * and what its footer shows. The records hold just the fields that the grouping reads, and the
 * casts cover the rest.
 */
import { expect, it } from 'vitest'
import { footerOf, groupVisits, type UnpaidRecord, type UnpaidVisit } from './unpaidVisits'

/**
 * `RowID` doubles as `MemberID`, so records with different row ids belong to different customers
 * unless `fields` says otherwise.
 */
const record = (RowID: number | string, PaperID: number, EmployeeRowID: number | null, fields = {}) =>
  ({ RowID, MemberID: RowID, ChargeDay: '2026-05-02', OrderTag: 0, PaperID, EmployeeRowID, ...fields }) as UnpaidRecord

const outline = (records: UnpaidRecord[]) =>
  groupVisits(records).map(({ RowID, lines }) => {
    const written = lines.map(({ PaperID, credits }) => `${PaperID}(${credits.map((one) => one.EmployeeRowID)})`)
    return `${RowID}: ${written.join(' ')}`
  })

it.each([
  {
    name: 'a line with two credits is one line',
    records: [record('a', 1, 1), record('a', 1, 2), record('a', 2, 3)],
    visits: ['a: 1(1,2) 2(3)'],
  },
  {
    name: 'lines that credit nobody get no empty credit',
    records: [record('a', 1, null), record('a', 2, null)],
    visits: ['a: 1() 2()'],
  },
  {
    name: 'whole-number keys sort themselves',
    records: [record(10, 5, 9), record(2, 4, 8), record(2, 3, 7)],
    visits: ['2: 3(7) 4(8)', '10: 5(9)'],
  },
  {
    name: 'other keys keep the order of the reply',
    records: [record('b', 1, 1), record('a', 2, 2), record('b', 3, 3)],
    visits: ['b: 1(1) 3(3)', 'a: 2(2)'],
  },
  {
    name: 'two days of one customer are two visits',
    records: [record('a', 1, 1), record('b', 2, 2, { MemberID: 'a', ChargeDay: '2026-05-01' })],
    visits: ['a: 1(1)', 'b: 2(2)'],
  },
])('$name', ({ records, visits }) => {
  expect(outline(records)).toEqual(visits)
})

// `CashAmount` is set to the record's index, so it reveals which record was picked. With the tags
// 0, 20, 20, 0 the second replaces the first and is then kept, which gives 1. Without an awaited
// record the last one wins.
it.each([
  { tags: [0, 20, 20, 0], shown: 1 },
  { tags: [0, 0], shown: 1 },
  { tags: [20, 0], shown: 0 },
])('of records with the tags $tags, number $shown stands for the visit', ({ tags, shown }) => {
  const [visit] = groupVisits(tags.map((OrderTag, index) => record('a', index, index, { OrderTag, CashAmount: index })))
  expect(visit?.CashAmount).toBe(shown)
})

// An amount of "0.00" counts as nothing to show, even while the payment is awaited.
it.each([
  { OrderTag: 20, CardAmount: 0, CashAmount: '30.00', inChina: true, footer: 'awaited' },
  { OrderTag: 20, CardAmount: 0, CashAmount: 30, inChina: false, footer: undefined },
  { OrderTag: 20, CardAmount: 0, CashAmount: '0.00', inChina: true, footer: undefined },
  { OrderTag: 0, CardAmount: 5, CashAmount: 0, inChina: false, footer: 'paid' },
])('tag $OrderTag, card $CardAmount, cash $CashAmount, China $inChina: $footer', ({ inChina, footer, ...visit }) => {
  expect(footerOf(visit as UnpaidVisit, inChina)).toBe(footer)
})
