/*
 * Plans the trading history of each store and turns baskets of lines into recorded, paid orders.
 * The plan functions choose a moment and hand the timeline a callback; the callback builds its
 * basket when it runs, so it sees the members' cards and packages as earlier sales left them.
 * Sales made here go through sell, which works out the payments and calls recordSale, and
 * cancellations, returns and other consequences are planned from the order it returns.
 */
import { subtract, sum } from '../amounts'
import type { NewLine, Sale } from '../ledger/draft'
import { receivePayment, recordSale } from '../ledger/sales'
import { LINE, ORDER, ROLE, type Member, type Order, type Payments, type Store } from '../model'
import { addDays, addMinutes } from '../storeTime'
import { planAftermath, planCancellation, planReturn } from './aftermath'
import { buyPackage, payByCard, singleSale, topUp, useUp, type Visit } from './baskets'
import { fromPhone } from './delivery'
import { planRightNow } from './rightNow'
import { customersOn, HISTORY_DAYS, momentIn, openHours, type Scene } from './timeline'

/** How a sum is paid: mostly in one way, sometimes in two. */
export function payFor({ data, random }: Scene, due: number): Payments {
  if (!due) return {}
  const byPhone = data.merchant.LaKaLaMerchantNO ? (['QRCode', 'QRCode', 'QRCode'] as const) : []
  // Repeats act as weights: cash has two of the six entries, and with phone payment available the
  // QR code has three of nine.
  const codes = [...byPhone, 'XianJin', 'XianJin', 'Pay1', 'Pay1', 'Pay2', 'Pay3'] as const
  const [first, second] = [random.pick(codes), random.pick(codes)]
  if (first === second || due < 100 || !random.chance(0.08)) return { [first]: due }
  // The first part is about a third of the sum in whole tens: 250 gives floor(8.33) * 10 = 80,
  // leaving 170. As due is at least 100 here, neither part can be zero.
  const part = Math.floor(due / 30) * 10
  return { [first]: part, [second]: subtract(due, part) }
}

/**
 * The money to collect now: the price less what a card covers and less what the customer still
 * owes.
 */
const dueFor = (lines: NewLine[]) =>
  sum(...lines.map(({ SalePrice, CardAmount, Arrears }) => subtract(SalePrice, CardAmount, Arrears)))

/**
 * Sometimes gives a customer without membership a name and number. Nothing is added where the
 * setting OutsiderUserInfo is '0'.
 */
function walkIn({ random, text, data }: Scene): Partial<Sale> {
  if (data.settings.OutsiderUserInfo === '0' || random.chance(0.4)) return {}
  const NonMemberUserName = random.pick(
    text('张女士,李先生,王小姐,陈先生', 'Ms Reyes,Mr Cole,Ms Park,Mr Diaz').split(','),
  )
  return { NonMemberUserName, NonMemberMobile: `1370000${random.int(1000, 9999)}` }
}

/** Takes an order and its money. Whoever pays by phone has done so at once, unless the payment is left open. */
export function sell(
  scene: Scene,
  { StoreID }: Pick<Store, 'StoreID'>,
  CreateDate: string,
  lines: NewLine[],
  { payments, isLeftOpen, ...more }: Partial<Sale> & { isLeftOpen?: boolean } = {},
): Order | undefined {
  // An empty basket makes no order, and callers use the undefined result to try something else.
  // Tips come from the caller if given; otherwise they are only drawn when money is due and no
  // payments were passed in.
  const { data, random } = scene
  if (!lines.length) return undefined
  // Orders are taken by staff other than technicians, so each store needs at least one such
  // person.
  const tellers = scene.staff[StoreID]!.filter(({ RoleID }) => RoleID !== ROLE.technician)
  const { EmployeeID } = random.pick(tellers)
  const due = dueFor(lines)
  const givesTip = due && !payments && random.chance(scene.data.merchant.RegisterCountry === 'CN' ? 0.02 : 0.25)
  const TipAmount = more.TipAmount ?? (givesTip ? random.pick([2, 5, 5, 10]) : 0)
  const [first] = lines
  // Writes the tip into the caller's line as well, for the first server of the first line, so that
  // the line and the order agree.
  if (TipAmount && first?.servers?.[0]) first.servers[0].TipAmount = TipAmount
  const DebitCard = sum(...lines.map(({ CardAmount }) => CardAmount))
  // The tip is paid along with the goods, so 250 due with a tip of 5 is split as 255. The card
  // part is added as DebitCard only when it isn't zero. TipAmount stands after the spread so that
  // the amount worked out above is the one recorded.
  const order = recordSale(data, {
    StoreID,
    EmployeeID,
    CreateDate,
    lines,
    payments: payments ?? { ...payFor(scene, sum(due, TipAmount)), ...(DebitCard && { DebitCard }) },
    ...more,
    TipAmount,
  })
  // An order that recordSale leaves unpaid is settled at once, and only isLeftOpen keeps it
  // waiting for its payment.
  if (order.Tag === ORDER.unpaid && !isLeftOpen)
    receivePayment(data, order, random.pick(['WECHAT', 'WECHAT', 'ALIPAY']))
  return order
}

