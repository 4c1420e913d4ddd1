/*
 * Checks the rows and columns that an order is turned into for sending. Most tests build an order
 * with `addLine`, number its lines and credits with `sentLines`, and compare the columns made from
 * them. Values at the same index of related columns belong to the same row, so the expected arrays
 * check order as well as content. Smaller tests cover empty lists, the order's time and the
 * content of cards.
 */
import { expect, it } from 'vitest'
import { emptyCardContent } from '../content/cardContent'
import { calcCommission } from '../commission/commission'
import { contentFields } from '../content/contentPayload'
import { addLine } from './orderLines'
import { columns, goodsFields, orderTime, sentLines, serviceFields } from './orderPayload'
import { createOrderValue, type LineType } from './orderValue'
import { calcTotals } from './totals'

const seller = { userID: 'an', userName: 'An' }
/**
 * The records hold rates without ready amounts, so any commission in the result has to come from
 * `calcCommission`.
 */
const haircut = {
  OrigWorkCommission: 0.4,
  WorkCommissionType: 2,
  OrigAssignWorkCommission: 0.5,
  AssignWorkCommissionType: 4,
}
const soap = { OrigSaleCommission: 0.1, SaleCommissionType: 2 }

function orderOf(lines: [key: string, type: LineType, price: number, item: object][], settings = {}) {
  const value = createOrderValue({ OrderDate: new Date(), ...settings })
  for (const [key, type, price, item] of lines) addLine(value, key, { type, desc: '', price }, { item, seller })
  return value
}

it('numbers lines over all kinds, and lets everything that belongs to a line point to it', () => {
  const value = orderOf([
    ['goods_9', 'goods', 10, soap],
    ['service_12_1', 'service', 50, haircut],
  ])
  // Bo has to join before `calcCommission` runs, or he would get no share.
  value.employee.service_12_1!.bo = { name: 'Bo', isAssign: true }
  value.EmployeeTipDetails = [{ orderIdx: 2, employeeId: 'bo', tipAmount: 3 }]
  // `addLine` starts payments at 0, and these records bring no amounts, so the totals and
  // commissions expected below depend on these two calls.
  calcTotals(value)
  calcCommission(value)
  const lines = sentLines(value)
  // The service earns 50 × 0.4 = 20, which is 10 for each of the two. The extra 50 × 0.5 = 25 is
  // halved to 12.5 as well, but only Bo's is sent, because only he has `isAssign`.
  expect({ ...goodsFields(lines), ...serviceFields(lines) }).toMatchObject({
    GoodsID: ['9'],
    GoodsTotal: [10],
    GoodsOrderIdx: [1],
    GoodsEmployeeOrderIdx: [1],
    GoodsEmployeeID: ['an'],
    GoodsEmployeeSaleCommission: [1],
    ServiceID: ['12'],
    ServiceTotal: [50],
    ServiceOrderIdx: [2],
    ServiceWorkCommission: [20],
    ServiceEmployeeServiceID: ['12', '12'],
    ServiceEmployeeOrderIdx: [2, 2],
    ServiceEmployeeWorkCommission: [10, 10],
    ServiceEmployeeIsAssign: [0, 1],
    ServiceEmployeeAssignWorkCommission: [0, 12.5],
    ServiceEmployeeWorkStationType: [0, 0],
  })
  expect(lines.flatMap(({ credits }) => credits.map(({ tipAmount }) => tipAmount))).toEqual([0, 0, 3])
})

it('sends somebody at two stations twice, with the tip once', () => {
  const value = orderOf([['service_12_1', 'service', 100, {}]], { workCommissionType: 2 })
  value.commission.service_12_1 = { workCommissionType1: 2, workCommissionType3: 1, assignWorkCommissionType3: 4 }
  // The station in the key selects the numbered fields. An's 30 at station 1 is sent as 0 for lack
  // of `isAssign`, and Bo's 9 as 0 because his key names no station.
  value.employee.service_12_1 = {
    an_WorkStation1: { name: 'An', employeeType: 1, workCommission1: 20, assignWorkCommission1: 30 },
    an_WorkStation3: { name: 'An', employeeType: 3, workCommission3: 5, assignWorkCommission3: 6, isAssign: true },
    bo: { name: 'Bo', employeeType: '1', workCommission: 9 },
  }
  value.EmployeeTipDetails = [{ orderIdx: 1, employeeId: 'an', tipAmount: 3 }]
  const lines = sentLines(value)
  expect(serviceFields(lines)).toMatchObject({
    ServiceEmployeeID: ['an', 'an', 'bo'],
    ServiceEmployeeWorkStationType: [1, 3, '1'],
    ServiceEmployeeWorkCommission: [20, 5, 0],
    ServiceEmployeeWorkCommissionType: [2, 1, ''],
    ServiceEmployeeAssignWorkCommission: [0, 6, 0],
  })
  // `sentLines` forgets a tip once a credit has taken it, so An's second entry gets 0.
  expect(lines[0]!.credits.map(({ tipAmount }) => tipAmount)).toEqual([3, 0, 0])
})

it('sends lists without rows as empty ones', () => {
  // The field names come from the readers rather than the rows, so they remain even when no reader
  // is called.
  expect(columns([] as { id: number }[], { ID: ({ id }) => id, Qty: () => 1 })).toEqual({ ID: [], Qty: [] })
})

it('sends the minute that was chosen, with the seconds of now', () => {
  // Months count from 0 in `Date`, so 4 is May. The chosen time's own 59 seconds are replaced by
  // the 7 of now.
  expect(orderTime(new Date(2025, 4, 1, 10, 5, 59), new Date(2025, 4, 2, 8, 0, 7))).toBe('2025-05-01 10:05:07')
})

it('sends each alternative of a group, and nothing for content that nobody changed', () => {
  const entry = {
    desc: '',
    groupno: 3,
    number: { value: '5', NumberEnabled: 0 },
    limit_day: { EndDays: '', EndDaysType: 1, EndDaysEnabled: 1 },
  }
  const content = emptyCardContent()
  // The grouped entry lists two ids and becomes two rows that share group 3 and the number 5,
  // after the ungrouped row for 7.
  content.service = { id_7: { ...entry, id: 7, groupno: '' }, groupno_3: { ...entry, id: [8, 9] } }
  const fields = contentFields([
    { CardID: '1024', IsCustom: 1, content },
    { CardID: '2048', IsCustom: 0 },
  ])
  // Card 2048 has `IsCustom` 0 and adds no rows. The typed number '5' arrives as a number.
  expect(fields).toMatchObject({
    ProjectID: [7, 8, 9],
    Project_CardID: ['1024', '1024', '1024'],
    Project_GroupNO: ['', 3, 3],
    Project_Number: [5, 5, 5],
    GoodsID: [],
  })
})
