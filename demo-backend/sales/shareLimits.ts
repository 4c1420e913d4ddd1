// Tills share out what a line earns among its employees. Nobody can be credited with more than that.

import { kindOf } from '@/checkout/commission/commission'
import { STATIONS } from '@/checkout/order/orderValue'
import { multiply, subtract, sum } from '../amounts'
import { totals } from '../ledger/credits'
import { GOODS_LINES } from '../ledger/sales'
import { grantOf } from '../ledger/uses'
import {
  LINE,
  type CommissionType,
  type Credit,
  type HeldOrder,
  type MerchantData,
  type Order,
  type OrderLine,
} from '../model'
import { Refusal } from '../refusal'

/** What can be shared out, and the field that tells whether it is paid in cash. */
const FIGURES = [
  ['WorkCommission', 'WorkCommissionType'],
  ['AssignWorkCommission', 'AssignWorkCommissionType'],
  ['GEWorkCommission', 'GEWorkCommissionType'],
  ['SaleCommission', 'SaleCommissionType'],
  ['ExtWorkCommission', undefined],
] as const
type Figure = (typeof FIGURES)[number][0]

const CENT = 0.01

/** The line as the most generous till counts it. */
function asTillsCount({ goods }: MerchantData, line: OrderLine): OrderLine {
  // Of a package that is paid with a card, each piece earns on the whole line.
  if (line.Type === LINE.cardPackage) {
    return { ...line, SalePrice: multiply(line.SalePrice, line.Number), CardAmount: 0 }
  }
  if (!GOODS_LINES.includes(line.Type)) return line
  // The barcode till credits a piece at its usual price, also when 200 g are sold, or at a discount.
  const Number = Math.max(1, line.Number)
  const price = goods.find(({ GoodsID }) => GoodsID === line.RelContentID)?.Price
  return { ...line, Number, SalePrice: Math.max(line.SalePrice, multiply(price, Number), CENT) }
}

/** What the employees of a line share at most. */
function earnedOn(data: MerchantData, { MemberID }: Order, line: OrderLine): Partial<Credit> {
  // A quick sale names no service: its work is credited with what it costs.
  if (!line.RelContentID) return { WorkCommission: line.SalePrice }
  const earned = totals(data, asTillsCount(data, line), MemberID)
  if (line.Type !== LINE.packageService) return earned

  // The till has one field for the work, also where the customer asked for the employee.
  const work = Math.max(earned.WorkCommission ?? 0, earned.AssignWorkCommission ?? 0)
  if (!line.credits.some((credit) => credit.GEWorkCommission)) return { ...earned, WorkCommission: work }
  // A use earns by the first rule or by the later one, never by both.
  const { GEWorkCommission = 0, GEWorkCommissionType } = grantOf(data, line, MemberID) ?? {}
  const isPercentage = GEWorkCommissionType === 2 || GEWorkCommissionType === 4
  const service = data.services.find(({ ProjectID }) => ProjectID === line.RelContentID)
  return {
    ...earned,
    WorkCommission: 0,
    GEWorkCommission: multiply(
      GEWorkCommission,
      line.Number,
      isPercentage ? (service?.WorkCommission ?? 100) / 100 : 1,
    ),
    GEWorkCommissionType: GEWorkCommissionType as CommissionType,
  }
}

/** Those who share a figure: everybody on the line or, where work is credited by station, those of each station. */
function sharersOf({ settings }: MerchantData, { credits }: OrderLine, figure: Figure) {
  const isWork = figure === 'WorkCommission' || figure === 'AssignWorkCommission'
  if (!isWork || Number(settings.WorkCommissionType) !== 2) return [credits]
  return STATIONS.map((station) => credits.filter(({ WorkStationType }) => kindOf(WorkStationType) === station))
}

/** Where cards and packages are credited by kind of employee, each kind shares a total of its own. */
const totalsOfSale = ({ settings }: MerchantData, { Type }: OrderLine) =>
  Number(settings.SaleCommissionCardType) === 2 && (Type === LINE.topUp || Type === LINE.package) ? STATIONS.length : 1

/** Nobody gains by what a colleague loses. On a discount, the share of a surcharge is below zero. */
function fits(shares: number[], total: number) {
  const isWithin = (share: number) => share >= Math.min(0, total) - CENT && share <= Math.max(0, total) + CENT
  return shares.every(isWithin) && subtract(sum(...shares), Math.max(0, total)) <= CENT
}

const isCash = (type: CommissionType = 3) => type === 1 || type === 2

function isEarned(data: MerchantData, order: Order, line: OrderLine) {
  const earned = earnedOn(data, order, line)
  return FIGURES.every(([figure, type]) => {
    const total = (earned[figure] ?? 0) * (figure === 'SaleCommission' ? totalsOfSale(data, line) : 1)
    const isRightKind = (credit: Credit) => !type || !credit[figure] || !isCash(credit[type]) || isCash(earned[type])
    return (
      line.credits.every(isRightKind) &&
      sharersOf(data, line, figure).every((sharers) =>
        fits(
          sharers.map((credit) => credit[figure]),
          total,
        ),
      )
    )
  })
}

/** An order that was parked keeps the rates of that day, as it keeps its prices. */
export function requireEarned(data: MerchantData, order: Order, held?: HeldOrder) {
  const catalogues = [data, ...(held?.AgreedItems ?? []).map((items) => ({ ...data, ...items }))]
  for (const line of order.lines) {
    if (catalogues.some((catalogue) => isEarned(catalogue, order, line))) continue
    throw new Refusal(
      `More is credited than ${line.RelContentName} earns. If the catalogue has changed, start the sale again.`,
    )
  }
}
