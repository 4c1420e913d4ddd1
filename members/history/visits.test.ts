/*
 * Checks how a page of the history is sorted into visits, and which amounts a visit and an
 * employee's share show. Rows hold just the fields that a case needs, hence the casts.
 */
import { expect, it } from 'vitest'
import { arrangeVisits, paidFigures, shareFigures, type EmployeeShare, type HistoryPage } from './visits'

it('puts each line, share and log into its visit once', () => {
  // This line comes twice in `$2` and must appear once. Its copy with `Idx` 2 is a line of its
  // own, without shares.
  const cut = { ChargeDay: '2025-05-02', PaperNO: 'A', Idx: 1 }
  // `OrderIdx` is a text here but the line's `Idx` is a number, and they must still match.
  const share = { PaperNO: 'A', OrderIdx: '1', Idx: 1, EmployeeID: 'an' }
  const page = {
    $1: [{ ChargeDay: '2025-05-02' }, { ChargeDay: '2025-05-01' }],
    $2: [cut, { ChargeDay: '2025-05-01', PaperNO: 'B', Idx: 1 }, cut, { ...cut, Idx: 2 }],
    $3: [share, share, { ...share, Idx: 2, EmployeeID: 'bo' }, { ...share, PaperNO: 'B', EmployeeID: 'cy' }],
    $5: [1, 2, 1].map((RowID) => ({ RowID, ChargeDay: '2025-05-01' })),
  } as HistoryPage

  const visits = arrangeVisits(page).map(({ lines, serviceLogs, trackLogs }) => ({
    credited: lines.map(({ shares }) => shares.map(({ EmployeeID }) => EmployeeID)),
    logs: [serviceLogs.length, trackLogs.length],
  }))
  expect(visits).toEqual([
    { credited: [['an', 'bo'], []], logs: [0, 0] },
    { credited: [['cy']], logs: [0, 2] },
  ])
})

it('reads a result set that is null as empty', () => {
  expect(arrangeVisits({ $1: null, $2: null })).toEqual([])
})

// 0.3 less 0.1 must give exactly 0.2, where plain floating point gives 0.19999999999999998. If all
// of it is owed, "received 0" is still shown, because the amount due is above 0.
it.each([
  { CardAmount: 100, CashAmount: 50, Arrears: 20, shown: ['card 100', 'received 30'] },
  { CardAmount: 0, CashAmount: '0.3', Arrears: 0.1, shown: ['received 0.2'] },
  { CardAmount: null, CashAmount: 50, Arrears: 50, shown: ['received 0'] },
  { CardAmount: 0, CashAmount: 0, Arrears: 0, shown: [] },
])('card $CardAmount, otherwise $CashAmount, owed $Arrears', ({ shown, ...visit }) => {
  expect(paidFigures(visit).map(({ name, amount }) => `${name} ${amount}`)).toEqual(shown)
})

// Types 1 and 2 are named commission, 3 and 4 performance. A negative credit stays, but 0, "0.00"
// and a missing amount are dropped.
it.each([
  { share: { WorkCommission: 5, WorkCommissionType: '2', SaleCommission: 0 }, names: ['workCommission'] },
  {
    share: { WorkCommission: 5, WorkCommissionType: 3, CashWorkCommission: 1 },
    names: ['workPerformance', 'cashCommission'],
  },
  { share: { SaleCommission: -5, SaleCommissionType: 1 }, names: ['saleCommission'] },
  { share: { SaleCommission: 5, SaleCommissionType: 4, WorkCommission: '0.00' }, names: ['salePerformance'] },
])('names the credits of $share', ({ share, names }) => {
  expect(shareFigures(share as EmployeeShare).map(({ name }) => name)).toEqual(names)
})
