// What the posts of all tills have in common.

import { toWholeCents } from '@/checkout/order/totals'
import { equalShare } from '@/core/values/money'
import { hasRight, isManager } from '../access'
import { cents, sum } from '../amounts'
import { isSame } from '../filters'
import { numberOf, requireRealDates } from '../forms'
import { draftOrder, type NewLine, type Sale } from '../ledger/draft'
import type { Server } from '../ledger/credits'
import { recordSale } from '../ledger/sales'
import { findMember } from '../members/members'
import {
  ORDER,
  PAY_CODES,
  SALE,
  type Credit,
  type HeldOrder,
  type MerchantData,
  type Order,
  type PayCode,
  type Payments,
  type Store,
} from '../model'
import { heldOrderOf } from '../orders/heldOrders'
import { printCounterDishes } from '../printing/cloudPrint'
import { dishesSold } from '../printing/ticket'
import { Refusal, type Caller } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { findEmployee } from '../staff/employees'
import { addMinutes, businessDay, storeTime } from '../storeTime'
import { requireEarned } from './shareLimits'

/** Some tills send fractions of a cent. */
export const wholeCents = (amounts: unknown[]) => toWholeCents(amounts.map(numberOf))

type PaymentFields = { [Code in PayCode]?: unknown }

/** What was paid in each way. Some posts name a way in their own manner. */
export function paymentsOf(form: PaymentFields & { Consume?: unknown }, named: PaymentFields = {}): Payments {
  const given = { DebitCard: form.Consume, ...form, ...named }
  const amounts = wholeCents(PAY_CODES.map((code) => given[code]))
  return Object.fromEntries(PAY_CODES.map((code, index) => [code, amounts[index]]).filter(([, amount]) => amount))
}

export function quantityOf(value: unknown) {
  const quantity = numberOf(value)
  if (quantity <= 0) throw new Refusal('A quantity must be above zero.')
  return quantity
}

/** A quantity of what can't be split, such as uses and packages. */
export function wholeQuantityOf(value: unknown) {
  const count = quantityOf(value)
  if (!Number.isInteger(count)) throw new Refusal('A quantity must be a whole number.')
  return count
}

/** What tills post for everybody who works on a service, and for everybody who sells goods. */
export const WORK_FIELDS = [
  'ID',
  'OrderIdx',
  'WorkCommission',
  'WorkCommissionType',
  'IsAssign',
  'AssignWorkCommission',
  'AssignWorkCommissionType',
  'ExtWorkCommission',
  'WorkStationType',
] as const
export const SALE_FIELDS = ['ID', 'OrderIdx', 'SaleCommission', 'SaleCommissionType'] as const

/** An employee as posted for a line. Figures that the till leaves out, or empty, are the catalogue's. */
export type PostedCredit = { ID: unknown; OrderIdx?: unknown } & {
  [Figure in keyof Omit<Credit, 'EmployeeID'>]?: unknown
}

/** Who is credited on a line. A post of a single line has no `OrderIdx`. */
export const postedServers = (data: MerchantData, credits: PostedCredit[], OrderIdx?: unknown) =>
  credits
    .filter((row) => OrderIdx === undefined || isSame(row.OrderIdx, OrderIdx))
    .map(({ ID, OrderIdx: _, ...figures }): Server => {
      const given = Object.entries(figures).filter(([, value]) => (value ?? '') !== '')
      const read = given.map(([figure, value]) => [figure, numberOf(value)])
      return { EmployeeID: findEmployee(data, ID).EmployeeID, ...Object.fromEntries(read) }
    })

/** For tills that name, for everybody on a line, the whole of what its sale earns. */
export const shareSale = (servers: Server[]): Server[] =>
  servers.map((server) => ({ ...server, SaleCommission: equalShare(server.SaleCommission ?? 0, servers.length) }))

export type Kind = 'Service' | 'Goods'

/** Who is credited on a service or on goods. For services, tills name the whole of what the sale earns. */
export function serversOf(data: MerchantData, credits: Record<Kind, PostedCredit[]>, kind: Kind, OrderIdx: unknown) {
  const servers = postedServers(data, credits[kind], OrderIdx)
  return kind === 'Service' ? shareSale(servers) : servers
}

/** What a line sells, even if it was taken out of the catalogue while the order was made. */
export function itemOf({ services, goods }: MerchantData, kind: Kind, id: unknown) {
  const service = kind === 'Service' && services.find(({ ProjectID }) => isSame(ProjectID, id))
  if (service) return { RelContentID: service.ProjectID, RelContentName: service.ProjectDesc, Price: service.Price }
  const item = kind === 'Goods' && goods.find(({ GoodsID }) => isSame(GoodsID, id))
  if (item) return { RelContentID: item.GoodsID, RelContentName: item.GoodsDesc, Price: item.Price }
  throw new Refusal('This was never in the catalogue.')
}

