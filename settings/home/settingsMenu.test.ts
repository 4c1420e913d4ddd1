/*
 * Checks `settingsMenu` by flattening its sections into one list and comparing each case with the
 * menu of a `lingshou` shop outside the mainland. Only the surplus is asserted, so an entry
 * missing from a menu goes unnoticed here.
 */
import { expect, it } from 'vitest'
import { settingsMenu } from './settingsMenu'

const entriesOf = (trade: string, isMainland = false) =>
  settingsMenu({ trade, isMainland }).flatMap(({ entries }) => entries)

const SERVICES = ['serviceManage', 'timesCard']
const RESTAURANT = ['skuTemplate', 'tableManage', 'requiredOrder', 'miniAppHome', 'goodsAreaPrint', 'goodsLabelPrint']

it.each([
  { trade: 'fuzhuang', isMainland: false, more: [] },
  { trade: 'lingshou', isMainland: true, more: ['enableLocalDelivery'] },
  { trade: 'canyin', isMainland: false, more: RESTAURANT },
  ...['mei', 'qmei', 'pet', 'jiaopei'].map((trade) => ({ trade, isMainland: false, more: SERVICES })),
])('offers $trade (mainland: $isMainland) more than a shop abroad: $more', ({ trade, isMainland, more }) => {
  // `filter` keeps the menu's order, so `more` has to list its entries in that order too.
  const basic = entriesOf('lingshou')
  expect(entriesOf(trade, isMainland).filter((entry) => !basic.includes(entry))).toEqual(more)
})

it('leaves out a section without entries', () => {
  expect(settingsMenu({ trade: 'mei', isMainland: true }).map(({ title }) => title)).not.toContain('catering')
})