/** What a member does on a visit: often a top-up or a package first, then what is there is used. */
function serveMember(scene: Scene, store: Store, { MemberID }: Member, at: string, isFirst = false) {
  const { data, random, trade, now } = scene
  const visit: Visit = { StoreID: store.StoreID, MemberID, day: at.slice(0, 10) }
  const sellTo = (lines: NewLine[], minutes = 0) => {
    // Follow-up sales come a few minutes after the visit began, but not in the future: if adding 4
    // minutes reaches now, the time of the visit is used.
    const later = addMinutes(at, minutes)
    const order = sell(scene, store, later < now ? later : at, lines, { MemberID })
    if (order) planAftermath(scene, order)
    return order
  }
  // Added up when the visit happens, so earlier top-ups and spending count. Below 150 a further
  // top-up is ten times as likely, 0.2 against 0.02.
  const balance = sum(...data.memberCards.filter((card) => card.MemberID === MemberID).map(({ Amount }) => Amount))
  if (random.chance(isFirst ? 0.4 : balance < 150 ? 0.2 : 0.02)) sellTo(topUp(scene, visit))
  if (random.chance(isFirst ? 0.2 : 0.06)) sellTo(buyPackage(scene, visit), 2)
  // Each attempt ends the visit only if it led to an order. With nothing left to use up, the
  // basket is empty and the next way is tried, down to a plain sale.
  if (random.chance(0.55) && sellTo(useUp(scene, visit, 'packageContents'), 4)) return
  if (random.chance(0.25) && sellTo(useUp(scene, visit, 'cardGifts'), 4)) return
  if (trade === 'canyin' || (random.chance(0.8) && sellTo(payByCard(scene, visit), 4))) return
  sellTo(singleSale(scene, visit), 4)
}

/** Something comes back every few days. */
function planRefunds(scene: Scene, store: Store) {
  const { today, timeline, random } = scene
  for (const ago of [2, 3, 5, 6, 8, 10, 13, 17]) {
    const at = momentIn(openHours(store, addDays(today, -ago), scene), scene)
    timeline.plan(at, () => {
      const order = sell(scene, store, at, singleSale(scene, { StoreID: store.StoreID, MemberID: '', day: at }))
      // An order with a service in it is cancelled, one without is returned.
      const undo = order?.lines.some(({ Type }) => Type === LINE.service) ? planCancellation : planReturn
      if (order) undo(scene, order, addMinutes(at, random.int(20, 900)))
    })
  }
}

/** A shop also sends and hands out what was ordered on the phone. */
function planPhoneOrders(scene: Scene, store: Store) {
  const { data, random, timeline, today, now } = scene
  // One order for each of the last 30 days, yesterday first; the three added below are at most 40
  // minutes old.
  const past = Array.from({ length: 30 }, (_, ago) =>
    momentIn(openHours(store, addDays(today, -ago - 1), scene), scene),
  )
  for (const at of [...past, addMinutes(now, -40), addMinutes(now, -28), addMinutes(now, -16)]) {
    const way = random.pick([1, 2, 2, 4] as const)
    timeline.plan(at, () => {
      const lines = singleSale(scene, { StoreID: store.StoreID, MemberID: '', day: at })
      sell(scene, store, at, lines, fromPhone(scene, random.pick(data.members), at, way))
    })
  }
}

function serveWalkIn(scene: Scene, store: Store, at: string) {
  const order = sell(
    scene,
    store,
    at,
    singleSale(scene, { StoreID: store.StoreID, MemberID: '', day: at }),
    walkIn(scene),
  )
  if (order) planAftermath(scene, order)
}

/** Members and walk-ins, day by day. A restaurant sells at its tables, so only cards and packages are left here. */
function planDays(scene: Scene, store: Store) {
  const { data, random, timeline, today, trade } = scene
  const members = data.members.filter(({ StoreID }) => StoreID === store.StoreID)
  // The place in this list sets how often a member comes. With 100 regulars, a draw of 0.5 gives
  // 0.5 ** 1.7 * 90, about 27.7, so index 27; the front is favoured and the last tenth isn't
  // reached at all.
  const regulars = random.some(members, members.length)
  for (let ago = HISTORY_DAYS; ago >= 0; ago--) {
    const day = addDays(today, -ago)
    const hours = openHours(store, day, scene)
    for (let customer = customersOn(scene, ago); customer > 0; customer--) {
      const at = momentIn(hours, scene)
      // Some come often, many seldom, and a few have not been seen for long.
      const member = regulars[Math.floor(random.next() ** 1.7 * regulars.length * 0.9)]
      // Nobody visits as a member on or before the day of joining; that day's visit is planned
      // separately below. With no regulars, member is undefined and the customer counts as a
      // walk-in.
      const isMember = member && member.ChargeDay < day && (trade === 'canyin' || random.chance(0.7))
      if (isMember) timeline.plan(at, () => serveMember(scene, store, member, at))
      else if (trade !== 'canyin') timeline.plan(at, () => serveWalkIn(scene, store, at))
    }
  }
  // Members who joined within the history get a first visit five minutes after joining, with
  // higher odds of a top-up or package.
  for (const member of members.filter(({ ChargeDay }) => ChargeDay >= addDays(today, -HISTORY_DAYS))) {
    const at = addMinutes(member.CreateDate, 5)
    timeline.plan(at, () => serveMember(scene, store, member, at, true))
  }
}

export function planOrders(scene: Scene) {
  for (const store of scene.data.stores) {
    planDays(scene, store)
    planRefunds(scene, store)
    planRightNow(scene, store)
    if (scene.trade === 'lingshou') planPhoneOrders(scene, store)
  }
}
