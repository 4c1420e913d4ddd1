/*
 * Runs requireEarned against the example shop and checks which commissions employees may be
 * credited with on a line. Each case drafts an order with one line, and isAccepted turns the
 * outcome into true or false, where a thrown error means refused. The table covers rates,
 * stations, kinds of commission and prices. The last test adds a held order, whose own catalogue
 * counts beside the current one.
 */
import { expect, it } from 'vitest'
import { at, exampleShop } from '../exampleShop'
import type { Server } from '../ledger/credits'
import { draftOrder, type NewLine } from '../ledger/draft'
import { LINE, type HeldOrder } from '../model'
import { requireEarned } from './shareLimits'

const cut = { Type: LINE.service, RelContentID: 'cut', RelContentName: 'Haircut', SalePrice: 100 }
const soap = { Type: LINE.goods, RelContentID: 'soap', RelContentName: 'Soap', SalePrice: 10 }

/** Whether employees may be credited like that. A haircut earns 40 in cash, or 50 for an employee who is asked for. */
function isAccepted(
  data: ReturnType<typeof exampleShop>['data'],
  line: NewLine,
  credits: Partial<Server>[],
  held?: HeldOrder,
) {
  // The first credit goes to 'an' and later ones to 'bo', unless a credit names its own
  // EmployeeID.
  const servers = credits.map((credit, index) => ({ EmployeeID: index ? 'bo' : 'an', ...credit }))
  const order = draftOrder(data, {
    ...{ StoreID: 'S1', EmployeeID: 'an', CreateDate: at('10:00') },
    lines: [{ ...line, servers }],
  })
  try {
    requireEarned(data, order, held)
    return true
  } catch {
    return false
  }
}

/**
 * Each station gets the full 40. With WorkCommissionType '2' the limit holds per station, so 1, 2,
 * 3 pass, while 1, 1 puts 80 on one station and is refused.
 */
const byStation = (...stations: number[]) =>
  stations.map((WorkStationType) => ({ WorkStationType, WorkCommission: 40, AssignWorkCommission: 0 }))

it.each<[string, NewLine, Partial<Server>[], boolean, object?]>([
  ['nothing typed', cut, [{}, {}], true],
  ['all for one', cut, [{ WorkCommission: 40 }, { WorkCommission: 0 }], true],
  ['too much together', cut, [{ WorkCommission: 40 }, { WorkCommission: 10 }], false],
  ['a gain by what a colleague loses', cut, [{ WorkCommission: 90 }, { WorkCommission: -50 }], false],
  [
    'the rate for an employee who was asked for',
    cut,
    [{ IsAssign: 1, WorkCommission: 40, AssignWorkCommission: 50 }],
    true,
  ],
  ['more than that rate', cut, [{ IsAssign: 1, WorkCommission: 40, AssignWorkCommission: 60 }], false],
  ['a sale that earns nothing', cut, [{ SaleCommission: 5 }], false],
  ['each station with its own work', cut, byStation(1, 2, 3), true, { WorkCommissionType: '2' }],
  ['one station twice', cut, byStation(1, 1), false, { WorkCommissionType: '2' }],
  ['stations that the shop does not have', cut, byStation(1, 2, 3), false],
  ['performance', soap, [{ SaleCommission: 10, SaleCommissionType: 4 }], true],
  ['performance as cash', soap, [{ SaleCommission: 10, SaleCommissionType: 1 }], false],
  ['a whole piece for a part of one', { ...soap, Number: 0.2, SalePrice: 2 }, [{ SaleCommission: 10 }], true],
  ['the usual price for goods at a discount', { ...soap, SalePrice: 5 }, [{ SaleCommission: 10 }], true],
])('%s: %o credits %o, accepted: %s', (_, line, credits, accepted, settings) => {
  const { data } = exampleShop()
  // Rows without settings pass undefined here, which Object.assign ignores.
  Object.assign(data.settings, settings)
  expect(isAccepted(data, line, credits)).toBe(accepted)
})

// The copy is taken before the rate drops to 20, so it still holds 40. Passing under one catalogue
// is enough: a credit of 40 fails on the current data alone and passes once the held items are
// tried too.
it('accepts the commission that a parked order had when it was parked', () => {
  const { data } = exampleShop()
  const { services, goods, packageProducts } = structuredClone(data)
  const held = { AgreedItems: [{ services, goods, packageProducts }] } as HeldOrder
  data.services[0]!.WorkCommission = 20
  const credits = [{ WorkCommission: 40, AssignWorkCommission: 0 }]
  expect([isAccepted(data, cut, credits), isAccepted(data, cut, credits, held)]).toEqual([false, true])
})
