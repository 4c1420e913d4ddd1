/*
 * Seeds every merchant at several moments and checks that the resulting books agree with
 * themselves. For each merchant it gathers audit faults, dangling keys, rows dated after the
 * moment and the tips into one object, so that a failure shows them together with the merchant's
 * name. A second check looks at the order states of the last day.
 */
import { expect, it } from 'vitest'
import { sum } from '../amounts'
import { audit } from '../audit'
import { ORDER, type MerchantData } from '../model'
import { storeTime } from '../storeTime'
import { seedMerchants } from '.'

/** Every key that a row names must be there. */
function lost(data: MerchantData) {
  const known = new Set([
    ...data.stores.map(({ StoreID }) => StoreID),
    ...data.employees.map(({ EmployeeID }) => EmployeeID),
    ...data.members.map(({ MemberID }) => MemberID),
    ...data.goods.map(({ GoodsID }) => GoodsID),
    ...data.services.map(({ ProjectID }) => ProjectID),
    ...[...data.cardProducts, ...data.packageProducts].map(({ CardID }) => CardID),
    ...data.orders.map(({ PaperNO }) => PaperNO),
    ...data.warehouses.map(({ StockNO }) => StockNO),
    ...data.pets.map(({ PetNO }) => PetNO),
    ...data.vehicles.map(({ CarID }) => CarID),
  ])
  // A walk-in order has no member to look up, so its store's key stands in. Work orders name an
  // order only once they have one, and an empty `OrderPaperNO` is left out rather than reported.
  const named = [
    ...data.orders.flatMap(({ StoreID, EmployeeID, MemberID, NonMember, lines }) => [
      StoreID,
      EmployeeID,
      NonMember ? StoreID : MemberID,
      ...lines.flatMap((line) => [
        line.RelContentID,
        ...(line.PetNO ?? []),
        ...(line.combo ?? []).map((part) => part.RelContentID),
        ...line.credits.map((credit) => credit.EmployeeID),
      ]),
    ]),
    ...data.repayments.map(({ PaperNO }) => PaperNO),
    ...data.refunds.map(({ PaperNO }) => PaperNO),
    ...data.followUps.map(({ PaperNO }) => PaperNO),
    ...data.stockLog.flatMap(({ GoodsID, StockNO }) => [GoodsID, StockNO]),
    ...data.reservations.flatMap(({ services }) => services),
    ...data.workOrders.flatMap(({ CarID, OrderPaperNO }) => [CarID, ...(OrderPaperNO ? [OrderPaperNO] : [])]),
  ]
  return named.filter((key) => !known.has(key))
}

// At UTC+8 the first two moments are 00:05 on 1 September and 04:02 on 1 January, so the local
// date is already in the next month or year.
it.each(['2025-08-31T16:05:00Z', '2025-12-31T20:02:00Z', '2026-02-28T08:59:00Z'])(
  'adds up in the books of every merchant at %s',
  (moment) => {
    const at = new Date(moment)
    for (const [merchant, data] of seedMerchants(at)) {
      // Rows are compared in local store time, taken from the merchant's first store.
      const now = storeTime(data.stores[0]!, at)
      const rows = [data.orders, data.repayments, data.refunds, data.stockLog, data.serviceLogs, data.cardMovements]
      expect({
        merchant,
        faults: audit(data),
        lost: lost(data),
        // The business day that has just begun may hold orders of the next minutes.
        future: rows.flat().filter(({ CreateDate }) => CreateDate > now).length,
        tips: sum(...data.orders.map(({ TipAmount }) => TipAmount)),
      }).toEqual({
        merchant,
        faults: [],
        lost: [],
        future: 0,
        tips: sum(
          ...data.orders.flatMap(({ lines }) =>
            lines.flatMap(({ credits }) => credits.map((credit) => credit.TipAmount)),
          ),
        ),
      })

      // Takes the day of the last order in the list, which therefore has to end with the latest
      // day.
      const last = data.orders.at(-1)!.ChargeDay
      const ofToday = data.orders.filter(({ ChargeDay }) => ChargeDay === last)
      const states = new Set(ofToday.map(({ Tag }) => Tag))
      const isChina = data.merchant.RegisterCountry === 'CN'
      // The default sort compares values as text, so the expected states must be listed in that
      // order. Only merchants in China must have an unpaid order on this day.
      expect([...states].sort()).toEqual(
        isChina ? [ORDER.paid, ORDER.cancelled, ORDER.unpaid] : [ORDER.paid, ORDER.cancelled],
      )
    }
  },
)
