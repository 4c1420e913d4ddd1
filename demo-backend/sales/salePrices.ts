// Without the right to change prices, an employee sells at those that the tills offer.

import { hasRight } from '../access'
import { multiply, subtract } from '../amounts'
import type { NewLine } from '../ledger/draft'
import type { MerchantData } from '../model'
import { heldOrderOf } from '../orders/heldOrders'
import { isUnspent } from '../orders/vouchers'
import { Refusal, type Caller } from '../server'
import { addDays, today } from '../storeTime'
import { itemOf, type Kind } from './posted'
import { gradePrice } from './saleCatalogue'

/** What an item cost when the sale was parked. */
export const agreedPrices = (data: MerchantData, form: { MakeOrder_PaperNO: unknown }, item: string) =>
  heldOrderOf(data, form.MakeOrder_PaperNO)
    ?.AgreedPrices.filter(({ ID }) => ID === item)
    .map(({ Price }) => Price) ?? []

/**
 * What one piece may cost: the usual price, that of a trial, which may be free, that of a member, what a platform's unused
 * voucher paid, and what was agreed before the sale was parked.
 */
export function offeredPrices(
  data: MerchantData,
  { store }: Caller,
  form: { MemberID?: unknown; MakeOrder_PaperNO: unknown },
  kind: Kind,
  { ID, DMCode }: { ID?: unknown; DMCode?: unknown },
) {
  const { Price, RelContentID } = itemOf(data, kind, ID)
  const service = kind === 'Service' && data.services.find(({ ProjectID }) => ProjectID === RelContentID)
  const voucher = data.vouchers.find((item) => item.Code === DMCode && isUnspent(data, item))
  // A sale may have lain open overnight, and the member's benefits have ended meanwhile.
  const days = [today(store), addDays(today(store), -1)]
  const memberPrice = Math.max(...days.map((day) => gradePrice(data, Price, { MemberID: form.MemberID, day })))
  return [
    Price,
    ...(service ? [service.FirstPrice] : []),
    ...(memberPrice ? [memberPrice] : []),
    ...(voucher ? [voucher.PayAmount] : []),
    ...agreedPrices(data, form, RelContentID),
  ]
}

type Priced = Pick<NewLine, 'Number' | 'SalePrice' | 'Extracharge'>

/** Rounding may move a cent from one line to the next. */
export const isAtPrice = (price: number, { Number = 1, SalePrice, Extracharge = 0 }: Priced) =>
  Math.abs(subtract(SalePrice, Extracharge, multiply(price, Number))) <= 0.01

export function requirePrice({ employee }: Caller, isOffered: () => boolean) {
  if (hasRight(employee, 'ModifyGoodsServiceDebitTimesPrice') || isOffered()) return
  throw new Refusal('You may not change a price. If the catalogue has changed, start the sale again.')
}
