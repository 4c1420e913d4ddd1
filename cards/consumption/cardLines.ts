import { nameOf } from '@/checkout/items/saleItems'
import { clampLine } from '@/checkout/order/orderLines'
import { itemIDOf, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { readAmount } from '@/core/values/money'
import type { CardItem, PaidKind } from './cardCatalogue'

/** Returns what a line takes from the item that the card pays for. */
export const cardLine = (type: PaidKind, item: CardItem) => ({
  type,
  desc: nameOf(item),
  price: item.Price,
  origPrice: item.OrigPrice,
  firstPrice: item.FirstPrice,
  cateNO: item.CateNO,
  cateUpNO: item.CateUpNO,
  ...(type !== 'debitcard_consume_times' && { discount: item.Discount, discountType: item.DiscountType }),
})

/** If the member has exactly one pet, that is the one being served. */
export const defaultPets = ({ MemberPet = [] }: OrderConfirmValue) =>
  MemberPet.length === 1 ? MemberPet.map(({ PetNO }) => PetNO) : []

/**
 * Gives the services of a resumed order the card's current prices. Trial, member, typed and voucher prices were agreed
 * with the customer, so they stay.
 */
export function takeCardPrices({ data }: OrderConfirmValue, services: CardItem[]) {
  for (const [key, line] of Object.entries(data)) {
    // A product handed over by the single sale has no card discount to lose, and its `origPrice` may be a former price.
    if (line.type === 'goods' && line.discountType === undefined) {
      line.origPrice = line.isGrade ? line.price_copy : line.price
      line.origPrice_copy = line.price_copy
    }

    const service = line.type === 'service' && services.find(({ RowID }) => itemIDOf(RowID) === itemIDOf(key))
    if (!service) continue
    const { price, origPrice, discount, discountType } = cardLine('service', service)
    const isSwitched = line.isFirst || line.isGrade || line.DMCode
    const isUsual = !isSwitched && readAmount(line.price).equals(readAmount(line.price_copy))
    // A switch can still be turned off, and the card's terms then apply.
    if (isSwitched || isUsual) Object.assign(line, { origPrice, discount, discountType })
    if (isUsual) line.price = price
    Object.assign(line, { price_copy: price, origPrice_copy: origPrice })
    clampLine(line)
  }
}