/** A dish still has to be cooked, and the phone's menu may be older than the kitchen's last word. */
export function requireOnSale({ goods }: MerchantData, dishes: Array<{ RelContentID: string }>) {
  const ids = dishes.map(({ RelContentID }) => RelContentID)
  const gone = goods.find(({ GoodsID, SaleTag }) => ids.includes(GoodsID) && SaleTag !== SALE.on)
  if (gone) throw new Refusal(`${gone.GoodsDesc} is not on sale any more.`)
}

const MOMENT = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/
const DAY = 24 * 60

/**
 * Whoever may not change dates is up to a day off: a sale may have lain open overnight, and so may its retry, and a phone
 * may show the time of another zone. A parked sale may have a time that somebody with the right has chosen.
 */
function requireUsualDate({ employee }: Caller, moment: string, store: Store, held?: HeldOrder) {
  const now = storeTime(store)
  const isUsual = moment >= addMinutes(held?.CreateDate ?? now, -DAY) && moment <= addMinutes(now, DAY)
  if (held?.AgreedDate && moment.startsWith(held.AgreedDate)) return
  if (!isUsual && !hasRight(employee, 'ModifyOrderDate')) throw new Refusal('You may not change the date of an order.')
}

/** The store's next order number. The numbers begin anew every day. */
function nextOfDay(data: MerchantData, { StoreID }: Store, day: string) {
  const ofDay = data.orders.filter((order) => order.StoreID === StoreID && order.ChargeDay === day)
  const latest = Math.max(0, ...ofDay.map(({ SeqOrderNO }) => SeqOrderNO))
  return latest ? latest + 1 : Number(settingOf(data, 'SeqOrderNOStart')) || 1
}

/** What the posts of all tills name alike. */
interface SaleForm extends PaymentFields {
  StoreID: unknown
  OrderDate?: unknown
  CreateDate?: unknown
  MemberID?: unknown
  TipAmount?: unknown
  /** The parked order that the sale continues. */
  MakeOrder_PaperNO?: unknown
  Consume?: unknown
}

interface Options extends Partial<Sale> {
  /** For the tills that let everybody change the date. */
  anyDate?: true
  /** What the employees are credited for, where the order's own line isn't from the catalogue. */
  creditedLines?: NewLine[]
}

/** Restaurants call the number when the dishes are ready. In beauty salons, every sale has one. */
const isNumbered = (data: MerchantData, lines: NewLine[]) =>
  settingOf(data, 'SysVersion') === 'mei' || dishesSold(data, lines).length > 0

/** Books a sale, and closes the parked order that it continues. */
export function sell(
  data: MerchantData,
  caller: Caller,
  form: SaleForm,
  lines: NewLine[],
  { anyDate, creditedLines = lines, ...more }: Options = {},
): Order {
  const store = findStore(data, form.StoreID)
  const moment = String(form.OrderDate ?? form.CreateDate)
  requireRealDates({ OrderDate: moment }) // it may have come in a list
  const CreateDate = MOMENT.test(moment) ? moment : storeTime(store)
  const TipAmount = cents(numberOf(form.TipAmount))
  const tips = lines.flatMap(({ servers = [] }) => servers.map((server) => server.TipAmount ?? 0))
  if (tips.some((tip) => tip < 0)) throw new Refusal('An amount is below zero.')
  if (sum(...tips) > TipAmount) throw new Refusal('More tips are shared out than were given.')
  const held = heldOrderOf(data, form.MakeOrder_PaperNO)
  if (!anyDate) requireUsualDate(caller, CreateDate, store, held)
  const sale: Sale = {
    StoreID: store.StoreID,
    EmployeeID: caller.employee.EmployeeID,
    CreateDate,
    MemberID: form.MemberID ? findMember(data, form.MemberID).MemberID : '',
    payments: paymentsOf(form),
    TipAmount,
    SeqOrderNO: isNumbered(data, lines) ? nextOfDay(data, store, businessDay(CreateDate, store)) : 0,
    lines,
    ...more,
  }
  // A commission may have been lowered since the sale was begun. Whoever decides about commissions isn't held up by that.
  if (!isManager(caller.employee) && !hasRight(caller.employee, 'ModifyCommission')) {
    requireEarned(data, draftOrder(data, { ...sale, lines: creditedLines }), held)
  }
  const order = recordSale(data, sale)
  if (held) held.OrderPaperNO = order.PaperNO
  if (order.Tag === ORDER.paid) printCounterDishes(data, order)
  return order
}
