import { expect, it } from 'vitest'
import { dayjs } from '@/core/values/dates'
import { employeeFigures, formatOrderCreateTime, normalizeOrderRows, onePerVisit, type Visit } from './visits'

const record = (fields: Partial<Visit>) => ({ RowID: 'ann-1', OrderTag: 0, ...fields }) as Visit

it('shows of a visit what awaits payment, else the latest record', () => {
  const shown = (...tags: number[]) =>
    onePerVisit(tags.map((OrderTag, index) => record({ OrderTag, MemberID: index }))).map(({ MemberID }) => MemberID)
  expect([shown(0, 0), shown(0, 20, 0), shown(20, 20, 0)]).toEqual([[1], [1], [0]])
})

it('reads lines and credits that come as text, and takes unreadable ones for none', () => {
  const credits = JSON.stringify([
    { EmployeeID: 'bo', OrderIdx: 1, TipAmount: 5 },
    { EmployeeID: 'bo', OrderIdx: 1, TipAmount: 5 },
  ])
  const GoodsJSON = JSON.stringify([{ PaperID: '1', EmployeeCommissionJSON: credits }, { PaperID: '2' }])
  const [read, broken] = normalizeOrderRows([record({ GoodsJSON }), record({ GoodsJSON: '[{' })])
  expect(read!.GoodsList.map(({ EmployeeList }) => EmployeeList.map(({ TipAmount }) => TipAmount))).toEqual([
    [5, 0],
    [],
  ])
  expect(broken!.GoodsList).toEqual([])
})

it.each([
  { credit: { WorkCommission: 30, WorkCommissionType: 2 }, figures: ['laborCommission 30'] },
  { credit: { WorkCommission: 30, WorkCommissionType: 4, IsAssign: 1 }, figures: [] },
  {
    credit: { AssignWorkCommission: 40, AssignWorkCommissionType: 3, IsAssign: 1 },
    figures: ['assignedLaborPerformance 40'],
  },
  { credit: { ExtWorkCommission: 3 }, figures: [' 3'] },
  {
    credit: { WorkCommission: 1, WorkCommissionType: 1, ExtWorkCommission: 3, GEWorkCommission: 2 },
    figures: ['laborCommission 1', 'surchargeLaborPerformance 3', 'extraLaborPerformance 2'],
  },
  {
    credit: { WorkCommissionItem: '5.00', SaleCommission: 8, SaleCommissionType: 2, TipAmount: 4 },
    figures: ['itemCommission 5.00', 'salesCommission 8', 'tip 4'],
  },
])('tells an employee’s share: $figures', ({ credit, figures }) => {
  const shown = employeeFigures({ EmployeeRowID: '1', EmployeeName: 'Bo', IsAssign: 0, ...credit })
  expect(shown.map(({ label = '', amount }) => `${label} ${amount}`)).toEqual(figures)
})

it.each([
  { made: '2026-05-02 13:00:00', text: 'a day ago' },
  { made: '2026-05-02 12:00:00', text: '2026-05-02 12:00' },
  { made: 'soon', text: 'soon' },
  { made: '', text: '' },
])('tells when $made was', ({ made, text }) => {
  expect(formatOrderCreateTime(made, dayjs('2026-05-03T12:00:00'))).toBe(text)
})
