/*
 * Turns picked products into order lines, and a settled order into the form that is posted.
 * Toggling writes lines into the shared order under a key made from the product's row id. The form
 * functions read those lines back through `sentLines`, so totals, commissions and payment must be
 * worked out before they run. A card form describes one line in single fields, while a package
 * form holds parallel lists with one entry per line.
 */
import { emptyCardContent } from '@/checkout/content/cardContent'
import { contentFields } from '@/checkout/content/contentPayload'
import { addLine, removeLine } from '@/checkout/order/orderLines'
import { columns, orderTime, sentLines } from '@/checkout/order/orderPayload'
import type { OrderConfirmValue, OrderLine } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import type { Session } from '@/core/backend/session'
import { isCode, type Code } from '@/core/values/codes'
import { toNumber } from '@/core/values/money'
import type { PrepaidProduct } from './prepaidProducts'

export type Seller = Pick<Session, 'userID' | 'userName'>

/**
 * The key keeps the tier number, which `cardSaleForm` reads back from it. A change of format must
 * be made there and in `tierToTopUp` too.
 */
export const tierKey = ({ RowID }: PrepaidProduct) => String(RowID)

/** The prefix keeps the lines in the order of picking: an object would sort keys that are plain numbers. */
export const packageKey = ({ RowID }: PrepaidProduct) => `times_${RowID}`

/** One order sells one tier, so a pick replaces the one before. Picking the same tier again empties the order. */
export function toggleTier(order: OrderConfirmValue, tier: PrepaidProduct, seller: Seller) {
  // Must be read before the loop, which removes the line that it looks for.
  const wasPicked = tierKey(tier) in order.data
  // `Object.keys` returns a separate array, so removing lines on the way skips none.
  for (const key of Object.keys(order.data)) removeLine(order, key)
  if (wasPicked) return
  const { CardDesc: desc, SalePrice: price, GiveAmount: giveAmount } = tier
  const line = { type: 'debitcard', desc, price, giveAmount, modifyDebitCard: emptyCardContent() } as const
  addLine(order, tierKey(tier), line, { item: tier, seller })
}

/**
 * Unlike a tier, a package leaves the other lines alone. One that is removed and picked again goes
 * to the end.
 */
export function togglePackage(order: OrderConfirmValue, item: PrepaidProduct, seller: Seller) {
  const key = packageKey(item)
  if (key in order.data) return removeLine(order, key)
  const { CardDesc: desc, SalePrice: price, OrigPrice: origPrice, FirstPrice: firstPrice } = item
  const line = { type: 'times', desc, price, origPrice, firstPrice, modifyTimes: emptyCardContent() } as const
  addLine(order, key, line, { item, seller })
}

/**
 * Returns the tier that a top-up starts with: the one that the member holds or, if the opener names none, the first.
 * Each tier has its own balance, so no other tier stands in for one that is no longer for sale.
 */
export const tierToTopUp = (tiers: PrepaidProduct[], CardIdx: Code | undefined) =>
  CardIdx === undefined ? tiers[0] : tiers.find((tier) => tierKey(tier) === `${tier.CardID}_${CardIdx}`)

export interface SaleOccasion {
  StoreID: Code
  MemberID: Code | undefined
  now: Date
}

/**
 * A line without the flag counts as 0, so the form has a number in either case.
 */
const customFlag = ({ IsCustom }: OrderLine) => (isCode(IsCustom, 1) ? 1 : 0)

const orderFields = ({ OrderDate, pay }: OrderConfirmValue, { StoreID, MemberID, now }: SaleOccasion) => ({
  OrderDate: orderTime(OrderDate, now),
  StoreID,
  MemberID,
  ...payFields(pay),
})

/** The sale of a card. A top-up is posted in the same way. */
export function cardSaleForm(order: OrderConfirmValue, occasion: SaleOccasion) {
  // `toggleTier` leaves one line at most, so the first is the whole sale.
  const [sold] = sentLines(order)
  if (!sold) throw new Error('The order has no card.')
  const { key, itemID: DebitCardID, line, own, credits } = sold
  // The key `71_2` gives 2. The item id holds only the card, 71.
  const DebitCardIdx = Number(key.split('_').at(-1))
  const IsCustom = customFlag(line)
  return {
    ...orderFields(order, occasion),
    DebitCardID,
    DebitCardIdx,
    SalePrice: toNumber(line.price),
    GiveAmount: toNumber(line.giveAmount),
    Arrear: toNumber(line.arrear),
    SaleCommission: toNumber(own.saleCommission),
    SaleCommissionType: own.saleCommissionType ?? '',
    Memo: line.memo,
    IsCustom,
    ...columns(credits, {
      // One entry per employee credited, at the same position in all three lists.
      EmployeeID: ({ EmployeeID }) => EmployeeID,
      EmployeeSaleCommission: ({ saleCommission }) => saleCommission,
      EmployeeSaleCommissionType: ({ saleCommissionType }) => saleCommissionType,
    }),
    ...contentFields([{ CardID: DebitCardID, CardIdx: DebitCardIdx, IsCustom, content: line.modifyDebitCard }]),
  }
}
/**
 * Derived from the function, so a field added to the form also reaches the type that the booking
 * accepts.
 */
export type CardSaleForm = ReturnType<typeof cardSaleForm>

/**
 * Unlike `cardSaleForm`, this doesn't throw when the order has no lines.
 */
export function packageSaleForm(order: OrderConfirmValue, occasion: SaleOccasion) {
  const lines = sentLines(order)
  return {
    ...orderFields(order, occasion),
    ...columns(lines, {
      TimesID: ({ itemID }) => itemID,
      TimesQty: ({ line }) => toNumber(line.qty),
      // What is left to pay now: a price of 300 with an extra charge of -30 and arrears of 70
      // gives 200.
      TimesTotal: ({ cash }) => cash,
      TimesOrderIdx: ({ orderIdx }) => orderIdx,
      TimesArrear: ({ line }) => toNumber(line.arrear),
      TimesExtracharge: ({ line }) => toNumber(line.extracharge),
      TimesMemo: ({ line }) => line.memo,
      TimesSaleCommission: ({ own }) => toNumber(own.saleCommission),
      TimesSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
      IsCustom: ({ line }) => customFlag(line),
    }),
    ...columns(
      lines.flatMap(({ credits }) => credits),
      {
        TimesEmployeeTimesID: ({ itemID }) => itemID,
        TimesEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
        TimesEmployeeID: ({ EmployeeID }) => EmployeeID,
        TimesEmployeeSaleCommission: ({ saleCommission }) => saleCommission,
        TimesEmployeeSaleCommissionType: ({ saleCommissionType }) => saleCommissionType,
      },
    ),
    ...contentFields(
      lines.map(({ itemID, line }) => ({ CardID: itemID, IsCustom: customFlag(line), content: line.modifyTimes })),
    ),
  }
}
export type PackageSaleForm = ReturnType<typeof packageSaleForm>
