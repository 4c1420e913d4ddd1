import type { HeldOrderForm, HeldOrderSnapshot } from '@/checkout/held/heldOrder'
import type { HeldOrder as HeldOrderRow } from '@/checkout/held/heldOrders'
import { itemIDOf } from '@/checkout/order/orderValue'
import { readEscapedJson } from '@/core/values/percentEscape'
import { hasRight, mobileFor, requireStore, toSell } from '../access'
import { isSame } from '../filters'
import { numberOf } from '../forms'
import type { HeldOrder, MerchantData } from '../model'
import { newPaperNO } from '../numbers'
import { gradePrice, type Buyer } from '../sales/saleCatalogue'
import { answerPost, answerQuery, Refusal } from '../server'
import { findStore } from '../settings/stores'
import { storeTime, today } from '../storeTime'

const isWaiting = ({ OrderPaperNO }: HeldOrder) => !OrderPaperNO

/** The order put aside that a sale continues; nothing when it does not, or when somebody has deleted it meanwhile. */
export function heldOrderOf({ heldOrders }: MerchantData, PaperNO: unknown) {
  const held = PaperNO ? heldOrders.find((order) => isSame(order.PaperNO, PaperNO)) : undefined
  if (held && !isWaiting(held)) throw new Refusal(`This sale is recorded already, as order ${held.OrderPaperNO}.`)
  return held
}

function readSnapshot(snapshot: string) {
  const { data = {}, OrderDate = '' } = readEscapedJson<Partial<HeldOrderSnapshot>>(snapshot) ?? {}
  const lines = Object.entries(data).map(([key, { price }]) => ({ ID: itemIDOf(key), Price: numberOf(price) }))
  return { lines, OrderDate }
}

/** What the catalogue asks now for these items, from anybody and from this buyer. */
function currentPrices(data: MerchantData, buyer: Buyer, items: Array<{ ID: string }>) {
  const { services, goods, packageProducts } = data
  const usual = [
    ...services.map(({ ProjectID: ID, Price }) => ({ ID, Price })),
    ...goods.map(({ GoodsID: ID, Price }) => ({ ID, Price })),
  ]
  return [
    ...usual,
    ...usual.map(({ ID, Price }) => ({ ID, Price: gradePrice(data, Price, buyer) })).filter(({ Price }) => Price),
    ...services.map(({ ProjectID: ID, FirstPrice: Price }) => ({ ID, Price })),
    ...packageProducts.map(({ CardID: ID, SalePrice: Price }) => ({ ID, Price })),
  ].filter(({ ID }) => items.some((item) => item.ID === ID))
}

/** The items as they are now: their commissions may change before the order is sold. */
function itemsOf({ services, goods, packageProducts }: MerchantData, lines: Array<{ ID: string }>) {
  const isSold = (id: string) => lines.some(({ ID }) => ID === id)
  return {
    services: services.filter(({ ProjectID }) => isSold(ProjectID)).map((item) => ({ ...item })),
    goods: goods.filter(({ GoodsID }) => isSold(GoodsID)).map((item) => ({ ...item })),
    packageProducts: packageProducts.filter(({ CardID }) => isSold(CardID)).map((item) => ({ ...item })),
  }
}

answerQuery<HeldOrderRow>('APP_MakeOrderStd', 'staff', ({ StoreID }, { heldOrders, members }, { employee }) =>
  heldOrders
    .filter((order) => isWaiting(order) && isSame(order.StoreID, StoreID))
    .map(({ AgreedItems: _, ...order }) => {
      const member = members.find(({ MemberID }) => MemberID === order.MemberID)
      return { ...order, UserName: member?.UserName ?? '', Mobile: mobileFor(employee, member?.Mobile) }
    }),
)

answerPost<HeldOrderForm>('PC_MakeOrderModify', toSell, (form, data, caller) => {
  const { UpdateFlag, ServicePaperNO, JSON: snapshot, Type } = form
  if (!ServicePaperNO || !snapshot) throw new Refusal('The order needs a number and its lines.')
  const [MemberID, CardID, CardIdx] = [form.MemberID, form.CardID, form.CardIdx].map((key) => String(key ?? ''))
  const store = findStore(data, form.StoreID)
  const edited = { ServicePaperNO: String(ServicePaperNO), JSON: snapshot, Type, MemberID, CardID, CardIdx }
  const held = UpdateFlag === 'U' ? heldOrderOf(data, form.PaperNO) : undefined
  if (held) requireStore(caller, held)
  // Whoever may not change prices still sells at today's, and at those that were agreed before.
  const { lines, OrderDate } = readSnapshot(snapshot)
  const mayPrice = hasRight(caller.employee, 'ModifyGoodsServiceDebitTimesPrice')
  const offered = currentPrices(data, { MemberID, day: today(store) }, lines)
  const agreed = {
    AgreedPrices: [...(mayPrice ? lines : (held?.AgreedPrices ?? [])), ...offered],
    AgreedItems: [...(held?.AgreedItems ?? []), itemsOf(data, lines)],
    AgreedDate: hasRight(caller.employee, 'ModifyOrderDate') ? OrderDate : (held?.AgreedDate ?? ''),
  }
  if (held) return { PaperNO: Object.assign(held, edited, agreed).PaperNO }
  // After a broken connection the same order arrives again.
  const twin = data.heldOrders.find(
    (order) =>
      isWaiting(order) &&
      order.StoreID === store.StoreID &&
      order.ServicePaperNO === edited.ServicePaperNO &&
      order.JSON === snapshot,
  )
  if (twin) return { PaperNO: twin.PaperNO }
  const CreateDate = storeTime(store)
  const PaperNO = newPaperNO(data, CreateDate)
  const by = { StoreID: store.StoreID, EmployeeID: caller.employee.EmployeeID, CreateDate }
  data.heldOrders.push({ PaperNO, ...by, ...edited, ...agreed, OrderPaperNO: '' })
  return { PaperNO }
})

answerPost('APP_MakeOrderModify', 'staff', ({ UpdateFlag, PaperNO }, data, caller) => {
  if (UpdateFlag !== 'D') throw new Refusal('A parked order can only be deleted here.')
  const held = data.heldOrders.find((order) => isWaiting(order) && isSame(order.PaperNO, PaperNO))
  if (held) requireStore(caller, held)
  data.heldOrders = data.heldOrders.filter((order) => order !== held)
})
