import { subtract, sum } from '../amounts'
import type { NewLine, Sale } from '../ledger/draft'
import { receivePayment, recordSale } from '../ledger/sales'
import { LINE, ORDER, ROLE, type Member, type Order, type Payments, type Store } from '../model'
import { addDays, addMinutes } from '../storeTime'
import { planAftermath, planCancellation, planReturn } from './aftermath'
import { buyPackage, payByCard, singleSale, topUp, useUp, type Visit } from './baskets'
import { planRightNow } from './rightNow'
import { customersOn, HISTORY_DAYS, momentIn, openHours, type Scene } from './timeline'

/** How a sum is paid: mostly in one way, sometimes in two. */
export function payFor({ data, random }: Scene, due: number): Payments {
  if (!due) return {}
  const byPhone = data.merchant.LaKaLaMerchantNO ? (['QRCode', 'QRCode', 'QRCode'] as const) : []
  const codes = [...byPhone, 'XianJin', 'XianJin', 'Pay1', 'Pay1', 'Pay2', 'Pay3'] as const
  const [first, second] = [random.pick(codes), random.pick(codes)]
  if (first === second || due < 100 || !random.chance(0.08)) return { [first]: due }
  const part = Math.floor(due / 30) * 10
  return { [first]: part, [second]: subtract(due, part) }
}

const dueFor = (lines: NewLine[]) =>
  sum(...lines.map(({ SalePrice, CardAmount, Arrears }) => subtract(SalePrice, CardAmount, Arrears)))

type Customer = Partial<Pick<Sale, 'MemberID' | 'NonMemberUserName' | 'NonMemberMobile'>>

function walkIn({ random, text, data }: Scene): Customer {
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
  const { data, random } = scene
  if (!lines.length) return undefined
  const tellers = scene.staff[StoreID]!.filter(({ RoleID }) => RoleID !== ROLE.technician)
  const { EmployeeID } = random.pick(tellers)
  const due = dueFor(lines)
  const givesTip = due && !payments && random.chance(scene.trade === 'lingshou' ? 0.25 : 0.02)
  const TipAmount = more.TipAmount ?? (givesTip ? random.pick([2, 5, 5, 10]) : 0)
  const [first] = lines
  if (TipAmount && first?.servers?.[0]) first.servers[0].TipAmount = TipAmount
  const DebitCard = sum(...lines.map(({ CardAmount }) => CardAmount))
  const order = recordSale(data, {
    StoreID,
    EmployeeID,
    CreateDate,
    lines,
    payments: payments ?? { ...payFor(scene, sum(due, TipAmount)), ...(DebitCard && { DebitCard }) },
    ...more,
    TipAmount,
  })
  if (order.Tag === ORDER.unpaid && !isLeftOpen)
    receivePayment(data, order, random.pick(['WECHAT', 'WECHAT', 'ALIPAY']))
  return order
}

/** What a member does on a visit: often a top-up or a package first, then what is there is used. */
function serveMember(scene: Scene, store: Store, { MemberID }: Member, at: string, isFirst = false) {
  const { data, random, trade, now } = scene
  const visit: Visit = { StoreID: store.StoreID, MemberID, day: at.slice(0, 10) }
  const sellTo = (lines: NewLine[], minutes = 0) => {
    const later = addMinutes(at, minutes)
    const order = sell(scene, store, later < now ? later : at, lines, { MemberID })
    if (order) planAftermath(scene, order)
    return order
  }
  const balance = sum(...data.memberCards.filter((card) => card.MemberID === MemberID).map(({ Amount }) => Amount))
  if (random.chance(isFirst ? 0.4 : balance < 150 ? 0.2 : 0.02)) sellTo(topUp(scene, visit))
  if (random.chance(isFirst ? 0.2 : 0.06)) sellTo(buyPackage(scene, visit), 2)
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
      const undo = order?.lines.some(({ Type }) => Type === LINE.service) ? planCancellation : planReturn
      if (order) undo(scene, order, addMinutes(at, random.int(20, 900)))
    })
  }
}

/** Members and walk-ins, day by day. A restaurant sells at its tables, so only cards and packages are left here. */
export function planOrders(scene: Scene) {
  const { data, random, timeline, today, trade } = scene
  for (const store of data.stores) {
    const regulars = random.some(
      data.members.filter(({ StoreID }) => StoreID === store.StoreID),
      Infinity,
    )
    for (let ago = HISTORY_DAYS; ago >= 0; ago--) {
      const day = addDays(today, -ago)
      const hours = openHours(store, day, scene)
      for (let customer = customersOn(scene, ago); customer > 0; customer--) {
        const at = momentIn(hours, scene)
        timeline.plan(at, () => {
          // Some come often, many seldom, and a few have not been seen for long.
          const member = regulars[Math.floor(random.next() ** 1.7 * regulars.length * 0.9)]
          const isMember = trade === 'canyin' || random.chance(0.7)
          if (isMember && member && member.ChargeDay < day) return serveMember(scene, store, member, at)
          if (trade === 'canyin') return
          const order = sell(
            scene,
            store,
            at,
            singleSale(scene, { StoreID: store.StoreID, MemberID: '', day }),
            walkIn(scene),
          )
          if (order) planAftermath(scene, order)
        })
      }
    }
  }
  for (const store of data.stores) {
    planRightNow(scene, store)
    planRefunds(scene, store)
  }
  for (const member of data.members) {
    const store = data.stores.find(({ StoreID }) => StoreID === member.StoreID)!
    if (member.ChargeDay < addDays(today, -HISTORY_DAYS)) continue
    timeline.plan(addMinutes(member.CreateDate, 5), () =>
      serveMember(scene, store, member, addMinutes(member.CreateDate, 5), true),
    )
  }
}
